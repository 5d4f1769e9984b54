#include "story/story_video.h"

#include "shell/game.h"
#include "story/videos.h"

void StoryVideo::await_suspend(std::coroutine_handle<> waiting) {
  const std::string folder = "audio/" + game_.chapter.name;
  const std::string music = folder + "/mus/aud_vid_" + name_ + "_mus";
  const std::string speech = folder + "/voc/aud_vid_" + name_ + "_voc";
  PlayDialogVideo(game_, "vid_" + name_, [this, waiting, music, speech](bool skipped) {
    skipped_ = skipped;
    if (skipped) {
      game_.story.sound.StopAudio("sfx", music);
      if (voice_ == Voice::Spoken) game_.story.sound.StopAudio("voc", speech);
    }
    waiting.resume();
  });
  game_.story.sound.PlayAudio("sfx", music);
  if (voice_ == Voice::Spoken) game_.story.sound.PlayAudio("voc", speech);
}
