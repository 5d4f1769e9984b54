#pragma once
#include <string>

class Game;

// The ways between the main menu and the game.

// Play: a new story begins with the question how, one that is under way goes on at once, and after the first
// ending the player chooses between the stories.
void MenuPlay(Game& game);
// Begin a type of progress, or go on with it, in the chapter that it has reached.
void StartGame(Game& game, const std::string& type);
// The same where the player chose a story, which is reported.
void StartStory(Game& game, const std::string& type);
// Begin it anew. Only whether it was ever won is kept.
void RestartGame(Game& game, const std::string& type);

// Show what the player has collected, in a room that leads back here: rm_<gallery>.
void GotoGallery(Game& game, const std::string& gallery);
void GotoMenu(Game& game);
// The same, but to where the extras are.
void GotoExtras(Game& game);
// The credits know the way back to where they were opened.
void GotoCredits(Game& game);
