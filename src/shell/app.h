#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <string>

#include "port/config.h"
#include "port/platform.h"
#include "runtime/audio.h"
#include "runtime/fonts.h"
#include "runtime/pictures.h"
#include "runtime/strings.h"
#include "shell/profile_store.h"
#include "shell/record.h"
#include "shell/settings.h"

struct Chapter;
class Game;
class Scene;

// The game's own folder among the user's: where the variable says, or else there below his home.
std::string UserFolder(const char* variable, const char* otherwise);

// What the command line asks for.
struct Options {
  std::string start = "menu";
  bool headless = false;
  std::uint32_t seed = 0;  // 0: another one each time
  std::string profiles;    // folder; empty: the user's data folder
  std::string assets;      // folder; empty: beside the program or in the source tree
  Config config;
};

// The program, from its start to its end: what every chapter shares.
class App {
 public:
  explicit App(const Options& options);
  ~App();

  Options options;
  Config& config;
  std::string assets;
  Strings strings;
  Fonts fonts;
  Pictures pictures;
  std::unique_ptr<Audio> audio;
  Clock after;  // the running game's, for services that answer later
  ProfileStore profiles;
  std::unique_ptr<Platform> platform;
  Settings settings;
  Record record;

  Game& game() { return *game_; }
  // Build the chapter that was asked for last, if one was. Called between frames only.
  void SwitchIfAsked();
  std::function<void()> before_switch;  // the old chapter is still there
  void AskForChapter(const std::string& name);
  void AskFor(const Chapter& chapter);  // which may be a visit, and has no name of its own then
  // A puzzle as it begins, "mg_mgfan2", for a picture of it. It is played in a program of its own, without
  // players or sound, and lies there until the next one is asked for.
  Scene& Rehearse(const std::string& puzzle);
  int chapters_begun() const { return chapters_begun_; }

  // Load the current profile's record, or make a fresh one.
  void LoadRecord();
  // Save the record, unless none was ever loaded or made.
  void SaveRecord();
  bool IsSaved() const { return can_save_; }  // the last time, it could be
  // Between frames: whatever has changed in the record is saved within two seconds, or at once if somebody
  // said that it can't wait. Nothing is written while nothing happens.
  void SaveInTime();
  void SaveSoon() { save_at_ = 0; }
  std::function<double()> real_seconds;  // never those of a game, which may stand still or fly

  // Everybody who plays here, and who it is now; empty for nobody yet. Where no profile can be written, there
  // is a guest: he plays like everybody else, but is forgotten in the end.
  std::vector<std::string> Players() const;
  const std::string& Player() const { return guest_.empty() ? profiles.Current() : guest_; }
  // Whoever plays here can't be kept, and would be lost with all he has done.
  bool WouldLosePlayer();
  // Take over the record of another player. What the one before has done is saved; the chapter that runs is
  // still his, so that the caller has to leave it.
  void ProfileSet(const std::string& name);
  // The same for a new player, whose name nobody has yet.
  void ProfileCreate(const std::string& name);
  // Forget a player for good. When it is the current one, the first of the others takes over.
  void ProfileDelete(const std::string& name);

  // Forget every player, and that anybody agreed to be remembered.
  void DeleteAllData();

  // Another game has the saved games open. This one says so in its main menu, and does nothing else.
  bool IsSecond() const { return profiles.state() == ProfileStore::State::InUse; }
  const std::string& Title() const;  // of this edition
  void LogBanner() const;            // which game this is, for whoever reads the log
  void Close();                      // keeps the interface's state in the record, and saves
  // What went wrong with a saved game: the text of a caption, or the name of a message. Game tells it.
  std::string notice;

  // Leave the program after this frame.
  void Quit() { has_quit_ = true; }
  bool has_quit() const { return has_quit_; }

 private:
  void Welcome(const std::string& name);
  void ChangeRecord();
  std::unique_ptr<Game> game_;
  std::unique_ptr<App> rehearsal_;
  std::unique_ptr<const Chapter> next_chapter_;
  int chapters_begun_ = 0;
  std::string guest_;
  bool has_record_ = false;
  bool can_save_ = true;
  double save_at_ = 0;
  bool has_quit_ = false;
};
