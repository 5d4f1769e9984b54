#include "story/puzzles/ho_scene.h"

#include <algorithm>

#include "interface/cursors.h"
#include "runtime/json.h"
#include "shell/app.h"
#include "shell/game.h"
#include "shell/names.h"
#include "story/gates.h"
#include "story/puzzles/ho_pairs.h"
#include "story/puzzles/ho_places.h"

namespace {

constexpr double kLastComes = 1.5, kLastAppears = 0.6;

}  // namespace

HoScene::HoScene(Game& game, HoPlan plan)
    : game_(game),
      plan_(std::move(plan)),
      scene_("ho_" + plan_.name),
      opened_("opn_" + plan_.name),
      won_("win_" + plan_.name) {
  game.rooms.Load(scene_);
  Module& module = game.modules[scene_];
  module.load += [this] { Load(); };
  module.pre_open += [this] { PreOpen(); };
  module.open += [this] { Open(); };
  module.pre_close += [this] { PreClose(); };
  module.close += [this] { Close(); };
  module.exit_room = plan_.exit_room;

  const std::string gate = "gho_" + GetObjectName(plan_.exit_room) + "_" + plan_.name;
  game.story.stage.hint[opened_] = {.type = "click", .clk_obj = gate, .room = plan_.exit_room};
  game.story.stage.hint[won_] = {.type = "win", .room = scene_};

  if (!plan_.reward.empty()) game.story.stage.AddSource(GetObjectName(plan_.reward), won_);
  game.events.AddSubscriber(won_, [this] {
    if (plan_.reward.empty() || !game_.progress.IsEventDone(won_)) return;
    game_.interface.inventory.AddObject(plan_.reward, plan_.Thing("win"));
  });
  const auto here = [this] { return game_.rooms.GetCurrentRoom() == scene_; };
  complete_ = game.messages.Subscribe("Event_DialogHo_Show", [this, here](const auto&) {
    if (here()) Complete();
  });
  taken_ = game.messages.Subscribe("Event_DialogHo_Hide", [this, here](const auto&) {
    if (here()) HandOver();
  });
  if (!game.app.config.Is("developer")) return;
  win_key_ = game.messages.Subscribe("Application_Key", [this, here](const Messages::Fields& fields) {
    if (here() && fields["key"] == ' ') Complete();  // developers need not search
  });
}

SearchRecord HoScene::record() const { return SearchRecord(own_record()); }
Json& HoScene::own_record() const { return game_.progress.EventRecord(won_); }
Tasks& HoScene::tasks() const { return game_.tasks(); }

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
  BindNote();
  const std::string exit = "grm_" + plan_.name + "_" + GetObjectName(plan_.exit_room);
  if (game_.scene.HasObject(exit)) BindGate(game_, exit);
  is_handed_over_ = record().IsWon();
  if (!record().IsStarted()) return;
  for (const std::string& object : record().FoundObjects()) game_.scene[object].Delete();
  for (const HoEntry& entry : plan_.entries) {
    if (entry.last && IsLastLeft()) game_.scene[plan_.Thing(entry.name)].Opacity(1);
  }
  Restore();
}

void HoScene::PreOpen() {
  if (!game_.progress.IsEventDone(opened_)) game_.complete(opened_);
  if (!record().IsStarted()) {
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

void HoScene::Opened() {
  if (!plan_.pages.empty()) game_.story.tutorials.TutorialShow(plan_.pages.front());
}

void HoScene::PreClose() {
  game_.interface.task_panel.Hide();
  game_.interface.item_panel.Hide();
  game_.story.sound.LeaveScene();
}

void HoScene::Close() {
  game_.story.achievements.PassingHoStop(plan_.name);
  game_.story.sound.PlayMusEnv();
  Closed();
  // Whoever gets away before taking the reward has it all the same.
  if (record().IsWon() && !is_handed_over_) {
    is_handed_over_ = true;
    game_.Lock(false);
    game_.events.CallEventHandler(won_);
  }
}

// A note that only wants to be read.
void HoScene::BindNote() {
  const std::string note = plan_.Thing("note");
  if (!game_.scene.HasObject(note)) return;
  game_.scene[note + "_big"].Opacity(0).Input(false).OnHover(HoverCursor(game_, CURSOR_DOWN));
  game_.scene[note]
      .OnPress([this, note] {
        Notes::Manner manner;
        manner.text = "bbt_" + plan_.name + "_note";
        game_.story.notes.NoteScale({note}, manner);
      })
      .OnHover(HoverCursor(game_, CURSOR_LOUPE));
}

void HoScene::CloseNote() {
  if (game_.story.notes.IsOpen()) game_.story.notes.NoteScale({});
}

// --- Finding

void HoScene::Bind(const HoEntry& entry, const std::string& thing) {
  game_.scene[thing]
      .OnPress([this, &entry, thing] { HoTaskFind(entry, thing); })
      .OnHover(HoverCursor(game_, CURSOR_GET));
}

void HoScene::HoTaskFind(const HoEntry& entry, const std::string& thing) {
  if (record().IsFound(thing)) return;
  AddFind(entry, thing);
  game_.interface.task_panel.CompleteTask(TextId(entry), thing);
  Found(entry);
}

void HoScene::AddFind(const HoEntry& entry, const std::string& thing) {
  record().Find(entry.name, thing);
  game_.story.achievements.PassingHoCheck(plan_.name);
  if (record().Left(plan_) == 0) SetWon();
  RefreshInput();
  if (IsLastLeft()) BringLast();
}

Task HoScene::BringLast() {
  game_.Lock(true);
  Task revealed = RevealLast();
  co_await revealed;
  game_.Lock(false);
  ShowList();
  RefreshInput();
}

Task HoScene::RevealLast() {
  co_await game_.scene.Wait(kLastComes);
  for (const HoEntry& entry : plan_.entries) {
    if (entry.last) game_.scene.Fade(plan_.Thing(entry.name), 1, kLastAppears);
  }
}

void HoScene::UnmarkTask(const std::string& entry, const std::string& lock) {
  record().Unlock(entry, lock);
  game_.interface.task_panel.SetTaskMark(TextId(Entry(entry)), record().IsLocked(entry));
  RefreshInput();
}

// What comes last has a panel of its own, if the scene has one.
void HoScene::ShowList() {
  game_.interface.item_panel.Hide();
  const bool is_last_left = IsLastLeft();
  std::vector<TaskPanel::Line> lines;
  for (const HoEntry& entry : plan_.entries) {
    if (is_last_left && !entry.last) continue;
    lines.push_back({TextId(entry), record().Left(entry), record().IsLocked(entry.name)});
  }
  game_.interface.task_panel.Show(lines, is_last_left ? "obj_" + plan_.name + "_panel" : "");
}

HoScene::Names HoScene::Objects(const HoEntry& entry) const {
  Names names = plan_.Things(entry);
  for (const std::string& lock : entry.locks) names.push_back(plan_.Place(entry, lock));
  return names;
}

void HoScene::RefreshInput() {
  const std::set<std::string> live = Live();
  for (const HoEntry& entry : plan_.entries) {
    for (const std::string& name : Objects(entry)) {
      if (game_.scene.HasObject(name)) game_.scene[name].Input(live.contains(name));
    }
  }
}

// --- Hints

std::vector<HoScene::Names> HoScene::Ways(const HoEntry& entry) const {
  if (!entry.hints.empty()) return entry.hints;
  std::vector<Names> ways;
  for (const std::string& lock : entry.locks) ways.push_back({plan_.Place(entry, lock)});
  for (const std::string& thing : plan_.Things(entry)) ways.push_back({thing});
  return ways;
}

std::vector<std::string> HoScene::CreateHint() const {
  Scene& scene = game_.scene;
  const auto is_ready = [&scene](const std::string& object) {
    return scene.HasObject(object) && scene[object]->input;
  };
  std::vector<Names> possible;
  for (const HoEntry& entry : plan_.entries) {
    if (record().Left(entry) == 0) continue;
    const std::vector<Names> ways = Ways(entry);
    const auto way = std::find_if(ways.begin(), ways.end(), [&](const Names& objects) {
      return std::all_of(objects.begin(), objects.end(), is_ready);
    });
    if (way != ways.end()) possible.push_back(*way);
  }
  if (possible.empty()) return {};
  return possible[std::size_t(scene.Random(0, int(possible.size()) - 1))];
}

void HoScene::ShowHoHint() {
  for (const std::string& object : CreateHint()) {
    game_.interface.item_panel.ShowObject(object);
    game_.story.hints.effect.Show(object);
  }
  if (game_.story.notes.big_pic() == plan_.Thing("note_big")) CloseNote();
}

// --- Winning

// Won from the last find on, also for a player who closes the window now.
void HoScene::SetWon() {
  if (!record().IsWon()) game_.progress.SetEventDone(won_);
  game_.record.Common(game_.chapter.type)["currentroom"] = plan_.exit_room;
  game_.Lock(true);
}

// The last thing has arrived at its line.
void HoScene::Complete() {
  if (is_complete_ || is_handed_over_) return;
  is_complete_ = true;
  game_.interface.task_panel.Hide();
  game_.interface.item_panel.Hide();
  SetWon();
  RefreshInput();
  game_.port.Report("CompleteHO", {{"name", plan_.name}});
  game_.story.achievements.PassingHoWin(plan_.name);
  Win();
}

void HoScene::Win() { game_.interface.dialog_ho.Show(plan_.Thing("win")); }

void HoScene::HandOver() {
  if (is_handed_over_) return;
  is_handed_over_ = true;
  game_.events.CallEventHandler(won_);
  game_.rooms.GotoRoom(plan_.exit_room);
}

void AddHoScene(Game& game, const HoPlan& plan) {
  std::vector<std::unique_ptr<HoScene>>& scenes = game.story.ho_scenes;
  switch (plan.kind) {
    case HoPlan::Kind::List:
      scenes.push_back(std::make_unique<HoScene>(game, plan));
      break;
    case HoPlan::Kind::Pairs:
      scenes.push_back(std::make_unique<HoPairs>(game, plan));
      break;
    case HoPlan::Kind::Places:
      scenes.push_back(std::make_unique<HoPlaces>(game, plan));
      break;
  }
}

HoScene* FindHoScene(Game& game) {
  for (const auto& scene : game.story.ho_scenes) {
    if (scene->scene() == game.rooms.GetCurrentRoom()) return scene.get();
  }
  return nullptr;
}
