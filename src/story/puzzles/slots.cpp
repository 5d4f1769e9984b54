/*
 * Holds a board of pieces in numbered slots and the mini-game that moves them by dragging or by
 * pressing two. Slots keeps the order and its rules; SlotGame turns input into Slots::Put and
 * draws the scene from the board. A drag runs PickUp, then Drop; a press runs Press, which lights
 * the first piece and on the second swaps both through Change. When the rules ask for a test, Ask
 * sets is_tested, and each accepted Put clears it.
 */
#include "story/puzzles/slots.h"

#include <algorithm>

#include "shell/game.h"

namespace {

constexpr double kBlink = 0.5, kFlight = 0.3;

bool Has(const std::vector<int>& list, int number) {
  return std::find(list.begin(), list.end(), number) != list.end();
}

}  // namespace

// --- The board

bool Slots::Put(int piece, int slot) {
  // From {1, 2, 3}, Put(1, 3) gives {3, 2, 1} when pieces swap and {0, 2, 1} when the displaced
  // one goes home. Swapping knows no home, so slot 0 is refused then, and a refusal changes
  // nothing.
  const bool swaps = rules->displaced == SlotRules::Displaced::Swaps;
  const int from = SlotOf(piece), there = slot == 0 ? 0 : value[std::size_t(slot - 1)];
  if (slot == from || (slot == 0 && swaps)) return false;
  if (Has(rules->fixed, piece) || Has(rules->fixed, there)) return false;
  if (from != 0) value[std::size_t(from - 1)] = swaps ? there : 0;
  if (slot != 0) value[std::size_t(slot - 1)] = piece;
  is_tested = false;
  return true;
}

void Slots::Solve() {
  for (int slot = 1; slot <= int(value.size()); ++slot) value[std::size_t(slot - 1)] = PieceFor(slot);
  // Without this a board whose rules ask for the button would not count as won.
  is_tested = true;
}

int Slots::SlotOf(int piece) const {
  const auto found = std::find(value.begin(), value.end(), piece);
  return found == value.end() ? 0 : int(found - value.begin()) + 1;
}

bool Slots::IsRight(int slot) const {
  const int piece = value[std::size_t(slot - 1)], wanted = PieceFor(slot);
  return piece == wanted ||
         std::any_of(rules->twins.begin(), rules->twins.end(), [&](const std::pair<int, int>& twins) {
           // With twins {2, 5}, a slot that wants 5 also accepts 2, and the reverse.
           return twins == std::pair(piece, wanted) || twins == std::pair(wanted, piece);
         });
}

int Slots::FirstWrong() const {
  for (int slot = 1; slot <= int(value.size()); ++slot) {
    if (!IsRight(slot)) return slot;
  }
  return 0;
}

// Every piece is there once, and those that stay are where they were.
bool Slots::IsSound() const {
  if (value.size() != rules->start.size()) return false;
  for (int slot = 1; slot <= int(value.size()); ++slot) {
    const int piece = value[std::size_t(slot - 1)], first = rules->start[std::size_t(slot - 1)];
    // SlotOf returns the first match, so a repeated piece fails at its second slot: in {2, 2},
    // slot 2 finds piece 2 in slot 1.
    if (piece < 0 || piece > int(value.size()) || (piece != 0 && SlotOf(piece) != slot)) return false;
    if (piece == 0 && rules->displaced == SlotRules::Displaced::Swaps) return false;
    if (Has(rules->fixed, first) && piece != first) return false;
  }
  return true;
}

// --- The mini-game

SlotGame::SlotGame(Game& game, const std::string& place, const std::string& room, const SlotRules& rules,
                   Help help)
    : BoardGame(game, place, room, help, Slots(rules)) {
  KeepSolved();
}

// Piece is virtual, and during the base constructor an override would not be called yet.
void SlotGame::BindPieces() {
  for (int piece = 1; piece <= int(board.value.size()); ++piece) {
    const std::string light = Piece(piece) + "_light";
    if (Has(board.rules->fixed, piece)) {
      game_.scene[Piece(piece)].Input(false);
    } else if (board.rules->moves == SlotRules::Moves::ByPress) {
      Bind(Piece(piece), [this, piece] { return Press(piece); });
      if (Object* const object = game_.scene.Find(Piece(piece)))
        object->on.release = [this, piece] { LetGo(piece); };
    } else {
      BindPiece(Piece(piece),
                {.take = [this, piece] { PickUp(piece); },
                 .over = [this, piece] { Over(piece, SlotBelow(piece)); },
                 .put = [this, piece] { return Drop(piece); }},
                game_.scene.HasObject(light) ? light : "");
    }
  }
  if (board.rules->asks) Bind(Part("obj", "button"), [this] { return Ask(); });
}

void SlotGame::Draw() {
  for (int piece = 1; piece <= int(board.value.size()); ++piece) {
    const int slot = board.SlotOf(piece);
    // The position is relative to the new parent, so zero puts the piece on its slot and undoes a
    // drag.
    game_.scene[Piece(piece)].Attach(slot == 0 ? Home(piece) : Slot(slot)).Position({}).Rotation(0);
  }
  ShowOrder();
}

// What can lie elsewhere has left its slot as soon as it is picked up.
void SlotGame::PickUp(int piece) {
  if (board.rules->displaced == SlotRules::Displaced::GoesHome) board.Put(piece, 0);
  ShowOrder();
  Sound("take");
}

int SlotGame::SlotBelow(int piece) const {
  for (int slot = 1; slot <= int(board.value.size()); ++slot) {
    // If the piece is over several slots, the lowest number wins.
    if (game_.scene.IsOver(Piece(piece), Slot(slot))) return slot;
  }
  return 0;
}

Task SlotGame::Drop(int piece) {
  // The displaced piece is read before Put overwrites the slot.
  const int slot = SlotBelow(piece), displaced = slot == 0 ? 0 : board.value[std::size_t(slot - 1)];
  const std::string other = displaced == 0 ? "" : Piece(displaced);
  const bool is_put = board.Put(piece, slot);
  Heard(piece);
  // Draw hangs the displaced piece elsewhere, so its place is taken first and converted below to
  // the new parent's coordinates, where the flight starts.
  const Point from = is_put && displaced != 0 ? game_.scene.ToLayout(*game_.scene.Find(other)) : Point{};
  Draw();
  if (!is_put || displaced == 0) co_return;

  // What lay there makes room.
  Scene& scene = game_.scene;
  const std::vector<Key> way{{0, smooth, scene.FromLayout(*scene.Find(other)->parent, from)},
                             {kFlight, smooth, Point{}}};
  co_await scene.Animated(other, Property::Position, way);
}

Task SlotGame::Press(int piece) {
  const int first = chosen_;
  chosen_ = first == 0 ? piece : 0;
  game_.scene[Piece(piece) + "_light"].Opacity(first == piece ? 0 : 1);
  if (first == piece) co_return;
  Sound("click");
  if (first == 0) co_return;

  const int here = board.SlotOf(first), there = board.SlotOf(piece);
  co_await game_.scene.Wait(kBlink / 2);
  for (const int each : {first, piece}) game_.scene[Piece(each) + "_light"].Opacity(0);
  Sound("change");
  co_await Change(here, there);
  // Change reads the old order, so the board changes only after the flight.
  board.Put(first, there);
  Draw();
}

// Whoever drags it to another one means these two.
void SlotGame::LetGo(int piece) {
  const Scene& scene = game_.scene;
  // Releasing a piece that is no longer the chosen one does nothing.
  for (int other = 1; other <= int(board.value.size()) && chosen_ == piece; ++other) {
    const Object* const below = other == piece ? nullptr : scene.Find(Piece(other));
    if (below && scene.Covers(*below, scene.pointer())) Action(below->on.press)();
  }
}

Task SlotGame::Change(int one, int other) {
  Scene& scene = game_.scene;
  const auto way = [&scene](const std::string& from, const std::string& to) {
    const Point goal = scene.PlaceIn(from, to);
    return std::vector<Key>{{0, smooth, Point{}}, {kFlight, smooth, goal}};
  };
  const std::vector<Key> back = way(Slot(other), Slot(one)), there = way(Slot(one), Slot(other));
  scene.Animate(Piece(board.value[std::size_t(other - 1)]), Property::Position, back);
  co_await scene.Animated(Piece(board.value[std::size_t(one - 1)]), Property::Position, there);
}

Task SlotGame::Ask() {
  co_await game_.Play(Part("anm", "button"));
  board.is_tested = board.FirstWrong() == 0;
  if (!board.is_tested) co_await Refuse();
}

Task SlotGame::Refuse() { co_return; }

Task SlotGame::Solve() {
  const std::vector<Key> blink{{0, smooth, 1}, {kBlink, smooth, 0}, {2 * kBlink, smooth, 1}};
  for (int slot = 1; slot <= int(board.value.size()); ++slot) {
    // Twins do not count as equal here, since Solve puts each piece exactly where the goal names
    // it; a swapped pair blinks too.
    if (board.value[std::size_t(slot - 1)] == board.PieceFor(slot)) continue;
    game_.scene.Animate(Piece(board.PieceFor(slot)), Property::Opacity, blink);
  }
  co_await game_.scene.Wait(kBlink);
  // Half-way through the blink the moving pieces are at zero opacity, so the new order appears as
  // they fade in.
  board.Solve();
  Draw();
  co_await game_.scene.Wait(kBlink);
}

// What lies wrong, and what belongs there.
std::string SlotGame::NextPress() const {
  const int wrong = board.FirstWrong();
  if (wrong == 0) return board.rules->asks ? Part("obj", "button") : "";
  const int there = board.value[std::size_t(wrong - 1)];
  // For order {2, 1} the hint goes from piece 2 to piece 1; for an empty slot, from the piece that
  // belongs there to the slot.
  return Piece(there == 0 ? board.PieceFor(wrong) : there);
}

std::string SlotGame::NextPlace() const {
  const int wrong = board.FirstWrong();
  if (wrong == 0) return "";
  return board.value[std::size_t(wrong - 1)] == 0 ? Slot(wrong) : Piece(board.PieceFor(wrong));
}
