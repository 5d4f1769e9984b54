#pragma once
#include <string>

#include "runtime/task.h"
#include "story/room.h"

class Game;
struct HintRecord;

// Plays a lock that wants its buttons in one order. How far the player has come is kept in the record of its
// win, and the lamps follow from that.
class InputCode {
 public:
  // `room` is the scene that has the zone: "rm_street1", "cashier1".
  InputCode(Game& game, const std::string& room, std::string zone, const story::Code& code);

  Tasks& tasks() const;

 private:
  int Due() const;  // the place in the order that comes next, from 1
  void SetDue(int due);
  void ShowLamps();
  std::string Lamp(int number) const { return "anm_" + zone_ + "_lamp_" + std::to_string(number); }
  std::string Button(int number) const { return "obj_" + zone_ + "_button_" + std::to_string(number); }
  std::string Sound(const char* what) const { return "aud_mmg_zz_" + zone_ + "_" + what; }
  HintRecord NextButton() const;

  Task Press(int button);
  Task Skip();
  Task Open();

  Game& game_;
  const story::Code& code_;
  std::string zone_, event_;
};
