/*
 * Tells the player about tasks through a queue of slips, shown one at a time. The current task is
 * kept in the record: SetCurrent writes it in two places, and KeyUpdate makes the tab on the bag
 * follow it. New, finished, unread and recalled tasks all go through Announce, which shows the
 * first slip or closes the one on the screen so that the next can follow. Slips leave the queue
 * only in the callback of Hide, which then runs the actions that waited for them.
 */
#include "interface/key_tasks.h"

#include <utility>

#include "interface/frame_grid.h"
#include "runtime/json.h"
#include "shell/game.h"

namespace {

constexpr const char* kTaskButton = "obj_int_button_task";
constexpr const char* kSlip = "obj_int_dialog_task";
constexpr const char* kHeader = "txt_int_dialog_task_header";
constexpr const char* kDescription = "txt_int_dialog_task_description";
constexpr const char* kNone = "none";  // as the record has it after the last task

constexpr double kTaskFadeSeconds = 0.5, kTypeSeconds = 0.75, kReadSeconds = 2;
constexpr FrameRules kTaskFrame{
    .corner_w = 70, .corner_h = 52, .mid_w = 20, .mid_h = 12, .border_w = 100, .min_w = 360};

}  // namespace

void KeyTasks::Init(float depth) {
  Scene& scene = game_.scene;
  game_.interface.LoadWidget("key_tasks");
  game_.interface.WidgetAdd("dialog_task", depth);
  reveal_.Init(scene, kSlip, {.seconds = kTaskFadeSeconds});
  scene[kSlip].OnPress([this] { PressSlip(); });

  scene["int_button_task"].Attach("obj_int_inventory_task");
  game_.interface.BindGlow(kTaskButton, "spr_int_button_task_focus");
  scene[kTaskButton]
      .OnPress([this] {
        // While a slip is there the tab does nothing, so presses can't pile up copies of it.
        if (!slips_.empty()) return;
        game_.port.Report("ClickTask");
        Announce({{Current(), "current_task", {}}});
      })
      .AddHover([this] { game_.interface.inventory.Show(true); },
                [this] { game_.interface.inventory.Hide(false); });
}

std::string KeyTasks::Current() const {
  // A missing entry and "none" both come out as an empty string.
  const std::string task = game_.record.kx_global.value("task_current", kNone);
  return task == kNone ? "" : task;
}

void KeyTasks::SetCurrent(const std::string& task) {
  game_.record.kx_global["task_current"] = task.empty() ? kNone : task;
  // The two places write "no task" differently: "none" in kx_global, an empty string here.
  // `task_unread` stays set until the queue of slips has run empty.
  Json& common = game_.record.Common(game_.chapter.type);
  common["task_current"] = Current();
  common["task_unread"] = !task.empty();
  KeyUpdate();
}

bool KeyTasks::TellUnread(Action then) {
  // On false `then` is neither kept nor run, so the caller has to go on by itself.
  if (IsOpen() || !game_.record.Common(game_.chapter.type).value("task_unread", false)) return false;
  Announce({{Current(), "new_task", std::move(then)}});
  return true;
}

// A story that began in an earlier version has its task only where all stories had theirs.
void KeyTasks::TakeUp() {
  const Json& common = game_.record.Common(game_.chapter.type);
  const auto kept = common.find("task_current");
  // An empty string kept here becomes "none" again. With nothing kept, only the type "std" goes on
  // with the entry in kx_global; for other types it is reset.
  if (kept != common.end() && kept->is_string()) {
    game_.record.kx_global["task_current"] = *kept == "" ? kNone : kept->get<std::string>();
  } else if (game_.chapter.type != "std") {
    game_.record.kx_global["task_current"] = kNone;
  }
  KeyUpdate();
}

void KeyTasks::KeyUpdate() {
  const bool has_task = !Current().empty();
  game_.scene["int_button_task"].Active(has_task).Visible(has_task).Input(has_task);
}

void KeyTasks::KeyTaskAdd(const std::string& task, Action then) {
  SetCurrent(task);
  game_.story.sound.PlayAudio("sfx", "audio/aud_global_task");
  Announce({{task, "new_task", std::move(then)}});
}

void KeyTasks::KeyTaskDone(const std::string& next, Action then) {
  std::vector<Slip> slips;
  // Read before SetCurrent replaces it. If A is current and B comes next, the slips are A done,
  // then B new, and `then` hangs on B's, so it runs after both have gone.
  if (const std::string done = Current(); !done.empty()) slips.push_back({done, "done_task", {}});
  if (!next.empty()) slips.push_back({next, "new_task", {}});
  SetCurrent(next);
  if (slips.empty()) {
    if (then) then();
    return;
  }
  slips.back().then = std::move(then);
  Announce(slips);
}

// News that comes while a slip can be read takes its place.
void KeyTasks::Announce(const std::vector<Slip>& slips) {
  // Asked before the insertion, since afterwards the queue is no longer empty.
  const bool is_first = slips_.empty();
  slips_.insert(slips_.end(), slips.begin(), slips.end());
  if (is_first) {
    ShowSlip();
  } else {
    Hide();
  }
}

void KeyTasks::ShowSlip() {
  Scene& scene = game_.scene;
  const Slip& slip = slips_.front();
  const std::string text = "str_dialog_task_" + slip.task;
  scene[kHeader].TextId("str_dialog_task_header_" + slip.state);
  // The letters come to stand where they are in the whole line.
  const Ref line = scene[kDescription].TextId(text);
  const float width = scene.DrawnSize(*line).x;
  const Point size = FitFrame(scene, "int_dialog_task", kTaskFrame, {width, 0});
  scene[kSlip].Hit(Rect{-size.x / 2, -size.y / 2, size.x, size.y});
  scene[kDescription].X(-width / 2).Words("");
  reveal_.Show([this, text] { typewriter_.PrintText(text, kTypeSeconds); });
  // Over a close-up it is in the way.
  scene.SetTimer(
      "int_dialog_task read", kTaskFadeSeconds + kTypeSeconds + kReadSeconds,
      [this] {
        // Asked when the timer fires, 3.25 seconds after the slip began to appear. Outside a
        // close-up the slip stays until a press.
        if (game_.zones.IsInSubRoom()) Hide();
      },
      kSlip);
}

void KeyTasks::PressSlip() {
  if (typewriter_.IsTyping()) {
    typewriter_.ShowText();
  } else {
    Hide();
  }
}

void KeyTasks::PressedAt(const Object* target) {
  // A press elsewhere does nothing while the slip is moving or still being typed. One on the slip
  // itself is left to PressSlip, which finishes the typing first.
  const bool can_be_read = reveal_.state() == Reveal::State::Shown && !typewriter_.IsTyping();
  if (can_be_read && !(target && target->name == kSlip)) Hide();
}

void KeyTasks::Hide() {
  if (!reveal_.IsOpen()) return;
  typewriter_.ShowText();
  reveal_.Hide([this] {
    // The actions are only collected here and run after the queue and the record are settled,
    // because one of them may announce another slip.
    std::vector<Action> followers;
    // The first slip always goes, and with it those right behind it that count as read. After
    // PutAside with three slips waiting, all three go at once and all their actions run.
    do {
      followers.push_back(std::move(slips_.front().then));
      slips_.pop_front();
    } while (!slips_.empty() && slips_.front().is_read);
    if (slips_.empty()) {
      game_.record.Common(game_.chapter.type).erase("task_unread");
    } else {
      ShowSlip();
    }
    for (const Action& then : followers) {
      if (then) then();
    }
    game_.story.stage.Stir();
  });
}

void KeyTasks::PutAside() {
  // A slip announced after this is not marked, so it is still shown.
  for (Slip& slip : slips_) slip.is_read = true;
  Hide();
}
