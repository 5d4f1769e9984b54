#include "interface/cursors.h"
#include "levels/levelext/games.h"
#include "shell/game.h"

// The shooting gallery in the lane. Two rows of tin animals go by without end, and a lamp throws the shadow
// of the one that is wanted.

namespace {

constexpr double kSpeed = 100, kDrop = 0.3;

// A row comes in at its beginning and leaves at 0. Its animals stand so far apart.
struct Row {
  float beginning, distance;
};
constexpr Row kRows[] = {{2000, 200}, {-1500, -150}};

class Shooting : public BoardGame<ShootingGallery> {
 public:
  explicit Shooting(Game& game) : BoardGame(game, "mg_mgshooting4", "rm_lane4") {
    for (int target = 1; target <= ShootingGallery::kTargets; ++target) SetOff(target);
    const std::string gallery = Part("obj", "items");
    game.scene[gallery].OnHover([this] { TakeAim(); }, [this] { LowerAim(); });
    game.scene[gallery].OnPress([this] { Play([this] { return Shoot(); }); });
    if (Object* const place = game.scene.Find(gallery)) place->on.move = [this] { Aim(); };
    Offer({{"token4"}, {"oillamp4"}});
    game.events.AddSubscriber(
        "get_token4", [this] { game_.scene[Part("spr", "token4_shadow")].Delete(); }, "mg_mgshooting4");
  }

 private:
  std::string Target(int number) const { return Part("obj", "item", number); }

  // Round and round: one loop for each animal.
  void SetOff(int target) {
    const Row& row = kRows[target > ShootingGallery::kTargets / 2];
    const float start = row.distance * float((target - 1) % (ShootingGallery::kTargets / 2));
    const double out = std::abs(start) / kSpeed, round = std::abs(row.beginning) / kSpeed;
    game_.scene.Animate(
        Target(target), Property::X,
        {{0, linear, start}, {out, linear, 0}, {out, linear, row.beginning}, {round, linear, start}}, {},
        true);
  }

  void Draw() override {
    for (int target = 1; target <= ShootingGallery::kTargets; ++target) {
      game_.scene.StopTrack(Target(target), Property::Opacity);
      game_.scene[Target(target)].Opacity(1);
    }
    ShowSign();
  }

  // Below the sheet a lamp burns for each that is hit.
  void ShowSign() {
    for (int sign = 1; sign <= int(ShootingGallery::kWanted.size()); ++sign) {
      game_.scene[Part("spr", "hit", sign)].Opacity(sign < board.current ? 1 : 0);
      game_.scene[Part("spr", "target", sign)].Opacity(sign == board.current ? 1 : 0);
    }
  }

  // The cross-hair takes the pointer's place while that is over the gallery.
  void TakeAim() {
    SetCursor(game_, CURSOR_NULL);
    game_.scene[Part("obj", "aim")].Opacity(1);
  }

  void Aim() {
    const Point at = game_.scene.PointerIn("mg_mgshooting4");
    game_.scene[Part("obj", "aim")].Position(at);
    game_.scene[Part("obj", "cannon")].X(at.x);
  }

  void LowerAim() {
    game_.scene[Part("obj", "aim")].Opacity(0);
    SetCursor(game_, CURSOR_DEFAULT);
  }

  Task Shoot() {
    Aim();
    game_.scene[Part("obj", "shoot")].Position(game_.scene[Part("obj", "aim")]->position);
    co_await game_.Play(Part("anm", "shoot"), "aud_mg_mgshooting4_shot");
    game_.scene[Part("anm", "shoot")].Opacity(0).Frame(0);
    const int target = TargetBelow();
    if (target == 0) co_return;

    Sound("hit");
    Fall(target);
    co_await game_.scene.Wait(kDrop);
    const int wanted = board.current;
    board.Hit(target);
    if (board.current == wanted) co_return;
    Sound("synbol");
    ShowSign();
  }

  // One that lies is no target; it is up again when it comes round.
  int TargetBelow() const {
    for (int target = 1; target <= ShootingGallery::kTargets; ++target) {
      if (!game_.scene.IsOver(Part("obj", "shoot"), Target(target))) continue;
      return game_.scene.Find(Target(target))->opacity == 1 ? target : 0;
    }
    return 0;
  }

  void Fall(int target) {
    const double back = std::max(std::abs(game_.scene[Target(target)]->position->x) / kSpeed, kDrop);
    game_.scene.Animate(Target(target), Property::Opacity,
                        {{0, smooth, 1}, {kDrop, smooth, 0}, {back, smooth, 0}, {back, smooth, 1}});
    game_.scene.Animate(Target(target), Property::Y,
                        {{0, Curve::Accelerating, 0}, {kDrop, Curve::Accelerating, 100}, {kDrop, smooth, 0}});
  }

  Task Solve() override {
    board.current = int(ShootingGallery::kWanted.size()) + 1;
    co_return;
  }

  Task Celebrate() override {
    LowerAim();
    const std::vector<Key> way{{0, smooth, game_.scene[Part("obj", "cannon")]->position->x},
                               {0.5, smooth, kDesignCentre.x}};
    co_await game_.scene.Animated(Part("obj", "cannon"), Property::X, way);
    co_await game_.Play(Part("anm", "win"), "aud_mg_mgshooting4_win");
  }

  void DrawWon() override {
    game_.scene[Part("obj", "target")].FadeAway(0.2);
    game_.scene[Part("obj", "items")].Input(false);
  }
};

}  // namespace

void AddShooting(Game& game) { game.story.mini_games["mgshooting4"] = std::make_unique<Shooting>(game); }
