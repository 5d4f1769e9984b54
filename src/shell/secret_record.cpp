/*
 * Keeps the state of a timed search in the "secret" table of the player's record: flags for the
 * things found, the medals, the times and the current goal. Fresh lays the table out, and Reset
 * restores the part that belongs to one search. SetTime and Lose narrow the medals in achiev_temp,
 * and Win marks those still open as earned in achiev. No copy is held here; the methods read and
 * write the record itself.
 */
#include "shell/secret_record.h"

#include "runtime/json.h"
#include "shell/record.h"

namespace {

// Under which name the record keeps a place: "rm_street_scr".
std::string KeyOf(const std::string& place) { return place.substr(0, place.size() - 1) + "_scr"; }

Json AllMedals(bool value) {
  Json medals;
  for (const std::string& medal : kSearchMedals) medals[medal] = value;
  return medals;
}

}  // namespace

Json SecretRecord::Fresh() {
  Json places;
  for (const std::string& place : kSearchPlaces) {
    for (const SearchStage& stage : kSearchStages) {
      // A compass has a count of 4, so each place gets four flags for it, all false.
      places[KeyOf(place)][stage.thing] = std::vector<bool>(std::size_t(stage.count), false);
    }
  }
  return {{"game", false},
          {"curren_task", ""},
          {"curren_object", ""},
          {"best_time", 0},
          {"achiev", AllMedals(false)},
          {"curr_time", 0},
          {"achiev_temp", AllMedals(true)},
          {"location", places}};
}

// Looked up anew on each call, so it stays right when the whole record is replaced.
Json& SecretRecord::Saved() const { return record_.kx_global["secret"]; }

void SecretRecord::Reset() {
  const Json fresh = Fresh();
  for (const char* field : {"curr_time", "curren_task", "curren_object", "achiev_temp", "location"})
    Saved()[field] = fresh[field];
  // A copy, because the assignment below drops all event records of "scr" and puts back just this
  // one.
  Json common = record_.Common("scr");
  common.erase("currentroom");
  common.update({{"gamestart", false}, {"gamewin", false}, {"hinttimer", 0}});
  record_.Events("scr") = {{"common", common}};
}

// The list may be shorter than it should be: only its kind was checked when it was loaded.
bool SecretRecord::IsFound(const Spot& spot) const {
  const Json& found = Saved()["location"][KeyOf(spot.place)][spot.thing];
  const auto index = std::size_t(spot.number - 1);
  return index < found.size() && found[index] == true;
}

// Fills a short list first: with one flag and number 3, two are added before the third is set.
// Numbers start at 1.
void SecretRecord::SetFound(const Spot& spot) {
  Json& found = Saved()["location"][KeyOf(spot.place)][spot.thing];
  while (found.size() < std::size_t(spot.number)) found.push_back(false);
  found[std::size_t(spot.number - 1)] = true;
}

// Ordered by stage, then place, then number: 17 things in each of 4 places, 68 in all.
std::vector<SecretRecord::Spot> SecretRecord::AllSpots() {
  std::vector<Spot> spots;
  for (const SearchStage& stage : kSearchStages) {
    for (const std::string& place : kSearchPlaces) {
      for (int number = 1; number <= stage.count; ++number) spots.push_back({place, stage.thing, number});
    }
  }
  return spots;
}

std::vector<SecretRecord::Spot> SecretRecord::Left(const SearchStage& stage, const std::string& place) const {
  std::vector<Spot> left = AllSpots();
  std::erase_if(left, [&](const Spot& spot) {
    return spot.thing != stage.thing || (!place.empty() && spot.place != place) || IsFound(spot);
  });
  return left;
}

void SecretRecord::SetGoal(const Spot& spot) {
  // rm_street1 becomes street_scr, so its first puppet is spr_street_scr_puppet_1.
  const std::string place = KeyOf(spot.place).substr(std::string("rm_").size());
  Saved()["curren_task"] = spot.thing;
  Saved()["curren_object"] = "spr_" + place + "_" + spot.thing + "_" + std::to_string(spot.number);
}

void SecretRecord::SetRunning(bool is_running) { Saved()["game"] = is_running; }

double SecretRecord::Time() const { return Saved()["curr_time"]; }
double SecretRecord::BestTime() const { return Saved()["best_time"]; }

void SecretRecord::SetTime(double seconds) {
  Saved()["curr_time"] = seconds;
  // At exactly 360 the medal is already lost. A smaller time later does not bring it back; Reset
  // does.
  if (seconds >= 360) Lose("less_6minutes");
  if (seconds >= 720) Lose("less_12minutes");
}

bool SecretRecord::IsEarned(const std::string& medal) const { return Saved()["achiev"][medal]; }
bool SecretRecord::IsOpen(const std::string& medal) const { return Saved()["achiev_temp"][medal]; }
void SecretRecord::Lose(const std::string& medal) { Saved()["achiev_temp"][medal] = false; }

void SecretRecord::Win() {
  for (const std::string& medal : kSearchMedals) {
    if (IsOpen(medal)) Saved()["achiev"][medal] = true;
  }
  // A best time of 0 means that there is none yet.
  if (BestTime() == 0 || Time() < BestTime()) Saved()["best_time"] = Time();
  End();
}

void SecretRecord::End() { record_.Common("scr").update({{"gamestart", false}, {"gamewin", true}}); }

void SecretRecord::SetTaught() { Saved()["tutorial_complete"] = true; }
