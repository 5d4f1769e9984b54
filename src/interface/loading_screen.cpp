/*
 * Reads the waiting picture into the scene, hangs it on the root, and then starts the endless turn
 * of its wheel.
 */
#include "interface/loading_screen.h"

#include <cmath>

#include "runtime/scene_file.h"
#include "shell/app.h"

void TurnLoadingWheel(Scene& scene) {
  constexpr double kTurnSeconds = 2;
  scene.Animate("spr_int_loading_circle", Property::Rotation,
                {{0, linear, 0}, {kTurnSeconds, linear, -2 * M_PI}}, {}, true);
}

LoadingScreen::LoadingScreen(App& app) {
  LoadSceneFile(scene, app.pictures, app.assets + "/interface/loading.xml");
  scene["int_loading"].Attach("root");
  TurnLoadingWheel(scene);
}
