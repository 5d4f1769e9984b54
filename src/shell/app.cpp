#include "shell/app.h"

#include <chrono>
#include <cstdlib>

#include "port/notifications.h"
#include "runtime/data_file.h"
#include "runtime/json.h"
#include "runtime/log.h"
#include "shell/chapter.h"
#include "shell/game.h"
#include "sounds/sounds.h"

std::string UserFolder(const char* variable, const char* otherwise) {
  const char* const asked = std::getenv(variable);
  const char* const home = std::getenv("HOME");
  if (asked && *asked == '/') return std::string(asked) + "/ossmere";
  return std::string(home && *home ? home : ".") + "/" + otherwise + "/ossmere";
}

namespace {

Options Complete(Options options) {
  if (options.seed == 0)
    options.seed = std::uint32_t(std::chrono::system_clock::now().time_since_epoch().count());
  if (options.profiles.empty()) options.profiles = UserFolder("XDG_DATA_HOME", ".local/share");
  if (options.assets.empty()) options.assets = OSSMERE_ASSETS;
  return options;
}

}  // namespace

App::App(const Options& asked)
    : options(Complete(asked)),
      config(options.config),
      assets(options.assets),
      pictures(assets, fonts),
      audio(options.headless ? MakeSilentAudio() : OpenAudio(assets, MakeSounds())),
      platform(MakeLocalPlatform(
          config, [this](double seconds, Action then) { after(seconds, std::move(then)); },
          options.profiles + "/services.json", !options.headless)),
      profiles(options.profiles),
      settings(profiles, *audio, config) {
  for (const std::string& texts : FilesBelow(assets, "/texts.xml")) strings.Load(texts);
  strings.Load(assets + "/strings.xml");
  strings.Load(assets + "/strings_ce.xml");
  if (profiles.state() == ProfileStore::State::Damaged) notice = "corrupt";
  const bool asks_for_name = config.Number("ask_name", options.headless ? 0 : 1) != 0;
  if (profiles.Current().empty() && !asks_for_name) profiles.Create(strings["str_default_profile"]);
  AskForChapter(options.start);
  SwitchIfAsked();
}

App::~App() = default;

void App::AskForChapter(const std::string& name) {
  if (const Chapter* const chapter = FindChapter(name)) return AskFor(*chapter);
  Log("there is no chapter " + name);
}

void App::AskFor(const Chapter& chapter) { next_chapter_ = std::make_unique<const Chapter>(chapter); }

// Visits begin and end in the dark, and at once.
void App::SwitchIfAsked() {
  const std::unique_ptr<const Chapter> chapter = std::exchange(next_chapter_, nullptr);
  if (!chapter) return;
  const bool is_visit = game_ && (chapter->IsVisit() || game_->chapter.IsVisit());
  if (game_ && !is_visit && before_switch) before_switch();
  ++chapters_begun_;
  game_.reset();
  game_ = std::make_unique<Game>(*this, *chapter);
  // A window will say how wide it is.
  const double width = config.Number("width", kDesignSize.x), height = config.Number("height", kDesignSize.y);
  game_->scene.SetLayoutWidth(float(width / height) * kDesignSize.y);
}

void App::LoadRecord() {
  if (has_record_) return;  // carried over from the chapter before
  ProfileStore::Loaded loaded = profiles.Load(Record::IsSound);
  if (loaded.record) {
    record.kx_global = std::move(*loaded.record);
    record.AddMissing();
    if (loaded.restored) notice = "bbt_record_restored";
  } else {
    record.ProfileInit(strings[config.Is("collectors") ? "window_title_ce" : "window_title"],
                       OSSMERE_VERSION);
    if (loaded.set_aside) notice = "corrupt";
  }
  has_record_ = true;
}

void App::SaveRecord() {
  if (!has_record_ || profiles.Current().empty()) return;
  const bool could_save = std::exchange(can_save_, profiles.Save(record.kx_global));
  if (can_save_ || !notice.empty()) return;  // one thing at a time: there will be more of these
  notice = could_save ? "contentsaveerror" : "bbt_record_not_saved";
}

void App::ChangeRecord() {
  has_record_ = false;
  LoadRecord();
  SaveRecord();
  if (game_) game_->messages.Send("Event_Player_Changed");
}

void App::ProfileSet(const std::string& name) {
  SaveRecord();
  profiles.MakeCurrent(name);
  ChangeRecord();
}

bool App::ProfileCreate(const std::string& name) {
  SaveRecord();
  if (!profiles.Create(name)) return false;
  ChangeRecord();
  return true;
}

void App::ProfileDelete(const std::string& name) {
  const bool is_playing = name == profiles.Current();
  if (!profiles.Delete(name) || !is_playing) return;
  const std::vector<std::string> others = profiles.Names();
  if (!others.empty()) profiles.MakeCurrent(others.front());
  ChangeRecord();
}

void App::DeleteAllData() {
  profiles.DeleteAll();
  ChangeRecord();
  settings.Set("consent", 0);
  settings.Save();
  platform->Ask("consent", "forget", [](bool) {});
  platform->Ask("consent", "0", [](bool) {});
}

void App::LogBanner() const {
  const bool is_collectors = config.Is("collectors"), is_developer = config.Is("developer");
  std::string edition = is_collectors ? "COLLECTORS " : "";
  if (is_developer) edition += "CHEATER ";
  if (edition.empty()) edition = "NONE ";
  const std::string line(92, '*'), name = strings[is_collectors ? "window_title_ce" : "window_title"];
  Log(line);
  Log("Project < " + name + " > version: " + OSSMERE_VERSION + " ( " + edition + ").");
  Log(line);
}

void App::Close() {
  if (!game_) return;
  game_->SaveInterface();
  SaveRecord();
  if (game_->port.inDevices() == 1) {
    platform->Notify(PlanNotifications(platform->EnergyBalance(), platform->SecondOfDay()));
  }
}
