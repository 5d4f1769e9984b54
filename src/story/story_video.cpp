#include "story/story_video.h"

#include "shell/game.h"

void PlayDialogVideo(Game& game, const std::string& video, std::function<void(bool skipped)> on_end,
                     double skip_delay) {
  constexpr double kAmbienceFade = 2;
  Sound& sound = game.story.sound;
  game.interface.blackbartext.Hide();
  const std::vector<std::string> ambience = sound.GetCurrentEnv();
  sound.StopMusEnv();
  sound.StopAllMus();
  sound.StopAllVoc();
  sound.StopAllEnv();

  // Hiding the dialog stops the clip and forgets the skip button, so only the first of them gets here.
  const auto finish = [&game, video, ambience, on_end = std::move(on_end)](bool skipped) {
    game.story.sound.EnvPlay(ambience, kAmbienceFade);
    game.story.sound.PlayMusEnv();
    if (game.interface.dialog_video.GetDialogVideoActive() == video) {
      game.interface.dialog_video.Hide();
      game.interface.WidgetSetInput("inventory", true);
    }
    on_end(skipped);
  };

  game.interface.WidgetSetInput("inventory", false);
  game.interface.dialog_video.Show(
      video, [finish] { finish(true); }, skip_delay);
  if (game.scene.Find(video)) {
    game.scene.Play(video, [finish] { finish(false); });
  } else {
    game.scene.After(0, [finish] { finish(false); });  // a missing clip would end before the caller is ready
  }
}

void StoryVideo::await_suspend(std::coroutine_handle<> waiting) {
  const std::string folder = "audio/" + game_.chapter.Home();
  const std::string music = folder + "/mus/aud_vid_" + name_ + "_mus";
  const std::string speech = folder + "/voc/aud_vid_" + name_ + "_voc";
  game_.interface.InterfaceSetVisible(false);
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
