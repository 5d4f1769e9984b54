/*
 * Shows a growing beginning of a text at even steps, each step setting the timer for the next,
 * until the whole text is put in its place.
 */
#include "interface/typewriter.h"

#include <utility>

#include "runtime/utf8.h"
#include "shell/app.h"
#include "shell/game.h"

namespace {

constexpr const char* kSound = "audio/aud_type";

}  // namespace

void Typewriter::PrintText(const std::string& text_id, double seconds, Action then) {
  ShowText();
  text_id_ = text_id;
  letters_ = Characters(game_.app.strings[text_id]);
  then_ = std::move(then);
  if (letters_.empty()) return ShowText();
  // Four letters in 2 seconds give steps of 0.5: the last appears at 1.5, and completion follows
  // at 2.
  step_ = seconds / double(letters_.size());
  game_.story.sound.PlayAudio("sfx", kSound);
  ShowLetters(1);
}

void Typewriter::ShowLetters(std::size_t count) {
  if (count > letters_.size()) return ShowText();
  std::string typed;
  for (std::size_t i = 0; i < count; ++i) typed += letters_[i];
  game_.scene[object_].Words(typed);
  game_.scene.SetTimer(
      "tmr_" + object_, step_, [this, count] { ShowLetters(count + 1); }, object_);
}

void Typewriter::ShowText() {
  if (!IsTyping()) return;
  game_.scene.StopTimer("tmr_" + object_);
  game_.story.sound.StopAudio("sfx", kSound);
  game_.scene[object_].TextId(std::exchange(text_id_, ""));
  // The text and this action are both cleared before it runs, so it may start new typing.
  if (const Action then = std::exchange(then_, {})) then();
}
