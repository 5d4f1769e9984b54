/*
 * A lock whose buttons have to be pressed in order, played as a BoardGame. The board's value is
 * the place that is due, so the lamps below it are lit. A press moves it on or back to 1, draws
 * that at once, and plays its animations on top.
 */
#include "story/puzzles/input_code.h"

#include "runtime/json.h"
#include "shell/game.h"
#include "shell/names.h"

namespace {

constexpr double kOpenSeconds = 1;

}  // namespace

InputCode::InputCode(Game& game, const std::string& place, const std::string& room, const Code& code,
                     Help help)
    : BoardGame(game, place, room, help, code) {
  for (int button = 1; game.scene.HasObject(Part("obj", "button", button)); ++button) {
    Bind(Part("obj", "button", button), [this, button] { return Press(button); });
  }
  game.modules[place].pre_close += [this, won = "win_" + GetObjectName(place)] {
    if (IsRunning()) game_.story.hints.PutFirst(won);
  };
}

void InputCode::Light(int count) {
  for (int lamp = 1; lamp <= int(board.order.size()); ++lamp) {
    game_.scene[Lamp(lamp)].Frame(lamp <= count ? 100 : 0);
  }
}

std::string InputCode::NextPress() const {
  // Places count from 1: with the order 3, 1, 2 and value 2 this is button 1.
  return Part("obj", "button", board.order[std::size_t(board.value - 1)]);
}

// Quick fingers needn't wait for a key and its lamp; only the last lamp is waited for.
Task InputCode::Press(int button) {
  // Taken before the press changes it: a right press lights the lamp that was due, a wrong one
  // gives lamp 0.
  const int due = board.value;
  board.Press(button);
  Draw();
  const bool is_right = board.value > due;
  const std::string key = Part("anm", "button", button), lamp = Lamp(is_right ? due : 0),
                    sound = Sound(is_right ? "right" : "wrong");
  game_.story.stage.AnimPlay(
      key, [this, key] { game_.scene[key].Frame(0); }, Sound("click"));
  if (board.IsWon()) {
    // MiniGame::Play looks for the win when this task ends, so the last lamp finishes first.
    co_await game_.Play(lamp, sound);
  } else {
    game_.story.stage.AnimPlay(lamp, {}, sound);
  }
}

// The lamps that are out light up together.
Task InputCode::Solve() {
  for (int lamp = board.value; lamp <= int(board.order.size()); ++lamp) {
    game_.story.stage.AnimPlay(Lamp(lamp), {}, Sound("right"));
  }
  // One past the end is what IsWon() asks for: 5 for an order of four.
  board.value = int(board.order.size()) + 1;
  co_await game_.scene.Wait(kOpenSeconds);
}

Task InputCode::Celebrate() {
  game_.interface.blackbartext.Hide();  // the clue is no longer needed
  co_await game_.scene.Wait(kOpenSeconds);
}
