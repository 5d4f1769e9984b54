/*
 * Runs a room with links to two pages and three pictures that can be enlarged. One number says
 * which picture is near and one flag says whether something moves; each press goes through that
 * flag, and the last animation of a movement clears it. Enlarging, putting back and going round
 * all start from fixed places, so the pictures must be at rest when a movement begins. The
 * pictures are drawn each time the room is about to open.
 */
#include "interface/scene_view.h"
#include "levels/menu/menu.h"
#include "shell/app.h"
#include "shell/game.h"

namespace {

constexpr int kViewCount = 3;
// One from each chapter, and none tells what happens there.
const SceneView kViews[kViewCount] = {{"level1/rm_street1"}, {"level2/rm_townsquare2"}, {"level3/rm_hut3"}};
constexpr Point kViewSize{960, 540};  // of a picture that is near
constexpr float kSmall = 0.3f, kNearest = 11;
constexpr float kDotX[kViewCount] = {-48, 0, 47};

const std::string kShade = "spr_sequel_screen_black", kHub = "obj_sequel_btn_screen_hub",
                  kDots = "spr_sequel_circles", kDot = "spr_sequel_circle";

std::string Picture(int number) { return "spr_sequel_screen_" + std::to_string(number); }

struct Home {
  Point place;
  float depth;
};
// Where a picture hangs when it isn't near. Number 1 is at (230, 640) with depth 3, number 2 at y
// = 400 with depth 2, and number 3 at y = 160 with depth 1.
Home HomeOf(int number) { return {{230, 880 - 240 * float(number)}, float(kViewCount + 1 - number)}; }

// A guest book, and three pictures on the wall that come nearer and go round.
class GuestBook {
 public:
  explicit GuestBook(Game& game) : game_(game) {
    LoadFrontRoom(game, "rm_sequel");
    for (int number = 1; number <= kViewCount; ++number) AddPicture(number);
    const auto leave = [this] { Leave(); };
    const auto write = [&game, leave](const std::string& page, const std::string& missing) {
      // If the page opens, the room is left at once. If not, a dialog is asked for with the given
      // text, and leaving is handed to it as the action.
      if (game.port.OpenPage(page)) return leave();
      game.interface.dialogs.common.Ask(missing, leave);
    };
    AddButtons(game, {{"obj_sequel_btn_back", "exit", leave},
                      {"obj_sequel_btn_rate", "exit", [write] { write("store", "norating"); }},
                      {"obj_sequel_btn_feedback", "exit", [write] { write("support", "nosupport"); }},
                      {"obj_sequel_btn_next", "next", [this] { Turn(1); }, 23, ""},
                      {"obj_sequel_btn_previous", "previous", [this] { Turn(-1); }, 23, ""},
                      {"obj_sequel_btn_close", "close", [this] { Press(near_); }, 23, ""}});
    game.scene[kShade].OnPress([this] { Press(near_); });
    game.scene["txt_sequel_text"].TextParam(0, game.app.Title());
    Flicker(game, "obj_sequel_lights");
  }

  void PreOpen() {
    for (int number = 1; number <= kViewCount; ++number) {
      ShowView(game_.app, game_.scene, Picture(number), kViews[number - 1], kViewSize);
    }
  }
  // With a picture near, going back first puts it on the wall; only the next time does it leave
  // the room.
  void Back() { near_ ? Press(near_) : Leave(); }

 private:
  void Leave() { game_.rooms.GotoRoom("rm_menu"); }

  void AddPicture(int number) {
    const std::string picture = Picture(number);
    const Home home = HomeOf(number);
    game_.scene[picture].Position(home.place).Depth(home.depth).Scale(kSmall);
    game_.interface.BindGlow(picture, picture + "_focus");
    game_.scene[picture].OnPress([this, number] { Press(number); });
  }

  // True when nothing else moves. Then something may, for so long.
  bool Begin(double seconds) {
    // Sets the flag and learns its old value in one step. Whoever gets true must start an
    // animation whose end clears the flag again, or no picture will ever move after that.
    if (std::exchange(is_moving_, true)) return false;
    game_.story.sound.PlayAudio("sfx", "audio/aud_click_menu");
    game_.port.TapDown(seconds);
    return true;
  }

  // The picture comes near; the one that is near goes back to its nail.
  void Press(int number) {
    // The number must be from 1 to 3, and while a picture is near it must be that one, since the
    // way back is worked out from it.
    if (!Begin(0.7)) return;
    Scene& scene = game_.scene;
    const std::string picture = Picture(number);
    const bool comes = near_ == 0;
    // One set of animations serves both ways by swapping the ends. Picture 1 comes from (230, 640)
    // at depth 3 to the centre at depth 11, and goes back from there to its place.
    const Home home = HomeOf(number), near{kDesignCentre, kNearest}, &from = comes ? home : near,
               &to = comes ? near : home;
    near_ = comes ? number : 0;
    scene.Animate(picture, Property::Position, {{0, smooth, from.place}, {0.3, smooth, to.place}});
    // Depth changes in the first 0.1 seconds of 0.3, so a coming picture is in front of the others
    // for most of its way.
    scene.Animate(picture, Property::Depth, {{0, linear, from.depth}, {0.1, linear, to.depth}});
    scene.Animate(picture, Property::Scale,
                  {{0, smooth, comes ? kSmall : 1}, {0.3, smooth, comes ? 1 : kSmall}});
    scene[kShade].Input(comes);
    scene.Fade(kShade, comes ? 0.6f : 0, 0.2);
    scene[kHub].Visible(comes).Active(comes).Input(comes);
    // The buttons stay clear for 0.1 seconds and are full at 0.4, just after the picture has
    // arrived. On the way back they are hidden at once.
    if (comes) scene.Animate(kHub, Property::Opacity, {{0, linear, 0}, {0.1, linear, 0}, {0.4, linear, 1}});
    scene[kDot].X(kDotX[number - 1]);
    // Uses the truth values as opacity: 0 to 1 when coming, 1 to 0 when going. It ends with the
    // movement of the picture, at 0.3 seconds, and therefore frees the next press.
    scene.Animate(kDots, Property::Opacity, {{0, linear, !comes}, {0.3, linear, comes}},
                  [this] { is_moving_ = false; });
  }

  // The next one takes the place of the one that is near, which leaves to that side.
  void Turn(int step) {
    constexpr Point kWay{1100, 0};
    if (!Begin(1.3)) return;
    Scene& scene = game_.scene;
    const int last = near_;
    // Goes round at both ends: from 3 a step of 1 gives (2 + 1 + 3) % 3 + 1 = 1, and from 1 a step
    // of -1 gives 3.
    near_ = (last - 1 + step + kViewCount) % kViewCount + 1;
    const std::string leaving = Picture(last), coming = Picture(near_);
    const Home home = HomeOf(last);
    // Two keys at the same second make a jump: the picture slides 1100 to the side and is then put
    // on its nail at once, instead of flying back across the screen.
    scene.Animate(leaving, Property::Position,
                  {{0, smooth, kDesignCentre},
                   {1, smooth, kDesignCentre + kWay * float(step)},
                   {1, smooth, home.place}});
    // Stays in front while it slides and drops to its own depth by 0.9, before the jump to the
    // wall at 1.
    scene.Animate(leaving, Property::Depth,
                  {{0, linear, kNearest}, {0.8, linear, kNearest}, {0.9, linear, home.depth}});
    scene.Animate(leaving, Property::Scale, {{0, smooth, 1}, {1, smooth, kSmall}});

    scene.Animate(coming, Property::Position,
                  {{0, smooth, HomeOf(near_).place}, {0.3, smooth, kDesignCentre}});
    scene[coming].Depth(kNearest);
    // This is the longest animation of the turn, as long as the time given to Begin, so its end
    // clears the flag. A shorter one would let a press in while the picture still grows.
    scene.Animate(coming, Property::Scale, {{0, smooth, 0.4f}, {1.3, smooth, 1}},
                  [this] { is_moving_ = false; });

    // The dot jumps to its new place at 0.3 seconds, exactly when the animation below has made it
    // invisible. Changing one of these times without the other would show the jump.
    scene.Animate(
        kDot, Property::X,
        {{0, linear, kDotX[last - 1]}, {0.3, linear, kDotX[last - 1]}, {0.3, linear, kDotX[near_ - 1]}});
    scene.Animate(kDot, Property::Opacity, {{0, linear, 1}, {0.3, linear, 0}, {1, linear, 1}});
    // The buttons are gone from 0.3 to 1 second and come back by 1.3, when presses are answered
    // again.
    scene.Animate(kHub, Property::Opacity,
                  {{0, linear, 1}, {0.3, linear, 0}, {1, linear, 0}, {1.3, linear, 1}});
  }

  Game& game_;
  int near_ = 0;  // the picture that is enlarged; 0: none
  bool is_moving_ = false;
};

}  // namespace

void AddSequel(Game& game) {
  // The two handlers keep the room's object alive, while its buttons and animations hold only a
  // plain pointer to it.
  const auto room = std::make_shared<GuestBook>(game);
  Module& module = game.modules["rm_sequel"];
  module.pre_open += [room] { room->PreOpen(); };
  module.back = [room] { room->Back(); };
}
