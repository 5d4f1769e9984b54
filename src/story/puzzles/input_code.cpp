#include "story/puzzles/input_code.h"

#include "shell/game.h"
#include "story/cursors.h"
#include "story/puzzles/mini_game.h"

namespace {

constexpr double kOpenSeconds = 1;

}  // namespace

InputCode::InputCode(Game& game, const std::string& room, std::string zone, const story::Code& code)
    : game_(game), code_(code), zone_(std::move(zone)), event_("win_" + zone_) {
  for (int button = 1; button <= code.buttons; ++button) {
    game.scene[Button(button)]
        .OnPress([this, button] { Press(button); })
        .OnHover(HoverCursor(game, CURSOR_HAND));
  }
  game.story.hints.Ask(event_, [this] { return NextButton(); });
  // A saved game comes back in the middle of it.
  game.events.AddSubscriber(
      event_, [this] { ShowLamps(); }, room);
  Module& hooks = game.modules["zz_" + zone_];
  hooks.skip = [this] {
    if (IsMiniGameRunning(game_, zone_)) Skip();
  };
  hooks.reset = [this] {
    if (!IsMiniGameRunning(game_, zone_)) return;
    SetDue(1);
    ShowLamps();
  };
}

Tasks& InputCode::tasks() const { return game_.tasks(); }

int InputCode::Due() const {
  const Json& events = game_.record.Events("std");
  const Json saved = events.contains(event_) ? events[event_].value("value", Json()) : Json();
  const bool is_sound = saved.is_number_integer() && saved >= 1 && saved <= code_.order.size();
  return is_sound ? saved.get<int>() : 1;
}

void InputCode::SetDue(int due) { game_.record.Events("std")[event_]["value"] = due; }

void InputCode::ShowLamps() {
  const bool is_open = game_.progress.IsEventDone(event_);
  for (int lamp = 1; lamp <= int(code_.order.size()); ++lamp) {
    game_.scene[Lamp(lamp)].Frame(is_open || lamp < Due() ? 100 : 0);
  }
}

HintRecord InputCode::NextButton() const {
  if (!game_.scene["obj_" + zone_ + "_mmg"]->input) return {};
  return {.type = "click", .clk_obj = Button(code_.order[std::size_t(Due() - 1)])};
}

Task InputCode::Press(int button) {
  const int due = Due(), next = code_.After(due, button);
  const bool is_right = next > due;
  const std::string lamp = Lamp(is_right ? due : 0), sound = Sound(is_right ? "right" : "wrong");
  game_.Lock(true);
  game_.progress.SetEventStart(event_);
  const std::string key = "anm_" + zone_ + "_button_" + std::to_string(button);
  co_await game_.Play(key, Sound("click"));
  game_.scene[key].Frame(0);
  co_await game_.Play(lamp, sound);
  game_.Lock(false);
  if (code_.IsOpen(next)) {
    Open();
  } else {
    SetDue(next);
    ShowLamps();
  }
}

// The right buttons press themselves.
Task InputCode::Skip() {
  game_.Lock(true);
  for (int lamp = Due(); lamp <= int(code_.order.size()); ++lamp) {
    game_.story.stage.AnimPlay(Lamp(lamp), {}, Sound("right"));
  }
  co_await game_.scene.Wait(kOpenSeconds);
  Open();
}

Task InputCode::Open() {
  if (code_.opened) {
    code_.opened(game_);
    co_return;
  }
  game_.Lock(true);
  co_await game_.scene.Wait(kOpenSeconds);
  game_.Lock(false);
  game_.complete(event_);
}
