#pragma once
#include "story/achievements.h"
#include "story/notes.h"
#include "story/pieces.h"
#include "story/sound.h"
#include "story/stage.h"

class Game;

// The services of scenes that remember something; the others are plain functions (remarks.h, drops.h,
// gates.h).
struct Story {
  explicit Story(Game& game) : sound(game), notes(game), stage(game), pieces(game), achievements(game) {}

  Sound sound;
  Notes notes;
  Stage stage;
  Pieces pieces;
  Achievements achievements;
};
