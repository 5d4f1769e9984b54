#pragma once
#include "runtime/scene.h"

class App;

// Let the wheel of lights turn, in a scene that has read `interface/loading.xml`.
void TurnLoadingWheel(Scene& scene);

// What is seen while the next chapter is on its way: a wheel of lights that turns. It has a scene of its own,
// since the chapters' come and go.
class LoadingScreen {
 public:
  explicit LoadingScreen(App& app);

  Scene scene;
};
