/*
 * Runs the bag items that open into a close-up: their icons, their plus signs and the opening and
 * closing of the panel. Progress rows whose place is the item decide whether a step waits and
 * whether the item is used up, while the steps declared on the openable decide which parts are
 * drawn and what the item has become. Most checks count the step under way as done, but closing
 * the panel waits for the recorded event.
 */
#include "story/openable.h"

#include <algorithm>

#include "shell/game.h"
#include "shell/names.h"
#include "story/remarks.h"

namespace {

constexpr Point kPlusPlace{38, 38};
constexpr float kPlusScale = 1.2f;

// A step counts from the moment in which it begins.
bool IsFinished(const Game& game, const std::string& event) {
  return game.progress.IsEventDone(event) || game.story.stage.under_way() == event;
}

// The pointers lead into game.progress_names and hold for as long as that table is left alone.
std::vector<const ProgressRow*> StepsOf(const Game& game, const std::string& item) {
  std::vector<const ProgressRow*> steps;
  for (const ProgressRow& row : game.progress_names) {
    if (row.place == item) steps.push_back(&row);
  }
  return steps;
}

// A step with nothing in its `after` list is ready from the start.
bool IsReady(const Game& game, const ProgressRow& step) {
  return !IsFinished(game, step.event) &&
         std::all_of(step.after.begin(), step.after.end(),
                     [&game](const std::string& event) { return IsFinished(game, event); });
}

// All that can be put in or taken off is.
bool IsComplete(const Game& game, const story::Place& openable) {
  // Get steps are passed over because they take out the result; counting them would keep the item
  // incomplete until the result is gone.
  return std::all_of(openable.steps.begin(), openable.steps.end(), [&game](const story::Step& step) {
    return step.kind == story::Step::Kind::Get || IsFinished(game, step.Event());
  });
}

// The parts that are in, and when all are, what has come of them.
void ShowParts(Game& game, const story::Place& openable) {
  using Kind = story::Step::Kind;
  if (game.scene.HasObject("spr_" + openable.item)) return;  // it is drawn from the close-up
  const bool is_complete = IsComplete(game, openable);
  for (const story::Step& step : openable.steps) {
    if (step.kind == Kind::Click) continue;
    // With two parts to put in, the first is seen once it is used; when the second follows, both
    // vanish and the Get pictures appear in their place.
    const bool is_seen =
        step.kind == Kind::Get ? is_complete : !is_complete && IsFinished(game, step.Event());
    game.scene["spr_" + openable.item + "_" + step.item].Opacity(is_seen ? 1 : 0);
  }
}

}  // namespace

std::string WhatIsIn(const Game& game, const std::string& item) {
  for (const auto& openable : game.story.stage.openables()) {
    if (openable->item != item || openable->steps.empty() || !IsComplete(game, *openable)) continue;
    // The result is known by position: the last declared step has to be a Get, otherwise the item
    // stands for itself.
    const story::Step& last = openable->steps.back();
    if (last.kind == story::Step::Kind::Get) return last.item;
  }
  return item;
}

void ShowDeployInv(Game& game, const std::string& item) {
  DeployInv& panel = game.interface.deploy_inv;
  const std::string kind = GetObjectPrefix(game.rooms.GetCurrentRoom());
  if (kind == "ho" || kind == "mg") {
    WrongApply(game);
  } else if (!panel.GetCurrentName().empty()) {
    panel.Leave();
  } else {
    game.story.tutorials.TutorialSetShown("tutorial_deploy");  // whoever does it knows how
    game.interface.dialog_hint.DialogHintHide();
    game.events.CallRoomEventHandlers(item);
    panel.Show(item);
    GetInvObjectSfx(game);
  }
}

bool ShowByInv(Game& game, const std::string& item) {
  const Object* const icon = game.scene.Find(item);
  return icon && game.interface.inventory.IsVisible(item) && !game.interface.deploy_inv.IsAnim() &&
         game.scene.Covers(*icon, game.scene.pointer());
}

void CreateDeployPlus(Game& game, const std::string& item) {
  const std::string plus = item + "_plus";
  game.scene.Make(plus, Kind::Plain, item).Position(kPlusPlace).Scale(kPlusScale).Depth(100).Input(false);
  // Both pictures hang on the same plus. CheckDeployInvPlus changes the opacity of the active one
  // alone, which covers or bares the inactive one.
  for (const std::string state : {"_inactive", "_active"}) {
    game.scene.Make(plus + state, Kind::Plain, plus).Picture("interface/plus" + state).Input(false);
  }
}

void CheckDeployInvPlus(Game& game) {
  for (const auto& openable : game.story.stage.openables()) {
    const std::string& item = openable->item;
    const Object* const icon = game.scene.Find(item);
    if (!icon->parent || !icon->parent->name.starts_with("itm_int_inventory_")) continue;  // not in the bar
    const std::vector<const ProgressRow*> steps = StepsOf(game, item);
    const auto is_finished = [&game](const ProgressRow* step) { return IsFinished(game, step->event); };
    // An item without progress rows must be kept, and all_of is true for an empty list, hence the
    // first test. As a step under way counts, the item leaves the bar when its last step begins.
    if (!steps.empty() && std::all_of(steps.begin(), steps.end(), is_finished)) {
      game.interface.inventory.DeleteObject(item);
      continue;
    }
    const bool is_ready = std::any_of(steps.begin(), steps.end(),
                                      [&game](const ProgressRow* step) { return IsReady(game, *step); });
    game.scene[item + "_plus_active"].Opacity(is_ready ? 1 : 0);
    game.scene[item].Draggable(false);
    ShowParts(game, *openable);
  }
}

void CheckDeployInvClose(Game& game) {
  const std::string item = GetObjectName(game.interface.deploy_inv.GetCurrentName());
  const std::vector<const ProgressRow*> steps = StepsOf(game, item);
  // Asks for recorded events, unlike IsFinished, so that the close-up stays until the last step is
  // over.
  const bool is_done = std::all_of(steps.begin(), steps.end(), [&game](const ProgressRow* step) {
    return game.progress.IsEventDone(step->event);
  });
  if (item.empty() || steps.empty() || !is_done) return;
  game.interface.ClosesByItself("spr_int_deploy_inv_cloth", "spr_int_deploy_inv_close");
  game.interface.deploy_inv.Leave();
}
