/*
 * Counts wins and times scenes, and turns the results into achievements shown one at a time.
 * Watches serve the timed ones and counters the counted ones; both end in GiveAchiev, which lets a
 * name through once and queues it for ShowNext. Counts and total times go into the game's records,
 * while the moments of single finds live only in a watch.
 */
#include "story/achievements.h"

#include "runtime/json.h"
#include "shell/achievement_list.h"
#include "shell/app.h"
#include "shell/game.h"
#include "shell/names.h"

namespace {

constexpr const char* kPollTimer = "tmr_int_achievement_give";
constexpr double kPollSeconds = 0.5;
constexpr double kQuick = 60, kStreak = 180, kPatient = 600;  // seconds in a scene

}  // namespace

Achievements::Achievements(Game& game) : plaque(game, "achievements", 10, Plaque::Kind::Feast), game_(game) {}

bool Achievements::IsOff() const { return !game_.app.config.Is("collectors") || game_.chapter.type == "rpl"; }

void Achievements::GiveAchiev(const std::string& name) {
  if (IsOff()) return;
  Json& done = game_.record.kx_global["achievements"][name]["done"];
  if (done == 1) return;
  done = 1;
  game_.port.Report("GotAchievs", {{"achive_name", name}});
  game_.port.IsAllProgressDone();
  queue_.push_back(name);
  // A running timer will come to the new name by itself; a second call would only repeat its work.
  if (game_.scene.TimerLeft(kPollTimer) == 0) ShowNext();
}

// One plaque after the other, so that each can be read; and none over a heap that is being searched.
void Achievements::ShowNext() {
  if (queue_.empty()) return;
  const bool is_search = GetObjectPrefix(game_.rooms.GetCurrentRoom()) == "ho";
  const bool is_free = !is_search && !plaque.IsOnScreen() && !game_.story.finds.HasPlaque();
  if (is_free && !game_.interface.IsLocked()) {
    plaque.Show(queue_.front(), "str_achievements_name_" + queue_.front());
    queue_.pop_front();
  }
  // Set again after showing as well as after waiting; an empty queue returns above, and so ends
  // the polling.
  game_.scene.SetTimer(kPollTimer, kPollSeconds, [this] { ShowNext(); });
}

// Each number is met once on the way up.
void Achievements::Count(const std::string& counter) {
  if (IsOff()) return;
  Json& count = game_.record.kx_global["achievements"]["count"][counter];
  count = (count.is_number() ? count.get<int>() : 0) + 1;
  for (const Achievement& achievement : kAchievements) {
    if (achievement.counter == counter && achievement.needed == count.get<int>())
      GiveAchiev(achievement.name);
  }
}

double Achievements::Time(const Watch& watch) const {
  return watch.before + (watch.started < 0 ? 0 : game_.scene.now() - watch.started);
}

void Achievements::StartWatch(const std::string& name) {
  if (IsOff()) return;
  // Asked before the next line, which creates the entry. Only a new watch takes its earlier time
  // from the record.
  const bool is_new = !watches_.contains(name);
  Watch& watch = watches_[name];
  if (is_new) watch.before = game_.progress.EventRecord("win_" + name).value("time_passing", 0.0);
  if (watch.started < 0) watch.started = game_.scene.now();
}

void Achievements::StopWatch(const std::string& name) {
  const auto watch = watches_.find(name);
  if (watch == watches_.end()) return;
  // The total has to be taken while the start is still known.
  watch->second.before = Time(watch->second);
  watch->second.started = -1;
  game_.progress.EventRecord("win_" + name)["time_passing"] = watch->second.before;
}

void Achievements::PassingMgWin(const std::string& name) {
  if (IsOff()) return;
  StopWatch(name);
  const bool was_skipped = game_.progress.EventRecord("win_" + name).value("skip_clk", false);
  if (was_skipped) return;
  Count("win_mg");
  if (watches_.contains(name) && watches_[name].before <= kQuick) GiveAchiev("mg_one_min");
}

// Three things in three seconds, five in five, ten in ten: counted back from this find, or from the scene's
// start.
void Achievements::PassingHoCheck(const std::string& name) {
  const auto found = watches_.find(name);
  if (IsOff() || found == watches_.end()) return;
  Watch& watch = found->second;
  watch.finds.push_back(game_.scene.now());
  for (const auto& [count, achievement] : {std::pair{std::size_t(3), "ho_three_obj_three"},
                                           {std::size_t(5), "ho_five_obj_five"},
                                           {std::size_t(10), "ho_ten_obj_ten"}}) {
    if (watch.finds.size() < count) continue;
    // With exactly as many finds as needed, the whole time in the scene counts. With more, it runs
    // from the first of the last few: finds at 10, 11, 12 and 12.5 give 12.5 - 11 = 1.5 seconds
    // for three.
    const double taken = watch.finds.size() == count
                             ? Time(watch)
                             : game_.scene.now() - watch.finds[watch.finds.size() - count];
    if (taken <= double(count)) GiveAchiev(achievement);
  }
}

void Achievements::PassingHoWin(const std::string& name) {
  if (IsOff()) return;
  StopWatch(name);
  if (!game_.progress.EventRecord("win_" + name).value("hint_clk", false)) Count("win_ho");
  const double time = watches_.contains(name) ? watches_[name].before : 1;
  // A win in 180 seconds or less extends the streak, and a slower one sets it back to 0. A time of
  // 200 does only that; 601 also earns "ho_ten_min".
  if (time <= kStreak) {
    Count("ho_3");
  } else {
    game_.record.kx_global["achievements"]["count"]["ho_3"] = 0;
  }
  if (time > kPatient) GiveAchiev("ho_ten_min");
  if (time < kQuick) GiveAchiev("ho_one_min");
  watches_.erase(name);
}

void Achievements::PassingSecretWin() {
  // Set before GiveAchiev and outside its check, so the secret is marked even where achievements
  // are off.
  game_.record.kx_global["secret"]["tutorial_complete"] = true;
  GiveAchiev("win_secret_4");
}
