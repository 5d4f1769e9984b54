#include "shell/record.h"

#include <algorithm>

#include "runtime/json.h"
#include "shell/achievement_list.h"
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

// Is everything that both of them hold of the same kind? All entries of a list are like the first one in the
// model's, and "*" stands for any key.
bool IsLike(const Json& value, const Json& model) {
  if (model.is_number()) return value.is_number();
  if (model.is_structured() && model.empty()) return value.is_structured();
  if (value.type() != model.type()) return false;
  if (!model.is_structured()) return true;
  for (const auto& [key, part] : value.items()) {
    const Json* like = nullptr;
    if (model.is_array()) {
      like = &model.front();
    } else if (model.contains(key)) {
      like = &model[key];
    } else if (model.contains("*")) {
      like = &model["*"];
    }
    if (like && !IsLike(part, *like)) return false;
  }
  return true;
}

// The record of an event. The boards of mini-games are no part of it: each game checks its own.
Json ModelOf(const std::string& event) {
  Json model{{"done", 0},         {"start", 0},        {"skiptimer", 0},
             {"time_passing", 0}, {"hint_clk", false}, {"skip_clk", false}};
  if (event.starts_with("win_ho")) {
    model.update({{"found", Json::array({Json::object({{"task", ""}, {"item", ""}, {"object", ""}})})},
                  {"unmark", {{"*", {{"done", 0}}}}},
                  {"unlocked", Json::array({false})},
                  {"uncrumpled", false}});
  } else if (event.starts_with("win_") && event.ends_with("ho")) {
    model["task"] = Zeros(1);
  } else if (event.starts_with("see_tutorial")) {
    model["state"] = {{"no", 0}, {"currentpage", ""}, {"pages", {{"*", {{"shown", 0}}}}}};
  } else if (event.starts_with("opn_")) {
    model["found"] = 0;
  }
  return model;
}

// Are those entries whose names begin so records of events?
bool AreEvents(const Json& table, const std::string& prefix) {
  if (!table.is_object()) return false;
  for (const auto& [name, event] : table.items()) {
    if (name.starts_with(prefix) && !IsLike(event, ModelOf(name))) return false;
  }
  return true;
}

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
  Record model;
  model.ProfileInit("", "");
  model.kx_global["task_current"] = "";
  model.kx_global["strategy_guide_page"] = 0;
  model.kx_global["morphings"]["count"] = 0;
  model.kx_global["screensavers"]["count"] = Zeros(4);
  for (const std::string& type : kProgressTypes) model.Common(type)["currentroom"] = "";
  if (!IsLike(record, model.kx_global) || !record.contains("progress")) return false;
  for (const Json& events : record["progress"]) {
    if (!AreEvents(events, "")) return false;
  }
  for (const char* pieces : {"collect", "screensavers", "morphings"}) {
    if (record.contains(pieces) && !AreEvents(record[pieces], "get_")) return false;
  }
  return true;
}

void Record::AddMissing() {
  Record fresh;
  fresh.ProfileInit("", "");
  AddMissingTo(kx_global, fresh.kx_global);
}

std::string ProfileNameTrim(const std::string& name) {
  const std::size_t first = name.find_first_not_of(' ');
  return first == std::string::npos ? "" : name.substr(first, name.find_last_not_of(' ') - first + 1);
}
