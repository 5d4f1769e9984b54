#include "shell/game.h"

#include <set>

#include "interface/cursors.h"
#include "runtime/json.h"
#include "runtime/log.h"
#include "shell/app.h"
#include "shell/names.h"
#include "story/puzzles/mini_game.h"

Game::Game(App& the_app, const Chapter& the_chapter)
    : app(the_app),
      chapter(Furnish(the_chapter)),
      record(the_app.record),
      scene(the_app.options.seed,
            [this](const TextLook& text) { return app.fonts.Measure(text, app.strings); }),
      progress(*this),
      events([this] { return rooms.GetCurrentRoom(); }),
      port(*this),
      interface(*this),
      rooms(*this),
      zones(*this),
      story(*this) {
  if (chapter.number) app.audio->BeginChapter(chapter.number - '1');
  port.Request("init", "");  // the platform may have something to set up for each chapter
  IsMenu() ? MenuLoad() : LevelLoad();
}

Game::~Game() = default;

Scene::Awaiter Game::Play(std::string animation, std::string sound) {
  return {[this, animation = std::move(animation), sound = std::move(sound)](Action then) {
    story.stage.AnimPlay(animation, std::move(then), sound);
  }};
}

std::string Game::Place() const {
  if (const std::string panel = interface.deploy_inv.GetCurrentName(); !panel.empty()) return panel;
  return zones.IsInSubRoom() ? zones.GetCurrentSubRoom() : rooms.GetCurrentRoom();
}

void Game::complete(const std::string& event) {
  progress.SetEventDone(event);
  events.CallEventHandler(event);
}

void Game::Replay(const std::vector<std::string>& steps) {
  const bool was_loading = std::exchange(loading_, true);
  for (const std::string& event : steps) {
    progress.EventRecord(event)["done"] = 1;
    events.AddSubscribersToQueue(event);
  }
  record.has_news = true;
  events.CallRoomEventHandlers(rooms.GetCurrentRoom());
  loading_ = was_loading;
  story.stage.Stir();
}

void Game::UpdateGameMode() {
  UpdateSceneLooks();
  const int real = int(record.GetGameMode());
  int shown = real == int(GameMode::Custom) ? 0 : real;
  if (app.config.Is("freetoplay")) {
    shown = 4;
    record.kx_global["gamemode_custom"]["sparkle_area"] = false;
  }
  messages.Send("Command_Interface_UpdateGameMode", {{"mode", shown}, {"realmode", real}});
}

// A scene that is not on screen waits with this until it is entered, and then needs it only once.
void Game::UpdateSceneLooks() {
  for (const std::string& name : room_names) events.QueueOnce("update_game_mode_" + GetObjectName(name));
  events.QueueOnce("update_game_mode_" + chapter.Home() + "_inv_deploy");
  events.CallRoomEventHandlers(rooms.GetCurrentRoom());

  for (const auto& openable : story.stage.openables()) {
    scene[openable->item + "_plus"].Visible(record.HasHelp("plus_inv"));
  }
}

// The puzzle that fills the screen, while it can be played. As it comes, its skip has yet to be told how far
// it is.
static std::string PuzzleOnScreen(const Game& game) {
  if (game.rooms.IsSwitching()) return "";
  const std::string& scene = game.rooms.GetCurrentRoom();
  const bool is_on = GetObjectPrefix(scene) == "mg" && IsMiniGameRunning(game, GetObjectName(scene));
  return is_on ? GetObjectName(scene) : "";
}

void Game::RecordRecharges(bool is_saved_anyway) {
  if (IsMenu()) return;
  const auto is_recorded = [&](const RechargeButton& button) {
    return is_saved_anyway || button.IsCharged();
  };
  if (is_recorded(interface.button_hint)) {
    record.Common(chapter.type)["hinttimer"] = interface.button_hint.GetTime();
  }
  const std::string puzzle = PuzzleOnScreen(*this);
  if (!puzzle.empty() && is_recorded(interface.button_skip)) {
    progress.EventRecord("win_" + puzzle)["skiptimer"] = interface.button_skip.GetTime();
  }
}

void Game::SaveInterface() {
  if (IsMenu()) return;
  record.kx_global["inventory_autohide"] = interface.inventory.GetAutohide();
  RecordRecharges(true);
  Log("Save HINT = " + record.Common(chapter.type)["hinttimer"].dump());
  for (const std::string& place : {rooms.GetCurrentRoom(), zones.GetCurrentSubRoom()}) {
    story.achievements.PassingMgStop(GetObjectName(place));  // what has been played so far counts
  }
  if (const std::string puzzle = PuzzleOnScreen(*this); !puzzle.empty()) {
    const std::string won = "win_" + puzzle;
    Log("save skip for < " + won + " > =  " + progress.EventRecord(won)["skiptimer"].dump());
  }
}

void Game::TellNotice(Action then) {
  const std::string notice = std::exchange(app.notice, "");
  if (notice == "corrupt") return interface.dialogs.common.Ask(notice, std::move(then));
  if (SystemMessage::Has(notice)) {
    interface.dialogs.system.Tell(notice);
  } else if (!notice.empty()) {
    interface.blackbartext.Show(notice);
  }
  if (then) then();
}

void Game::LevelSwitch(const std::string& next) {
  SaveInterface();
  app.AskForChapter(next);
}

// The logos and the film come once a run; whoever leaves a game is back in the menu at once.
void Game::MenuLoad() {
  interface.HideHud();
  BuildChapter(*this);
  app.LoadRecord();
  scene.SetCursor(CURSOR_DEFAULT);
  const bool is_start = app.chapters_begun() == 1 && !app.IsSecond();
  rooms.GotoRoom(is_start ? "rm_intro" : chapter.start_room);
  loading_ = false;
}

// Scenes are never saved. They are built afresh, and everything that was done before is fired again: its
// handlers wait in the queue until their room is entered.
void Game::LevelLoad() {
  BuildChapter(*this);
  story.finds.Bind();
  app.LoadRecord();

  record.TakeUp(chapter.type, chapter.name);  // also for whoever came without the menu
  interface.inventory.SetAutohide(record.kx_global.value("inventory_autohide", false), true);
  interface.FitHud();
  if (!chapter.records) interface.key_tasks.TakeUp();
  UpdateGameMode();
  interface.button_hint.Reload(record.Common(chapter.type).value("hinttimer", 0.0));
  interface.hud_buttons.ShowAnswered();

  MakeRecords();
  for (const ProgressRow& row : progress_names) {
    if (progress.IsEventDone(row.event) || progress.IsEventStart(row.event)) {
      events.AddSubscribersToQueue(row.event);
    }
  }
  for (const std::string& name : room_names) {
    modules[name].load();
  }
  scene.SetCursor(CURSOR_DEFAULT);
  rooms.SetAutosave(true);
  GotoStartRoom();
  // What the bag holds shows what was done to it.
  for (const auto& openable : story.stage.openables()) events.CallRoomEventHandlers(openable->item);
  loading_ = false;
  story.finds.Restore();
  if (app.Player().empty() && !app.IsSecond()) interface.dialogs.addprofile.Show("new");
}

// What a story or a mode has come to since the player last began it has no record yet. One that makes no
// sense is done if something is that needs it. Whoever has come further has come through there, and what
// could be taken has been taken: it may have come along with something else.
void Game::MakeRecords() {
  Json& done = record.Events(chapter.type);
  const auto make = [&done](const std::string& event, bool is_needed) {
    const bool is_new = !done.contains(event);
    Json& is_done = done[event]["done"];
    if (is_done != 0 && is_done != 1) is_done = int(is_needed && !is_new);
    done[event].emplace("start", 0);
  };
  if (chapter.records) {
    for (const std::string& event : chapter.records()) make(event, false);
  }
  if (chapter.IsVisit()) return;
  std::set<std::string> needed;
  bool is_further = false;
  for (auto row = progress_names.rbegin(); row != progress_names.rend(); ++row) {
    const bool is_on_way = row->event.starts_with("opn_") || row->event.starts_with("beg_");
    const bool is_in_bag = row->event.starts_with("get_") && !row->after.empty() && progress.IsDue(*row);
    make(row->event, needed.contains(row->event) || (is_on_way && is_further) || is_in_bag);
    if (!progress.IsEventDone(row->event)) continue;
    needed.insert(row->after.begin(), row->after.end());
    is_further |= is_on_way;
  }
  story.stage.PackBag();
}

// Where the player was. If that isn't known, it is the last room that he came to.
void Game::GotoStartRoom() {
  const auto is_known = [this](const std::string& room) {
    return modules.contains(room) && !rooms.LeadsOut(room);
  };
  std::string room = record.Common(chapter.type).value("currentroom", "");
  if (!is_known(room)) {
    room = chapter.IsVisit() ? chapter.places.front() : chapter.start_room;
    for (const ProgressRow& row : progress_names) {
      const std::string opened = "rm_" + GetObjectName(row.event);
      const bool is_opening = row.event.starts_with("opn_") && progress.IsEventDone(row.event);
      if (!chapter.IsVisit() && is_opening && is_known(opened)) room = opened;
    }
  }
  if (progress.IsEventDone("opn_" + GetObjectName(room))) story.sound.TakeUpMusEnv();
  rooms.GotoRoom(room);
}
