/*
 * Holds the layer of widgets around the scene and decides what a press means for it. The
 * constructor builds the hub and the lock and then sets up the widgets; WidgetAdd puts a widget
 * under the hub, and KeepAtEdge remembers those that follow the screen's edge. While the lock is
 * on, Pressed notes early presses in locked_press_, locked_on_ and waiting_. AnswerEarlyPress and
 * AnswerPressSince later repeat them if they still make sense. The rest shows, hides or detaches
 * widgets, partly by the progress type.
 */
#include "interface/interface.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "interface/cursors.h"
#include "interface/notch.h"
#include "runtime/scene_file.h"
#include "shell/app.h"
#include "shell/game.h"
#include "story/answers.h"

namespace {

constexpr double kFadeSeconds = 0.6;
constexpr const char* kLatePress = "obj_int_late_press";

// The widgets around the scene, by the progress type that is played.
std::vector<std::string> HudOf(const std::string& type) {
  // A type not named here, such as "std", gets the full list at the end; FitHud relies on that to
  // go through them all.
  if (type == "rpl") return {"int_button_hint", "int_button_guide"};
  if (type == "exp") return {};
  if (type == "scr") {
    return {"int_morph_scr", "int_timer_scr", "int_taskpanel_scr", "int_button_hint", "int_button_menu"};
  }
  return {"int_inventory",   "int_button_skull", "int_button_mirror", "int_button_hint", "int_button_map",
          "int_button_menu", "int_button_guide", "int_dialog_task",   "int_scalepanel"};
}

}  // namespace

Interface::Interface(Game& game)
    : inventory(game),
      blackbartext(game),
      frame_subroom(game),
      deploy_inv(game),
      dialog_video(game),
      dialog_character(game),
      dialog_story(game),
      popup(game),
      task_panel(game),
      item_panel(game),
      task_panel_mini_ho(game),
      dialog_ho(game),
      key_tasks(game),
      tutorial(game),
      dialog(game),
      button_hint(game, RechargeButton::kHint),
      button_skip(game, RechargeButton::kSkip),
      dialog_hint(game),
      info_panel(game),
      panel_notification(game),
      hud_buttons(game),
      skull_button(game),
      scale_panel(game),
      map(game),
      strategy_guide(game),
      window_stack(game),
      pause(game),
      dialogs(game),
      energy_panel(game),
      keyboard(game),
      game_(game) {
  Scene& scene = game.scene;
  scene.Make("cmn_timers", Kind::Plain, "root");
  scene.Make(originhub, Kind::Plain, "root").Depth(1);
  scene.Make(int_top, Kind::Plain, originhub).Depth(665);
  scene.on_layout_changed = [this] { WideScreenUpdate(); };
  scene.on_press = [this](const Object* target) { Pressed(target); };

  // Depth 1490 puts the lock over the bag, the buttons and the panels, but below the video and
  // story dialogs at 1491 and blackbartext at 1500, so it doesn't cover those. Its area reaches
  // one kWideMargin beyond the widest view on either side.
  scene.MakeStored("int_lock", Kind::Plain);
  WidgetAdd("lock", 1490);
  scene.Make("obj_int_lock", Kind::Plain, "int_lock")
      .Hit(Rect{-2 * kWideMargin, 0, kWidestLayout + 2 * kWideMargin, kDesignSize.y})
      .Input(false)
      .OnPress([] {});

  panel_notification.Init();
  frame_subroom.Init(8);
  task_panel_mini_ho.Init();
  deploy_inv.Init(8.5f);  // the buttons at the screen's edge lie over its shade
  button_hint.Init(9);
  button_skip.Init(9);
  button_hint.Show();
  dialog_hint.Init(10);
  inventory.Init(21);
  info_panel.Init(22);
  hud_buttons.Init();
  skull_button.Init();
  dialog.Init(22);
  task_panel.Init(22);
  item_panel.Init(22);
  key_tasks.Init(22);
  scale_panel.Init(23);
  map.Init(24);
  tutorial.Init(25);
  popup.Init(31);
  dialog_ho.Init(40);
  dialog_video.Init(1491);
  dialog_story.Init(1491);
  dialog_character.Init(1491);
  blackbartext.Init(1500);
  window_stack.Init();
  pause.Init();
  strategy_guide.Init();
  FitToNotch(game);
}

void Interface::LoadWidget(const std::string& name) {
  LoadSceneFile(game_.scene, game_.app.pictures, game_.app.assets + "/interface/" + name + ".xml");
}

void Interface::WidgetAdd(const std::string& name, float depth, int direction, float position) {
  const std::string widget = "int_" + name;
  game_.scene[widget].Attach(originhub).Depth(depth);
  if (direction != 0) KeepAtEdge(widget, direction, position);
  FitToNotch(game_, widget);
}

void Interface::KeepAtEdge(const std::string& object, int direction, float position) {
  Place(object, placements_[object] = {direction, position});
}

void Interface::WideScreenUpdate() {
  for (const auto& [object, placement] : placements_) Place(object, placement);
}

void Interface::Place(const std::string& object, const Placement& placement) {
  // With a layout 200 wider than the design the margin is 100: position 900 at direction 1 lands
  // at 1000, position 50 at direction -1 lands at -50.
  const float margin = (game_.scene.layout_width() - kDesignSize.x) / 2;
  game_.scene[object].X(placement.position + float(placement.direction) * margin);
}

void Interface::Lock(bool on) {
  // A switch and no counter: one Lock(false) ends the lock however often it was set.
  game_.scene["obj_int_lock"].Input(on);
  if (!on) game_.story.stage.Stir();  // the story may have waited for it
}
bool Interface::IsLocked() const { return game_.scene["obj_int_lock"]->input; }

void Interface::LetTimeGoOn() {
  if (!window_stack.IsEmpty()) return;
  if (strategy_guide.IsOpen()) {
    game_.scene.PauseAllBut({StrategyGuide::kWidget, "int_window"});  // where what was closed still fades
  } else {
    game_.scene.Resume();
  }
}

void Interface::InterfaceSetInput(bool on) {
  Ref hub = game_.scene[originhub];
  hub.Input(on && hub->visible);  // who hid it wants no presses on what he can't see
}
void Interface::WidgetSetInput(const std::string& name, bool on) { game_.scene["int_" + name].Input(on); }

void Interface::Pressed(const Object* target) {
  if (!window_stack.IsEmpty()) return;
  const Object* const carried = game_.scene.dragged();
  if (carried && carried == target && IsButton(game_.scene.PressTarget(game_.scene.pointer()))) {
    return game_.scene.LetGo();  // the button is meant, and not that something be laid down there
  }
  blackbartext.Pressed();
  constexpr double kDouble = 0.2;  // whoever presses twice so quickly means it once
  const double now = game_.scene.now();
  if (IsLocked()) {
    // With a press heard at 10.0, one at 10.15 is passed over and one at 10.3 is kept as too
    // early. Nothing is kept while something is being dragged.
    if (!game_.scene.dragged() && now - heard_press_ > kDouble) PressedTooEarly();
    return;
  }
  heard_press_ = now;
  // Set only for a button in counted_; a press on something else ends the series.
  turning_ = Counted(target);
  if (HasJustClosed() && target && target->draggable) {  // he takes that for the room
    game_.scene.StopTimer(kLatePress);
    game_.scene[kLatePress].Delete();
  }
  if (!target) AnswerPress(game_);
  key_tasks.PressedAt(target);
  tutorial.PressedAt(target);
}

void Interface::ClosesByItself(const std::string& frame, const std::string& close_button) {
  constexpr double kCloses = 0.5, kLate = 0.5;
  constexpr float kOverTheScene = 7;  // and under the bag and the buttons
  constexpr float kAround = 60;
  constexpr Rect kNear{-kAround, -kAround, 2 * kAround, 2 * kAround};
  const auto last = [this](double seconds) {
    game_.scene.SetTimer(kLatePress, seconds, [this] { game_.scene[kLatePress].Delete(); });
  };
  game_.scene.Make(kLatePress, Kind::Plain, originhub).Depth(kOverTheScene);
  const auto cover = [this](const char* what, Point place, Rect area, Action pressed) {
    game_.scene.Make(kLatePress + std::string(what), Kind::Plain, kLatePress)
        .Position(place)
        .Hit(area)
        .OnPress(std::move(pressed));
  };
  cover("_frame", game_.scene.PlaceIn(originhub, frame), game_.scene.HitArea(*game_.scene[frame]), [] {});
  cover("_close", game_.scene.PlaceIn(originhub, close_button), kNear, [] {});
  // The three covers hang under kLatePress, which is deleted after 1 second. A press on this one
  // sets the timer of the same name to 0.5 seconds; presses on the other two do nothing and
  // prolong nothing.
  cover("_work", game_.scene.PointerIn(originhub), kNear, [last] { last(kLate); });  // he is still at it
  last(kCloses + kLate);
  closed_by_itself_ = game_.scene.now();
}

bool Interface::HasJustClosed() const { return game_.scene.HasObject(kLatePress); }

bool Interface::IsBackLate(bool is_anything_open) const {
  constexpr double kSlowHand = 1.5;
  // If it closed at 20.0, the answer at 21.0 is still true. It turns false if something is open
  // and a press was heard at 20.6, as that press is taken to have opened it.
  const bool has_opened = is_anything_open && heard_press_ > closed_by_itself_;
  return game_.scene.now() - closed_by_itself_ < kSlowHand && !has_opened;
}

std::optional<Interface::Press> Interface::Counted(const Object* target) const {
  if (!target || !counted_.contains(target->name)) return {};
  // Both places are kept: the pointer's tells whether the hand has moved, the one in the button
  // finds the spot again after the button has moved.
  return Press{target->name, game_.scene.pointer(), game_.scene.PointerIn(target->name)};
}

const Object* Interface::BelowLock(Point at) const {
  const bool is_locked = IsLocked();
  // Set directly and put back, and not through Lock, which would stir the story for a mere look.
  game_.scene["obj_int_lock"].Input(false);
  const Object* const target = game_.scene.PressTarget(at);
  game_.scene["obj_int_lock"].Input(is_locked);
  return target;
}

// What lies below the lock is what the player means. A hand that stays where it is goes on with the same
// button, also when that moves away below it.
void Interface::PressedTooEarly() {
  constexpr std::size_t kMost = 4;
  constexpr float kStill = 10;
  locked_press_ = game_.scene.now();
  locked_at_ = game_.scene.pointer();
  const Object* const target = BelowLock(locked_at_);
  locked_on_ = target ? target->name : "";
  if (!turning_) return;
  // From (100, 100) a press at (103, 104) is 5 away and counts for the same button whatever lies
  // there; one at (106, 108) is 10 away and must hit a counted button itself.
  const Point way = locked_at_ - turning_->at;
  if (std::hypot(way.x, way.y) >= kStill) {
    const std::optional<Press> other = Counted(target);
    if (!other) return;
    turning_ = other;
  }
  // The time moves over from locked_press_, so that AnswerEarlyPress doesn't repeat the same press
  // as a single one. With four waiting, a further press is dropped.
  heard_press_ = std::exchange(locked_press_, -1);
  if (waiting_.size() < kMost) waiting_.push_back(*turning_);
}

// What is left of them is forgotten once the button takes none any more, or all is won.
bool Interface::AnswerCounted() {
  if (waiting_.empty()) return false;
  Scene& scene = game_.scene;
  const Press next = waiting_.front();
  waiting_.erase(waiting_.begin());
  const Object* const button = scene.Find(next.button);
  // The place inside the button is turned back into one in the layout, so a button that has moved
  // is still hit. If it is gone or covered, or the lock is on, the whole queue is dropped.
  const Point at = button ? scene.ToLayout(*button, next.in_button) : Point{};
  if (IsLocked() || !button || scene.PressTarget(at) != button) {
    waiting_.clear();
    return false;
  }
  const double heard = heard_press_;
  const std::optional<Press> last = turning_;
  scene.PressAgain(at, waiting_.empty());
  heard_press_ = heard;  // that was no hand
  // The hand's own last press is put back too, unless the replay has ended the series.
  if (turning_) turning_ = last;
  return true;
}

void Interface::AnswerEarlyPress() {
  // One queued press for each call; only when none could be repeated does the single early press
  // get its turn.
  if (AnswerCounted()) return;
  turning_.reset();
  constexpr double kSeen = 0.25;  // so long before the close-up has gone, one sees what lies behind
  const bool is_meant = locked_press_ >= 0 && game_.scene.now() - locked_press_ <= kSeen;
  locked_press_ = -1;
  if (!is_meant || HasJustClosed()) return;
  // Asked again inside the handler, as a new lock or a change of room may have come in between.
  game_.scene.After(0, [this] {
    if (!IsLocked() && !game_.rooms.IsSwitching()) game_.scene.PressAgain(locked_at_);
  });
}

void Interface::AnswerPressSince(double began) {
  // Here a press counts from `began` on, however long ago that is, but only if something lay under
  // it.
  const bool is_meant = locked_press_ >= began && !locked_on_.empty();
  locked_press_ = -1;
  constexpr double kCloses = 1;  // the close-up may have been waiting for this, too
  if (is_meant) AnswerPressBy(game_.scene.now() + kCloses);
}

void Interface::AnswerPressBy(double end) {
  // While the lock is on, this sets itself up again until `end`. It gives up at a change of room
  // or when a newer early press has come, which shows because AnswerPressSince has set
  // locked_press_ to -1.
  game_.scene.After(0, [this, end] {
    if (game_.rooms.IsSwitching() || locked_press_ >= 0 || game_.scene.now() > end) return;
    if (IsLocked()) return AnswerPressBy(end);
    const Object* const now = game_.scene.PressTarget(locked_at_);
    if (now && now->name == locked_on_) game_.scene.PressAgain(locked_at_);
  });
}

void Interface::LeaveFor(const std::string& place) {
  popup.PopupHide();
  dialog_hint.GoesTo(place);
  blackbartext.Hide();
  tutorial.TutorialHide();
}

void Interface::MakeWayForPanel(bool on) {
  if (map.IsFromMap()) return;  // the panel belongs to a scene that is out of sight
  WidgetSetInput("inventory", !on);
  WidgetSetVisible("inventory", !on, true);
}

void Interface::WidgetSetVisible(const std::string& name, bool on, bool fade) {
  Scene& scene = game_.scene;
  const std::string widget = "int_" + name;
  Ref object = scene[widget];
  const float opacity = on ? 1 : 0;
  if (!fade) {
    // A fade under way would otherwise go on over the opacity set here.
    scene.StopTrack(widget, Property::Opacity);
    object.Visible(on).Opacity(opacity);
    return;
  }
  object.Visible(true);
  // Starts at the present opacity, so a fade turned round halfway doesn't jump. The widget stays
  // visible on the way and is hidden only at the end, if `on` is false.
  scene.Animate(widget, Property::Opacity, {{0, linear, object->opacity}, {kFadeSeconds, linear, opacity}},
                [&scene, widget, on] { scene[widget].Visible(on); });
}

void Interface::InterfaceSetVisible(bool on, bool fade) {
  constexpr double kSeconds = 0.1;
  Scene& scene = game_.scene;
  for (const std::string& widget : HudOf(game_.record.current_type())) {
    // Only opacity and input change below, so `visible` still tells which widgets are in use, and
    // one hidden elsewhere isn't brought back.
    if (!scene.HasObject(widget) || !scene[widget]->visible) continue;
    scene[widget].Input(on);
    const float opacity = on ? 1 : 0;
    if (!fade) scene[widget].Opacity(opacity);
    scene.Animate(widget, Property::Opacity,
                  {{0, linear, scene[widget]->opacity}, {kSeconds, linear, opacity}});
  }
}

// Where the player chooses a scene, there is nothing to be hinted at.
void Interface::FitHud() {
  const bool is_choosing = game_.chapter.records && !game_.chapter.IsVisit();
  const std::vector<std::string> hud = HudOf(game_.chapter.type);
  const auto is_kept = [&](const std::string& widget) {
    return std::find(hud.begin(), hud.end(), widget) != hud.end() &&
           !(is_choosing && widget == "int_button_hint");
  };
  // For "rpl" the guide stays, and the hint too unless a scene is being chosen; for "exp" the
  // whole list is detached.
  for (const std::string& widget : HudOf("std")) {
    if (!is_kept(widget) && game_.scene.HasObject(widget)) game_.scene[widget].Detach();
  }
  // Without the menu's button, the guide's takes the corner.
  const Placement& corner = placements_.at("int_button_menu");
  if (!is_kept("int_button_menu")) KeepAtEdge("int_button_guide", corner.direction, corner.position);
}

void Interface::HideHud() {
  for (const std::string& widget : game_.scene.ChildrenOf(originhub)) {
    if (widget == "int_lock" || widget == "int_blackbartext" || widget == "int_dialog_video") continue;
    game_.scene[widget].Visible(false).Active(false).Input(false);
  }
}

void Interface::BindGlow(const std::string& button, const std::string& focus, double full_seconds) {
  Scene& scene = game_.scene;
  buttons_.insert(button);
  // The name of the glow is copied into both handlers, as they outlive this call.
  scene[button].OnHover(
      [&scene, focus, full_seconds] {
        scene.SetCursor(CURSOR_HAND);
        scene.Fade(focus, 1, full_seconds, Curve::Decelerating);
      },
      [&scene, focus, full_seconds] {
        scene.SetCursor(CURSOR_DEFAULT);
        scene.Fade(focus, 0, full_seconds, Curve::Accelerating);
      });
}
