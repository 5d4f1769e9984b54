/*
 * Checks the events listed for a zone against the progress and, when none is left open, deletes
 * the zone's gate and closes the zone.
 */
#include "story/zone_work.h"

#include <algorithm>

#include "shell/game.h"
#include "shell/names.h"

bool IsAllEventsDoneZz(Game& game, const std::string& room, const std::string& zone) {
  const auto module = game.modules.find(room);
  if (module == game.modules.end()) return false;
  const auto work = module->second.room_events.find(zone);
  if (work == module->second.room_events.end()) return false;
  return std::all_of(work->second.begin(), work->second.end(), [&game](const std::string& event) {
    // An event without a record doesn't hold the zone back.
    return !game.progress.HasRecord(event) || game.progress.IsEventDone(event);
  });
}

void CheckZz(Game& game, const std::string& room, const std::string& zone) {
  if (!IsAllEventsDoneZz(game, room, zone)) return;
  game.scene["gzz_" + GetObjectName(room) + "_" + GetObjectName(zone)].Delete();
  // During loading, or with another zone open, deleting the gate is enough.
  if (game.IsLoading() || game.zones.GetCurrentSubRoom() != zone) return;
  game.interface.ClosesByItself("grd_int_frame_subroom", "obj_int_frame_subroom_button");
  game.zones.CloseSubRoom();
}
