#include <SDL.h>
#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>
#include <filesystem>
#include <memory>
#include <string>

#include "attic_start.h"
#include "runtime/json.h"
#include "runtime/rasters.h"
#include "runtime/renderer.h"
#include "shell/app.h"
#include "shell/game.h"

// The game itself, without a graphics card at 1366 x 768: a frame of the attic has to stay below 4 ms, one
// with an open zone below 8 ms, and a second of headless play below 2 ms. From the start to the main menu it
// must take less than a second.

namespace {

// The attic once its opening has been seen.
struct Attic {
  Attic()
      : folder(std::filesystem::temp_directory_path() / ("ossmere-benchmark-" + std::to_string(getpid()))) {
    BeginInAttic(folder.string());
    Options options;
    options.start = "level1";
    options.config.Set("tutorial", "0");
    options.headless = true;
    options.seed = 7;
    options.profiles = folder.string();
    app = std::make_unique<App>(options);
    app->game().scene.SetLayoutWidth(kWidestLayout);
    Run(90);
  }
  ~Attic() { std::filesystem::remove_all(folder); }

  void Run(double seconds) {
    for (double time = 0; time < seconds; time += 1.0 / 30) app->game().scene.Advance(1.0 / 30);
  }

  std::filesystem::path folder;
  std::unique_ptr<App> app;
};

void DrawFrames(benchmark::State& state, Attic& attic) {
  const Raster surface(SDL_CreateRGBSurfaceWithFormat(0, 1366, 768, 32, SDL_PIXELFORMAT_RGB888));
  SDL_Renderer* const target = SDL_CreateSoftwareRenderer(surface.get());
  {
    Renderer renderer(target, attic.app->pictures, attic.app->fonts, attic.app->strings);
    renderer.wishes.painting = Painting::First;
    const auto frame = [&] {
      attic.app->game().scene.Advance(1.0 / 60);
      renderer.Draw(attic.app->game().scene);
      SDL_RenderPresent(target);
    };
    for (int i = 0; i < 30; ++i) frame();
    for (auto _ : state) frame();
  }
  SDL_DestroyRenderer(target);
}

void AtticFrame(benchmark::State& state) {
  Attic attic;
  DrawFrames(state, attic);
}
BENCHMARK(AtticFrame)->Unit(benchmark::kMillisecond);

void AtticFrameWithZone(benchmark::State& state) {
  Attic attic;
  attic.app->game().zones.GotoSubRoom("zz_dollhouse1");
  attic.Run(2);
  DrawFrames(state, attic);
}
BENCHMARK(AtticFrameWithZone)->Unit(benchmark::kMillisecond);

// From the attic into the street, whose doors stand open: all but the fades, until its first picture is
// there.
void RoomSwitch(benchmark::State& state) {
  Attic attic;
  Game& game = attic.app->game();
  for (const ProgressRow& row : game.progress_names) game.progress.SetEventDone(row.event);
  attic.app->AskFor(game.chapter);
  attic.app->SwitchIfAsked();
  attic.Run(5);
  const Raster surface(SDL_CreateRGBSurfaceWithFormat(0, 1366, 768, 32, SDL_PIXELFORMAT_RGB888));
  SDL_Renderer* const target = SDL_CreateSoftwareRenderer(surface.get());
  for (auto _ : state) {
    Renderer renderer(target, attic.app->pictures, attic.app->fonts, attic.app->strings);
    attic.app->game().rooms.GotoRoom("rm_street1");
    attic.Run(2);
    renderer.Draw(attic.app->game().scene);
    state.PauseTiming();
    attic.app->game().rooms.GotoRoom("rm_attic1");
    attic.Run(2);
    state.ResumeTiming();
  }
  SDL_DestroyRenderer(target);
}
BENCHMARK(RoomSwitch)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime();

void SecondOfHeadlessPlay(benchmark::State& state) {
  Attic attic;
  for (auto _ : state) attic.Run(1);
}
BENCHMARK(SecondOfHeadlessPlay)->Unit(benchmark::kMillisecond);

// As long as it lasts for somebody who clicks the logos away: the program's own work and its fades, a frame
// at a time, sixty of them a second at most.
void StartToMainMenu(benchmark::State& state) {
  const std::string folder =
      std::filesystem::temp_directory_path() / ("ossmere-benchmark-" + std::to_string(getpid()));
  for (auto _ : state) {
    BeginInAttic(folder);
    using Clock = std::chrono::steady_clock;
    const auto seconds_since = [](Clock::time_point then) {
      return std::chrono::duration<double>(Clock::now() - then).count();
    };
    const Clock::time_point start = Clock::now();
    Options options;
    options.headless = true;
    options.profiles = folder;
    options.config.Set("consent", "1");
    App app(options);
    const Raster surface(SDL_CreateRGBSurfaceWithFormat(0, 1366, 768, 32, SDL_PIXELFORMAT_RGB888));
    SDL_Renderer* const target = SDL_CreateSoftwareRenderer(surface.get());
    {
      Renderer renderer(target, app.pictures, app.fonts, app.strings);
      renderer.wishes.painting = Painting::Meanwhile;
      Game& game = app.game();
      game.scene.SetLayoutWidth(kWidestLayout);
      double passed = seconds_since(start);
      while (game.rooms.GetCurrentRoom() != "rm_menu" || game.rooms.IsSwitching()) {
        const Clock::time_point frame = Clock::now();
        game.scene.PointerMove(kDesignCentre);
        game.scene.PointerPress();
        game.scene.PointerRelease();
        renderer.Draw(game.scene);
        const double length = std::max(seconds_since(frame), 1.0 / 60);
        game.scene.Advance(length);
        passed += length;
      }
      state.SetIterationTime(passed);
    }
    SDL_DestroyRenderer(target);
    std::filesystem::remove_all(folder);
  }
}
BENCHMARK(StartToMainMenu)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(5);

void TwoThousandObjects(benchmark::State& state) {
  Scene scene;
  for (int i = 0; i < 2000; ++i) {
    const std::string name = "object_" + std::to_string(i), group = "group_" + std::to_string(i / 50);
    scene.Make(group, Kind::Plain, "root");
    scene.Make(name, Kind::Plain, group).Size({20, 20});
    if (i % 7 == 0) scene[name].OnPress([] {});
    if (i < 300)
      scene.Animate(name, Property::Position, {{0, {}, Point{}}, {3, Curve::Smooth, Point{90, 90}}}, {},
                    true);
  }
  scene.PointerMove({10, 10});
  for (auto _ : state) scene.Advance(1.0 / 60);
}
BENCHMARK(TwoThousandObjects)->Unit(benchmark::kMicrosecond);

}  // namespace
