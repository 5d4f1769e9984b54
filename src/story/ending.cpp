/*
 * Plays a chapter's last video under a lock, and moves the story on to another chapter.
 */
#include "story/ending.h"

#include "runtime/json.h"
#include "shell/game.h"

Task PlayEnding(Game& game, std::string video, Voice voice) {
  constexpr double kDark = 0.5;
  game.Lock(true);
  game.story.sound.StopAllEnv();
  game.story.sound.StopAllMus();
  game.scene.After(kDark, [&game] { game.scene[game.rooms.GetCurrentRoom()].Colour({0, 0, 0}); });
  co_await StoryVideo(game, video, voice);
  game.Lock(false);
}

void GoOnInChapter(Game& game, const std::string& chapter, const std::string& room) {
  // The room has to be in the record before the switch, which is told only the chapter.
  Json& common = game.record.Common(game.record.current_type());
  common["chapter"] = chapter;
  common["currentroom"] = room;
  game.LevelSwitch(chapter);
}
