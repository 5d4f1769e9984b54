/*
 * Builds the turn for an arrival: it marks the current room, shows the words, voices them if they
 * are spoken, and starts a stretch of music.
 */
#include "shell/game.h"
#include "shell/names.h"
#include "story/remarks.h"

namespace {

constexpr const char* kMark = "arrival";
constexpr const char* kMusic = "audio/aud_first_appear_1_mus";
constexpr double kMusicSeconds = 26;

}  // namespace

story::Turn story::arrival(std::string words, std::string next_task) {
  return turn(kMark, [words, next_task](Game& game) {
    game.story.stage.SetMark(GetObjectName(game.rooms.GetCurrentRoom()), kMark);
    ShowBbt(game, words);
    // Words without this prefix are only shown, so no voice file is looked for.
    if (words.starts_with("sub_")) {  // said aloud
      const std::string voice = "aud_" + GetObjectName(words) + "_voc";
      game.story.sound.PlayAudio("voc", "audio/" + game.chapter.name + "/voc/" + voice);
    }
    const auto say_more = [&game] { game.story.stage.GiveTip(); };
    if (next_task.empty()) {
      say_more();
    } else {
      // The tip goes along as a callback here, not given at once.
      game.interface.key_tasks.KeyTaskDone(next_task, say_more);
    }
    game.story.sound.PlayAudio("mus", kMusic, false, 0, kMusicSeconds);
  });
}
