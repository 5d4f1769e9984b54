#pragma once
#include <functional>
#include <string>

class Game;

// Play a story video over the scene. Everything that sounds falls silent and the ambience comes back after
// it. Exactly one of the two runs at the end: `on_end(skipped)`.
void PlayDialogVideo(Game& game, const std::string& video, std::function<void(bool skipped)> on_end,
                     double skip_delay = 1.5);
