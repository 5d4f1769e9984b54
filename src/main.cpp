#include <SDL.h>
#include <malloc.h>

#include <algorithm>
#include <cstdio>
#include <exception>
#include <map>
#include <set>
#include <stdexcept>
#include <string>
#include <utility>

#include "bot/developer.h"
#include "bot/sheet.h"
#include "bot/visit.h"
#include "interface/cursors.h"
#include "interface/loading_screen.h"
#include "runtime/json.h"
#include "runtime/renderer.h"
#include "runtime/scene_file.h"
#include "runtime/window.h"
#include "shell/app.h"
#include "shell/command_line.h"
#include "shell/game.h"

namespace {

Point OutputSize(const Config& config) {
  return {float(std::clamp(config.Number("width", kWidestLayout), 64.0, 16384.0)),
          float(std::clamp(config.Number("height", kDesignSize.y), 64.0, 16384.0))};
}

// A moment of the game, with whoever plays it.
void Advance(App& app, Developer* developer, double seconds) {
  app.game().scene.Advance(seconds);
  if (developer) developer->Advance(seconds);
  app.SwitchIfAsked();
  app.SaveInTime();
}

// Building a chapter holds everything up for a moment; nobody should wonder whether the game still lives. It
// doesn't begin while the player is in another window.
void ShowLoading(App& app, Window& window, Renderer& renderer) {
  constexpr double kSeconds = 0.8;
  LoadingScreen loading(app);
  while (loading.scene.now() < kSeconds || app.game().interface.pause.IsShown()) {
    if (!window.Read(loading.scene)) return app.Quit();
    renderer.Draw(loading.scene);
    loading.scene.Advance(window.Present());
  }
}

void Play(App& app, Developer* developer) {
  const Point size = OutputSize(app.config);
  Window window(app.strings["window_title"], int(size.x), int(size.y));
  window.FitToScreen();
  Renderer renderer(window.renderer(), app.pictures, app.fonts, app.strings);
  renderer.wishes.painting = Painting::Meanwhile;
  app.pictures.KeepPaintings(UserFolder("XDG_CACHE_HOME", ".cache") + "/paintings");
  window.on_key = [&app, developer](int key) {
    if (developer && developer->Keeps(key)) return;
    app.game().messages.Send("Application_Key", {{"key", key}});
  };
  window.on_text = [&app](const std::string& text) {
    app.game().messages.Send("Application_Text", {{"text", text}});
  };
  window.on_pinch = [&app](Point between, float factor) {
    app.game().messages.Send("Application_Pinch", {{"x", between.x}, {"y", between.y}, {"factor", factor}});
  };
  window.on_wheel = [&app](float up) { app.game().messages.Send("Application_Wheel", {{"up", up}}); };
  window.on_focus = [&app](bool here) {
    Pause& pause = app.game().interface.pause;
    here ? pause.Hide() : pause.Show();
    if (!here) app.SaveRecord();  // the system may end it there
  };
  app.settings.SetScreen([&](const std::string& name, double value) {
    if (name == "fullscreen") return window.SetFullScreen(value != 0);
    if (name == "widescreen") window.SetWide(renderer.wishes.is_wide = value != 0);
    if (name == "gamma") renderer.wishes.brightness = float(value);
    if (name == "perfmode") renderer.wishes.twinkles = value == 0;
    return true;
  });

  app.before_switch = [&] { ShowLoading(app, window, renderer); };
  Scene shelf;  // nothing is wanted but the drawings
  LoadSceneFile(shelf, app.pictures, app.assets + "/cursors/cursors.xml");

  while (!app.has_quit() && window.Read(app.game().scene)) {
    renderer.Draw(app.game().scene);
    const CursorLook& cursor = kCursors[app.game().scene.cursor()];
    window.ShowCursor(app.pictures, app.settings.Is("cursor") ? "" : cursor.picture, cursor.system);
    const double seconds = window.Present();
    Advance(app, developer, developer ? seconds * developer->speed() : seconds);
  }
  app.Close();
}

// Let time fly until nothing is under way any more. What moves for ever is no reason to wait: the same things
// come round again and again.
void Rest(App& app) {
  constexpr double kStep = 0.05, kLongest = 3600;
  constexpr int kRounds = 3;
  std::map<std::multiset<std::string>, int> rounds;  // by what is running
  std::multiset<std::string> last;
  std::string room;
  for (double seconds = 0; seconds < kLongest; seconds += kStep) {
    Advance(app, nullptr, kStep);
    const Game& game = app.game();
    const bool is_new = std::exchange(room, game.rooms.GetCurrentRoom()) != game.rooms.GetCurrentRoom();
    if (game.interface.IsLocked() || game.rooms.IsSwitching() || is_new) {
      rounds.clear();
      continue;
    }
    std::multiset<std::string> running = game.scene.Running();
    if (!game.scene.IsBusy() || running.empty()) return;
    if (running != last && ++rounds[running] > kRounds) return;
    last = std::move(running);
  }
  throw std::runtime_error("the game does not come to rest");
}

// Nobody sits there: the automatic player plays as fast as it can.
void PlayUnattended(App& app, Developer& developer) {
  constexpr double kStep = 0.05;
  constexpr double kLongest = 24 * 3600;
  for (double seconds = 0; !app.has_quit() && seconds < kLongest; seconds += kStep) {
    Advance(app, &developer, kStep);
  }
}

void SaveScreenshot(App& app, const std::string& path) {
  const Point size = OutputSize(app.config);
  if (!SavePicture(app.game().scene, int(size.x), int(size.y), path, app.pictures, app.fonts, app.strings)) {
    throw std::runtime_error("can't write " + path + ": " + SDL_GetError());
  }
}

App* playing = nullptr;  // null before and after

// Nobody caught what went wrong, in whatever task or thread. The program ends, but loses nothing.
[[noreturn]] void EndByFault() {
  try {
    if (const std::exception_ptr fault = std::current_exception()) std::rethrow_exception(fault);
  } catch (const std::exception& fault) {
    std::fprintf(stderr, "ossmere: %s\n", fault.what());
  }
  if (App* const app = std::exchange(playing, nullptr)) app->SaveRecord();
  std::_Exit(1);
}

// False when the automatic player did not get through.
bool Run(const CommandLine& line) {
  Options options = line.options;
  options.headless |= !line.screenshot.empty();
  App app(options);
  playing = &app;
  if (options.headless && app.IsSecond()) {
    throw std::runtime_error("another game has the saved games open in " + app.options.profiles);
  }
  app.LogBanner();
  std::unique_ptr<Developer> developer;
  if (app.config.Is("developer")) developer = std::make_unique<Developer>(app);
  const bool is_unattended = developer && developer->IsUnattended();
  const bool is_visit = developer && !is_unattended && (MakeSheets(app) || Visit(app));
  if (!options.headless) {
    Play(app, developer.get());
  } else {
    if (is_unattended) {
      PlayUnattended(app, *developer);
    } else if (!is_visit) {
      Rest(app);
    }
    if (!line.screenshot.empty()) SaveScreenshot(app, line.screenshot);
    app.Close();
  }
  playing = nullptr;
  for (const std::string& key : line.settings) {
    if (app.config.WasAskedFor(key)) continue;
    std::fprintf(stderr, "ossmere: nothing asked for %s, which was set: is it spelled right?\n", key.c_str());
  }
  return !is_unattended || developer->Report();
}

}  // namespace

int main(int count, char** words) {
  // Pictures are made in large buffers that soon go again: the system gets them back at once.
  mallopt(M_MMAP_THRESHOLD, 128 * 1024);
  mallopt(M_ARENA_MAX, 2);
  mallopt(M_TOP_PAD, 4 << 20);  // and is asked for small ones a few times only
  CommandLine line;
  try {
    line = ReadCommandLine({words + 1, words + count});
  } catch (const std::invalid_argument& fault) {
    std::fprintf(stderr, "ossmere: %s\n", fault.what());
    return 2;
  }
  std::set_terminate(EndByFault);
  return Run(line) ? 0 : 1;
}
