/*
 * Runs one hidden-object scene from loading to its reward. The constructor hooks the scene into
 * the room modules, the stage and the events; after that the rooms drive Load, PreOpen, Open,
 * PreClose and Close, and presses drive HoTaskFind. What was found lives in the progress record of
 * the win event, so it outlasts a visit, while is_handed_over_ keeps HandOver and Close from both
 * firing the win.
 */
#include "story/ho_scene.h"

#include <algorithm>

#include "runtime/scene_file.h"
#include "shell/app.h"
#include "shell/game.h"
#include "shell/names.h"
#include "story/cursors.h"

// The names are built from plan_, so plan_ has to be declared before them in the class. The hooks
// below keep `this`, so the scene must outlive them.
HoScene::HoScene(Game& game, HoPlan plan)
    : game_(game),
      plan_(std::move(plan)),
      scene_("ho_" + plan_.name),
      opened_("opn_" + plan_.name),
      won_("win_" + plan_.name) {
  const std::string folder = game.app.assets + "/levels/" + game.chapter.name + "/" + scene_;
  LoadSceneFile(game.scene, game.app.pictures, folder + "/" + plan_.name + ".xml");
  game.room_names.push_back(scene_);
  game.modules[scene_] = {.load = [this] { Load(); },
                          .pre_open = [this] { PreOpen(); },
                          .open = [this] { Open(); },
                          .pre_close = [this] { PreClose(); },
                          .close = [this] { Close(); },
                          .exit_room = plan_.exit_room};

  // With exit room rm_street1 and a plan named attic this is gho_street1_attic.
  const std::string gate = "gho_" + GetObjectName(plan_.exit_room) + "_" + plan_.name;
  game.story.stage.hint[opened_] = {.type = "click", .clk_obj = gate, .room = plan_.exit_room};
  game.story.stage.hint[won_] = {.type = "win", .room = scene_};

  game.events.AddSubscriber(won_, [this] {
    if (plan_.reward.empty() || !game_.progress.IsEventDone(won_)) return;
    game_.interface.inventory.AddObject(plan_.reward, plan_.Thing("win"));
  });
  // The handlers ignore the fields of the message, so the current room decides which scene is
  // meant.
  const auto here = [this] { return game_.rooms.GetCurrentRoom() == scene_; };
  complete_ = game.messages.Subscribe("Event_DialogHo_Show", [this, here](const auto&) {
    if (here()) Complete();
  });
  taken_ = game.messages.Subscribe("Event_DialogHo_Hide", [this, here](const auto&) {
    if (here()) HandOver();
  });
}

SearchRecord HoScene::record() const { return SearchRecord(own_record()); }
Json& HoScene::own_record() const { return game_.progress.EventRecord(won_); }

const HoEntry& HoScene::Entry(const std::string& name) const {
  return *std::find_if(plan_.entries.begin(), plan_.entries.end(),
                       [&](const HoEntry& entry) { return entry.name == name; });
}

// --- The scene's life

// The player's record is there. A win that it holds is fired by whoever loads the chapter.
void HoScene::Load() {
  for (const HoEntry& entry : plan_.entries) {
    for (const std::string& thing : plan_.Things(entry)) Bind(entry, thing);
  }
  // A win from an earlier session counts as handed over, or Close would fire it once more.
  is_handed_over_ = record().IsWon();
  if (!record().IsStarted()) return;
  for (const std::string& object : record().FoundObjects()) game_.scene[object].Delete();
  Restore();
}

void HoScene::PreOpen() {
  if (!game_.progress.IsEventDone(opened_)) game_.complete(opened_);
  if (!record().IsStarted()) {
    // Has to happen before ShowList, which reads from the record what is left and what is locked.
    record().InitHo(plan_);
    Begin();
  }
  ShowList();
  RefreshInput();
}

void HoScene::Open() {
  game_.story.achievements.PassingHoStart(plan_.name);
  game_.story.sound.EnterScene(plan_.name);
  Opened();
}

void HoScene::PreClose() {
  game_.interface.task_panel.Hide();
  game_.story.sound.LeaveScene();
}

void HoScene::Close() {
  game_.story.achievements.PassingHoStop(plan_.name);
  game_.story.sound.PlayMusEnv();
  Closed();
  // Whoever gets away before taking the reward has it all the same.
  if (record().IsWon() && !is_handed_over_) {
    // From here on HandOver does nothing, and the lock that SetWon put on is lifted.
    is_handed_over_ = true;
    game_.Lock(false);
    game_.events.CallEventHandler(won_);
  }
}

// --- Finding

void HoScene::Bind(const HoEntry& entry, const std::string& thing) {
  // `entry` is kept by reference, so plan_.entries must not be changed after Load.
  game_.scene[thing]
      .OnPress([this, &entry, thing] { HoTaskFind(entry, thing); })
      .OnHover(HoverCursor(game_, CURSOR_GET));
}

void HoScene::HoTaskFind(const HoEntry& entry, const std::string& thing) {
  if (record().IsFound(thing)) return;
  record().Find(entry.name, thing);
  game_.story.achievements.PassingHoCheck(plan_.name);
  // The win is recorded here already; the window waits for Event_DialogHo_Show, which leads to
  // Complete.
  if (record().Left(plan_) == 0) SetWon();
  RefreshInput();
  game_.interface.task_panel.CompleteTask(TextId(entry), thing);
  Found(entry);
}

void HoScene::UnmarkTask(const std::string& entry) {
  record().Unlock(entry);
  game_.interface.task_panel.SetTaskMark(TextId(Entry(entry)), false);
  RefreshInput();
}

void HoScene::ShowList() {
  std::vector<TaskPanel::Line> lines;
  for (const HoEntry& entry : Listed()) {
    TaskPanel::Line line{TextId(entry), record().Left(entry), record().IsLocked(entry.name), entry.hints};
    // An entry without hints of its own gets its place and then each of its things as single
    // hints: two things make three.
    if (line.hints.empty()) {
      line.hints.push_back({plan_.Place(entry)});
      for (const std::string& thing : plan_.Things(entry)) line.hints.push_back({thing});
    }
    lines.push_back(std::move(line));
  }
  game_.interface.task_panel.Show(lines);
}

void HoScene::RefreshInput() {
  const std::set<std::string> live = TakesInput(plan_, record(), View());
  const auto refresh = [&](const std::string& name) {
    // Found things may have been deleted, as in Load, so a name without an object is passed over.
    if (game_.scene.HasObject(name)) game_.scene[name].Input(live.contains(name));
  };
  for (const HoEntry& entry : plan_.entries) {
    if (entry.locked) refresh(plan_.Place(entry));
    for (const std::string& thing : plan_.Things(entry)) refresh(thing);
  }
}

// --- Winning

// Won from the last find on, also for a player who closes the window now.
void HoScene::SetWon() {
  // SetWon runs from the last find and again from Complete, so the event is set done just the
  // first time.
  if (!record().IsWon()) game_.progress.SetEventDone(won_);
  game_.record.Common(game_.chapter.type)["currentroom"] = plan_.exit_room;
  game_.Lock(true);
}

// The last thing has arrived at its line.
void HoScene::Complete() {
  if (is_handed_over_) return;
  game_.interface.task_panel.Hide();
  SetWon();
  RefreshInput();
  game_.port.Report("CompleteHO", {{"name", plan_.name}});
  game_.story.achievements.PassingHoWin(plan_.name);
  Win();
}

void HoScene::Win() { game_.interface.dialog_ho.Show(plan_.Thing("win")); }

void HoScene::HandOver() {
  if (is_handed_over_) return;
  // Set before GotoRoom, since leaving the room runs Close, which would otherwise fire the win
  // again.
  is_handed_over_ = true;
  game_.events.CallEventHandler(won_);
  game_.rooms.GotoRoom(plan_.exit_room);
}
