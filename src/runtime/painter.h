#pragma once
#include <SDL.h>

#include <array>
#include <memory>
#include <vector>

#include "runtime/geometry.h"
#include "runtime/sprites.h"

struct DestroyTexture {
  void operator()(SDL_Texture* texture) const { SDL_DestroyTexture(texture); }
};
using Texture = std::unique_ptr<SDL_Texture, DestroyTexture>;

// One sprite to draw. A frame is a list of these; what is equal to the last frame's has not moved.
struct Command {
  const Sprite* sprite;
  Point place, stretch;         // in pixels, and what is left to enlarge
  float turn;                   // radians
  std::array<Uint8, 4> colour;  // tint and opacity
  bool light;                   // added to what lies below
  Rect clip;                    // in pixels
  Uint8 layer = 255;            // opacity of the whole that it is a part of

  bool operator==(const Command&) const = default;
};

// Nothing below it can be seen on a screen that lies there.
bool HidesAll(const Command& command, const Rect& screen);

// Take out what lies wholly behind something solid: a shut door lets no shadow of what it hides out. What has
// moved since the last picture only passes by.
void DropCovered(std::vector<Command>& commands, const std::vector<Command>& last);

// Draws sprites, each in the quickest way that gives its picture. With a graphics card all ways are quick;
// without one they differ by ten times.
class Painter {
 public:
  explicit Painter(SDL_Renderer* target);

  // The output has another size.
  void Resize(int width, int height);
  void Clear();
  void Draw(const Command& command);
  // Null when the target can't have one.
  Texture MakeLayer() const;

 private:
  void DrawWhole(const Command& command);
  void DrawParts(const Command& command);
  void DrawFaded(const Command& command, const Part& part, const SDL_Rect& to);
  void DrawTurned(const Command& command);
  void Fill(const Command& command);

  SDL_Renderer* target_;
  bool has_card_ = false;
  SDL_Rect screen_{};
  Texture aside_;  // see DrawFaded
};
