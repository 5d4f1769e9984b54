#pragma once
#include <string>

#include "runtime/task.h"

class Game;

// What the buttons have in common that the story gives to the player. NAME is "skull" for `int_button_skull`.

void ShowStoryButton(Game& game, const std::string& name, bool on);
// It has something to do, and says so by its light.
void LightStoryButton(Game& game, const std::string& name, bool on);
// A thing leaves the scene and becomes the button, which takes no presses yet.
Task FlyIntoStoryButton(Game& game, std::string name, std::string thing);
// It has nothing to do: it gives under the finger, and a caption speaks.
Task StirStoryButton(Game& game, std::string name, std::string caption, std::string sound);
