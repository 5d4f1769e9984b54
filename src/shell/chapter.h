#pragma once
#include <functional>
#include <string>
#include <vector>

#include "shell/progress.h"
#include "story/room.h"

class Game;

// A chapter: the scenes it is made of and the way through them. A value; the shell starts one by its name.
struct Chapter {
  std::string name;  // "level1"
  std::string type;  // the progress type it is saved under: "std"; empty: the menu, where nothing is played
  std::string start_room;  // "rm_attic1"
  char number = 0;         // in which all names of its scenes end: '1'

  std::vector<story::Room (*)()> rooms;
  std::vector<story::Place> (*openables)() = nullptr;     // things that open in the bag
  std::vector<story::Conversation> (*calls)() = nullptr;  // that wait for a press on a button of the bar
  // The events in the order in which one comes across them: hints point at the first that can be done.
  story::Names (*walkthrough)() = nullptr;
  // The steps that are reported as progress of the story; else they follow from the walkthrough.
  story::Names (*milestones)() = nullptr;
  // What is no room: searches and puzzles, each of a few lines of its own.
  std::vector<std::function<void(Game&)>> scenes;

  // A visit plays some scenes of another chapter, whose story is over: its home, where they lie with their
  // pictures and sounds. Every way to any other scene leads out again.
  std::string home;
  std::vector<std::string> places;  // "rm_street1"; it begins in the first, or where it was left
  // What a mode after the story keeps records of. Whatever else a visit asks for reads as done.
  story::Names (*records)() = nullptr;

  bool IsVisit() const { return !places.empty(); }
  const std::string& Home() const { return home.empty() ? name : home; }
};

// A visit of one scene, "mg_mgfan2", from the mode that keeps the records.
Chapter VisitTo(const std::string& scene, const Chapter& mode);
// What a visit leaves out is as in its home.
Chapter Furnish(const Chapter& chapter);

// The chapter that a start point names; null for none.
const Chapter* FindChapter(const std::string& name);
std::vector<std::string> ChapterNames();
// Those that tell the story of that type, in order.
std::vector<const Chapter*> ChaptersOf(const std::string& type);

// One that is not part of the game, for whoever tries something out. It has to outlive the program.
void AddChapter(const Chapter& chapter);

// Build the chapter's scenes: their objects, handlers and subscribers. Runs before the player's record is
// there.
void BuildChapter(Game& game);
