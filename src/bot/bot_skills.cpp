/*
 * Registers with the bot what it must do where hints don't help, and holds the one skill written
 * out here: pressing a thing and moving it to and fro over a place on a timetable.
 */
#include "bot/bot_skills.h"

#include "bot/bot.h"
#include "runtime/json.h"
#include "shell/game.h"

namespace {

// Rub something over a place until it has had enough.
bool Rub(Game& game, const std::string& thing, const std::string& place, int strokes) {
  constexpr double kStrokeSeconds = 0.06;
  Scene& scene = game.scene;
  if (!scene.HasObject(thing) || !scene.HasObject(place)) return false;
  // Worked out once, so the strokes stay around the point where the place was at the start.
  const Point middle = scene.ToLayout(*scene.Find(place), scene.HitArea(*scene.Find(place)).Centre());
  BotPointer(game).BotMouseDown(scene.ToLayout(*scene.Find(thing)));
  for (int stroke = 1; stroke <= strokes; ++stroke) {
    // Odd strokes go to +20, even ones to -20; 60 strokes at 0.06 s take 3.6 s.
    const float aside = stroke % 2 ? 20 : -20;
    scene.After(stroke * kStrokeSeconds, [&game, middle, aside] {
      BotPointer(game).BotMouseMove(middle + Point{aside, 0});
    });
  }
  return true;
}

}  // namespace

void TeachSkills(Bot& bot, Game& game, BotReport& report) {
  TeachModes(bot, game, report);
  TeachSearch(bot, game);
  bot.AddHandler(Bot::Moment::There, "win_van1",
                 [&game] { return Rub(game, "spr_van1_brush", "obj_van1_paper", 60); });
}
