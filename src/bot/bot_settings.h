#pragma once

class Config;

// How the automatic player goes about it: the configuration values `bot.<name>`. A switch is on for the word
// "true" only.
struct BotSettings {
  explicit BotSettings(const Config& config);

  double start = 0;                     // above 0 it plays by itself, and the program ends with it
  double speed = 5;                     // how much faster than usual a watched game runs
  double step_wait = 1.5;               // seconds between two steps
  bool allow_skip = true;               // what it can't do may be completed by program
  bool no_hint_skip = true;             // a step without a hint is left for later once
  double game_lock_check_max = 30;      // steps that it waits for a locked game
  double game_prg_repeats_count = 100;  // steps on one event before it is stuck
  double use_place_clicks = 1;          // presses on a place before the item is put there
  double all_objs_touch = 1;            // presses on everything else that can be pressed
  double force_quit = 0;                // so often it leaves in the middle of each event
  double map_open = 0;                  // so often it looks at the map before each event
  bool hint_on_step = false;
  bool stop_on_mg = false;  // people play the mini-games
  bool ho_skip = false;     // searches end by the developers' key
  bool tutorial_skip = true;
  bool auto_bonus = false;  // the bonus chapter follows the story
  bool get_collect = false, get_screensaver = false;
  bool use_alternate_progress = false;
};
