/*
 * Shows the found curios in a cabinet and brings one near when it is pressed. The constructor
 * builds the compartments, and Refresh shows or hides their curios by what has been found. TakeOut
 * and PutBack are a pair: they fade the curio and its big picture against each other under a game
 * lock, and the name in shown_ keeps the gallery from being left in between.
 */
#include "interface/cursors.h"
#include "levels/menu/menu.h"
#include "shell/game.h"

namespace {

constexpr int kShelves = 4, kPerShelf = 3;  // a shelf for each chapter
constexpr Point kFirstCurio{288, 200}, kCurioStep{224, 132};
constexpr float kCurio = 82;
constexpr Rect kCompartment{-102, -50, 204, 116};  // around the curio, which answers wherever that is touched
constexpr float kCurioLabelY = 120, kLowest = 750;  // the label lies below its curio where there is room
constexpr double kCurioFadeSeconds = 0.3;
constexpr const char* kBig = "obj_collectibles_big";

// They are never quite still.
const std::set<std::string> kLively{"collect_1_1", "collect_1_3", "collect_2_2",
                                    "collect_3_2", "collect_3_3", "collect_4_2"};

// The cabinet of curios: twelve compartments, and in them whatever the player has found. A curio tells its
// name when the pointer rests on it, and comes near when it is pressed.
class Collectibles {
 public:
  explicit Collectibles(Game& game) : game_(game), label_(game, "collectibles") {
    for (int shelf = 1; shelf <= kShelves; ++shelf) {
      for (int place = 1; place <= kPerShelf; ++place) {
        // The name carries shelf and place, and Refresh builds the event from it. The second place
        // on the third shelf is collect_3_2, at 288 + 224 = 512 and 200 + 2 * 132 = 464.
        AddSlot("collect_" + std::to_string(shelf) + "_" + std::to_string(place),
                kFirstCurio + Point{float(place - 1) * kCurioStep.x, float(shelf - 1) * kCurioStep.y});
      }
    }
    Sway("spr_collectibles_big");
    game.scene[kBig].OnPress([this] { PutBack(); });
  }

  void Refresh() {
    label_.Hide();
    for (const std::string& curio : curios_) {
      const bool is_found = game_.story.finds.IsGet("get_" + curio);
      // Full opacity is restored here because TakeOut may have left the curio faded out.
      game_.scene[Curio(curio)].Visible(is_found).Active(is_found).Input(is_found).Opacity(1);
    }
    shown_.clear();
    game_.scene[kBig].Visible(false).Input(false);
  }

  // What is being looked at has to be put back first.
  bool MayLeave() const { return shown_.empty(); }

 private:
  static std::string Curio(const std::string& name) { return "obj_collectibles_" + name; }

  void AddSlot(const std::string& curio, Point place) {
    Scene& scene = game_.scene;
    const std::string slot = Curio(curio) + "_light", light = "spr_collectibles_" + curio + "_light",
                      folder = "levels/menu/rm_collectibles/spr_collectibles_slot";
    scene.Make(slot, Kind::Plain, "obj_collectibles_shelves").Position(place).Picture(folder);
    scene.Make(light, Kind::Plain, slot).Picture(folder + "_light").Input(false).Opacity(0);
    // The curio's touch area spans the compartment, so a found one answers in place of its slot.
    // One not yet found takes no input, and then the slot's own hover gives the light without a
    // label.
    scene.Make(Curio(curio), Kind::Plain, slot)
        .Picture("things/" + curio)
        .Size({kCurio, kCurio})
        .Position({0, -8})
        .Hit(kCompartment);
    if (kLively.contains(curio)) Sway(Curio(curio));
    curios_.push_back(curio);

    const auto shine = [this, light](bool on) {
      game_.scene[light].Opacity(on ? 1 : 0);
      SetCursor(game_, on ? CURSOR_LOUPE : CURSOR_DEFAULT);
    };
    scene[slot].OnHover([shine] { shine(true); }, [shine] { shine(false); });
    scene[Curio(curio)]
        .OnHover(
            [this, shine, curio, place] {
              shine(true);
              const float below = place.y + kCurioLabelY;
              label_.Show("str_" + curio + "_name", "str_" + curio + "_description",
                          {place.x, below > kLowest ? place.y - kCurioLabelY : below});
            },
            [this, shine] {
              shine(false);
              label_.Hide();
            })
        .OnPress([this, curio] { TakeOut(curio); });
  }

  void Sway(const std::string& object) {
    constexpr float kTurn = 0.06f;
    // The period depends on how many curios were added before, so that neighbours do not swing in
    // step: collect_1_1 takes 3 seconds, collect_1_3 takes 3.6 and collect_2_2 takes 4.2. It also
    // ends at the angle it began with, so the loop has no jump.
    const double seconds = 3 + 0.3 * double(curios_.size() % 5);
    game_.scene.Animate(object, Property::Rotation,
                        {{0, smooth, -kTurn}, {seconds / 2, smooth, kTurn}, {seconds, smooth, -kTurn}}, {},
                        true);
  }

  void TakeOut(const std::string& curio) {
    Scene& scene = game_.scene;
    label_.Hide();
    // Held until the fade has ended. The big picture accepts a press only after that, so PutBack
    // cannot start while it is still coming.
    game_.Lock(true);
    shown_ = curio;
    scene["spr_collectibles_big"].Picture("things/" + curio).Size({300, 300});
    // The big picture was set swaying once, in the constructor. Only a lively curio may go on with
    // it; the rotation is reset so that a still one does not keep a tilt left by the one before.
    scene["spr_collectibles_big"].Active(kLively.contains(curio)).Rotation(0);
    scene["txt_collectibles_big_title"].TextId("str_" + curio + "_name");
    scene["txt_collectibles_big"].TextId("str_" + curio + "_description");
    scene.Fade(Curio(curio), 0, kCurioFadeSeconds);
    scene[kBig].Visible(true).Opacity(0);
    scene.Animate(kBig, Property::Opacity, {{0, smooth, 0}, {kCurioFadeSeconds, smooth, 1}}, [this] {
      game_.Lock(false);
      game_.scene[kBig].Input(true);
    });
  }

  void PutBack() {
    Scene& scene = game_.scene;
    game_.Lock(true);
    // Takes the name out and empties shown_ in one step, so MayLeave is true again from here on.
    scene.Fade(Curio(std::exchange(shown_, "")), 1, kCurioFadeSeconds);
    // Switched off at once: shown_ is empty now, and a second press would have no curio to fade
    // back in.
    scene[kBig].Input(false);
    scene.Animate(kBig, Property::Opacity, {{0, smooth, 1}, {kCurioFadeSeconds, smooth, 0}}, [this] {
      game_.Lock(false);
      // Hidden only after the fade, or the picture would vanish at once.
      game_.scene[kBig].Visible(false);
    });
  }

  Game& game_;
  Label label_;
  std::vector<std::string> curios_;
  std::string shown_;  // the one that was taken out
};

}  // namespace

void AddCollectibles(Game& game) {
  LoadFrontRoom(game, "rm_collectibles");
  const auto cabinet = std::make_shared<Collectibles>(game);
  AddGallery(game, {.name = "collectibles",
                    .refresh = [cabinet] { cabinet->Refresh(); },
                    .may_leave = [cabinet] { return cabinet->MayLeave(); }});
}
