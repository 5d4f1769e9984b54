#pragma once
#include "runtime/scene.h"

class App;

// What is seen while the next chapter is on its way: a wheel of lights that turns. It has a scene of its own,
// since the chapters' come and go.
class LoadingScreen {
 public:
  explicit LoadingScreen(App& app);

  Scene scene;
};
