/*
 * Scales and shifts the level node in answer to pinch messages, and puts it back when a hint is
 * clicked. The node itself holds the current scale and position, so a pinch starts from where the
 * last one ended.
 */
#include "shell/pinch_zoom.h"

#include <algorithm>

#include "runtime/json.h"
#include "shell/game.h"
#include "shell/names.h"

static constexpr float kNearest = 2.5f;

PinchZoom::PinchZoom(Game& game) : game_(game) {
  const auto pinch = [this](const Messages::Fields& fields) {
    if (IsAllowed()) Pinch({fields["x"], fields["y"]}, fields["factor"]);
  };
  // What a hint points at may lie outside of the view.
  const auto reset = [this](const auto&) { Reset(); };
  subscriptions_ = {game.messages.Subscribe("Application_Pinch", pinch),
                    game.messages.Subscribe("Event_ButtonHint_Click", reset)};
}

bool PinchZoom::IsAllowed() const {
  const bool is_search = GetObjectPrefix(game_.rooms.GetCurrentRoom()) == "ho";
  return is_search && !game_.rooms.IsSwitching() && !game_.zones.IsInSubRoom() &&
         game_.interface.window_stack.IsEmpty();
}

void PinchZoom::Reset() { game_.scene[Rooms::level].Scale(1).Position({}); }

// What lies between the fingers stays there, and the scene always fills the screen.
void PinchZoom::Pinch(Point between, float factor) {
  const Ref level = game_.scene[Rooms::level];
  // The ratio below uses the clamped scale: at 2.5, a factor of 1.2 gives 2.5 / 2.5 = 1, and the
  // position doesn't drift.
  const float before = level->scale.x, scale = std::clamp(before * factor, 1.0f, kNearest);
  // Doubling from scale 1 and x 0 around x 100 gives 100 - 100 * 2 = -100, so the point at 100
  // stays put.
  const Point place = between - (between - level->position) * (scale / before);
  const float width = game_.scene.layout_width(), left = (kDesignSize.x - width) / 2;
  // Both edges must stay at or beyond the screen's. At scale 2, y may run from minus the design
  // height to 0.
  game_.scene[Rooms::level].Scale(scale).Position(
      {std::clamp(place.x, (left + width) * (1 - scale), left * (1 - scale)),
       std::clamp(place.y, kDesignSize.y * (1 - scale), 0.0f)});
}
