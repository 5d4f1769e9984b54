/*
 * A walk through chambers where turning a dial moves an arrow, and the arrow names the one gate
 * that leads on. Maze holds the state and the rules, and its converters keep the sign as the
 * dial's angle. Corridors turns presses into tasks: Turn moves the dial and then the board, Go
 * puts a gate to the board, and Enter darkens the scene so that Draw can set it anew unseen.
 */
#include "interface/cursors.h"
#include "levels/levelext/games.h"
#include "shell/game.h"
#include "story/remarks.h"

// --- The board

void Maze::Go(int gate) {
  // A wrong gate throws the whole board back to its defaults, room and sign alike. A right one
  // leaves the sign as it stands, and in the last chamber it sets is_out instead of counting past
  // kChambers.
  if (gate != Arrow()) {
    *this = {};
  } else if (room < kChambers) {
    ++room;
  } else {
    is_out = true;
  }
}

// How far the dial is turned from one sign to the next, and for the first.
static constexpr float kSign = 1.256f, kFirstSign = 0.837333f;

void to_json(Json& record, const Maze& maze) {
  record = {{"room", maze.room},
            {"gate", maze.IsOpen() ? 1 : 0},
            {"arrow", maze.Arrow()},
            {"symbols", kFirstSign + kSign * float(maze.sign)}};
}

void from_json(const Json& record, Maze& maze) {
  record.at("room").get_to(maze.room);
  if (const auto dial = record.find("symbols"); dial != record.end()) {
    // Sign 2 is written as 0.837333 + 2 * 1.256 = 3.349333 and comes back as 2. Rounding, not
    // cutting off, keeps a float a hair below 2 from becoming 1. Gate and arrow are written but
    // not read here.
    maze.sign = int(std::lround((dial->get<float>() - kFirstSign) / kSign));
  } else {
    record.at("sign").get_to(maze.sign);  // as earlier versions kept it
  }
}

// --- The mini-game: the corridors below the theatre, which move as the map is read. The pictures on a
// chamber's walls speak of one of the five signs.

namespace {

constexpr double kTurnAround = 1, kArrow = 0.3, kFade = 0.3, kDark = 0.5;
constexpr struct {
  int direction;
  Cursor cursor;
} kGates[] = {{1, CURSOR_LEFT}, {0, CURSOR_UP}, {-1, CURSOR_RIGHT}};

class Corridors : public BoardGame<Maze> {
 public:
  explicit Corridors(Game& game) : BoardGame(game, "mg_mgway4", "rm_den4") {
    ShutIn();
    WinInto("rm_yard4");
    BindRepeated(Part("obj", "left"), [this] { return Turn(1); });
    BindRepeated(Part("obj", "right"), [this] { return Turn(-1); });
    for (int chamber = 1; chamber <= Maze::kChambers; ++chamber) {
      for (int gate = 1; gate <= 3; ++gate) {
        const auto& [direction, cursor] = kGates[gate - 1];
        const std::string name = Chamber("spr", chamber) + "_gate" + std::to_string(gate);
        Bind(name, [this, way = direction] { return Go(way); });
        const Hover hand = HoverCursor(game, cursor);
        game.scene[name].OnHover(
            [this, name, hand] {
              if (board.IsOpen()) hand.enter(), game_.scene.Fade(name + "_light", 1, kFade);
            },
            [this, name, hand] { hand.leave(), game_.scene.Fade(name + "_light", 0, kFade); });
      }
    }
  }

 private:
  std::string Chamber(const std::string& kind, int number) const {
    return Part(kind, "back") + std::to_string(number);
  }

  void Draw() override {
    for (int chamber = 1; chamber <= Maze::kChambers; ++chamber) {
      const bool is_here = chamber == board.room;
      game_.scene[Chamber("obj", chamber)].Opacity(is_here ? 1 : 0).Input(is_here);
      ShowOpen(chamber, is_here && board.IsOpen() ? 1 : 0, 0);
    }
    game_.scene[Part("spr", "symbols")].Rotation(kFirstSign + kSign * float(board.sign));
    game_.scene[Part("spr", "arrow")].Rotation(float(-board.Arrow()));
  }

  void ShowOpen(int chamber, float opacity, double seconds) {
    const auto show = [this, opacity, seconds](const std::string& object) {
      if (seconds > 0) {
        game_.scene.Fade(object, opacity, seconds, smooth);
      } else {
        // A fade still running would go on changing the opacity, so it is stopped before the value
        // is set.
        game_.scene.StopTrack(object, Property::Opacity);
        game_.scene[object].Opacity(opacity);
      }
    };
    show(Chamber("obj", chamber) + "_gates");
    for (int sign = 1; sign <= 3; ++sign) {
      show(Chamber("spr", chamber) + "_symbol" + std::to_string(sign) + "_light");
    }
  }

  Task Turn(int way) {
    if (board.IsOpen()) ShowOpen(board.room, 0, kFade);
    Sound("move");
    // The dial goes on by one sign from where it hangs, and Draw sets the board's own angle at the
    // end. Five signs make 5 * 1.256 = 6.28, nearly a full circle, so starting over from the first
    // sign wouldn't show.
    const float from = game_.scene[Part("spr", "symbols")]->rotation;
    // Kept from before the turn, for the swing takes 0.3 seconds for each unit between the old
    // arrow and the new: from 1 to -1 it lasts 0.6.
    const int arrow = board.Arrow();
    const std::vector<Key> turn{{0, smooth, from}, {kTurnAround, smooth, from + kSign * float(way)}};
    co_await game_.scene.Animated(Part("spr", "symbols"), Property::Rotation, turn);
    board.Turn(way);
    const int distance = std::abs(board.Arrow() - arrow);
    if (distance > 0) {
      Sound("move_2");
      const std::vector<Key> swing{{0, smooth, -arrow}, {kArrow * distance, smooth, -board.Arrow()}};
      co_await game_.scene.Animated(Part("spr", "arrow"), Property::Rotation, swing);
    }
    if (board.IsOpen()) {
      ShowOpen(board.room, 1, kFade);
      co_await game_.scene.Wait(kFade);
    }
    Draw();
  }

  Task Go(int way) {
    if (!board.IsOpen()) {
      ShowBbt(game_, "bbt_mgway4_barred");
      co_return;
    }
    Sound("way");
    // Asked before the board moves, because Go changes the room or resets the maze, and the arrow
    // to compare with may change too.
    if (way != board.Arrow()) ShowBbt(game_, "bbt_mgway4_wrong");
    board.Go(way);
    if (!board.IsWon()) co_await Enter();
  }

  // It is dark between two chambers.
  Task Enter() {
    const std::vector<Key> dusk{{0, smooth, Tint{}}, {kDark, smooth, Tint{0, 0, 0}}},
        dawn{{0, smooth, Tint{0, 0, 0}}, {kDark, smooth, Tint{}}};
    co_await game_.scene.Animated("mg_mgway4", Property::Tint, dusk);
    Draw();
    co_await game_.scene.Animated("mg_mgway4", Property::Tint, dawn);
  }

  Task Clear() override {
    board = {};
    co_await Enter();
  }

  Task Solve() override {
    board.room = Maze::kChambers;
    co_await Enter();
    co_await game_.scene.Wait(1);
    board.is_out = true;
  }
};

}  // namespace

void AddWay(Game& game) { game.story.mini_games["mgway4"] = std::make_unique<Corridors>(game); }
