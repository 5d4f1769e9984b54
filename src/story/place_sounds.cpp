/*
 * Keeps the sounds of the current place in step with progress. Begin changes the ambience, and
 * Update then compares the hums that should be heard with those in humming_, stopping and starting
 * just the difference. Update has to be called again whenever an event or the open zone changes.
 */
#include "story/place_sounds.h"

#include <algorithm>

#include "shell/game.h"
#include "shell/names.h"

using namespace story;

void PlaceSounds::Begin(const std::string& room) {
  game_.story.sound.ChangeEnv("audio/" + game_.chapter.Home() + "/env/aud_" + room + "_env", true);
  humming_.clear();
  Update();
}

// What is being done counts as done: a sound ends with the moment in which its source is touched.
bool PlaceSounds::IsHumming(const Hum& hum) const {
  const auto is_done = [this](const std::string& event) {
    return stage_.under_way() == event || game_.progress.IsEventDone(event);
  };
  // all_of is true for an empty list, so without the first test a hum with no end would never
  // start. An empty `begins` means that it hums from the beginning.
  const bool is_over = !hum.ends.empty() && std::all_of(hum.ends.begin(), hum.ends.end(), is_done);
  return !is_over && std::all_of(hum.begins.begin(), hum.begins.end(), is_done);
}

void PlaceSounds::Update() {
  const Room* const room = stage_.CurrentRoom();
  if (!room) return;  // searches and mini-games have sounds of their own
  std::set<std::string> wanted;
  std::string music;
  const std::string folder = "audio/" + game_.chapter.Home() + "/env/aud_";
  for (const Hum& hum : room->view.hums) {
    if (!IsHumming(hum)) continue;
    if (hum.name.starts_with("audio/")) {
      music = hum.name;
    } else {
      wanted.insert(folder + "rm_" + room->name + "_" + hum.name + "_env");
    }
  }
  for (const Place& zone : room->zones) {
    if ("zz_" + zone.name != game_.zones.GetCurrentSubRoom()) continue;
    for (const Hum& hum : zone.hums) {
      if (IsHumming(hum)) wanted.insert(folder + "zz_" + zone.name + "_env");
    }
  }
  for (const std::string& path : humming_) {
    if (!wanted.contains(path)) game_.story.sound.StopAudio("env", path);
  }
  for (const std::string& path : wanted) {
    if (!humming_.contains(path)) game_.story.sound.PlayAudio("env", path, true);
  }
  // If a and b are wanted while b and c hum, c has been stopped, a started and b left running
  // without a break.
  humming_ = wanted;
  game_.story.sound.SetPlaceMusic(music);
}
