/*
 * Gives a list of named actions, each of which works on the running game through a captured
 * `this`, so the list must not outlive its `Tools`. Several of them are switches whose state lies
 * in a flag, in the shared time factor, in the saved looks of the texts or in the scene itself.
 * `Advance` has to run after every frame for the slowness to be felt.
 */
#include "bot/panel/tools.h"

#include <chrono>
#include <functional>
#include <thread>
#include <utility>

#include "runtime/json.h"
#include "shell/game.h"

std::vector<Tools::Tool> Tools::List() {
  return {
      {"FPS_lower", "Slow the machine down, or no longer", [this] { is_slow_ = !is_slow_; }},
      {"TimeWarp", "Make time go faster, or as usual", [this] { SetSpeed(2.5); }},
      {"TimeSlow", "Make time go slower, or as usual", [this] { SetSpeed(0.5); }},
      {"ChangeFontForScreenObjs", "Show the fonts of the texts, or the texts",
       [this] { ChangeFontForScreenObjs(); }},
      {"Get_all_collectibles", "Take all curios", [this] { Get_all_collectibles(); }},
      {"Get_all_screensavers", "Take all pieces of pictures", [this] { Get_all_screensavers(); }},
      {"InterfaceSetVisible", "Hide the interface, or show it", [this] { InterfaceSetVisible(); }},
      {"DisableGameLock", "Lift the input lock", [this] { game_.Lock(false); }},
  };
}

// Sixty milliseconds more for each frame leave fewer than 17 frames a second.
void Tools::Advance() const {
  constexpr std::chrono::milliseconds kWork{60};
  if (is_slow_) std::this_thread::sleep_for(kWork);
}

// Either of them ends whatever factor holds.
void Tools::SetSpeed(double factor) { speed_ = speed_ == 1 ? factor : 1; }

// The lock goes on keeping presses from the scene while it is out of sight with all else.
void Tools::InterfaceSetVisible() {
  Ref hub = game_.scene[Interface::originhub];
  const bool is_shown = !hub->visible;
  // While rooms are switching the hub comes back to sight, but takes no input yet.
  hub.Visible(is_shown).Input(is_shown && !game_.rooms.IsSwitching());
  game_.scene["int_lock"].Attach(is_shown ? Interface::originhub : Rooms::level);
}

// There are two typefaces: what tells texts apart is their size and their slant.
void Tools::ChangeFontForScreenObjs() {
  // Saved looks mean that the fonts are on show, so this press puts the texts back.
  if (!texts_.empty()) {
    // The exchange empties the map at once, and the next press shows the fonts again.
    for (const auto& [name, look] : std::exchange(texts_, {})) {
      // An object may have gone since its look was saved.
      if (game_.scene.HasObject(name)) game_.scene.Find(name)->text = look;
    }
    return;
  }
  const std::function<void(Object&)> change = [&](Object& object) {
    for (Object* child : object.children) change(*child);
    if (object.kind != Kind::Text) return;
    texts_[object.name] = object.text;
    object.text.id.clear();
    // A slanted text of size 24.5 reads "[24 ITALIC]": the fraction is cut off.
    object.text.words = "[" + std::to_string(int(object.text.size)) + (object.text.italic ? " ITALIC]" : "]");
  };
  change(*game_.scene.Find(Rooms::level));
}

void Tools::Get_all_collectibles() {
  constexpr int kChapters = 4, kPieces = 3;
  for (int chapter = 1; chapter <= kChapters; ++chapter) {
    for (int piece = 1; piece <= kPieces; ++piece) {
      const std::string event = "get_collect_" + std::to_string(chapter) + "_" + std::to_string(piece);
      // All twelve names are tried, and those without a record in this game's progress are left
      // alone.
      if (!game_.progress.HasRecord(event)) continue;
      game_.complete(event);
      game_.record.kx_global["collect"][event] = {{"done", 1}};
    }
  }
}

void Tools::Get_all_screensavers() {
  constexpr int kChapters = 4, kPieces = 6;
  Json& kept = game_.record.kx_global["screensavers"];
  // The parentheses matter: they make four entries of 6, where braces would make the two entries 4
  // and 6.
  kept["count"] = std::vector(kChapters, kPieces);
  for (int chapter = 1; chapter <= kChapters; ++chapter) {
    for (int piece = 1; piece <= kPieces; ++piece) {
      const std::string event = "get_screensaver_" + std::to_string(chapter) + "_" + std::to_string(piece);
      if (!game_.progress.HasRecord(event)) continue;
      game_.complete(event);
      kept[event] = {{"done", 1}, {"idx", piece}};
    }
  }
}
