#pragma once
#include <SDL.h>

#include <memory>
#include <string>

#include "runtime/pictures.h"
#include "runtime/scene.h"
#include "runtime/strings.h"

// Draws a scene: the picture of every object on the screen, in order, and nothing twice that stood still.
class Renderer {
 public:
  // Draws into `target`, whose output may have any size and density; the design screen fills its height.
  Renderer(SDL_Renderer* target, const Pictures& pictures, const Strings& strings);
  ~Renderer();

  void Draw(const Scene& scene);
  // The picture last drawn, as a PNG.
  bool SaveScreenshot(const std::string& path);

 private:
  struct Impl;
  std::unique_ptr<Impl> impl_;
};
