/*
 * Runs a puzzle of four coupled rings, in two stages. Until `use_comet4` is done, the rings lie
 * apart and take no input; SetComet marks the event, lets them glide home, calls the event's
 * handlers and begins the game. After that, Choose picks a ring and shows the two buttons on it,
 * and Turn passes the press to the board and animates the rings that changed. The board counts in
 * eighths of a turn, while its record holds radians.
 */
#include "interface/cursors.h"
#include "levels/levelext/games.h"
#include "shell/game.h"
#include "story/drops.h"
#include "story/remarks.h"

// --- The board

void Orrery::Turn(int ring, int way) {
  struct Coupling {
    int other, way;
  };
  // By ring, starting with ring 1. From the opening 6, 1, -6, 3, turning ring 1 by 1 also turns
  // ring 3 by -1, which gives 7, 1, -7, 3.
  constexpr Coupling kCouplings[] = {{3, -1}, {1, -1}, {4, -1}, {2, 1}};
  const Coupling& coupling = kCouplings[ring - 1];
  const auto turn = [this](int which, int by) {
    int& eighths = turns[std::size_t(which - 1)];
    // The remainder keeps its sign, so a ring stays between -7 and 7 and comes to 0 from either
    // side: 7 + 1 and -7 - 1 both end at 0.
    eighths = (eighths + by) % kEighths;
  };
  turn(ring, way);
  turn(coupling.other, coupling.way * way);
}

bool Orrery::IsSound() const {
  // The same range that Turn keeps, -7 to 7.
  return std::all_of(turns.begin(), turns.end(), [](int eighths) { return std::abs(eighths) < kEighths; });
}

void to_json(Json& record, const Orrery& orrery) {
  std::array<double, Orrery::kRings> angles{};
  for (std::size_t i = 0; i < angles.size(); ++i) angles[i] = orrery.turns[i] * Orrery::kEighth;
  record["angles"] = angles;
}

void from_json(const Json& record, Orrery& orrery) {
  // Dividing alone could land just below a whole number and lose an eighth, so the quotient is
  // rounded: 4.71 / 0.785 gives 6. A record without `angles` throws.
  const auto angles = record.at("angles").get<std::array<double, Orrery::kRings>>();
  for (std::size_t i = 0; i < angles.size(); ++i)
    orrery.turns[i] = int(std::lround(angles[i] / Orrery::kEighth));
}

// --- The mini-game: the machine of planets. It lies in pieces until its comet is back; then the planets want
// to stand in one line.

namespace {

constexpr float kHandles[] = {94, 146, 204, 252};                     // where the chosen ring is held
constexpr Point kApart[] = {{0, -24}, {-26, 26}, {0, 44}, {16, 10}};  // how they lie before
// Seconds: the rings lie apart until 2 and are home at 4; a turn takes 0.3, and a skip 0.5.
constexpr double kLies = 2, kHome = 4, kTurn = 0.3, kSkip = 0.5;

class Planets : public BoardGame<Orrery> {
 public:
  explicit Planets(Game& game) : BoardGame(game, "mg_mguniverse4", "rm_house4") {
    for (int ring = 1; ring <= Orrery::kRings; ++ring) {
      game.scene[Ring(ring)]
          .Position(kApart[ring - 1])
          .OnPress([this, ring] { Choose(ring); })
          .OnHover(HoverCursor(game, CURSOR_HAND));
    }
    for (const int way : {1, -1}) {
      BindRepeated(Part("obj", "button", way == 1 ? 1 : 2), [this, way] { return Turn(way); });
    }
    // Stays so until DrawComet turns the input on.
    game.scene[Part("obj", "items")].Input(false);
    BindComet();
    Offer({{"compass4"}, {"boneforceps4"}}, Handing::WithTheWin);
  }

 private:
  std::string Ring(int number) const { return Part("spr", "item", number); }

  bool IsReady() const override { return game_.progress.IsEventDone("use_comet4"); }

  // --- The comet

  void BindComet() {
    const std::string place = Part("obj", "use_comet4");
    game_.scene[place]
        .OnPress([this] {
          ShowMissing(game_, Part("anm", "comet4_idle"), "aud_xx_mg_mguniverse4_mg",
                      "bbt_mguniverse4_use_comet4");
        })
        .OnHover(HoverCursor(game_, CURSOR_USE));
    // The hint to use the comet waits for the opened machine and all four pieces; the win in turn
    // waits for the comet.
    game_.story.walkthrough.AddStep(
        {"use_comet4",
         "rm_house4",
         {"opn_mguniverse4", "get_comet4_1", "get_comet4_2", "get_comet4_3", "get_comet4_4"}},
        {.type = "use", .thing = "inv_comet4", .place = place, .room = "mg_mguniverse4"});
    game_.story.walkthrough.AddStep({"win_mguniverse4", "rm_house4", {"use_comet4"}});
    game_.modules["mg_mguniverse4"].use["comet4"].push_back([this, place] {
      // A refused use leaves everything as it was, and SetComet doesn't start.
      if (!ApplyObj(game_, "inv_comet4", place)) return false;
      SetComet();
      return true;
    });
    game_.events.AddSubscriber("use_comet4",
                               [this] { game_.interface.inventory.DeleteObject("inv_comet4"); });
    game_.events.AddSubscriber(
        "use_comet4", [this] { DrawComet(); }, "mg_mguniverse4");
  }

  Task SetComet() {
    game_.Lock(true);
    // Marked before the flight, so IsReady already holds while the rings are still moving.
    game_.progress.SetEventDone("use_comet4");
    game_.interface.inventory.DeleteObject("inv_comet4");
    game_.scene[Part("obj", "use_comet4")].Delete();
    game_.story.stage.AnimPlay(Part("anm", "use_comet4"), {}, "aud_use_comet4");
    for (int ring = 1; ring <= Orrery::kRings; ++ring) {
      const Point apart = kApart[ring - 1];
      game_.scene.Animate(Ring(ring), Property::Position,
                          {{0, smooth, apart}, {kLies, smooth, apart}, {kHome, smooth, Point{}}});
    }
    co_await game_.scene.Wait(kHome);
    game_.Lock(false);
    // The handlers wait for the end of the flight, because DrawComet puts the rings home at once
    // and would cut it short. Begin comes last, when the rings can take input.
    game_.events.CallEventHandler("use_comet4");
    Begin();
  }

  void DrawComet() {
    game_.scene[Part("obj", "use_comet4")].Delete();
    game_.scene[Part("anm", "use_comet4")].Opacity(1).Frame(100);
    game_.scene[Part("obj", "items")].Input(true);
    for (int ring = 1; ring <= Orrery::kRings; ++ring) game_.scene[Ring(ring)].Position({});
  }

  // --- The rings

  void Draw() override {
    for (int ring = 1; ring <= Orrery::kRings; ++ring) {
      game_.scene[Ring(ring)].Rotation(float(board.turns[std::size_t(ring - 1)] * Orrery::kEighth));
    }
    // Turn needs a ring from 1 to 4 for its index, so the buttons are hidden and deaf while none
    // is chosen.
    if (chosen_ == 0) game_.scene[Part("obj", "buttons")].Opacity(0).Input(false);
  }

  void Choose(int ring) {
    chosen_ = ring;
    game_.scene[Part("obj", "buttons")]
        .Attach(Ring(ring))
        .Position({kHandles[ring - 1], 0})
        .Opacity(1)
        .Input(true);
  }

  Task Turn(int way) {
    // The old state is kept to tell which rings have moved, normally the chosen one and its
    // partner.
    const Orrery before = board;
    board.Turn(chosen_, way);
    Sound("move");
    for (int ring = 1; ring <= Orrery::kRings; ++ring) {
      const int from = before.turns[std::size_t(ring - 1)], to = board.turns[std::size_t(ring - 1)];
      if (from == to) continue;
      // A full turn counts as none, but is seen as one.
      const int by = std::abs(to - from) == 1 ? to - from : from > 0 ? 1 : -1;
      // From 7 to 0 the difference is -7, so the step becomes 1 and the ring runs on to 8 eighths
      // instead of spinning back. Draw then sets it to 0, which looks the same to within a hair.
      game_.scene.Animate(
          Ring(ring), Property::Rotation,
          {{0, smooth, from * Orrery::kEighth}, {kTurn, smooth, (from + by) * Orrery::kEighth}});
    }
    co_await game_.scene.Wait(kTurn);
    Draw();
  }

  Task Clear() override {
    // The next Draw hides the buttons.
    chosen_ = 0;
    co_return;
  }

  Task Solve() override {
    chosen_ = 0;
    for (int ring = 1; ring <= Orrery::kRings; ++ring) {
      const int eighths = board.turns[std::size_t(ring - 1)];
      // Each ring takes the shorter way: 6 eighths go forward to a full turn, -6 back to a full
      // negative one, and 4 or less return to 0.
      const double goal = eighths > 4 ? 2 * M_PI : eighths < -4 ? -2 * M_PI : 0;
      game_.scene.Animate(Ring(ring), Property::Rotation,
                          {{0, smooth, eighths * Orrery::kEighth}, {kSkip, smooth, goal}});
    }
    co_await game_.scene.Wait(kSkip);
    // The board is solved after the animation, which starts from its old values; Draw then
    // replaces a full turn by 0.
    board.Solve();
    Draw();
  }

  Task Celebrate() override {
    game_.scene[Part("obj", "buttons")].Opacity(0);
    co_await game_.Play(Part("anm", "cap_open"), "aud_mg_mguniverse4_win");
  }

  void DrawWon() override {
    // Draw comes before the deletion because it still reaches for the buttons when no ring is
    // chosen.
    Draw();
    game_.scene[Part("obj", "buttons")].Delete();
    game_.scene[Part("obj", "items")].Input(false);
    game_.scene[Part("anm", "cap_open")].Opacity(1).Frame(100);
  }

  int chosen_ = 0;  // the ring that is held
};

}  // namespace

void AddUniverse(Game& game) { game.story.mini_games["mguniverse4"] = std::make_unique<Planets>(game); }
