/*
 * Builds the story's services, the stage ahead of the two that are given it.
 */
#include "story/story.h"

#include "story/puzzles/ho_scene.h"
#include "story/puzzles/mini_game.h"

Story::Story(Game& game)
    : sound(game),
      notes(game),
      stage(game),
      walkthrough(game, stage),
      place_sounds(game, stage),
      finds(game),
      achievements(game),
      tutorials(game),
      hints(game),
      hud_clicks(game) {}

// Destroying the puzzles needs their complete types, which story.h only declares.
Story::~Story() = default;
