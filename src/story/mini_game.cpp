/*
 * Swaps the hint button for the skip button and back, and starts and stops the stopwatch. Both
 * calls hang on the record of the win event: its start marks the first show, and its skiptimer
 * carries the charge from one visit to the next.
 */
#include "story/mini_game.h"

#include "shell/game.h"

bool IsMiniGameRunning(const Game& game, const std::string& name) {
  return game.progress.IsEventStart("win_" + name) && !game.progress.IsEventDone("win_" + name);
}

bool MiniGameShow(Game& game, const std::string& name) {
  const std::string event = "win_" + name;
  const bool is_first = !game.progress.IsEventStart(event);
  if (is_first) {
    game.progress.SetEventStart(event);
    game.progress.EventRecord(event)["skiptimer"] = 1;
  }
  game.story.sound.PlayAudio("sfx", "audio/aud_mgenter_sfx");
  game.interface.button_hint.Hide();
  game.interface.info_panel.InfoPanelShow(name);
  game.interface.button_skip.Show();
  game.interface.button_skip.Reload(game.progress.EventRecord(event).value("skiptimer", 1.0));
  game.story.achievements.PassingMgStart(name);
  return is_first;
}

bool MiniGameHide(Game& game, const std::string& name) {
  // Once the win is done this returns false and swaps nothing back, so call it before the event is
  // set done.
  if (!IsMiniGameRunning(game, name)) return false;
  game.progress.EventRecord("win_" + name)["skiptimer"] = game.interface.button_skip.GetTime();
  game.story.achievements.PassingMgStop(name);
  game.interface.info_panel.InfoPanelHide();
  game.interface.button_skip.Hide();
  game.interface.button_hint.Show();
  return true;
}
