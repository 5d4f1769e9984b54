#pragma once
#include <string>
#include <vector>

#include "runtime/json.h"
#include "story/puzzles/mini_game.h"

// Buttons that want to be pressed in one order, and how far the player has come.
struct Code {
  std::vector<int> order;
  std::string field = "value";  // of the record
  int value = 1;                // the place in the order that is due

  void Press(int button) { value = button == order[std::size_t(value - 1)] ? value + 1 : 1; }
  bool IsWon() const { return value > int(order.size()); }
  bool IsSound() const { return value >= 1 && !IsWon(); }
};
inline void to_json(Json& record, const Code& code) { record[code.field] = code.value; }
// Earlier versions had the same field for all.
inline void from_json(const Json& record, Code& code) {
  record.at(record.contains(code.field) ? code.field : "value").get_to(code.value);
}

// The mini-game of it, a lock in a zone. Its buttons are `obj_<name>_button_1` and so on. Each right one
// lights the next lamp, `anm_<name>_lamp_1` and so on; a wrong one makes lamp 0 flash and puts all out.
class InputCode : public BoardGame<Code> {
 public:
  InputCode(Game& game, const std::string& place, const std::string& room, const Code& code,
            Help help = Help::None);

 protected:
  Task Celebrate() override;

 private:
  void Draw() override { Light(board.value - 1); }
  void DrawWon() override { Light(int(board.order.size())); }
  Task Solve() override;
  std::string NextPress() const override;

  Task Press(int button);
  void Light(int count);
  std::string Lamp(int number) const { return Part("anm", "lamp_" + std::to_string(number)); }
  std::string Sound(const char* what) const { return Part("aud_mmg_zz", what); }
};
