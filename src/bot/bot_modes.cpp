#include <memory>
#include <optional>

#include "bot/bot.h"
#include "bot/bot_skills.h"
#include "shell/game.h"
#include "shell/names.h"

namespace {

bool Press(Game& game, const std::string& object) { return BotPointer(game).BotTryObjClick(object); }

// In the diary every scene is chosen once: a search or a game whether it was won before or not, a room only
// if something is left in it.
class Reader {
 public:
  Reader(Game& game, BotReport& report) : game_(game), report_(report) {}

  // False when there is nothing more to choose.
  bool Choose() {
    constexpr int kRound = 13;  // turns that surely come back to the first page
    if (IsNew("replayroom_name")) return Press(game_, "obj_replayroom_button_play");
    for (int number = 1; number <= 4; ++number) {
      const std::string screen = "expeditionroom_screen" + std::to_string(number);
      const bool is_marked =
          IsSeen("spr_" + screen + "_icon_collect") || IsSeen("spr_" + screen + "_icon_screensaver");
      if (is_marked && IsNew(screen)) return Press(game_, "obj_" + screen);
    }
    ++turns_;
    if (turns_ == kRound + 1) return Press(game_, OtherTab());
    return turns_ <= 2 * kRound + 1 && Press(game_, "obj_album_next");
  }

 private:
  bool IsNew(const std::string& title) {
    const std::string name = "txt_" + title;
    if (!game_.scene.HasObject(name) || !report_.chosen.insert(game_.scene[name]->text.id).second)
      return false;
    report_.playing = game_.scene[name]->text.id;
    return true;
  }
  bool IsSeen(const std::string& mark) const {
    return game_.scene.HasObject(mark) && game_.scene[mark]->visible;
  }
  std::string OtherTab() const {
    const bool has_games = game_.scene["spr_replayroom_button_mgs_open"]->opacity == 1;
    return has_games ? "obj_replayroom_button_hos" : "obj_replayroom_button_mgs";
  }

  Game& game_;
  BotReport& report_;
  int turns_ = 0;
};

// Where something that was missed can be taken: in one of the room's close-ups, else in its own view. The
// room may show a copy of what lies in a close-up.
struct Find {
  std::string thing, zone;
};
std::optional<Find> Missing(Game& game) {
  for (const ProgressRow& row : game.progress_names) {
    if (game.progress.IsEventDone(row.event)) continue;
    const std::string find = "_" + GetObjectName(row.event);
    for (const auto& room : game.story.stage.rooms()) {
      if ("rm_" + room->name != game.rooms.GetCurrentRoom()) continue;
      for (const story::Place& zone : room->zones) {
        if (game.scene.HasObject("spr_" + zone.name + find))
          return Find{"spr_" + zone.name + find, zone.name};
      }
      if (game.scene.HasObject("spr_" + room->name + find)) return Find{"spr_" + room->name + find, ""};
    }
  }
  return {};
}

// In a room of the expedition: whatever is left is taken, and then it goes back.
bool Collect(Game& game) {
  const std::string room = GetObjectName(game.rooms.GetCurrentRoom()),
                    open = GetObjectName(game.zones.GetCurrentSubRoom());
  const std::optional<Find> next = Missing(game);
  if (next && next->zone == open) return Press(game, next->thing);
  if (!open.empty()) return Press(game, "obj_int_frame_subroom_button");
  return Press(game, next ? "gzz_" + room + "_" + next->zone : "grm_" + room + "_back");
}

}  // namespace

void TeachModes(Bot& bot, Game& game, BotReport& report) {
  const Chapter& chapter = game.chapter;
  if (chapter.records && !chapter.IsVisit()) {
    bot.AddHandler(Bot::Moment::Before, "",
                   [reader = std::make_shared<Reader>(game, report)] { return reader->Choose(); });
  } else if (chapter.type == "exp") {
    bot.AddHandler(Bot::Moment::Before, "", [&game] { return Collect(game); });
  }
}
