#include "port/exit_lights.h"

#include "shell/game.h"

void ExitLights::GrmEventLightOn(const std::string& glow) {
  if (!game_.scene.HasObject(glow) || !blinking_.insert(glow).second) return;
  const double beat = 1.5 + game_.scene.Random(0, 999) / 1000.0;
  constexpr Curve linear = Curve::Linear;
  game_.scene.Animate(glow, Property::Opacity,
                      {{0, linear, 0},
                       {beat / 2, linear, 1},
                       {beat, linear, 1},
                       {1.5 * beat, linear, 0},
                       {1.8 * beat, linear, 0}},
                      {}, true);
}
