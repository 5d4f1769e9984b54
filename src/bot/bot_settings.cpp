/*
 * Lets the configuration override the defaults that the header gives the members. Two tables, one
 * for numbers and one for switches, pair a name with a reference to its member, and a loop over
 * each table asks for `bot.<name>` and writes the answer through the reference. Limits are applied
 * last, so they hold for configured values too.
 */
#include "bot/bot_settings.h"

#include <algorithm>

#include "port/config.h"

BotSettings::BotSettings(const Config& config) {
  // The pairs hold references, so assigning to `number` below changes the member itself, not a
  // copy in the table.
  const std::pair<const char*, double&> numbers[] = {{"start", start},
                                                     {"speed", speed},
                                                     {"step_wait", step_wait},
                                                     {"game_lock_check_max", game_lock_check_max},
                                                     {"game_prg_repeats_count", game_prg_repeats_count},
                                                     {"use_place_clicks", use_place_clicks},
                                                     {"all_objs_touch", all_objs_touch},
                                                     {"force_quit", force_quit},
                                                     {"map_open", map_open}};
  const std::pair<const char*, bool&> switches[] = {{"allow_skip", allow_skip},
                                                    {"no_hint_skip", no_hint_skip},
                                                    {"hint_on_step", hint_on_step},
                                                    {"stop_on_mg", stop_on_mg},
                                                    {"ho_skip", ho_skip},
                                                    {"tutorial_skip", tutorial_skip},
                                                    {"auto_bonus", auto_bonus},
                                                    {"get_collect", get_collect},
                                                    {"get_screensaver", get_screensaver},
                                                    {"use_alternate_progress", use_alternate_progress}};
  for (const auto& [name, number] : numbers) number = config.Number(std::string("bot.") + name, number);
  // An empty word leaves the default alone. With another word the switch follows the comparison,
  // so "True" or "1" turns off even a switch that is on by default.
  for (const auto& [name, on] : switches) {
    const std::string word = config.Text(std::string("bot.") + name);
    if (!word.empty()) on = word == "true";
  }
  // Slower than that it would never get anywhere.
  step_wait = std::max(0.05, step_wait);
  // A configured 0 or negative speed becomes 0.1.
  speed = std::max(0.1, speed);
}
