#include "bot/bot.h"
#include "bot/bot_skills.h"
#include "shell/game.h"

// In the timed search, things can be pressed only while they show themselves.
void TeachSearch(Bot& bot, Game& game) {
  if (game.chapter.type != "scr") return;
  bot.AddHandler(Bot::Moment::Before, "", [&game] {  // Corey asks for the next thing
    return game.scene["int_dialog_scr"]->visible &&
           BotPointer(game).BotTryObjClick("obj_int_dialog_scr_button");
  });
  bot.AddHandler(Bot::Moment::There, "", [&game] {
    return !game.scene[game.story.hints.Find(game.story.hints.NextStep()).place]->input;
  });
  bot.AddHandler(Bot::Moment::Stuck, "", [] { return true; });
}
