/*
 * Drives the buttons that the story hands to the player, each found through object and clip names
 * built from one short name. A button has an idle picture and an active one, and lighting it or
 * putting it out leaves just one of the two visible. The two tasks run over several frames and
 * hold back input meanwhile: the flight locks the whole game, the stirring only its own button.
 */
#include "interface/story_button.h"

#include "shell/game.h"
#include "story/remarks.h"

namespace {

constexpr double kShrinkSeconds = 0.3, kFlightSeconds = 1, kLandSeconds = 0.3;

std::string Button(const std::string& name) { return "obj_int_button_" + name; }
std::string Idle(const std::string& name) { return "anm_int_button_" + name + "_idle"; }
std::string Active(const std::string& name) { return "anm_int_button_" + name + "_active"; }

}  // namespace

void ShowStoryButton(Game& game, const std::string& name, bool on) {
  game.scene[Button(name)].Opacity(on ? 1 : 0).Input(on);
}

void LightStoryButton(Game& game, const std::string& name, bool on) {
  game.scene[Idle(name)].Opacity(on ? 0 : 1);
  game.scene[Active(name)].Opacity(on ? 1 : 0);
  if (on) {
    game.scene.Play(Active(name), {}, true);
  } else {
    game.scene.StopClip(Active(name));
  }
}

Task FlyIntoStoryButton(Game& game, std::string name, std::string thing) {
  Scene& scene = game.scene;
  game.Lock(true);
  scene[thing].AttachKeepingPlace(Interface::int_top).Input(false).Opacity(1);
  scene.Make("pfx_int_button_" + name, Kind::Sparkle, thing).Scale(2);
  // The ratio of widths shrinks the thing until it is as broad as the idle picture: 60 over 240
  // gives a scale of 0.25.
  const float size = Point(scene[Idle(name)]->size).x / Point(scene[thing]->size).x;
  const std::vector<Key> shrink{{0, linear, 1}, {kShrinkSeconds, linear, size}},
      flight{{0, smooth, scene.PlaceIn(Interface::int_top, thing)},
             {kFlightSeconds, smooth, scene.PlaceIn(Interface::int_top, Button(name))}},
      land{{0, linear, 0}, {kLandSeconds, linear, 1}};
  co_await scene.Animated(thing, Property::Scale, shrink);
  game.story.sound.PlayAudio("sfx", "audio/aud_morphing");
  co_await scene.Animated(thing, Property::Position, flight);
  co_await scene.Animated(Button(name), Property::Opacity, land);
  scene[thing].Delete();
  game.Lock(false);
}

Task StirStoryButton(Game& game, std::string name, std::string caption, std::string sound) {
  const std::string button = Button(name), glow = "spr_int_button_" + name + "_focus";
  game.scene[button].Input(false);
  // The track is stopped first, since one still running would go on writing over the opacity set
  // next.
  game.scene.StopTrack(glow, Property::Opacity);
  game.scene[glow].Opacity(0);
  ShowBbt(game, caption);
  co_await game.Play(Idle(name), sound);
  game.scene[button].Input(true);
}
