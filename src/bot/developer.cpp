/*
 * Turns developers' keys into a changed record and a request for a chapter, and leads the
 * automatic player through a run. Advance drives it frame by frame: it notices a new chapter,
 * makes a bot and a panel for it, starts the bot after a short delay and ends an unattended run
 * when the bot has stopped. ListEvents adds a chapter's events to the list of missing ones,
 * TellNews strikes off those that are done, and Report judges the run by what is left.
 */
#include "bot/developer.h"

#include <cstdio>
#include <utility>

#include "bot/bot_skills.h"
#include "runtime/json.h"
#include "runtime/log.h"
#include "shell/app.h"
#include "shell/game.h"
#include "shell/secret_record.h"

namespace {

constexpr int kF1 = 112, kWinMain = 'U', kWinAll = ']', kToggleBot = 'T';
constexpr double kStartSeconds = 0.5;
const std::vector<std::string> kChapters{"level1", "level2", "level3", "levelext", "levelscr"};

// Sets up one story as just begun, with collected things and screensavers as in a new profile. The
// marks are written after the reset, so that it can't wipe them out.
void BeginStory(Record& record, const std::string& type, const std::string& chapter) {
  Record fresh;
  fresh.ProfileInit("", "");
  for (const char* part : {"collect", "screensavers"}) record.kx_global[part] = fresh.kx_global[part];
  record.ProgressReset(type);
  record.Common(type)["gamestart"] = true;
  record.Common(type)["chapter"] = chapter;
  record.kx_global["currentprogress"] = type;
}

}  // namespace

bool PresetRecord(Record& record, int key, bool in_menu) {
  Json& kept = record.kx_global;
  const auto win = [&record](const std::string& type) {
    record.Common(type)["gamestart"] = false;
    record.Common(type)["gamewin"] = true;
  };
  // The distance from F1 is also the index in kChapters: key 113 gives 1, which is "level2".
  const int number = key - kF1;
  if (number >= 0 && number < 3) {
    BeginStory(record, "std", kChapters[std::size_t(number)]);
    Record fresh;
    fresh.ProfileInit("", "");
    kept["achievements"] = fresh.kx_global["achievements"];
    kept["bonusunlock"] = kept["secretwin"] = kept["open_collect"] = kept["open_paint"] = false;
    kept["starpart"] = 0;
  } else if (number == 3) {
    BeginStory(record, "ext", kChapters[3]);
    record.ProgressReset("std");
    win("std");
    kept["bonusunlock"] = true;
  } else if (number == 4) {
    // Unlike the key for the bonus chapter, this one leaves the main story's record as it is.
    record.Common("ext")["gamewin"] = true;
    kept["secretunlock"] = true;
    SecretRecord(record).Reset();
    record.Common("scr")["gamestart"] = true;
    kept["currentprogress"] = "scr";
  } else if (key == kWinMain && in_menu) {
    win("std");
    record.ProgressReset("ext");
    kept["currentprogress"] = "ext";
    kept["bonusunlock"] = true;
  } else if (key == kWinAll && in_menu) {
    win("std");
    win("ext");
  } else {
    return false;
  }
  return true;
}

// The chapter is begun here already, because Keeps and speed use panel_ and bot_ without asking
// whether they exist.
Developer::Developer(App& app) : app_(app), settings_(app.config) { BeginChapter(); }

void Developer::Advance(double seconds) {
  // Comes first, so that the rest of the frame works with the bot and panel of the present
  // chapter.
  if (chapter_ != app_.chapters_begun()) BeginChapter();
  seconds_ += seconds;
  // The check for above 0 makes this fire once in a chapter. With frames of 0.2 s the 0.5 s run
  // down to 0.3, 0.1 and -0.1, and the bot begins in the third.
  if (until_start_ > 0 && (until_start_ -= seconds) <= 0) BeginBot();
  panel_->Advance();
  if (!panel_->IsReviewing()) bot_->Advance(seconds);
  // Players read the drawings that they see. Whoever changes one hears of its faults, wherever it is.
  if (!app_.options.headless) app_.pictures.ReadMore();
  if (!IsUnattended()) return;
  // Before its start the bot isn't playing either; has_begun_ tells that from being finished.
  const bool is_over = has_begun_ && !bot_->IsPlaying();
  // Reading the news also clears it. At the end the list is brought up to date in any case, as
  // Report counts what is left in it.
  if (std::exchange(app_.record.has_news, false) || is_over) TellNews();
  if (is_over) app_.Quit();
}

void Developer::BeginChapter() {
  Game& game = app_.game();
  chapter_ = app_.chapters_begun();
  keys_ =
      game.messages.Subscribe("Event_Key", [this](const Messages::Fields& fields) { Press(fields["key"]); });
  // Bot and panel are made anew for each chapter, while report_ and panel_setting_ stay with the
  // developer and so carry over.
  bot_ = std::make_unique<Bot>(game, report_);
  bot_->bonus_enabled = FindChapter(kChapters[3]);
  TeachSkills(*bot_, game, report_);
  panel_ = std::make_unique<Panel>(game, panel_setting_);
  until_start_ = kStartSeconds;
  has_begun_ = false;
}

// In a chapter the bot plays; in the menu it first goes where it was, or begins the chapter it was asked for.
void Developer::BeginBot() {
  const Json& kept = app_.record.kx_global;
  const bool was_thrown_out = settings_.force_quit > 0 && kept.contains("bot");
  const bool is_menu = app_.game().chapter.name == "menu";
  if (!IsUnattended() && !was_thrown_out) return;
  if (is_menu && was_thrown_out) {
    app_.AskForChapter(kept["bot"]["force_quit"].value("level", ""));
  } else if (is_menu && played_.empty()) {
    // A start of 1 gives the key F1 and so the first chapter, 5 gives F5 and the last.
    Press(kF1 - 1 + int(settings_.start));
  } else if (is_menu) {
    app_.Quit();  // the story has led back here
  } else {
    // A chapter that begins again right after itself is not listed twice, or its events would be
    // counted double.
    if (played_.empty() || played_.back() != app_.game().chapter.name) ListEvents();
    has_begun_ = true;
    bot_->Start();
  }
}

void Developer::Press(int key) {
  const Game& game = app_.game();
  panel_->HotKey(key);
  if (panel_->IsReviewing()) return;
  const int number = key - kF1;
  const bool is_chapter = number >= 0 && number < int(kChapters.size());
  // An open window holds back T, U and ], which are also characters, but not the chapter keys.
  if (!is_chapter && !game.interface.window_stack.IsEmpty()) return;  // somebody types a name
  if (key == kToggleBot) {
    if (game.chapter.name != "menu") bot_->IsPlaying() ? bot_->Stop() : bot_->Start();
    return;
  }
  // Asked before PresetRecord, so that a key for a chapter that isn't there leaves the record
  // untouched.
  if (is_chapter && !FindChapter(kChapters[std::size_t(number)])) {
    Log("there is no chapter " + kChapters[std::size_t(number)]);
    return;
  }
  // U and ] change the record too, but ask for no chapter.
  if (PresetRecord(app_.record, key, game.rooms.GetCurrentRoom() == "rm_menu") && is_chapter) {
    app_.AskForChapter(kChapters[std::size_t(number)]);
  }
}

// --- What an unattended run tells

void Developer::ListEvents() {
  const Chapter& chapter = app_.game().chapter;
  played_.push_back(chapter.name);
  std::vector<std::string> events;
  for (const ProgressRow& row : bot_->order()) {
    const bool is_left = (row.event.starts_with("get_collect_") && !settings_.get_collect) ||
                         (row.event.starts_with("get_screensaver_") && !settings_.get_screensaver);
    if (!is_left) events.push_back(row.event);
  }
  // A chapter with a list of its own replaces the walkthrough's events altogether, filter
  // included.
  if (chapter.records) events = chapter.records();
  // Both grow by the same number, so their difference is what was done: chapters of 40 and 30
  // events with 5 missing give 65 of 70.
  count_ += events.size();
  for (const std::string& event : events) missing_.push_back({chapter.type, event});
  app_.record.has_news = true;  // some may have been done long ago
}

void Developer::TellNews() {
  // An event is printed as it leaves the list, hence once for each entry, with the seconds played
  // so far.
  std::erase_if(missing_, [&](const Missing& missing) {
    const Json* const record = app_.record.Find(missing.type, missing.event);
    const bool is_done = record && record->value("done", 0.0) == 1;
    if (is_done) std::printf("%7.1f  %s\n", seconds_, missing.event.c_str());
    return is_done;
  });
}

bool Developer::Report() const {
  for (const Missing& missing : missing_) std::printf("not done: %s\n", missing.event.c_str());
  if (!report_.stopped_by.empty()) std::printf("It stopped: %s.\n", report_.stopped_by.c_str());
  if (!missing_.empty()) std::printf("Its last try was %s.\n", report_.last_try.c_str());
  std::string chapters;
  for (const std::string& chapter : played_) chapters += (chapters.empty() ? "" : ", ") + chapter;
  std::printf("%s: %zu of %zu events, %d skipped, %d refused, %.0f min played\n", chapters.c_str(),
              count_ - missing_.size(), count_, report_.skipped, report_.refused, seconds_ / 60);
  // Refused presses don't spoil the result, but a run that never reached a chapter does.
  return !played_.empty() && missing_.empty() && report_.skipped == 0 && report_.stopped_by.empty();
}
