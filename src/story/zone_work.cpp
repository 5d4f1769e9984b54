#include "story/zone_work.h"

#include <algorithm>

#include "shell/game.h"
#include "shell/names.h"

bool AreAllDone(Game& game, const std::vector<std::string>& events) {
  return std::all_of(events.begin(), events.end(), [&game](const std::string& event) {
    return !game.progress.HasRecord(event) || game.progress.IsEventDone(event);
  });
}

bool IsAllEventsDoneZz(Game& game, const std::string& room, const std::string& zone) {
  const auto module = game.modules.find(room);
  if (module == game.modules.end()) return false;
  const auto work = module->second.room_events.find(zone);
  return work != module->second.room_events.end() && AreAllDone(game, work->second);
}

void CheckZz(Game& game, const std::string& room, const std::string& zone) {
  if (!IsAllEventsDoneZz(game, room, zone)) return;
  game.scene["gzz_" + GetObjectName(room) + "_" + GetObjectName(zone)].Delete();
  if (game.IsLoading() || game.zones.GetCurrentSubRoom() != zone) return;
  game.interface.ClosesByItself("obj_int_frame_subroom_button");
  game.zones.CloseSubRoom();
}
