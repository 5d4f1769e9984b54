#pragma once
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "story/achievements.h"
#include "story/finds.h"
#include "story/hints.h"
#include "story/hud_clicks.h"
#include "story/notes.h"
#include "story/place_sounds.h"
#include "story/sound.h"
#include "story/stage.h"
#include "story/tutorials.h"
#include "story/walkthrough.h"

class Game;
class HoScene;
class MiniGame;

// The services of scenes that remember something; the others are plain functions (remarks.h, drops.h,
// gates.h).
struct Story {
  explicit Story(Game& game);
  ~Story();

  Sound sound;
  Notes notes;
  Stage stage;
  Walkthrough walkthrough;
  PlaceSounds place_sounds;
  Finds finds;
  Achievements achievements;
  std::vector<std::unique_ptr<HoScene>> ho_scenes;
  std::map<std::string, std::unique_ptr<MiniGame>> mini_games;  // by name: "boxes1"
  Tutorials tutorials;
  Hints hints;
  HudClicks hud_clicks;
};
