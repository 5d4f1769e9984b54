/*
 * Plays a hidden-object scene in which two things of one entry have to be pressed one after the
 * other. The first press stores the thing in selected_ and lights it, and the second clears the
 * selection and either finds the pair or starts over. Live and Ways read selected_ too, so input
 * and hints follow the choice.
 */
#include "story/puzzles/ho_pairs.h"

#include <algorithm>
#include <utility>

#include "interface/cursors.h"
#include "runtime/json.h"
#include "shell/game.h"

namespace {

constexpr double kPairSeconds = 0.3;

std::string Light(const std::string& thing) { return thing + "_bold"; }

HoPlan OfPairs(HoPlan plan) {
  plan.panel = HoPlan::Panel::Pictures;
  for (HoEntry& entry : plan.entries) entry.count = 2;
  return plan;
}

}  // namespace

// The plan is altered before the base class receives it, so that the base is built with picture
// panels and counts of two. The lights come afterwards, because they hang on the base's things and
// on their strip pictures.
HoPairs::HoPairs(Game& game, const HoPlan& plan) : HoScene(game, OfPairs(plan)) {
  for (const HoEntry& entry : plan_.entries) {
    for (const std::string& thing : plan_.Things(entry)) {
      for (const std::string& shown : {thing, strip_.Picture(thing)}) {
        game.scene.Make(Light(shown), Kind::Plain, shown)
            .Picture(TaskPanelMiniHo::kLight)
            .Opacity(0)
            .Input(false);
      }
    }
  }
}

void HoPairs::Bind(const HoEntry& entry, const std::string& thing) {
  game_.scene[thing]
      .OnPress([this, &entry, thing] { Select(entry, thing); })
      .OnHover(HoverCursor(game_, CURSOR_GET));
}

std::set<std::string> HoPairs::Live() const {
  std::set<std::string> live = HoScene::Live();
  // Select looks for the waiting thing among the entry's things, so a second press on the same one
  // would pass for a pair; leaving it out here prevents that.
  live.erase(selected_);
  return live;
}

// While one waits, its partner is all that a hint can mean.
std::vector<HoScene::Names> HoPairs::Ways(const HoEntry& entry) const {
  Names things = plan_.Things(entry);
  if (selected_.empty()) return {things};
  // An entry that doesn't hold the waiting thing offers no way at all.
  if (std::erase(things, selected_) == 0) return {};
  return {things};
}

void HoPairs::SetLit(const std::string& thing, bool on) {
  for (const std::string& light : {Light(thing), Light(strip_.Picture(thing))}) {
    game_.scene.Fade(light, on ? 1 : 0, kPairSeconds);
  }
}

void HoPairs::Select(const HoEntry& entry, const std::string& thing) {
  // Cleared at once, so the input refresh and the finds below already see no selection.
  const std::string waiting = std::exchange(selected_, "");
  if (waiting.empty()) {
    selected_ = thing;
    SetLit(thing, true);
    game_.story.sound.Effect("aud_ho_" + plan_.name + "_click_select");
    return RefreshInput();
  }
  SetLit(waiting, false);
  const Names things = plan_.Things(entry);
  if (std::find(things.begin(), things.end(), waiting) == things.end()) {
    // A wrong partner flashes: its light is set full and then fades. It doesn't become the new
    // selection, so the next press starts a fresh pair.
    game_.scene[Light(thing)].Opacity(1);
    SetLit(thing, false);
    return RefreshInput();
  }
  game_.story.sound.Effect("aud_ho_" + plan_.name + "_click_right");
  for (const std::string& found : things) HoTaskFind(entry, found);
}
