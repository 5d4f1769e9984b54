/*
 * Turns a press of the hint button into something to look at. ButtonHint_Click checks that help
 * may be had, NextStep picks an event, Find tells where it is done, AnswerHint decides from that
 * and the player's view what to point at, and Give carries the answer out. AnswerHint depends on
 * its arguments alone and changes nothing. A hidden-object scene branches off early and answers
 * from its own list.
 */
#include "story/hints.h"

#include "runtime/json.h"
#include "runtime/log.h"
#include "shell/game.h"
#include "shell/names.h"
#include "story/hud_clicks.h"
#include "story/puzzles/ho_scene.h"

namespace {

constexpr const char* kZoneClose = "obj_int_frame_subroom_button";
constexpr const char* kTeleport = "audio/aud_teleport";
constexpr const char* kUse = "audio/aud_hint_click_use";

// What there is to see of a step where it is done. Of a use that is the place, and the thing that goes there.
std::vector<std::string> TargetsOf(const HintRecord& step) {
  if (step.type == "use") return {step.place, step.thing};
  return {step.place};
}

// With the right item open the step itself is shown and costs the charge; otherwise its icon is
// pointed at for free, and another open item is closed.
HintAnswer AnswerInItem(const HintRecord& step, const HintView& view) {
  if (view.panel == step.zz) return {.targets = TargetsOf(step), .sound = kUse, .spends = true};
  return {.targets = {step.zz_gate}, .sound = kTeleport, .closes_panel = !view.panel.empty()};
}

HintAnswer AnswerInRoom(const std::string& event, const HintRecord& step, const HintView& view) {
  // Has to come before the zone test: with no zone open both zones would be empty there and match,
  // and this answer would cost the charge.
  if (event.starts_with("opn_") && step.zz.empty()) {
    return {.targets = {step.place}, .sound = kUse, .closes_zone = !view.zone.empty()};
  }
  if (view.zone == step.zz) {
    return {.targets = TargetsOf(step), .sound = view.zone.empty() ? kTeleport : kUse, .spends = true};
  }
  if (view.zone.empty()) return {.targets = {step.zz_gate}, .sound = kTeleport};
  return {.targets = {kZoneClose}, .sound = step.zz.empty() ? "" : kTeleport};
}

}  // namespace

HintAnswer AnswerHint(const std::string& event, const HintRecord& step, const HintView& view) {
  // Tested first, so an open note is answered even when no step is left.
  if (!view.note.empty()) return {.targets = {view.note}};
  if (step.room == "int_deploy_inv") return AnswerInItem(step, view);
  if (step.room.empty()) return {.targets = TargetsOf(step), .sound = kUse, .spends = true};  // on a button
  HintAnswer answer;
  if (step.room == view.scene) {
    answer = AnswerInRoom(event, step, view);
  } else {
    answer = {.other_room = step.room, .sound = "audio/aud_hint_txt_sfx", .closes_zone = !view.zone.empty()};
  }
  // Neither branch above looks at the panel, so it is closed here for both.
  answer.closes_panel = !view.panel.empty();
  return answer;
}

Hints::Hints(Game& game) : effect(game), game_(game) {
  click_ = game.messages.Subscribe("Event_ButtonHint_Click", [this](const Messages::Fields& fields) {
    ButtonHint_Click(fields["hint_state"]);
  });
}

// --- The next step

HintRecord Hints::Find(const std::string& event) const {
  HintRecord step = game_.story.stage.Where(event);
  const auto asked = wishes_.find(event);
  if (asked == wishes_.end()) return step;
  // The wish replaces what is done and with which objects; the room and the close-up stay those of
  // the stage.
  const HintRecord wish = asked->second();
  if (wish.type.empty()) return step;
  step.type = wish.type;
  step.thing = wish.thing;
  step.place = wish.place;
  return step;
}

void Hints::PutFirst(const std::string& event) {
  // Erased first, so that an event begun twice moves to the front instead of standing there twice.
  std::erase(begun_, event);
  begun_.insert(begun_.begin(), event);
}

std::string Hints::NextStep() const {
  const HintView view = View();
  // The order of the loops is the priority: a wish in the open zone, then what has begun, then the
  // first undone row that is done by hand.
  for (const auto& [event, wish] : wishes_) {
    const bool is_on_view = !view.zone.empty() && Find(event).zz == view.zone;
    if (is_on_view && !game_.progress.IsEventDone(event) && !wish().type.empty()) return event;
  }
  for (const std::string& event : begun_) {
    if (!game_.progress.IsEventDone(event)) return event;
  }
  for (const ProgressRow& row : game_.progress_names) {
    if (!game_.progress.IsEventDone(row.event) && game_.story.stage.IsDoneByHand(row.event)) return row.event;
  }
  return "";
}

HintView Hints::View() const {
  const Notes& notes = game_.story.notes;
  return {.scene = game_.rooms.GetCurrentRoom(),
          .zone = game_.zones.GetCurrentSubRoom(),
          .panel = game_.interface.deploy_inv.GetCurrentName(),
          .note = notes.IsOpen() ? notes.big_pic() : ""};
}

// --- A press

void Hints::ButtonHint_Click(bool charged) {
  if (!MayHelp(game_, "hint", "hnt_", charged)) return;
  // Asked here without paying; the price is taken further down, once there is something to show.
  if (!game_.port.CheckEnergy("hint", true)) {
    game_.port.CheckEnergy("hint");  // it tells the player why not
    return;
  }
  CountClick();
  if (GetObjectPrefix(game_.rooms.GetCurrentRoom()) == "ho") return SearchHint();

  const HintView view = View();
  const std::string next = NextStep();
  // An open note needs no step, so it gets past here with an empty event.
  if (next.empty() && view.note.empty()) return;
  game_.port.CheckEnergy("hint");
  const HintAnswer answer = AnswerHint(next, Find(next), view);
  Give(answer);
  if (answer.spends) game_.messages.Send("Event_Hint_Given", {{"event", next}});
}

void Hints::CountClick() {
  Json& count = game_.record.kx_global["achievements"]["hint_counter"];
  // A missing or non-integer counter counts as 0, so the first press gives 1.
  count = (count.is_number_integer() ? count.get<int>() : 0) + 1;
  game_.port.Report("ClickHint", {{"hint_counter", count}});
  const std::string won = "win_" + GetObjectName(game_.rooms.GetCurrentRoom());
  if (game_.progress.HasRecord(won)) game_.progress.EventRecord(won)["hint_clk"] = true;
}

// A hidden-object scene picks from its own list.
void Hints::SearchHint() {
  HoScene* const scene = FindHoScene(game_);
  const bool has_answer = scene && (!scene->CreateHint().empty() || scene->Uncover());
  if (!has_answer) return Log("Warning! No available tasks for hinterface.");  // and no price
  game_.port.CheckEnergy("hint");
  scene->ShowHoHint();
  game_.interface.button_hint.Spend();
  game_.story.sound.PlayAudio("sfx", kTeleport);
}

void Hints::Give(const HintAnswer& answer) {
  DialogHint& way = game_.interface.dialog_hint;
  // The player is already being told the way, so Give then leaves everything as it is: no sound,
  // nothing closed.
  const bool is_told = !answer.other_room.empty() && way.IsOpen();
  if (is_told) return;
  if (answer.closes_panel) game_.interface.deploy_inv.Hide();
  if (answer.closes_zone) game_.zones.CloseSubRoom();
  effect.DeleteHintFx();
  if (!answer.other_room.empty()) way.DialogHintShow(answer.other_room);
  for (const std::string& target : answer.targets) {
    // HintEffect::Show skips what isn't on the screen, so the bag has to be opened and turned to
    // the thing first.
    if (target.starts_with("inv_")) {
      game_.interface.inventory.Show(true);
      game_.interface.inventory.ShowObject(target);
    }
    if (ScalePanel::Has(target)) game_.interface.scale_panel.Show();
    effect.Show(target);
  }
  if (answer.spends) game_.interface.button_hint.Spend();
  if (!answer.sound.empty()) game_.story.sound.PlayAudio("sfx", answer.sound);
}
