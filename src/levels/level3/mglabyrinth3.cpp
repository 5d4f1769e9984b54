/*
 * Lets the player lay twelve arrows, then walks along them through the hedges from cell (1, 1)
 * towards the goal. The board works out the whole way beforehand, and `Hedges` shows it. `Lay`
 * adds arrows until the twelfth starts `Walk`, which plays the steps of `Way` one by one, lifts
 * the fog with `LookRound`, and calls `End` last to settle the outcome. After a failed walk the
 * arrows are gone, but lifted fog stays lifted. Cells count rows and columns from 1, so array
 * accesses take one off.
 */
#include <algorithm>

#include "levels/level3/games.h"
#include "shell/game.h"
#include "story/puzzles/mini_game.h"

// --- The board

namespace {

// '#' hedge, '-' path, 'o' a place where one can stop.
constexpr const char* kPlan[Labyrinth::kRows] = {"o-oo##oo---o",  //
                                                 "-#oo#o#-###-",  //
                                                 "-#oooo#-##oo",  //
                                                 "o-oooo#-#ooo",  //
                                                 "-#-##o-oo##-",  //
                                                 "-#-##-#ooo#-",  //
                                                 "o-o--oo#oo-o"};

bool IsInside(const Labyrinth::Cell& cell) {
  return cell.row >= 1 && cell.row <= Labyrinth::kRows && cell.column >= 1 &&
         cell.column <= Labyrinth::kColumns;
}

// The arrow is an index into the steps and must lie between 1 and 4. The result may be off the
// board, which `Labyrinth::At` answers with a hedge.
Labyrinth::Cell Next(const Labyrinth::Cell& cell, int arrow) {
  constexpr Labyrinth::Cell kSteps[] = {{-1, 0}, {0, 1}, {1, 0}, {0, -1}};
  const Labyrinth::Cell& step = kSteps[arrow - 1];
  return {cell.row + step.row, cell.column + step.column};
}

bool& At(Labyrinth::Fog& fog, const Labyrinth::Cell& cell) {
  return fog[std::size_t(cell.row - 1)][std::size_t(cell.column - 1)];
}

}  // namespace

Labyrinth::Ground Labyrinth::At(const Cell& cell) {
  if (!IsInside(cell)) return Ground::Hedge;
  const char sign = kPlan[cell.row - 1][cell.column - 1];
  return sign == '#' ? Ground::Hedge : sign == '-' ? Ground::Path : Ground::Place;
}

// Only the four cells in the corner where the walk begins, and the goal, are free of fog: 79 of
// the 84 cells have it.
bool Labyrinth::HasFog(const Cell& cell) { return (cell.row > 2 || cell.column > 2) && cell != kGoal; }

Labyrinth::Fog Labyrinth::FirstFog() {
  Fog fog{};
  for (int row = 1; row <= kRows; ++row) {
    // The leading `::` picks the helper above; inside a member, plain `At` would find
    // `Labyrinth::At`.
    for (int column = 1; column <= kColumns; ++column) ::At(fog, {row, column}) = HasFog({row, column});
  }
  return fog;
}

std::vector<Labyrinth::Step> Labyrinth::Way() const {
  std::vector<Step> way;
  Cell at;
  for (int arrow = 1; arrow <= int(items.size()); ++arrow) {
    // One arrow may give several steps, since a path cell carries the walker on. From (1, 1), an
    // arrow to the right passes (1, 2), a path, and stops at (1, 3), a place. The first hedge is
    // recorded as a closed step and ends the way, whatever arrows are left.
    do {
      at = Next(at, items[std::size_t(arrow - 1)]);
      way.push_back({at, arrow, At(at) != Ground::Hedge});
      if (!way.back().is_open) return way;
    } while (At(at) == Ground::Path);
  }
  return way;
}

std::vector<Labyrinth::Cell> Labyrinth::LookRound(const Cell& from) {
  std::vector<Cell> seen;
  for (int row = from.row - 1; row <= from.row + 1; ++row) {
    for (int column = from.column - 1; column <= from.column + 1; ++column) {
      const Cell cell{row, column};
      // A cell is reported once only, as its fog is cleared here. The first look from (1, 3)
      // yields four cells: row 0 is outside, and (1, 2) and (2, 2) were clear from the start.
      if (!IsInside(cell) || !::At(overs, cell)) continue;
      ::At(overs, cell) = false;
      seen.push_back(cell);
    }
  }
  return seen;
}

void Labyrinth::End(const std::vector<Step>& way) {
  // Passing over the goal earlier does not count; the twelfth arrow has to end there. The check
  // for an empty way guards `back()`. The arrows are cleared below, so their number must be read
  // first.
  is_out = items.size() == kArrows && !way.empty() && way.back().is_open && way.back().to == kGoal;
  items.clear();
}

// Arrow values serve as indexes in `Next` and `Draw`, so a board with others must not pass as
// sound.
bool Labyrinth::IsSound() const {
  return items.size() <= kArrows &&
         std::all_of(items.begin(), items.end(), [](int arrow) { return arrow >= Up && arrow <= Left; });
}

// --- The mini-game: the hedges behind the birthday table, in morning fog

namespace {

// One entry for each row and column of the board, read by `PlaceOf`.
constexpr std::array kRowsAt{166, 233, 302, 370, 439, 507, 574};
constexpr std::array kColumnsAt{84, 151, 220, 288, 356, 425, 493, 562, 630, 699, 767, 834};
constexpr double kStep = 0.4, kWalkFade = 0.2, kBlink = 0.3;
// No two bits of hedge or wisps of fog lie the same way.
constexpr float kQuarter = 1.5708f, kSwirl = 2.4f;
constexpr const char* kFolder = "levels/level3/mg_mglabyrinth3/";

class Hedges : public BoardGame<Labyrinth> {
 public:
  explicit Hedges(Game& game) : BoardGame(game, "mg_mglabyrinth3", "rm_privateplot3") {
    KeepSolved();
    for (int arrow = Labyrinth::Up; arrow <= Labyrinth::Left; ++arrow) {
      Bind(
          Part("obj", "button", arrow), [this, arrow] { return Lay(arrow); }, Part("spr", "button", arrow));
    }
    for (int row = 1; row <= Labyrinth::kRows; ++row) {
      for (int column = 1; column <= Labyrinth::kColumns; ++column) MakeCell({row, column});
    }
    Offer({{"silverturtle3"}, {"pesticide3"}}, Handing::WithTheWin);
  }

 private:
  static Point PlaceOf(const Labyrinth::Cell& cell) {
    return {float(kColumnsAt[std::size_t(cell.column - 1)]), float(kRowsAt[std::size_t(cell.row - 1)])};
  }
  // At the goal the lantern hangs on the hedge, above what lies there.
  static Point HookPlace() { return PlaceOf(Labyrinth::kGoal) + Point{0, -52}; }
  std::string Fog(const Labyrinth::Cell& cell) const {
    return Part("obj", "over", cell.row) + "_" + std::to_string(cell.column);
  }
  std::string Slot(int arrow) const { return Part("spr", "item", arrow); }

  void MakeCell(const Labyrinth::Cell& cell) {
    // `Ground` begins at -1 for a hedge, hence the 1 that is added to the index below.
    constexpr const char* kGrounds[] = {"cell_hedge", "cell_path", "cell_place"};
    const std::string name = std::to_string(cell.row) + "_" + std::to_string(cell.column);
    game_.scene.Make(Part("spr", "cell") + "_" + name, Kind::Plain, Part("obj", "field"))
        .Picture(std::string(kFolder) + kGrounds[int(Labyrinth::At(cell)) + 1])
        .Position(PlaceOf(cell))
        .Rotation(kQuarter * float((cell.row * 5 + cell.column * 3) % 4))
        .Input(false);
    // Cells without fog get no fog object, which is why `Draw` asks `HasFog` again before touching
    // one.
    if (!Labyrinth::HasFog(cell)) return;
    game_.scene.Make(Fog(cell), Kind::Plain, Part("obj", "overs"))
        .Picture(std::string(kFolder) + "cell_fog")
        .Position(PlaceOf(cell))
        .Rotation(kSwirl * float(cell.row * Labyrinth::kColumns + cell.column))
        .Input(false);
  }

  void Draw() override {
    constexpr const char* kArrows[] = {"arrow_up", "arrow_right", "arrow_down", "arrow_left"};
    for (int slot = 1; slot <= Labyrinth::kArrows; ++slot) {
      const bool is_laid = slot <= int(board.items.size());
      game_.scene[Slot(slot)]
          .Picture(is_laid ? kFolder + std::string(kArrows[board.items[std::size_t(slot - 1)] - 1]) : "")
          .Opacity(is_laid ? 1 : 0);
      // The marks behind the arrows belong to one walk, so each redraw hides them.
      game_.scene[Slot(slot) + "_back"].Opacity(0);
    }
    for (int row = 1; row <= Labyrinth::kRows; ++row) {
      for (int column = 1; column <= Labyrinth::kColumns; ++column) {
        const Labyrinth::Cell cell{row, column};
        const bool is_hidden = board.overs[std::size_t(row - 1)][std::size_t(column - 1)];
        if (Labyrinth::HasFog(cell)) game_.scene[Fog(cell)].Opacity(is_hidden ? 1 : 0);
      }
    }
  }

  Task Lay(int arrow) {
    Sound("click");
    board.Lay(arrow);
    Draw();
    if (board.items.size() < Labyrinth::kArrows) co_return;
    Moved();  // the last arrow lies there, also for whoever leaves now
    co_await Walk();
  }

  void Opened() override {
    // A board left with all twelve arrows laid has no further move, so the walk starts anew on
    // opening.
    if (board.items.size() == Labyrinth::kArrows) Play([this] { return Walk(); });
  }

  Task Walk() {
    const std::string walker = Part("obj", "point"), glow = Part("anm", "point");
    const std::vector<Labyrinth::Step> way = board.Way();
    Labyrinth::Cell at;
    game_.scene.Fade(glow, 1, kWalkFade, smooth);
    for (const Labyrinth::Step& step : way) {
      game_.scene[Slot(step.arrow) + "_back"]
          .Picture(std::string(kFolder) + (step.is_open ? "add_right" : "add_wrong"))
          .Opacity(1);
      // The mark is already shown, but the walker stays in front of the hedge, because the loop
      // ends before the move.
      if (!step.is_open) {
        Sound("wrong");
        break;
      }
      const std::vector<Key> path{{0, linear, PlaceOf(at)}, {kStep, linear, PlaceOf(step.to)}};
      game_.story.sound.Effect("aud_mg_mglabyrinth3_move_" + std::to_string(game_.scene.Random(1, 6)));
      co_await game_.scene.Animated(walker, Property::Position, path);
      at = step.to;
      for (const Labyrinth::Cell& seen : board.LookRound(at))
        game_.scene.Fade(Fog(seen), 0, kWalkFade, smooth);
    }
    board.End(way);
    // After a win the walker stays at the goal, where `Celebrate` picks it up.
    if (board.IsWon()) co_return;
    game_.scene.Fade(glow, 0, kWalkFade, smooth);
    // An empty cell means row 1, column 1, the beginning. The board is drawn afterwards to empty
    // the slots that `End` has cleared.
    co_await GoTo({});
    Draw();
  }

  // Who walks there fades, and is elsewhere.
  Task GoTo(Labyrinth::Cell cell) {
    const std::string walker = Part("obj", "point");
    const std::vector<Key> fade{{0, smooth, 1}, {kBlink, smooth, 0}},
        rise{{0, smooth, 0}, {kBlink, smooth, 1}};
    co_await game_.scene.Animated(walker, Property::Opacity, fade);
    // Moved while its opacity is 0, so the jump is not seen.
    game_.scene[walker].Position(PlaceOf(cell));
    co_await game_.scene.Animated(walker, Property::Opacity, rise);
  }

  Task Solve() override {
    const std::vector<Key> lift{{0, smooth, 1}, {kStep, smooth, 0}};
    co_await game_.scene.Animated(Part("obj", "overs"), Property::Opacity, lift);
    co_await GoTo(Labyrinth::kGoal);
    // Sets what a won walk would leave behind: no arrows, and `is_out` true.
    board.items.clear();
    board.is_out = true;
  }

  Task Celebrate() override {
    game_.scene.Fade(Part("obj", "overs"), 0, kWalkFade, smooth);
    // Both `Walk` and `Solve` end at the goal, so the path can start there: from (699, 370) up to
    // (699, 318).
    const std::vector<Key> hang{{0, smooth, PlaceOf(Labyrinth::kGoal)}, {kStep, smooth, HookPlace()}};
    co_await game_.scene.Animated(Part("obj", "point"), Property::Position, hang);
    co_await game_.Play(Part("anm", "win"), "aud_mg_mglabyrinth3_win");
  }

  // Shows at once the state in which `Celebrate` ends, and takes the arrow buttons out of play.
  void DrawWon() override {
    game_.scene[Part("obj", "overs")].Opacity(0);
    game_.scene[Part("obj", "buttons")].Input(false);
    game_.scene[Part("obj", "point")].Position(HookPlace());
    game_.scene[Part("anm", "win")].Opacity(1).Frame(100);
  }
};

}  // namespace

void AddLabyrinth(Game& game) { game.story.mini_games["mglabyrinth3"] = std::make_unique<Hedges>(game); }
