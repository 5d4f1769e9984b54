/*
 * Makes the turns for arriving in a room and for a story video. Both do their own recording: the
 * arrival sets a mark on the room, the video completes a "see_" event. The video then calls GoOn
 * itself, while the arrival ends with a tip.
 */
#include "shell/game.h"
#include "shell/names.h"
#include "story/remarks.h"
#include "story/story_video.h"

// The turns of the story that many rooms have.

namespace {

// All rooms can share this name, because the mark is kept together with the name of the room.
constexpr const char* kMark = "arrival";

Task PlayVideo(Game& game, std::string name, Voice voice, story::Then then) {
  const std::string room = game.rooms.GetCurrentRoom();
  game.story.sound.StopAllEnv();
  co_await StoryVideo(game, name, voice);
  // Recorded before GoOn, which would otherwise find the video still due.
  game.complete("see_" + name);
  game.story.stage.PlayAmbience(GetObjectName(room));
  game.scene[room].Colour({1, 1, 1});
  if (then) then(game);
  game.story.stage.GoOn();
}

}  // namespace

story::Turn story::arrival(std::string words, std::string next_task, int music) {
  return turn(kMark, [words, next_task, music](Game& game) {
    game.story.stage.SetMark(GetObjectName(game.rooms.GetCurrentRoom()), kMark);
    if (!words.empty()) ShowBbt(game, words);
    if (words.starts_with("sub_")) {  // said aloud
      const std::string voice = "aud_" + GetObjectName(words) + "_voc";
      game.story.sound.PlayAudio("voc", "audio/" + game.chapter.name + "/voc/" + voice);
    }
    // With a next task the tip waits until that has been read; without one it comes at once.
    const auto say_more = [&game] { game.story.stage.GiveTip(); };
    if (next_task.empty()) {
      say_more();
    } else {
      game.interface.key_tasks.KeyTaskDone(next_task, say_more);
    }
    const double seconds = music == 1 ? 26 : 27;
    game.story.sound.PlayAudio("mus", "audio/aud_first_appear_" + std::to_string(music) + "_mus", false, 0,
                               seconds);
  });
}

story::Turn story::video(const std::string& name, Voice voice, Then then) {
  return turn("see_" + name, [=](Game& game) { PlayVideo(game, name, voice, then); }).dark();
}
