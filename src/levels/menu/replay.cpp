/*
 * Shows an album of scenes with two tabs, and starts the one on the open page again. The open tab
 * and the page number of each tab are kept under one event record, not in variables here, so each
 * action looks them up anew. Turning a page or opening the room redraws both tabs, and switching
 * tabs only fades between what is already drawn. The chapter at the end ties the room and its list
 * of records together.
 */
#include "levels/menu/menu.h"
#include "runtime/json.h"
#include "shell/game.h"
#include "shell/names.h"

namespace {

constexpr const char* kReplayOpened = "opn_replayroom";
constexpr double kPageSeconds = 0.3;
constexpr Point kReplayPicture{388, 292};

// What can be played again, in the order of the story.
const std::map<std::string, std::vector<std::string>> kScenes{
    {"mg",
     {"mg_mgartists1", "mg_mgsuperpuzzle1", "mg_mgmovement1", "mg_mgfan2", "mg_mgattraction2", "mg_mgfight2",
      "mg_mgmagic3", "mg_mglabyrinth3", "mg_mgchanges3", "mg_mgkeys4", "mg_mgshooting4", "mg_mgway4",
      "mg_mguniverse4"}},
    {"ho",
     {"ho_homemory1", "ho_homusic1", "ho_hoalexandra1", "ho_hooverview2", "ho_howater2", "ho_hohistory2",
      "ho_hoflora3", "ho_homuse3", "ho_hohidden3", "ho_hobasement4", "ho_hosecrets4", "ho_hostorage4",
      "ho_hoflowers4"}}};

// One record for the room itself and two for each scene, 53 names with 13 scenes in both lists.
// Play resets the winning ones, so a scene added above gets its records here by itself.
story::Names ReplayRecords() {
  story::Names events{kReplayOpened};
  for (const auto& [kind, scenes] : kScenes) {
    for (const std::string& scene : scenes) {
      events.push_back("opn_" + GetObjectName(scene));
      events.push_back("win_" + GetObjectName(scene));
    }
  }
  return events;
}

// The tab that lies open: "mg" or "ho".
std::string Tab(Game& game) {
  const Json& record = game.progress.EventRecord(kReplayOpened);
  const auto saved = record.find("cur_scr");
  // A missing entry, or one with another value, counts as the first tab, so a new record needs no
  // preparation.
  return saved != record.end() && *saved == "ho" ? "ho" : "mg";
}

Ring Numbers(Game& game, const std::string& tab) {
  return {game, kReplayOpened, tab + "_num", int(kScenes.at(tab).size())};
}

// The reference points into the constant table and stays valid after the call. The ring must give
// a number from 1 to the size of the list: the access isn't checked, and 0 would wrap to a huge
// index.
const std::string& SceneOf(Game& game, const std::string& tab) {
  return kScenes.at(tab)[std::size_t(Numbers(game, tab).at() - 1)];
}

void ShowNumber(Game& game) {
  const std::string tab = Tab(game), scene = SceneOf(game, tab);
  ShowCounter(game, Numbers(game, tab).at(), int(kScenes.at(tab).size()));
  game.scene["txt_replayroom_name"].TextId("pop_" + GetObjectName(scene));
}

// What only shows while that tab lies open.
story::Names LooksOf(const std::string& tab) {
  return {"spr_replayroom_screen_" + tab, "spr_replayroom_button_" + tab + "s_open"};
}

void RefreshReplay(Game& game) {
  ShowNumber(game);
  // The hidden tab gets its picture too, so SwitchType can fade it in without drawing anything.
  for (const std::string tab : {"mg", "ho"}) {
    ShowScene(game, "spr_replayroom_screen_" + tab, SceneOf(game, tab), kReplayPicture);
    for (const std::string& look : LooksOf(tab)) game.scene[look].Opacity(tab == Tab(game) ? 1 : 0);
  }
}

// The tab is taken by value because the coroutine goes on after the wait, when a string made for
// the call would be gone.
Task SwitchType(Game& game, std::string tab) {
  if (tab == Tab(game)) co_return;
  // The new tab is recorded before the wait, as ShowNumber reads it from there afterwards. A press
  // on the tab that is already open has returned above, without a lock.
  game.progress.EventRecord(kReplayOpened)["cur_scr"] = tab;
  const std::string other = tab == "mg" ? "ho" : "mg";
  // Input stays locked for the whole fade, so a second switch can't start while the first is
  // halfway.
  game.Lock(true);
  for (const std::string& look : LooksOf(tab)) game.scene.Fade(look, 1, kPageSeconds);
  for (const std::string& look : LooksOf(other)) game.scene.Fade(look, 0, kPageSeconds);
  co_await game.scene.Wait(kPageSeconds);
  ShowNumber(game);
  game.Lock(false);
}

// What was won begins anew; what was left goes on.
void Play(Game& game) {
  const std::string& scene = SceneOf(game, Tab(game));
  const std::string won = "win_" + GetObjectName(scene);
  // Only a scene that was won has its two marks set back to 0. The record of an unfinished one
  // isn't touched, and its progress stays.
  if (game.progress.IsEventDone(won)) game.progress.EventRecord(won).update({{"done", 0}, {"start", 0}});
  game.rooms.LeaveFor(VisitTo(scene, game.chapter));
}

void AddReplay(Game& game) {
  const auto play = [&game] { Play(game); };
  AddAlbum(game, {.name = "replayroom",
                  .buttons = {{"obj_replayroom_button_play", "", play, 30},
                              {"obj_replayroom_button_screen", "", play},
                              {"obj_replayroom_button_mgs", "", [&game] { SwitchType(game, "mg"); }},
                              {"obj_replayroom_button_hos", "", [&game] { SwitchType(game, "ho"); }}},
                  .turn = [&game](int step) { Numbers(game, Tab(game)).Turn(step); },
                  .refresh = [&game] { RefreshReplay(game); }});
}

}  // namespace

const Chapter levelrpl{.name = "levelrpl",
                       .type = "rpl",
                       .start_room = "rm_replayroom",
                       .scenes = {AddReplay},
                       .records = ReplayRecords};
