/*
 * Builds a plaque from code, slides it in and out along x, and leads from its button to a gallery.
 * Show sends a message that makes the other plaques hide, picks a height and starts the slide;
 * Arrived then allows presses and starts the countdown, which ends in Hide. The flag is_shown_
 * drops as soon as Hide begins, while the object stays visible until the slide is over. Parts are
 * found by names built from the widget's name, so the constructor makes them before it binds
 * anything to them.
 */
#include "interface/plaque.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "interface/clear_height.h"
#include "runtime/json.h"
#include "shell/game.h"
#include "shell/menu_ways.h"
#include "shell/names.h"

namespace {

constexpr float kOutX = -200, kInX = 200;
// Measured from the plaque's own point: 190 to the left, 140 to the right, 60 up and 60 down.
constexpr Rect kPlaqueArea{-190, -60, 330, 120};
constexpr float kUsualY = 330, kTopY = 62, kFootY = 590, kStepY = 28;
constexpr double kPlaqueSlideSeconds = 0.6, kStaySeconds = 3;
constexpr double kZoneSeconds = 0.7;  // an open zone closes before the gallery comes
constexpr const char* kShown = "Command_Plaque_Shown";

void Write(Scene& scene, const std::string& name, const std::string& plaque, float y, float letters) {
  TextLook& text = scene.Make(name, Kind::Text, plaque).Position({2, y}).Input(false).Get()->text;
  text.size = letters;
  text.wrap = 170;
}

// The parts hang, directly or through the button, on one object, so sliding that object's x
// carries them all. It starts out at x -200.
void MakeParts(Scene& scene, const std::string& widget) {
  const std::string plaque = "obj_" + widget, button = plaque + "_button", picture = "interface/spr_plaque";
  scene.Make(plaque, Kind::Plain, widget).Position({kOutX, kUsualY});
  scene.Make("spr_" + widget + "_back", Kind::Plain, plaque)
      .Picture(picture)
      .X(-46)
      .Hit(Rect{-144, -60, 300, 120});
  scene.Make("spr_" + widget + "_icon", Kind::Plain, plaque).Position({-132, 0}).Size({66, 66}).Input(false);
  Write(scene, "txt_" + widget + "_name", plaque, 0, 22);
  scene.Make(button, Kind::Plain, plaque).Picture(picture + "_button").X(114).Hit(Rect{-26, -40, 52, 80});
  scene.Make("spr_" + widget + "_button_focus", Kind::Plain, button)
      .Picture(picture + "_button_focus")
      .Opacity(0)
      .Input(false);
}

}  // namespace

Plaque::Plaque(Game& game, const std::string& name, float depth, Kind kind)
    : game_(game), name_("int_" + name), kind_(kind) {
  // Several plaques use this widget, so it is loaded only if its object is not in the scene yet.
  if (!game.scene.HasObject("spr_plaque")) game.interface.LoadWidget("plaque");
  game.scene.MakeStored(name_, ::Kind::Plain).Visible(false).Active(false);
  game.interface.WidgetAdd(name, depth, -1);
  MakeParts(game.scene, name_);
  if (kind == Kind::Find) game.scene[Part("spr", "_back")].OnPress([this] { Hide(); });

  const std::string button = Part("obj", "_button");
  game.interface.BindGlow(button, Part("spr", "_button_focus"));
  game.scene[button].OnPress([this] { GoToGallery(); });
  if (kind == Kind::Feast) {
    // What was earned has a name that says little by itself.
    game.scene[Part("txt", "_name")].Y(11);
    Write(game.scene, Part("txt", "_kind"), Part("obj"), -19, 16);
    game.scene[Part("txt", "_kind")].TextId("str_achievement").Get()->text.colour = 0xC89654;

    game.scene[button].AddHover([this] { HoldCountdown(true); }, [this] { HoldCountdown(false); });
  }
  // A plaque's own announcement comes back to it as well; the comparison of names keeps it from
  // hiding itself.
  other_shown_ = game.messages.Subscribe(kShown, [this](const Messages::Fields& fields) {
    if (fields["plaque"].get<std::string>() != name_) Hide();
  });
}

bool Plaque::IsOnScreen() const { return game_.scene[name_]->visible; }
std::string Plaque::Gallery() const { return "rm_" + GetObjectName(name_); }

void Plaque::Show(const std::string& thing, const std::string& text_id) {
  Scene& scene = game_.scene;
  const bool is_feast = kind_ == Kind::Feast, has_gallery = game_.modules.contains(Gallery());
  is_shown_ = true;
  game_.messages.Send(kShown, {{"plaque", name_}});
  // A countdown left from the last showing would otherwise send the new one away too early.
  scene.StopTimer(Part("tmr", "_hide"));
  scene[Part("spr", "_icon")].Picture("things/" + thing);
  scene[Part("txt", "_name")].TextId(text_id);
  // Without a module for the gallery the button is neither seen nor pressed.
  scene[Part("obj", "_button")].Visible(has_gallery).Input(has_gallery);
  scene[name_].Visible(true).Active(true).Input(true);
  game_.story.sound.PlayAudio("sfx", is_feast ? "audio/aud_achievement_show" : "audio/aud_clue_show");

  // A feast's plaque goes out before it comes in again; a find's begins anew.
  const std::string plaque = Part("obj");
  constexpr Curve curve = Curve::Decelerating;
  const float x = is_feast ? scene[plaque]->position->x : kOutX;
  // The way out takes its share of the full slide: from x 200 it is 400 / 400 * 0.6 = 0.6 seconds,
  // from x 0 it is 0.3. A find starts at -200, so this is 0 and it comes in directly.
  const double back = double((x - kOutX) / (kInX - kOutX)) * kPlaqueSlideSeconds;
  // The height changes only while the plaque is fully out; one that is still partly in view keeps
  // its y and doesn't jump.
  if (x == kOutX) scene[plaque].Y(Height());
  scene[plaque].Input(false);
  scene.Animate(plaque, Property::X,
                {{0, curve, x}, {back, curve, kOutX}, {back + kPlaqueSlideSeconds, curve, kInX}},
                [this] { Arrived(); });
}

// At its usual height, or as near to that as nothing is hidden. The spell scale may slide in meanwhile.
float Plaque::Height() const {
  const Scene& scene = game_.scene;
  const Point edge = scene.ToLayout(*scene.Find(name_));
  // Where the plaque will stand once it is in, not where it is now. The y is still relative, since
  // each height tried is added to it.
  const Rect area{edge.x + kInX + kPlaqueArea.x, kPlaqueArea.y, kPlaqueArea.w, kPlaqueArea.h};
  std::vector<float> heights{kUsualY};
  // Steps away from the usual height, up before down: 330, 302, 358, 274, 386 and so on to 78 and
  // 582. The nearest heights thus come first.
  for (float away = kStepY; away <= kUsualY - kTopY; away += kStepY) {
    heights.push_back(kUsualY - away);
    if (kUsualY + away <= kFootY) heights.push_back(kUsualY + away);
  }
  const Rect scale = game_.interface.scale_panel.Reach();
  // Heights clear of the spell scale move to the front. The stable partition keeps the nearest
  // first within both groups, and no height is dropped, so there is still a choice if the scale is
  // in the way everywhere.
  std::stable_partition(heights.begin(), heights.end(), [&](float y) {
    return Overlap(scale, {area.x, area.y + y, area.w, area.h}).h == 0;
  });
  return ClearHeight(game_, Wanted::Presses, area, heights);
}

void Plaque::Arrived() {
  game_.scene[Part("obj")].Input(true);
  if (kind_ == Kind::Feast) {
    game_.scene.Make(Part("pfx", "_anim"), ::Kind::Sparkle, Part("obj"))
        .Position(game_.scene[Part("spr", "_icon")]->position)
        .Scale(2)
        .Input(false)
        .Active(true);
  }
  // Set on arrival, so the three seconds don't include the slide.
  game_.scene.SetTimer(Part("tmr", "_hide"), kStaySeconds, [this] { Hide(); });
}

// On entering, the rest of the countdown is put aside in left_; on leaving, it goes on from there,
// so 1.2 seconds left stay 1.2. The exchange empties left_, so a rest is used once. If the plaque
// has begun to leave meanwhile, no new timer is set.
void Plaque::HoldCountdown(bool on) {
  const std::string timer = Part("tmr", "_hide");
  if (on) {
    left_ = game_.scene.TimerLeft(timer);
    game_.scene.StopTimer(timer);
  } else if (const double left = std::exchange(left_, 0); left > 0 && is_shown_) {
    game_.scene.SetTimer(timer, left, [this] { Hide(); });
  }
}

void Plaque::Hide() {
  // The countdown, a press, another plaque and the way to the gallery can all end up here; only
  // the first call after a Show plays the sound and starts the slide.
  if (!std::exchange(is_shown_, false)) return;
  Scene& scene = game_.scene;
  const std::string plaque = Part("obj");
  scene.StopTimer(Part("tmr", "_hide"));
  scene[name_].Input(false);
  game_.story.sound.PlayAudio("sfx",
                              kind_ == Kind::Feast ? "audio/aud_achievement_hide" : "audio/aud_clue_hide");
  // Starts from the present x, so a plaque that is still coming in turns back without a jump.
  scene.Animate(plaque, Property::X,
                {{0, Curve::Accelerating, scene[plaque]->position->x},
                 {kPlaqueSlideSeconds, Curve::Accelerating, kOutX}},
                [this] {
                  game_.scene[name_].Visible(false).Active(false);
                  if (kind_ == Kind::Feast) game_.scene[Part("pfx", "_anim")].Active(false);
                });
}

// The visit leaves no trace: the gallery leads back to where the player was.
void Plaque::GoToGallery() {
  game_.story.sound.PlayAudio("sfx", "audio/aud_click_menu");
  Hide();
  const bool is_covered = game_.zones.IsInSubRoom();
  // With no sub-room open there is nothing to wait for.
  if (!is_covered) return GotoGallery(game_, GetObjectName(name_));
  game_.zones.CloseSubRoom(true);
  game_.scene.After(kZoneSeconds, [this] {
    game_.Lock(false);
    GotoGallery(game_, GetObjectName(name_));
  });
}
