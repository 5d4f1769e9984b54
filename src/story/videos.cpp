#include "story/videos.h"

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
