/*
 * Runs the puzzle in which eight fixed steps bring a sun to the middle of a bounded sky. Sky holds
 * the position and the rules, and SunLock turns a press on a ray into an animated step. The board
 * changes only once the sun has arrived. NextPress searches the same steps for a hint, and
 * AddSunLock registers the game under firewood3.
 */
#include <deque>
#include <map>

#include "levels/level3/level3.h"
#include "shell/game.h"
#include "story/movements.h"
#include "story/puzzles/mini_game.h"

// The sun lock of the little chest. Eight rays lie round a night sky, and each sends the sun as far as the
// ray is long. It wants to be in the middle.

namespace {

constexpr Board kAway{{0, 0}, {0, -180}}, kHere{{1, 1}, {0, 0}};
constexpr double kMoveSeconds = 0.5;
constexpr const char* kSun = "spr_firewood3_sun";

struct Sky {
  static constexpr int kEdge = 120;
  static constexpr std::array<std::array<int, 2>, 8> kRays{
      {{0, -35}, {15, -15}, {30, 0}, {35, 15}, {0, 15}, {-40, 25}, {-20, 0}, {-15, -30}}};

  std::array<int, 2> position{-25, -40};

  Sky After(std::size_t ray) const { return {{position[0] + kRays[ray][0], position[1] + kRays[ray][1]}}; }
  bool IsWon() const { return position == std::array{0, 0}; }
  // The edge itself still counts as sky. The bound also leaves NextPress a finite number of places
  // to search.
  bool IsSound() const {
    return std::all_of(position.begin(), position.end(), [](int at) { return std::abs(at) <= kEdge; });
  }
  Point Place() const { return {float(position[0]), float(position[1])}; }
};
// Only the position is saved, since the rays are the same for every board.
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE(Sky, position)

class SunLock : public BoardGame<Sky> {
 public:
  explicit SunLock(Game& game) : BoardGame(game, "zz_firewood3", "rm_hut3") {
    for (int ray = 1; ray <= int(Sky::kRays.size()); ++ray) {
      // Rays count from one in the scene's names and from zero in kRays, hence the step down by
      // one.
      BindRepeated(
          Part("obj", "ray", ray), [this, ray] { return Move(std::size_t(ray - 1)); },
          Part("spr", "arrow", ray));
    }
  }

 private:
  void Draw() override { game_.scene[kSun].Position(board.Place()); }

  Task Move(std::size_t ray) {
    const Sky next = board.After(ray);
    // With the sun at 100 across, ray 3 would take it to 130, so the press does nothing and makes
    // no sound.
    if (!next.IsSound()) co_return;  // the sky ends there
    const std::vector<Key> way{{0, smooth, board.Place()}, {kMoveSeconds, smooth, next.Place()}};
    game_.story.sound.Effect("aud_mmg_zz_firewood3_" + std::to_string(game_.scene.Random(1, 4)));
    co_await game_.scene.Animated(kSun, Property::Position, way);
    board = next;
  }

  // The first ray of a shortest way to the middle.
  std::string NextPress() const override {
    // This is a breadth-first search, so the first way found is a shortest one. Each place
    // remembers only the ray with which its way began. From the opening place (-25, -40), rays 3,
    // 4 and 6 lead by (5, -40) and (40, -25) to (0, 0), and the answer is ray 3. The result is
    // empty when there is no way, or when the sun is already in the middle.
    std::map<std::array<int, 2>, int> first_rays;
    std::deque<Sky> reached{board};
    for (; !reached.empty(); reached.pop_front()) {
      const Sky here = reached.front();
      for (std::size_t ray = 0; ray < Sky::kRays.size(); ++ray) {
        const Sky next = here.After(ray);
        if (!next.IsSound() || next.position == board.position || first_rays.contains(next.position))
          continue;
        // The starting place is never put in the map, so a step from it begins a way of its own;
        // later steps inherit the first ray.
        const int first = here.position == board.position ? int(ray) + 1 : first_rays[here.position];
        if (next.IsWon()) return Part("obj", "ray", first);
        first_rays[next.position] = first;
        reached.push_back(next);
      }
    }
    return "";
  }

  Task Appear() override { return FoldBoard(game_, Part("obj", "mmg"), kAway, kHere); }

  // It goes down, and rises where it belongs.
  Task Solve() override {
    const std::vector<Key> sets{{0, smooth, 1}, {kMoveSeconds, smooth, 0}},
        rises{{0, smooth, 0}, {kMoveSeconds, smooth, 1}};
    co_await game_.scene.Animated(kSun, Property::Opacity, sets);
    board.position = {0, 0};
    Draw();
    co_await game_.scene.Animated(kSun, Property::Opacity, rises);
  }

  // The lid of the chest goes up.
  Task Celebrate() override {
    Task folded = FoldBoard(game_, Part("obj", "mmg"), kHere, kAway);
    co_await folded;
    co_await game_.Play(Part("anm", "cap_open"), "aud_zz_firewood3_open_mmg");
  }
};

}  // namespace

void AddSunLock(Game& game) { game.story.mini_games["firewood3"] = std::make_unique<SunLock>(game); }
