/*
 * Makes the glows of a room's open exits blink and darkens the others. On entering, GrmLightOn has
 * Relight look at each gate of the room; GrmEventLightOn starts the blinking, unless blinking_
 * holds that glow already.
 */
#include "shell/exit_lights.h"

#include "shell/game.h"
#include "shell/names.h"

void ExitLights::GrmLightOn(const std::string& scene_name) {
  for (const std::string& parent : {scene_name, "obj_" + GetObjectName(scene_name) + "_gates"}) {
    if (!game_.scene.HasObject(parent)) continue;
    for (const std::string& gate : game_.scene.ChildrenOf(parent)) {
      if (!gate.starts_with("grm_")) continue;
      // Only the diary can't be seen from here: the way there keeps its name.
      if (!game_.rooms.LeadsOut("rm_" + GetObjectName(GetObjectName(gate)))) {
        game_.scene[gate].OnHover({}, {});
      }
      // The way back from a puzzle is where it always is.
      if (GetObjectPrefix(scene_name) == "rm") Relight(gate);
    }
  }
}

void ExitLights::Relight(const std::string& gate) {
  const std::string glow = gate + "_focus";
  const Ref way = game_.scene[gate];
  // Forgotten first, or GrmEventLightOn would take the glow for one that blinks already and start
  // nothing.
  blinking_.erase(glow);
  if (way->input && way->active && way->visible) return GrmEventLightOn(glow);
  if (!game_.scene.HasObject(glow)) return;
  game_.scene.StopTrack(glow, Property::Opacity);
  game_.scene[glow].Opacity(0);
}

void ExitLights::GrmEventLightOn(const std::string& glow) {
  if (!game_.scene.HasObject(glow) || !blinking_.insert(glow).second) return;
  // If 500 is drawn, beat is 2: the glow is full from 1 to 2, gone at 3 and dark until 3.6.
  // Different draws keep the exits out of step.
  const double beat = 1.5 + game_.scene.Random(0, 999) / 1000.0;
  game_.scene.Animate(glow, Property::Opacity,
                      {{0, linear, 0},
                       {beat / 2, linear, 1},
                       {beat, linear, 1},
                       {1.5 * beat, linear, 0},
                       {1.8 * beat, linear, 0}},
                      {}, true);
}
