#pragma once
#include <functional>
#include <string>

class App;
class Game;
struct SceneView;

// Something of the game is copied to the player's documents, if he says yes to that question (a message box).
// `write` gets its whole path, and answers whether it worked. `use`: the service of the platform that may
// then do something with it.
void TakeHome(Game& game, const std::string& question, const std::string& name,
              const std::function<bool(const std::string& path)>& write, const std::string& use = "");

// Paint a view as large as a usual screen, as a PNG. False when it can't be written.
bool PaintView(App& app, const SceneView& view, const std::string& path);
