/*
 * Builds, resets and repairs the JSON tree that holds one player's game. ProfileInit lays out the
 * whole tree and calls ProgressReset for each progress type; Common and Events then hand out
 * references into it, so callers change it in place. Mend works on a loaded tree in a fixed order:
 * it drops what is too large or of the wrong kind, settles the chapter of each type, and last
 * copies in what a fresh record has and this one lacks.
 */
#include "shell/record.h"

#include <algorithm>
#include <cmath>
#include <iterator>

#include "runtime/json.h"
#include "runtime/log.h"
#include "shell/achievement_list.h"
#include "shell/chapter.h"
#include "shell/secret_record.h"

namespace {

Json Zeros(int count) { return Json(std::vector<int>(std::size_t(count), 0)); }

Json FreshAchievements() {
  Json achievements{
      {"previous_room", ""},
      {"count", {{"get_collect", 0}, {"get_screensavers", 0}, {"win_mg", 0}, {"win_ho", 0}, {"ho_3", 0}}},
      {"found", Json::object()}};
  for (const Achievement& achievement : kAchievements) achievements[achievement.name] = {{"done", 0}};
  return achievements;
}

// What a table of the model says of a key: a name that ends in "*" stands for all that begin so.
const Json* LikeOf(const Json& model, const std::string& key) {
  // An exact name wins, so "common" of a progress type is held against its own model and not
  // against "*".
  if (const auto exact = model.find(key); exact != model.end()) return &*exact;
  for (const auto& [name, like] : model.items()) {
    if (name.ends_with('*') && key.starts_with(name.substr(0, name.size() - 1))) return &like;
  }
  return nullptr;
}

// No number is larger than the game can count, also where a scene or a puzzle will read it.
void DropHuge(Json& value) {
  constexpr double kMost = 1e9;
  // 1e9 itself stays, 2e9 becomes null. Null is of no kind that the model has, so DropOdd, which
  // has to run afterwards, removes it or puts the model's entry in its place in a list.
  if (value.is_number() && std::abs(value.get<double>()) > kMost) value = nullptr;
  if (!value.is_structured()) return;
  for (Json& part : value) DropHuge(part);
}

// What is of another kind than in the model begins anew, wherever that begins: a table is empty then. All
// entries of a list are like the first one in the model's. False when nothing of it can stay.
bool DropOdd(Json& value, const Json& model, const std::string& name) {
  const bool is_empty = value.is_structured() && value.empty();  // some programs write all empty ones alike
  // Whole and fractional numbers are different JSON types, so a saved 0.5 must pass where the
  // model has 0. True and false are no numbers here.
  const bool is_like = model.is_number()
                           ? value.is_number()
                           : value.type() == model.type() || (is_empty && model.is_structured());
  if (!is_like) Log("this makes no sense in the saved game, and begins anew: " + name);
  if (!is_like && !model.is_object()) return false;
  // Something else in the place of a table, or an empty list and an empty table that were swapped,
  // becomes an empty value of the right type.
  if (model.is_structured() && value.type() != model.type()) value = Json(model.type());
  if (model.is_array() && !model.empty()) {
    for (Json& part : value) {
      // Replaced, not removed, so that the later entries keep their index.
      if (!DropOdd(part, model.front(), name)) part = model.front();
    }
  }
  if (!model.is_object()) return true;
  for (auto part = value.begin(); part != value.end();) {
    const Json* const like = LikeOf(model, part.key());
    const bool stays = !like || DropOdd(*part, *like, part.key());
    part = stays ? std::next(part) : value.erase(part);
  }
  return true;
}

// All that the game reads without a doubt. What a scene or a puzzle keeps in the record of its event is no
// part of it: each checks its own.
Json ModelOf(const Json& fresh) {
  const Json event{{"done", 0},         {"start", 0},        {"skiptimer", 0}, {"time_passing", 0},
                   {"hint_clk", false}, {"skip_clk", false}, {"stays", false}};
  Json tutorial = event;
  tutorial["state"] = {{"no", 0}, {"currentpage", ""}, {"pages", {{"*", {{"shown", 0}}}}}};
  // The model starts as a fresh record and gains keys that a fresh record lacks. Those are checked
  // when present, but Mend does not add them, since it fills gaps from the fresh record.
  Json model = fresh;
  model.update({{"task_current", ""},
                {"strategy_guide_page", 0},
                {"bonusunlock", false},
                {"secretunlock", false},
                {"collect", {{"get_*", event}}},
                {"morphings", {{"get_*", event}, {"count", 0}}},
                {"screensavers", {{"get_*", event}, {"count", Zeros(1)}}},
                {"bot", {{"force_quit", {{"level", ""}, {"prg", ""}, {"count", 0}}}}}});
  model["secret"]["tutorial_complete"] = false;
  for (const Achievement& achievement : kAchievements) {
    model["achievements"][achievement.name]["anim_played"] = false;
  }
  for (Json& events : model["progress"]) {
    events["common"].update(
        {{"currentroom", ""}, {"task_current", ""}, {"task_unread", false}, {"show_clue", 0}});
    events["*"] = event;
    events["see_tutorial"] = events["see_tutorial_scr"] = tutorial;
  }
  return model;
}

// Goes down into tables only; a list that is too short stays short. Where `fresh` has a table,
// `table` must have one too or lack the key, which DropOdd sees to beforehand.
void AddMissingTo(Json& table, const Json& fresh) {
  for (const auto& [key, value] : fresh.items()) {
    if (!table.contains(key)) {
      table[key] = value;
    } else if (value.is_object()) {
      AddMissingTo(table[key], value);
    }
  }
}

}  // namespace

// saved_ is declared before kx_global and so exists when the reference is bound to it. Assigning
// to kx_global replaces the contents, not the binding.
Record::Record() : saved_(std::make_unique<Json>(Json::object())), kx_global(*saved_) {}
Record::~Record() = default;

void Record::ProfileInit(const std::string& project_name, const std::string& version) {
  Json custom{{"hint_value", 60}, {"skip_value", 60}};
  for (const char* name :
       {"skip", "hint", "cursor", "plus_inv", "sparkle_area", "tutorial", "tasks", "text", "sparkle_ho"}) {
    custom[name] = true;
  }
  kx_global = {{"project", {{"name", project_name}, {"version", version}}},
               {"gamemode", 0},
               {"gamemode_custom", custom},
               {"inventory_autohide", false},
               {"currentprogress", "std"},
               {"progress", Json::object()}};
  for (const std::string& type : kProgressTypes) ProgressReset(type);
  kx_global["collect"] = Json::object();
  kx_global["screensavers"] = Json::object();
  kx_global["achievements"] = FreshAchievements();
  kx_global["secret"] = SecretRecord::Fresh();
}

void Record::ProgressReset(const std::string& type, const Json* old_common) {
  // Read before anything is overwritten, so old_common may point into the progress that is
  // replaced below.
  const bool was_won = old_common && old_common->value("gamewin", false);
  Json common{{"gamestart", false},
              {"gamewin", was_won},
              {"chapter", type == "std" ? "level1" : "level" + type},
              {"hinttimer", 0},
              {"map", Json::object()}};
  if (type == "std" || type == "ext") {
    common["diary"] = {{"last_page", 0}, {"current", 1}, {"show", false}, {"pages", Zeros(29)}};
    kx_global["map"] = Json::object();
  }
  kx_global["progress"][type] = {{"common", common}};
  // From here on the keys belong to no single type: resetting one type resets them for all.
  kx_global["inventory_autohide"] = false;
  kx_global.erase("task_current");
  Json tasks = Json::array();
  for (const std::size_t count : {8u, 9u, 9u, 9u}) tasks.push_back(std::vector<Json>(count, Zeros(2)));
  kx_global["task_array"] = tasks;
}

void Record::TakeUp(const std::string& type, const std::string& chapter) {
  kx_global["currentprogress"] = type;
  Common(type)["chapter"] = chapter;
  Common(type)["gamestart"] = true;
}

GameMode Record::GetGameMode() const {
  // Clamped before the cast, so a saved 7 gives Custom and a missing value Casual; 1.6 is cut to
  // 1, Advanced.
  return GameMode(std::clamp(kx_global.value("gamemode", 0.0), 0.0, 3.0));
}

bool Record::IsCustomOn(const std::string& name) const {
  if (GetGameMode() != GameMode::Custom) return true;
  const auto custom = kx_global.find("gamemode_custom");
  return custom == kx_global.end() || custom->value(name, true);
}

std::string Record::current_type() const { return kx_global.value("currentprogress", "std"); }

Json& Record::Common(const std::string& type) { return Events(type)["common"]; }

Json& Record::Events(const std::string& type) { return kx_global["progress"][type]; }

// Unlike Events, which creates what it is asked for, this leaves the record untouched: the walk
// ends with null at the first missing key.
const Json* Record::Find(const std::string& type, const std::string& event) const {
  const Json* at = &kx_global;
  for (const std::string_view key :
       {std::string_view("progress"), std::string_view(type), std::string_view(event)}) {
    const auto found = at->find(key);
    if (found == at->end()) return nullptr;
    at = &*found;
  }
  return at;
}

bool Record::IsSound(const Json& record) {
  if (!record.is_object() || !record.contains("progress") || !record["progress"].is_object()) return false;
  const Json& stories = record["progress"];
  return std::all_of(kProgressTypes.begin(), kProgressTypes.end(), [&stories](const std::string& type) {
    return !stories.contains(type) || stories[type].is_object();
  });
}

void Record::Mend() {
  Record fresh;
  fresh.ProfileInit("", "");
  DropHuge(kx_global);
  DropOdd(kx_global, ModelOf(fresh.kx_global), "");
  const auto is_type = std::find(kProgressTypes.begin(), kProgressTypes.end(), current_type());
  if (is_type == kProgressTypes.end()) kx_global.erase("currentprogress");
  for (const std::string& type : kProgressTypes) {
    // Common(type)["chapter"] creates a missing chapter as null, hence the test for a string. A
    // known chapter of another type is refused as well.
    Json& chapter = Common(type)["chapter"];
    const Chapter* const known = chapter.is_string() ? FindChapter(chapter) : nullptr;
    if (known && known->type == type) continue;
    chapter = fresh.Common(type)["chapter"];
    for (const Chapter* const told : ChaptersOf(type)) {  // the events tell how far the story has come
      const std::vector<std::string> steps = told->walkthrough();
      const bool is_begun = std::any_of(steps.begin(), steps.end(),
                                        [&](const std::string& step) { return Events(type).contains(step); });
      // There is no break, so the last chapter in the list with a recorded step wins: with steps
      // of the first and the third, it is the third.
      if (is_begun) chapter = told->name;
    }
  }
  // Comes last: before the loop it would fill a missing chapter with the starting one, and the
  // events might never be asked. It also restores an erased currentprogress as "std".
  AddMissingTo(kx_global, fresh.kx_global);
}

// Only spaces count, not tabs. In " ab " the first other character is at 1 and the last at 2, so 2
// - 1 + 1 = 2 characters stay.
std::string ProfileNameTrim(const std::string& name) {
  const std::size_t first = name.find_first_not_of(' ');
  return first == std::string::npos ? "" : name.substr(first, name.find_last_not_of(' ') - first + 1);
}
