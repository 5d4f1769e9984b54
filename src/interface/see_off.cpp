/*
 * Lets a found thing fly away on a carrier object in the top layer: the carrier moves and scales
 * while the thing itself fades.
 */
#include "interface/see_off.h"

#include "shell/game.h"

Task SeeOff(Game& game, std::string thing, std::string line, std::string sound) {
  constexpr double kLift = 0.35, kFades = 0.5, kSeconds = 1;
  Scene& scene = game.scene;
  game.story.sound.Effect(sound);
  const std::string carrier = "fly_" + thing;
  const Point from = scene.PlaceIn(Interface::int_top, thing);
  const bool has_line = scene.HasObject(line);
  const Point to = has_line ? scene.PlaceIn(Interface::int_top, line) : from;
  scene.Make(carrier, Kind::Plain, Interface::int_top).Position(from).Input(false);
  scene[thing].Input(false).AttachKeepingPlace(carrier);
  scene.Make("pfx_" + thing, Kind::Sparkle, carrier).Depth(10).Scale(2);
  scene.Animate(carrier, Property::Position,
                {{0, smooth, from}, {kLift, smooth, from}, {kSeconds, smooth, to}});
  scene.Animate(carrier, Property::Scale,
                {{0, smooth, 1}, {kLift, smooth, 1.4}, {kSeconds, smooth, has_line ? 0.6 : 1.4}});
  // All three animations last one second, so waiting for the fade is enough before the carrier is
  // deleted. The thing stays fully visible for the first half.
  const std::vector<Key> fade{{0, linear, 1}, {kFades, linear, 1}, {kSeconds, linear, 0}};
  co_await scene.Animated(thing, Property::Opacity, fade);
  scene[carrier].Delete();
}
