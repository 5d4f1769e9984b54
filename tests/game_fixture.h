#pragma once
#include <gtest/gtest.h>

#include <filesystem>
#include <memory>
#include <string>

#include "attic_start.h"
#include "runtime/log.h"
#include "shell/app.h"
#include "shell/game.h"

constexpr int kBackspace = 8, kTab = 9, kEnter = 13, kEscape = 27;  // keys, as the window names them

// A folder that lasts as long as its test.
class TemporaryFolder {
 public:
  TemporaryFolder() {
    static int count = 0;
    path_ = std::filesystem::temp_directory_path() /
            ("ossmere-test-" + std::to_string(getpid()) + "-" + std::to_string(count++));
    std::filesystem::remove_all(path_);  // a test that was killed may have left its own, under this number
    std::filesystem::create_directories(path_);
  }
  ~TemporaryFolder() { std::filesystem::remove_all(path_); }
  TemporaryFolder(const TemporaryFolder&) = delete;
  TemporaryFolder& operator=(const TemporaryFolder&) = delete;

  std::string path() const { return path_.string(); }

 private:
  std::filesystem::path path_;
};

// Without window and sound, and with the same chances each time.
inline Options Headless(const std::string& profiles) {
  Options options;
  options.start = "level1";
  options.headless = true;
  options.seed = 7;
  options.profiles = profiles;
  options.config.Set("log_reports", "0");
  return options;
}

// Whatever is there to press below an object.
inline std::vector<std::string> Pressable(const Scene& scene, const std::string& below) {
  std::vector<std::string> names;
  for (const std::string& name : scene.ChildrenOf(below)) {
    if (scene.Find(name)->on.press) names.push_back(name);
    for (std::string& inner : Pressable(scene, name)) names.push_back(std::move(inner));
  }
  return names;
}

// The middle of an object, where a press counts.
inline Point MiddleOf(Game& game, const std::string& name) {
  const Object& object = *game.scene.Find(name);
  return game.scene.ToLayout(object, game.scene.HitArea(object).Centre());
}

inline int CountInBag(Game& game, const std::string& item) {
  for (const Inventory::Entry& entry : game.interface.inventory.objects()) {
    if (entry.name == item) return entry.count;
  }
  return 0;
}

// The remark that Anna made last.
inline std::string Said(Game& game) { return game.scene["txt_int_blackbartext"]->text.id; }

// A game without window and sound, whose clock the test turns.
class GameTest : public testing::Test {
 protected:
  // Nothing in the game moves what isn't there.
  GameTest() {
    SetLogListener([](const std::string& line) {
      if (line.find("missing object") != line.npos) ADD_FAILURE() << line;
    });
  }
  ~GameTest() override { SetLogListener({}); }

  // Start the program with the profiles that are there. The first one begins in the attic.
  void Start() {
    app.reset();
    if (begins_in_attic) BeginInAttic(folder.path());
    Options options = Headless(folder.path());
    options.seed = seed;
    options.start = start;
    options.config.Set("tutorial", "0");  // only its own test wants it
    for (const auto& [key, value] : settings) options.config.Set(key, value);
    app = std::make_unique<App>(options);
  }
  Game& game() { return app->game(); }

  // Let time pass, a frame at a time.
  void Run(double seconds) {
    for (double left = seconds; left > 0; left -= 0.05) game().scene.Advance(std::min(left, 0.05));
  }
  // Until nothing is under way any more. Who speaks is heard out.
  void Rest() {
    for (int frames = 0; frames < 4000 && (game().scene.IsBusy() || game().interface.IsLocked()); ++frames) {
      game().interface.dialog_character.ContinueClick();
      game().scene.Advance(0.05);
    }
    ASSERT_FALSE(game().interface.IsLocked()) << "a lock was left on";
  }

  bool begins_in_attic = true;  // else with the video and the search that come before it
  std::string start = "level1";
  std::uint32_t seed = 7;
  std::map<std::string, std::string> settings;
  TemporaryFolder folder;
  std::unique_ptr<App> app;
};
