#include "levels/level1/travelmap1.h"

#include <functional>

#include "levels/level1/level1.h"
#include "shell/game.h"
#include "story/puzzles/mini_game.h"

// No route leads round, so there is only one way: the station behind which the goal lies.
int BalloonMap::NextToGoal() const {
  const std::function<bool(int, int)> leads = [&leads](int station, int from) {
    const std::vector<int>& links = Links(station);
    return station == kGoal || std::any_of(links.begin(), links.end(),
                                           [&](int next) { return next != from && leads(next, station); });
  };
  for (const int station : Links(current)) {
    if (leads(station, current)) return station;
  }
  return current;
}

namespace {

constexpr Curve smooth = Curve::Smooth;
constexpr double kFlight = 0.5, kFade = 0.3;
constexpr const char* kBalloon = "obj_travelmap1_point";
constexpr std::array<Point, BalloonMap::kStations> kPlaces{{{-193, -118},
                                                            {-131, -133},
                                                            {-109, -94},
                                                            {-131, -21},
                                                            {-92, -155},
                                                            {-55, 1},
                                                            {-36, -95},
                                                            {25, 0},
                                                            {43, 85},
                                                            {77, -47},
                                                            {149, -113},
                                                            {165, -4},
                                                            {217, -94}}};

class TravelGame : public BoardGame<BalloonMap> {
 public:
  explicit TravelGame(Game& game) : BoardGame(game, "zz_travelmap1", "rm_featshall1") {
    for (int station = 1; station <= BalloonMap::kStations; ++station) {
      Bind(Station(station), [this, station] { return FlyTo(station); });
    }
    Draw();
  }

 private:
  std::string Station(int station) const { return Part("obj", "item", station); }
  static Point PlaceOf(int station) { return kPlaces[std::size_t(station - 1)]; }

  // Only where the balloon can go from here is there a light.
  void Draw() override {
    game_.scene[kBalloon].Position(PlaceOf(board.current)).Opacity(1);
    for (int station = 1; station <= BalloonMap::kStations; ++station) {
      Light(station, board.CanReach(station));
    }
  }

  void DrawWon() override { game_.scene[kBalloon].Position(PlaceOf(BalloonMap::kGoal)); }

  void Light(int station, bool on) {
    game_.scene[Station(station)].Input(on);
    game_.scene[Part("spr", "item", station) + "_light"].Opacity(on ? 1 : 0);
  }
  void DarkenAll() {
    for (int station = 1; station <= BalloonMap::kStations; ++station) Light(station, false);
  }

  Task FlyTo(int station) {
    const std::vector<Key> way{{0, smooth, PlaceOf(board.current)}, {kFlight, smooth, PlaceOf(station)}};
    DarkenAll();
    game_.story.sound.Effect("aud_mmg_zz_travelmap1_click_" + std::to_string(game_.scene.Random(1, 3)));
    co_await game_.scene.Animated(kBalloon, Property::Position, way);
    board.current = station;
    Draw();
  }

  // It goes out here and comes to light there.
  Task Vanish(int to) {
    const std::vector<Key> out{{0, smooth, 1}, {kFade, smooth, 0}}, in{{0, smooth, 0}, {kFade, smooth, 1}};
    DarkenAll();
    co_await game_.scene.Animated(kBalloon, Property::Opacity, out);
    game_.scene[kBalloon].Position(PlaceOf(to));
    co_await game_.scene.Animated(kBalloon, Property::Opacity, in);
  }

  Task Clear() override {
    if (board.current != 1) co_await Vanish(1);
  }

  Task Solve() override {
    co_await Vanish(BalloonMap::kGoal);
    board.current = BalloonMap::kGoal;
  }

  std::string NextPress() const override { return Station(board.NextToGoal()); }

  Task Celebrate() override { co_await game_.Play(Part("anm", "drawer_open"), "aud_zz_travelmap1_open_win"); }
};

}  // namespace

void AddTravelMap(Game& game) { game.story.mini_games["travelmap1"] = std::make_unique<TravelGame>(game); }
