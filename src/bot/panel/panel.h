#pragma once
#include <chrono>
#include <string>
#include <vector>

#include "bot/panel/console.h"
#include "bot/panel/paged_list.h"
#include "bot/panel/review.h"
#include "bot/panel/sound_board.h"
#include "bot/panel/tools.h"

class Game;

// The developers' panel over whatever is being played: where one is, every step of the chapter, every room,
// every sound, and a few tools. Alt+F1 shows it; the other keys work without it, too. It lives as long as its
// chapter, and the next one's stands as it was left.
class Panel {
 public:
  struct Setting {
    bool is_shown = false, is_tall = false, has_tools = false, has_sound = true;
    bool is_show_done = false;  // steps that are done are listed, too
    double speed = 1;           // the run's time factor
  };
  Panel(Game& game, Setting& setting);

  void HotKey(int key);
  void Advance();  // after every frame
  bool IsReviewing() const { return review_.IsOn(); }
  bool Keeps(int key) const { return review_.Keeps(key); }  // from the game

 private:
  void DrawButtons();
  void DrawBar(float height);
  void DrawTools(float top);
  void DrawLabels();
  void HandleAltF1();
  void ShowOrHide();
  void TurnOver(bool& setting);

  // Open a list in place of the one that is open; the same once more closes it.
  void ButtonDown(const std::string& list);
  void ShowProgress();
  void ShowRooms();
  void ShowMusic();
  void ShowRoomMiniback(const std::string& room);
  void Jump(std::size_t row);

  void Step();
  void SkipVideo();
  void SkipMG();
  void SoundOnOff();

  Game& game_;
  Tools tools_;
  Review review_;
  PagedList progress_, rooms_, music_;
  SoundBoard sound_board_;
  Console console_;

  Setting& set_;
  std::string open_;  // the list on show

  // Of the frames, and of the input lock.
  std::chrono::steady_clock::time_point counted_since_, locked_since_;
  int frames_ = 0;
  double frame_rate_ = 0, locked_seconds_ = 0;
  bool was_locked_ = false;
};
