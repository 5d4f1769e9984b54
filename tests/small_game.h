/*
 * Builds a headless app and a small chapter of its own, for tests that need rooms and zones but no
 * story. A test first calls Begin(), which lets the first room open, empties `calls` and sets the
 * clock to zero; after that it moves the pointer with Press() and time with Run(). Hooks and
 * presses add lines to `calls`, with the seconds since Begin().
 */
#pragma once
#include <map>
#include <string>
#include <vector>

#include "game_fixture.h"

// A game of two empty rooms and two zones. It writes down which hook of which place was called, and when.
class SmallGameTest : public testing::Test {
 protected:
  using Lines = std::vector<std::string>;

  explicit SmallGameTest(const std::map<std::string, std::string>& settings = {}) {
    Options options = Headless(folder_.path());
    options.start = "";
    for (const auto& [key, value] : settings) options.config.Set(key, value);
    options.config.Set("tutorial", "0");  // its balloon would take the first press
    app = std::make_unique<App>(options);
    // Init() is handed the game because it may run while the game is still being built and game_
    // is empty; Note() checks for the same reason.
    chapter_ = {.name = "level1", .type = "std", .start_room = "rm_one", .scenes = {[this](Game& made) {
                                                                           Init(made);
                                                                         }}};
    game_ = std::make_unique<Game>(*app, chapter_);
  }
  Game& game() { return *game_; }

  void Run(double seconds) {
    // Steps of at most 0.05, so 0.12 runs as 0.05, 0.05 and 0.02; the 1e-6 ignores what rounding
    // leaves over.
    for (double left = seconds; left > 1e-6; left -= 0.05) game().scene.Advance(std::min(left, 0.05));
  }
  void Press(Point at) {
    game().scene.PointerMove(at);
    game().scene.PointerPress();
    game().scene.PointerRelease();
  }
  // Let the first room open, and forget what was written down.
  void Begin() {
    Run(2);
    calls.clear();
    start_ = game().scene.now();
  }

  void Init(Game& made) {
    for (const char* name : {"rm_one", "rm_two", "zz_one", "zz_two"}) {
      const bool is_room = name[0] == 'r';
      // Rooms measure from their top left corner, zones from their middle.
      const Rect area = is_room ? Rect{0, 0, 1024, 768} : Rect{-300, -200, 600, 400};
      made.scene.MakeStored(name, Kind::Plain).Size({area.w, area.h}).Hit(area).OnPress([this, name] {
        Note(name, "pressed");
      });
      Module& module = made.modules[name];
      module.pre_open += [this, name] { Note(name, "pre_open"); };
      module.open += [this, name] { Note(name, "open"); };
      module.pre_close += [this, name] { Note(name, "pre_close"); };
      module.close += [this, name] { Note(name, "close"); };
    }
  }
  void Note(const std::string& place, const std::string& what) {
    char line[80];
    const double now = game_ ? game().scene.now() - start_ : 0;
    std::snprintf(line, sizeof line, "%.1f %s %s", now, place.c_str(), what.c_str());
    calls.push_back(line);
  }

  std::unique_ptr<App> app;
  Lines calls;

 private:
  TemporaryFolder folder_;
  Chapter chapter_;
  // Declared after app and chapter_, so it is destroyed before them.
  std::unique_ptr<Game> game_;
  double start_ = 0;
};
