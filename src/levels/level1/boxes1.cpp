#include "levels/level1/level1.h"
#include "shell/game.h"
#include "story/cursors.h"

// The number lock of the old crate: four wheels that count from one to ten and begin again. Its numbers are
// kept in the record of its win, so that it stands as it was left.

namespace {

constexpr int kHighest = 10;
const std::vector<int> kSolution{4, 10, 5, 3};
constexpr float kWheelHeight = 70;

Json& Numbers(Game& game) {
  Json& numbers = game.record.Events("std")["win_boxes1"]["value"];
  if (numbers.size() != kSolution.size()) numbers = std::vector<int>(kSolution.size(), 1);
  return numbers;
}

std::string Wheel(const char* kind, std::size_t index) {
  return std::string(kind) + "_boxes1_item_" + std::to_string(index + 1);
}

// What the hint points at: the first wheel that is wrong.
HintRecord NextWheel(Game& game) {
  if (!game.progress.IsEventStart("win_boxes1")) return {};
  for (std::size_t i = 0; i < kSolution.size(); ++i) {
    if (Numbers(game)[i] == kSolution[i]) continue;
    return {.type = "click", .clk_obj = "obj_boxes1_button_" + std::to_string(i + 1)};
  }
  return {};
}

void ShowNumbers(Game& game) {
  for (std::size_t i = 0; i < kSolution.size(); ++i) {
    game.scene[Wheel("txt", i)].Words(std::to_string(Numbers(game)[i].get<int>()));
  }
}

Task OpenLid(Game& game) {
  game.Lock(true);
  for (const char* gone :
       {"obj_boxes1_mmg", "obj_boxes1_items", "anm_boxes1_use_roller1", "anm_boxes1_use_spinner1"}) {
    game.scene[gone].Opacity(0);
  }
  co_await game.Play("anm_boxes1_cap_open", "aud_zz_boxes1_open_win");
  game.scene["spr_boxes1_cap_close"].Opacity(0);
  co_await game.Play("anm_boxes1_cap_open2");
  game.Lock(false);
  game.complete("win_boxes1");
}

// The old number rolls out of the wheel below, the new one in from above.
Task TurnWheel(Game& game, std::size_t index) {
  constexpr Curve in = Curve::Accelerating, out = Curve::Decelerating;
  constexpr double kHalf = 0.15;
  const std::string number = Wheel("txt", index);
  const std::vector<Key> leave{{0, in, 0}, {kHalf, in, kWheelHeight}},
      arrive{{0, out, -kWheelHeight}, {kHalf, out, 0}};
  const int next = Numbers(game)[index].get<int>() % kHighest + 1;

  game.Lock(true);
  game.story.sound.Effect("aud_mmg_zz_boxes1_click_" + std::to_string(game.scene.Random(1, 3)));
  co_await game.scene.Animated(number, Property::Y, leave);
  game.scene[number].Words(std::to_string(next));
  co_await game.scene.Animated(number, Property::Y, arrive);
  game.Lock(false);

  Numbers(game)[index] = next;
  if (Numbers(game) == Json(kSolution)) OpenLid(game);
}

}  // namespace

void StartBoxes(Game& game) {
  game.progress.SetEventStart("win_boxes1");
  ShowNumbers(game);
}

void BindBoxes(Game& game) {
  for (std::size_t i = 0; i < kSolution.size(); ++i) {
    game.scene[Wheel("txt", i)].Words("1");
    game.scene[Wheel("vid", i)].Clip(Rect{-18, -kWheelHeight / 2, 36, kWheelHeight});
    game.scene["obj_boxes1_button_" + std::to_string(i + 1)]
        .OnPress([&game, i] { TurnWheel(game, i); })
        .OnHover(HoverCursor(game, CURSOR_HAND));
  }
  game.story.hints.Ask("win_boxes1", [&game] { return NextWheel(game); });
  // A saved game comes back in the middle of it.
  game.events.AddSubscriber(
      "win_boxes1",
      [&game] {
        if (!game.progress.IsEventDone("win_boxes1")) ShowNumbers(game);
      },
      "rm_attic1");
}
