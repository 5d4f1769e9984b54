#include "story/drops.h"

#include <algorithm>

#include "shell/game.h"
#include "shell/names.h"

static bool TakesInput(const Object& object) {
  for (const Object* at = &object; at; at = at->parent) {
    if (!at->input) return false;
  }
  return true;
}

bool ApplyObj(Game& game, const std::string& item, const std::string& target) {
  const DeployInv& panel = game.interface.deploy_inv;
  if (game.zones.subroom_anim() || panel.IsAnim() || game.story.notes.IsOpen()) return false;
  std::string scene = panel.GetCurrentName();
  if (scene.empty()) scene = game.zones.GetCurrentSubRoom();
  if (scene.empty()) scene = game.rooms.GetCurrentRoom();
  const Object* const place = game.scene.Find(target);
  if (!place || !game.scene.IsBelow(*place, scene) || !TakesInput(*place)) return false;
  return game.scene.IsOver(item, target) || game.scene.Covers(*place, game.scene.pointer());
}

bool UseItem(const std::vector<std::function<bool()>>& handlers) {
  return std::any_of(handlers.begin(), handlers.end(), [](const auto& takes) { return takes(); });
}

bool DropItem(Game& game, const std::string& item) {
  if (game.interface.IsLocked()) return false;  // something else is being done
  const auto is_taken_by = [&](const std::string& place) {
    const auto module = game.modules.find(place);
    if (module == game.modules.end()) return false;
    const auto handlers = module->second.use.find(GetObjectName(item));
    return handlers != module->second.use.end() && UseItem(handlers->second);
  };
  return is_taken_by(game.rooms.GetCurrentRoom()) || is_taken_by("int_deploy_inv");
}
