/*
 * Starts the program, holds what outlives a chapter and sees that the player's record is kept.
 * Chapters are changed in two steps: AskForChapter or AskFor stores a wish, and SwitchIfAsked
 * later replaces the running Game. The record belongs to App, so it passes from one Game to the
 * next and is loaded again only when the player changes. Trouble with saving is left in notice for
 * the game to tell.
 */
#include "shell/app.h"

#include <chrono>
#include <cstdlib>

#include "port/notifications.h"
#include "runtime/data_file.h"
#include "runtime/files.h"
#include "runtime/json.h"
#include "runtime/log.h"
#include "shell/chapter.h"
#include "shell/game.h"
#include "sounds/sounds.h"

std::string UserFolder(const char* variable, const char* otherwise) {
  const char* const asked = std::getenv(variable);
  // A variable that is unset, empty or not an absolute path is passed over in favour of the folder
  // below home.
  return (asked && *asked == '/' ? asked : HomeFolder() + "/" + otherwise) + "/ossmere";
}

namespace {

constexpr double kPatience = 2;

double SecondsOfTheMachine() {
  return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

Options Complete(Options options) {
  if (options.seed == 0)
    options.seed = std::uint32_t(std::chrono::system_clock::now().time_since_epoch().count());
  if (options.profiles.empty()) options.profiles = UserFolder("XDG_DATA_HOME", ".local/share");
  if (options.assets.empty()) options.assets = OSSMERE_ASSETS;
  return options;
}

}  // namespace

// Members are built in the order in which the class declares them, and several lean on earlier
// ones: config refers into this object's own options, pictures needs fonts, and platform asks
// IsSecond, which reads the state of profiles. Keep that order when adding or moving one.
App::App(const Options& asked)
    : options(Complete(asked)),
      config(options.config),
      assets(options.assets),
      pictures(assets, fonts),
      audio(options.headless ? MakeSilentAudio() : OpenAudio(assets, MakeSounds())),
      profiles(options.profiles, options.headless ? 0 : kPatience),
      platform(MakeLocalPlatform(
          config, [this](double seconds, Action then) { after(seconds, std::move(then)); },
          IsSecond() ? "" : options.profiles + "/services.json", !options.headless)),
      settings(profiles, *audio, config),
      real_seconds(SecondsOfTheMachine) {
  for (const std::string& texts : FilesBelow(assets, "/texts.xml")) strings.Load(texts);
  strings.Load(assets + "/strings.xml");
  strings.Load(assets + "/strings_ce.xml");
  if (profiles.state() == ProfileStore::State::Damaged) notice = "corrupt";
  const bool asks_for_name = config.Number("ask_name", options.headless ? 0 : 1) != 0;
  if (Player().empty() && !asks_for_name && !IsSecond()) Welcome(strings["str_default_profile"]);
  AskForChapter(IsSecond() ? "menu" : options.start);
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
  // The wish is taken out before anything is built, so one made while the new Game is being built
  // stays for the next call.
  const std::unique_ptr<const Chapter> chapter = std::exchange(next_chapter_, nullptr);
  if (!chapter) return;
  const bool is_visit = game_ && (chapter->IsVisit() || game_->chapter.IsVisit());
  if (game_ && !is_visit && before_switch) before_switch();
  ++chapters_begun_;
  // The old Game is destroyed before the new one is begun; a plain assignment would let both exist
  // for a while. Until the next line is done, game() has nothing to refer to.
  game_.reset();
  game_ = std::make_unique<Game>(*this, *chapter);
  // A window will say how wide it is.
  const double width = config.Number("width", kDesignSize.x), height = config.Number("height", kDesignSize.y);
  // The layout keeps the design's height and takes its width from the proportions: 2 to 1 makes it
  // twice as wide as it is high.
  game_->scene.SetLayoutWidth(float(width / height) * kDesignSize.y);
}

Scene& App::Rehearse(const std::string& puzzle) {
  constexpr double kStep = 0.05, kAppears = 2;
  if (!rehearsal_) {  // the saved games are in use already, so it leaves them alone
    Options nobody{.headless = true, .profiles = options.profiles, .assets = assets};
    nobody.config.Set("log_reports", "0");
    rehearsal_ = std::make_unique<App>(nobody);
  }
  const Chapter visit = VisitTo(puzzle, *FindChapter("levelrpl"));
  const Chapter& home = *FindChapter(visit.home);
  rehearsal_->record.ProgressReset(visit.type);
  rehearsal_->AskFor({.name = home.name,  // without its rooms
                      .type = visit.type,
                      .start_room = puzzle,
                      .number = home.number,
                      .scenes = home.scenes,
                      .records = visit.records});
  rehearsal_->SwitchIfAsked();
  Scene& scene = rehearsal_->game().scene;
  // Runs about 40 steps of 0.05 s, so that what appears during the first two seconds is there. The
  // scene belongs to the rehearsal and is gone once the next one is switched in.
  for (double seconds = 0; seconds < kAppears; seconds += kStep) scene.Advance(kStep);
  return scene;
}

void App::LoadRecord() {
  if (has_record_) return;  // carried over from the chapter before
  ProfileStore::Loaded loaded;
  // A guest has no file, so he falls through to a fresh record.
  if (guest_.empty()) loaded = profiles.Load(Record::IsSound);
  if (loaded.record) {
    record.kx_global = std::move(*loaded.record);
    record.Mend();
    if (loaded.restored) notice = "bbt_record_restored";
  } else {
    record.ProfileInit(Title(), OSSMERE_VERSION);
    if (loaded.rest) {  // the other stories, and what was found
      record.kx_global.update(*loaded.rest);
      record.Mend();
    }
    if (loaded.set_aside) notice = "corrupt";
  }
  has_record_ = true;
}

// A guest is first offered a profile again. If that fails, the save ends here without a new
// notice, since Welcome has already given one.
void App::SaveRecord() {
  if (!guest_.empty()) {
    can_save_ = profiles.Create(guest_);  // there may be room for him by now
    if (!can_save_) return;
    guest_.clear();
  }
  if (!has_record_ || profiles.Current().empty()) return;
  // The exchange hands back how the last save went: a first failure gives "contentsaveerror", a
  // further one "bbt_record_not_saved". A notice that is still waiting is not overwritten.
  const bool could_save = std::exchange(can_save_, profiles.Save(record.kx_global));
  if (can_save_ || !notice.empty()) return;  // one thing at a time: there will be more of these
  notice = could_save ? "contentsaveerror" : "bbt_record_not_saved";
}

// What changes the record needs no word about it: that would be forgotten somewhere.
void App::SaveInTime() {
  constexpr double kEvery = 2;
  const double now = real_seconds();
  if (now < save_at_) return;
  save_at_ = now + kEvery;
  const auto has_news = [this] { return !profiles.Holds(record.kx_global); };
  // The record is compared again afterwards, because the first answer was taken before this call.
  if (game_) game_->RecordRecharges(has_news());
  if (has_news()) SaveRecord();
}

std::vector<std::string> App::Players() const {
  std::vector<std::string> names = profiles.Names();
  if (!guest_.empty()) names.push_back(guest_);
  return names;
}

void App::Welcome(const std::string& name) {
  if (profiles.Create(name)) return;
  guest_ = name;
  notice = IsDiskFull(options.profiles) ? "diskfull" : "notkept";
}

// Clearing the flag is what makes LoadRecord read again instead of keeping the record in memory.
// Saving right away gives a fresh record its file.
void App::ChangeRecord() {
  has_record_ = false;
  LoadRecord();
  SaveRecord();
  if (game_) game_->messages.Send("Event_Player_Changed");
}

bool App::WouldLosePlayer() {
  if (!guest_.empty()) SaveRecord();  // there may be room for him by now
  return !guest_.empty();
}

void App::ProfileSet(const std::string& name) {
  // Has to come before the current profile changes, or the old player's progress would be written
  // under the new name.
  SaveRecord();
  guest_.clear();
  profiles.MakeCurrent(name);
  ChangeRecord();
}

void App::ProfileCreate(const std::string& name) {
  SaveRecord();
  guest_.clear();
  Welcome(name);
  ChangeRecord();
}

void App::ProfileDelete(const std::string& name) {
  // Both are settled before anything is deleted, because Player() answers differently afterwards.
  const bool is_playing = name == Player(), is_guest = name == guest_;
  if (is_guest) guest_.clear();
  // If the deletion fails, or somebody else is playing, the record in use stays as it is.
  if ((!is_guest && !profiles.Delete(name)) || !is_playing) return;
  const std::vector<std::string> others = profiles.Names();
  if (!others.empty()) profiles.MakeCurrent(others.front());
  ChangeRecord();
}

void App::DeleteAllData() {
  profiles.DeleteAll();
  guest_.clear();
  ChangeRecord();
  settings.Set("consent", 0);
  settings.Save();
  platform->Ask("consent", "forget", [](bool) {});
  platform->Ask("consent", "0", [](bool) {});
}

const std::string& App::Title() const {
  return strings[config.Is("collectors") ? "window_title_ce" : "window_title"];
}

void App::LogBanner() const {
  const bool is_collectors = config.Is("collectors"), is_developer = config.Is("developer");
  std::string edition = is_collectors ? "COLLECTORS " : "";
  if (is_developer) edition += "CHEATER ";
  if (edition.empty()) edition = "NONE ";
  const std::string line(92, '*');
  Log(line);
  Log("Project < " + Title() + " > version: " + OSSMERE_VERSION + " ( " + edition + ").");
  Log(line);
}

void App::Close() {
  if (!game_) return;
  // The interface's state goes into the record, so this comes before the save; the profiles are
  // let go last, when nothing more is to be written.
  game_->SaveInterface();
  SaveRecord();
  if (!IsSecond()) settings.Save();  // an open dialog may have changed some
  if (game_->port.inDevices() == 1) {
    platform->Notify(PlanNotifications(platform->EnergyBalance(), platform->SecondOfDay()));
  }
  profiles.LetGo();  // while the window is still there: its player may want to begin again at once
}
