#pragma once
#include <functional>
#include <map>
#include <string>

#include "shell/progress.h"
#include "story/hint_record.h"
#include "story/site.h"

class Game;
class Stage;

// The way through a chapter. The chapter only says in which order one comes across its events; what each of
// them needs follows from what the rooms declare.
class Walkthrough {
 public:
  Walkthrough(Game& game, Stage& stage) : game_(game), stage_(stage) {}

  // Code of its own lets the player do this, too. `hint` says where, for whoever wants to point at it.
  void AddStep(const ProgressRow& step, const HintRecord& hint = {});
  // An item that no pick-up yields: it comes with that event.
  void AddSource(const std::string& item, const std::string& event) { sources_[item] = event; }
  // All that can be done is known: lay the way through it.
  void Arrange(const story::Names& order);
  // What says itself that it goes on in that scene or puzzle.
  story::Names LeadingTo(const std::string& scene) const;

 private:
  ProgressRow MakeRow(const std::string& event);
  ProgressRow StepRow(const Located& located) const;
  ProgressRow SceneRow(const std::string& event);
  story::Names BeginningsOf(const std::string& scene) const;
  story::Names OpeningGateTo(const std::string& scene) const;
  story::Names NeedsOf(const Site& site, const std::string& event, const std::string& name) const;
  story::Names SourcesOf(const std::string& item) const;
  std::string OpeningOf(const story::Room& room) const;

  Game& game_;
  Stage& stage_;
  std::map<std::string, std::string> sources_;   // items that come with an event
  std::map<std::string, ProgressRow> own_rows_;  // of steps that code of its own lets the player do
};
