#pragma once
#include <functional>
#include <string>
#include <vector>

#include "shell/progress.h"

class Game;

// A chapter: the scenes it is made of and the way through them. A value; the shell starts one by its name.
struct Chapter {
  std::string name;  // "level1"
  std::string type;  // the progress type it is saved under: "std"; empty: the menu, where nothing is played
  std::string start_room;  // "rm_attic1"
  // Builds the scenes: their objects, handlers and subscribers. Runs before the player's record is there.
  std::function<void(Game&)> init;
  // The last steps, once the first room is being entered.
  std::function<void(Game&)> started;
  // The events that count as progress of the story, for the reports; null for none.
  const std::vector<std::string>* milestones = nullptr;
};

// The chapter that a start point names; null for none.
const Chapter* FindChapter(const std::string& name);
std::vector<std::string> ChapterNames();
