/*
 * Draws a crowded scene into memory with SDL's software renderer and times it with Google
 * Benchmark. Constructing a Stage defines the plain backdrop pictures and fills the room; a
 * benchmark may then change the scene, and Run warms it up before the timed loop. Each frame
 * advances the scene by a fixed step, draws it and presents it. FirstFrame differs in that it
 * builds a new Stage in every timed pass, so the cost of setting up counts as well.
 */
#include <SDL.h>
#include <benchmark/benchmark.h>

#include <memory>
#include <string>

#include "runtime/rasters.h"
#include "runtime/renderer.h"

// How long a frame takes without a graphics card, at 1366 x 768. A room at rest has to stay below 4 ms, an
// open zone below 8 ms.

namespace {

Drawing Board(Point size, Colour top, Colour bottom) {
  const Point half = size * 0.5f;
  Shape board;
  board.points = {{-half.x, -half.y}, {half.x, -half.y}, {half.x, half.y}, {-half.x, half.y}};
  board.colours = {top, top, bottom, bottom};
  return {{board}, {-half.x, -half.y, size.x, size.y}};
}

// A full room: its backdrop, things of 40 to 200 units, sparkles below and between them, and the player's bar
// with its words.
struct Stage {
  Stage() : pictures(OSSMERE_ASSETS, fonts), renderer(target.get(), pictures, fonts, strings) {
    scene.SetLayoutWidth(kWidestLayout);
    pictures.Define("room", Board({1366, 768}, {0.4f, 0.3f, 0.3f, 1}, {0.2f, 0.1f, 0.1f, 1}));
    pictures.Define("zone", Board({700, 500}, {0.3f, 0.4f, 0.4f, 1}, {0.1f, 0.2f, 0.2f, 1}));
    pictures.Define("bar", Board({760, 90}, {0.3f, 0.2f, 0.1f, 0.9f}, {0.1f, 0.1f, 0, 0.9f}));
    pictures.Define("black", Board({1366, 768}, {0, 0, 0, 1}, {0, 0, 0, 1}));

    scene.Make("room", Kind::Plain, "root").Position(kDesignCentre).Picture("room");
    Fill("room", 60, {1300, 700});
    scene.Make("bar", Kind::Plain, "root").Position({512, 720}).Picture("bar");
    for (int i = 0; i < 8; ++i) {
      const std::string slot = "slot_" + std::to_string(i);
      // Slots stand 90 units apart around the bar's middle: the first at 0 - 315 = -315, the last
      // at 630 - 315 = 315.
      scene.Make(slot, Kind::Plain, "bar").Picture("things/keyg1").Size({72, 72}).X(float(i) * 90 - 315);
      scene.Make("txt_" + slot, Kind::Text, slot).Words("Words " + slot).Y(34);
    }
  }

  // Sizes and places come from the index by remainders, so they look scattered yet are the same in
  // every run, which keeps timings comparable.
  void Fill(const std::string& parent, int count, Point area) {
    for (int i = 0; i < count; ++i) {
      const std::string name = parent + "_thing_" + std::to_string(i);
      // The product is taken before the remainder: i = 5 gives 185 % 160 = 25 and a size of 65.
      // Sizes stay from 40 to 199.
      const float size = float(40 + i * 37 % 160);
      // Each part lies from -0.5 up to just below 0.5, as a share of the area around the parent's
      // middle. For i = 1, x is 211 / 997 - 0.5, about -0.29, or some -375 units in an area 1300
      // wide.
      const Point place{float(i * 211 % 997) / 997 - 0.5f, float(i * 389 % 991) / 991 - 0.5f};
      scene.Make(name, Kind::Plain, parent)
          .Picture(i % 2 ? "things/coin1" : "things/mallet1")
          .Size({size, size})
          .Position({place.x * area.x, place.y * area.y});
      if (i % 15 == 0) scene.Make("gfx_" + name, Kind::Sparkle, parent).Position(scene[name]->position);
    }
  }

  // The zone lies over the darkened room, which stands still.
  void OpenZone() {
    scene["room"].Active(false);
    scene.Make("black", Kind::Plain, "root").Position(kDesignCentre).Picture("black").Opacity(0.8f);
    scene.Make("zone", Kind::Plain, "root")
        .Position(kDesignCentre)
        .Picture("zone")
        .Clip(Rect{-350, -250, 700, 500});
    Fill("zone", 20, {600, 400});
  }

  void Frame() {
    scene.Advance(1.0 / 60);
    renderer.Draw(scene);
    SDL_RenderPresent(target.get());
  }

  // The order of the members matters: they are built from top to bottom, and pictures takes fonts,
  // target takes surface, and renderer takes most of the others. They are destroyed in reverse, so
  // the SDL renderer goes before the surface it draws on.
  Scene scene{1};
  Strings strings;
  Fonts fonts;
  Raster surface{SDL_CreateRGBSurfaceWithFormat(0, 1366, 768, 32, SDL_PIXELFORMAT_RGB888)};
  std::unique_ptr<SDL_Renderer, void (*)(SDL_Renderer*)> target{SDL_CreateSoftwareRenderer(surface.get()),
                                                                SDL_DestroyRenderer};
  Pictures pictures;
  Renderer renderer;
};

void Run(benchmark::State& state, Stage& stage) {
  // Ten frames go by untimed, so that work done once for the first pictures doesn't weigh on the
  // average.
  for (int i = 0; i < 10; ++i) stage.Frame();
  for (auto _ : state) stage.Frame();
}

void Room(benchmark::State& state) {
  Stage stage;
  Run(state, stage);
}
BENCHMARK(Room)->Unit(benchmark::kMillisecond);

void RoomWithoutSparkles(benchmark::State& state) {
  Stage stage;
  stage.scene["room"].Active(false);
  Run(state, stage);
}
BENCHMARK(RoomWithoutSparkles)->Unit(benchmark::kMillisecond);

void OpenZone(benchmark::State& state) {
  Stage stage;
  stage.OpenZone();
  Run(state, stage);
}
BENCHMARK(OpenZone)->Unit(benchmark::kMillisecond);

void ZoneGrowing(benchmark::State& state) {
  Stage stage;
  stage.OpenZone();
  // Half a second is 30 frames of a sixtieth each, and Run spends the first ten of them before
  // timing begins.
  stage.scene.Animate("zone", Property::Scale,
                      {{0, Curve::Linear, Point{0.1f, 0.1f}}, {0.5, Curve::Smooth, Point{1.1f, 1.1f}}}, {},
                      true);
  stage.scene.Animate("black", Property::Opacity, {{0, Curve::Linear, 0}, {0.5, Curve::Linear, 0.8f}}, {},
                      true);
  Run(state, stage);
}
BENCHMARK(ZoneGrowing)->Unit(benchmark::kMillisecond);

// From nothing to the first picture.
void FirstFrame(benchmark::State& state) {
  for (auto _ : state) {
    // The stage lives inside the loop, so tearing it down is timed too.
    Stage stage;
    stage.Frame();
  }
}
BENCHMARK(FirstFrame)->Unit(benchmark::kMillisecond);

}  // namespace
