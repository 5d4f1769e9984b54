/*
 * Makes the glows of a room's open exits blink and darkens those of closed ones. `blinking_`
 * remembers which glows have been started, so that a repeated call doesn't restart one.
 */
#include "port/exit_lights.h"

#include "shell/game.h"
#include "shell/names.h"

void ExitLights::GrmLightOn(const std::string& room) {
  const std::string gates = "obj_" + GetObjectName(room) + "_gates";
  // The way back from a puzzle is where it always is.
  if (GetObjectPrefix(room) != "rm" || !game_.scene.HasObject(gates)) return;
  for (const std::string& gate : game_.scene.ChildrenOf(gates)) {
    if (!gate.starts_with("grm_")) continue;
    const std::string glow = gate + "_focus";
    // Forgotten first, or GrmEventLightOn would take the glow for blinking and return.
    blinking_.erase(glow);
    const Ref way = game_.scene[gate];
    if (way->input && way->active && way->visible) {
      GrmEventLightOn(glow);
    } else if (game_.scene.HasObject(glow)) {
      game_.scene.StopTrack(glow, Property::Opacity);
      game_.scene[glow].Opacity(0);
    }
  }
}

void ExitLights::GrmEventLightOn(const std::string& glow) {
  if (!game_.scene.HasObject(glow) || !blinking_.insert(glow).second) return;
  const double beat = 1.5 + game_.scene.Random(0, 999) / 1000.0;
  constexpr Curve linear = Curve::Linear;
  // With a beat of 2 seconds it brightens until 1, stays lit until 2, fades until 3 and is dark
  // until 3.6.
  game_.scene.Animate(glow, Property::Opacity,
                      {{0, linear, 0},
                       {beat / 2, linear, 1},
                       {beat, linear, 1},
                       {1.5 * beat, linear, 0},
                       {1.8 * beat, linear, 0}},
                      {}, true);
}
