#include "story/story_video.h"

#include <filesystem>

#include "runtime/scene_file.h"
#include "shell/app.h"
#include "shell/game.h"

// A long film has a file of its own, which is read when it is first shown.
static void LoadFilm(Game& game, const std::string& video) {
  const std::string file =
      game.app.assets + "/levels/" + game.chapter.Home() + "/films/" + video.substr(4) + ".xml";
  if (game.scene.HasObject(video) || !std::filesystem::exists(file)) return;
  LoadSceneFile(game.scene, game.app.pictures, file);
}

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

  LoadFilm(game, video);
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
