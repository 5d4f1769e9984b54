#pragma once
#include <memory>
#include <string>
#include <vector>

#include "bot/bot.h"
#include "bot/panel/panel.h"
#include "runtime/messages.h"
#include "shell/record.h"

class App;

// What only developers have: keys that begin any chapter (F1 to F5) or win the stories (U and ] in the menu),
// the automatic player (T, or the configuration value bot.start), and their panel. It lives for the whole
// run, from chapter to chapter.
class Developer {
 public:
  explicit Developer(App& app);

  void Advance(double seconds);  // after every frame

  // An automatic player that began by itself ends the program. Say how it went: true when everything was done
  // and nothing of it by program.
  bool Report() const;
  bool Keeps(int key) const { return panel_->Keeps(key); }  // from the game
  bool IsUnattended() const { return settings_.start > 0; }
  double speed() const {
    return panel_setting_.speed == 1 && bot_->IsPlaying() ? settings_.speed : panel_setting_.speed;
  }

 private:
  void BeginChapter();
  void BeginBot();
  void Press(int key);
  void ListEvents();
  void TellNews();

  App& app_;
  const BotSettings settings_;
  BotReport report_;
  std::unique_ptr<Bot> bot_;
  Panel::Setting panel_setting_;
  std::unique_ptr<Panel> panel_;
  Messages::Subscription keys_;
  int chapter_ = 0;                  // which of the run's chapters it knows
  double until_start_ = 0;           // the bot begins a moment after its chapter
  bool has_begun_ = false;           // in this chapter
  double seconds_ = 0;               // played in all
  std::vector<std::string> played_;  // chapters
  std::size_t count_ = 0;            // of their events
  struct Missing {
    std::string type, event;  // of that progress
  };
  std::vector<Missing> missing_;  // those that are not done yet
};

// The record as it is when a chapter begins by a developer's key: that chapter's story anew, and what comes
// before it won. False for other keys.
bool PresetRecord(Record& record, int key, bool in_menu);
