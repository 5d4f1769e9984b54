#pragma once
#include <string>
#include <utility>
#include <vector>

#include "runtime/json.h"
#include "story/puzzles/mini_game.h"

// Pieces that change places. Slots and pieces are numbered from 1; 0 is no piece.
struct SlotRules {
  enum class Moves { ByDrag, ByPress };      // ByPress: one piece is pressed, then the other
  enum class Displaced { Swaps, GoesHome };  // what becomes of the piece that lay in the slot
  std::vector<int> start;                    // the piece in each slot
  std::vector<int> goal = {};                // the one that belongs there; empty: that of the slot's number
  Moves moves = Moves::ByDrag;
  Displaced displaced = Displaced::Swaps;
  std::vector<int> fixed = {};                  // pieces that stay where they are
  std::vector<std::pair<int, int>> twins = {};  // pieces of which either will do
  bool asks = false;                            // the order counts only when the button is pressed
};

struct Slots {
  const SlotRules* rules = nullptr;
  std::vector<int> value;  // the piece in each slot
  bool is_tested = false;  // the button was pressed for this order

  Slots() = default;
  explicit Slots(const SlotRules& the_rules) : rules(&the_rules), value(the_rules.start) {}

  // Slot 0 is where pieces are at home. False when it may not lie there, or does already.
  bool Put(int piece, int slot);
  void Solve();

  int SlotOf(int piece) const;
  int PieceFor(int slot) const { return rules->goal.empty() ? slot : rules->goal[std::size_t(slot - 1)]; }
  bool IsRight(int slot) const;
  int FirstWrong() const;  // slot; 0: all is in order
  bool IsWon() const { return FirstWrong() == 0 && (is_tested || !rules->asks); }
  bool IsSound() const;
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE(Slots, value)

// The mini-game of them. Its pieces are `spr_<name>_item_1` and so on, with their lights; they hang in the
// slots `obj_<name>_item_1` and so on. The button that asks whether all is right is `obj_<name>_button`, with
// its animation. A game with other names says so.
class SlotGame : public BoardGame<Slots> {
 public:
  SlotGame(Game& game, const std::string& place, const std::string& room, const SlotRules& rules,
           Help help = Help::ResetAndSkip);

 protected:
  virtual std::string Piece(int number) const { return Part("spr", "item", number); }
  virtual std::string Slot(int number) const { return Part("obj", "item", number); }
  virtual std::string Home(int) const { return ""; }  // of a piece that lies in no slot

  void Draw() override;
  Task Solve() override;
  std::string NextPress() const override;
  std::string NextPlace() const override;

  virtual void Over(int, int) {}              // that piece is held over that slot; 0: over none
  virtual void Heard(int) { Sound("drop"); }  // that piece was put down: how it sounds
  virtual void ShowOrder() {}                 // what else is seen of the order, whenever it changes
  virtual Task Change(int one, int other);    // the pieces of two slots change places after a press
  virtual Task Refuse();                      // the button was pressed too early

  // Once what they are called is known: in the constructor of the game itself.
  void BindPieces();

 private:
  int SlotBelow(int piece) const;
  void PickUp(int piece);
  Task Drop(int piece);
  Task Press(int piece);
  void LetGo(int piece);
  Task Ask();

  int chosen_ = 0;  // the piece that was pressed first
};
