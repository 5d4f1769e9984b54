/*
 * Plays a hidden-object scene from its plan: binds the objects, answers presses, shows the list,
 * gives hints and hands out the reward. The constructor hooks into the scene's module, whose load
 * binds everything and brings back the saved state. A find or an opened lock goes into record_
 * first, is saved by Keep, and is shown after that; RefreshInput derives from the record and the
 * view what can be pressed. The last find wins at once through SetWon, Complete then shows the
 * win, and HandOver fires its event and leaves. AddHoScene picks the class that fits the kind of
 * plan.
 */
#include "story/puzzles/ho_scene.h"

#include <algorithm>
#include <utility>

#include "interface/cursors.h"
#include "runtime/json.h"
#include "shell/app.h"
#include "shell/game.h"
#include "shell/names.h"
#include "story/answers.h"
#include "story/drops.h"
#include "story/gates.h"
#include "story/puzzles/ho_pairs.h"
#include "story/puzzles/ho_places.h"
#include "story/remarks.h"

namespace {

constexpr double kLastComes = 1.5, kAppears = 0.6;
// BindNotes looks for each of these and passes over what the scene lacks. A note by another name
// would get no press.
constexpr const char* kNotes[] = {"note", "note1", "note2"};
constexpr double kLastFrame = 1000;

}  // namespace

// strip_ and record_ are given the member plan_, as the parameter has been moved from. The
// handlers below keep the address of the scene, so it must not move once it is made.
HoScene::HoScene(Game& game, HoPlan plan)
    : game_(game),
      plan_(std::move(plan)),
      hand_(game),
      strip_(game, plan_),
      scene_("ho_" + plan_.name),
      opened_("opn_" + plan_.name),
      won_("win_" + plan_.name),
      record_(plan_) {
  game.rooms.Load(scene_);
  if (plan_.HasStrip()) strip_.Make();
  Module& module = game.modules[scene_];
  module.load += [this] { Load(); };
  module.pre_open += [this] { PreOpen(); };
  module.open += [this] { Open(); };
  module.pre_close += [this] { PreClose(); };
  module.close += [this] { Close(); };
  module.exit_room = plan_.exit_room;

  const std::string gate = "gho_" + GetObjectName(plan_.exit_room) + "_" + plan_.name;
  game.story.stage.PointTo(opened_, {.type = "click", .place = gate, .room = plan_.exit_room});
  game.story.stage.PointTo(won_, {.type = "win", .room = scene_});

  if (!plan_.reward.empty()) game.story.walkthrough.AddSource(GetObjectName(plan_.reward), won_);
  // The event is fired by HandOver, by Close for a player who leaves early, or by the loading of a
  // chapter that holds the win.
  game.events.AddSubscriber(won_, [this] {
    if (plan_.reward.empty() || !game_.progress.IsEventDone(won_)) return;
    game_.interface.inventory.AddObject(plan_.reward, plan_.Thing("win"));
  });
  // All hidden-object scenes subscribe to the same messages, so each has to see first whether it
  // is the one being played.
  const auto here = [this] { return game_.rooms.GetCurrentRoom() == scene_; };
  complete_ = game.messages.Subscribe("Event_DialogHo_Show", [this, here](const auto&) {
    if (here()) Complete();
  });
  taken_ = game.messages.Subscribe("Event_DialogHo_Hide", [this, here](const auto&) {
    if (here()) HandOver();
  });
  if (!game.app.config.Is("developer")) return;
  win_key_ = game.messages.Subscribe("Event_Key", [this, here](const Messages::Fields& fields) {
    if (here() && fields["key"] == ' ') Complete();  // developers need not search
  });
}

Json& HoScene::own_record() const { return game_.progress.EventRecord(won_); }
bool HoScene::IsWon() const { return game_.progress.IsEventDone(won_); }

void HoScene::Keep() {
  record_.Write(own_record());
  KeepTrack();
}

Tasks& HoScene::tasks() const { return game_.tasks(); }

const HoEntry& HoScene::Entry(const std::string& name) const {
  // The name has to be that of an entry in the plan; there is no answer for others.
  return *std::find_if(plan_.entries.begin(), plan_.entries.end(),
                       [&](const HoEntry& entry) { return entry.name == name; });
}

// --- The scene's life

// The player's record is there. A win that it holds is fired by whoever loads the chapter.
void HoScene::Load() {
  // The handlers keep references into plan_.entries, so nothing may be added to the entries or
  // moved among them from here on.
  for (const HoEntry& entry : plan_.entries) {
    for (const std::string& thing : plan_.Things(entry)) Bind(entry, thing);
    for (const HoLock& lock : entry.locks) BindLock(entry, lock.name);
  }
  BindNotes();
  BindZones();
  if (game_.chapter.IsVisit() || !game_.modules[scene_].is_shut_in) {
    MakeWayBack(game_, scene_, "grm_" + plan_.name + "_" + GetObjectName(plan_.exit_room));
  }
  // A win that was saved counts as handed over, so that neither Complete nor Close fires its event
  // again.
  is_handed_over_ = IsWon();
  if (!game_.progress.IsEventStart(won_)) return;
  record_ = SearchRecord(plan_, own_record());
  Keep();  // as today's version does
  for (const std::string& object : record_.FoundObjects()) game_.scene[object].Delete();
  for (const HoEntry& entry : plan_.entries) {
    // At once, without the wait that RevealLast makes while the scene is being played.
    if (entry.last && IsLastLeft()) game_.scene[plan_.Thing(entry.name)].Opacity(1);
    ShowUnlocked(entry);
  }
  Restore();
}

void HoScene::PreOpen() {
  if (!game_.progress.IsEventDone(opened_)) game_.complete(opened_);
  if (!game_.progress.IsEventStart(won_)) {
    // This replaces the whole record, so it has to come before Keep, which adds the finds and
    // marks to it. A win that is already there stays in "done".
    own_record() = {{"done", int(IsWon())}, {"start", 1}, {"hint_clk", false}};
    Keep();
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
  open_note_.clear();
  hand_.PutBack();
  game_.story.achievements.PassingHoStop(plan_.name);
  game_.story.sound.PlayMusEnv();
  Closed();
  if (!IsWon()) return;
  game_.Lock(false);  // on since the last find
  // Whoever gets away before taking the reward has it all the same.
  if (!std::exchange(is_handed_over_, true)) game_.events.CallEventHandler(won_);
}

// --- What lies over the scene

HoView HoScene::View() const { return {GetObjectName(game_.zones.GetCurrentSubRoom()), open_note_}; }

void HoScene::BindNotes() {
  for (const std::string note : kNotes) {
    const std::string small = plan_.Thing(note);
    if (!game_.scene.HasObject(small)) continue;
    // Hidden and without input for now; its press is bound by OpenNote.
    game_.scene[small + "_big"].Opacity(0).Input(false).OnHover(HoverCursor(game_, CURSOR_DOWN));
    game_.scene[small].OnPress([this, note] { OpenNote(note); }).OnHover(HoverCursor(game_, CURSOR_LOUPE));
  }
}

// What is folded into a note can't be spoken of before that is unfolded.
std::string HoScene::NoteRemark(const std::string& note) const {
  // One closed lock on the note is enough to keep the remark back. OpenLock asks for it again when
  // the lock's animation is over.
  const bool is_folded = std::any_of(plan_.entries.begin(), plan_.entries.end(), [&](const HoEntry& entry) {
    return entry.note == note && record_.IsLocked(entry);
  });
  return is_folded ? "" : "bbt_" + plan_.name + "_" + note;
}

void HoScene::OpenNote(const std::string& note) {
  Notes::Manner manner;
  manner.text = NoteRemark(note);
  game_.story.notes.NoteScale({plan_.Thing(note)}, manner);
  game_.scene[plan_.Thing(note + "_big")].OnPress([this] { CloseNote(); });
  // Set before ViewChanged, which learns through View which note is being read.
  open_note_ = note;
  ViewChanged();
}

void HoScene::CloseNote() {
  // ShowHoHint may call this with no note open.
  if (open_note_.empty()) return;
  if (game_.story.notes.IsOpen()) game_.story.notes.NoteScale({});
  open_note_.clear();
  ViewChanged();
}

void HoScene::BindZones() {
  // A set, so that several entries in one close-up don't bind its gate and its handlers more than
  // once.
  std::set<std::string> zones;
  for (const HoEntry& entry : plan_.entries) {
    if (!entry.zone.empty()) zones.insert(entry.zone);
  }
  const auto changed = [this] {
    open_note_.clear();
    ViewChanged();
  };
  for (const std::string& name : zones) {
    BindGate(game_, Gate(name));
    Module& zone = game_.modules["zz_" + name];
    zone.pre_open += changed;
    zone.pre_close += [this] { hand_.PutBack(); };
    zone.pre_close += changed;
  }
}

// What lies on a note is red on the list for as long as nobody reads that.
void HoScene::ViewChanged() {
  for (const HoEntry& entry : plan_.entries) {
    game_.interface.task_panel.SetTaskMark(TextId(entry), IsOutOfReach(entry));
  }
  RefreshInput();
}

bool HoScene::IsOutOfReach(const HoEntry& entry) const {
  // The zone doesn't count here: a thing in a close-up that is shut isn't marked, while one on an
  // unread note is.
  return record_.IsLocked(entry) || (!entry.note.empty() && entry.note != View().note);
}

// --- What has to be opened

void HoScene::BindLock(const HoEntry& entry, const std::string& lock) {
  const std::string place = plan_.Place(lock), part = plan_.Thing(lock);
  // Without a loose part, a press on the place opens the lock. With one, a press there brings only
  // a remark, and the part has to be dragged to it.
  if (!game_.scene.HasObject(part)) {
    game_.scene[place]
        .OnPress([this, &entry, lock] { OpenLock(entry, lock); })
        .OnHover(HoverCursor(game_, CURSOR_HAND));
    return;
  }
  game_.scene[place]
      .OnPress([this, lock] { SayOrTap(game_, "bbt_" + plan_.name + "_" + lock); })
      .OnHover(HoverCursor(game_, CURSOR_USE));
  // The answer tells the hand whether the part was let go on its place. By then the lock is
  // already open in the record.
  const auto takes = [this, &entry, lock, place, part] {
    const bool is_there = IsLetGoOn(game_, place);
    if (is_there) OpenLock(entry, lock);
    return is_there;
  };
  const auto sound = [this](const std::string& word) {
    return word.empty() ? "" : "aud_ho_" + plan_.name + "_" + word;
  };
  hand_.Add(part, {.takes = takes,
                   .returned = [this] { RefreshInput(); },
                   .take_sound = sound(entry.taken),
                   .drop_sound = sound(entry.dropped)});
}

void HoScene::OpenLock(const HoEntry& entry, const std::string& lock) {
  // Recorded and saved before the animation starts, so a player who leaves while it plays loses
  // nothing.
  Unlock(entry, lock);
  const auto read = [this, &entry] {
    // Asked when the animation is over, as the note may have been closed in the meantime.
    if (!entry.note.empty() && entry.note == open_note_) ShowBbt(game_, NoteRemark(entry.note));
  };
  game_.story.stage.AnimPlay(Animation(lock), read, "aud_ho_" + plan_.name + "_" + entry.sound);
  // With two locks, opening the first plays its animation only; the things come into view with the
  // second.
  if (record_.IsLocked(entry)) return;
  for (const std::string& thing : plan_.Things(entry)) game_.scene.Fade(thing, 1, kAppears);
}

void HoScene::Unlock(const HoEntry& entry, const std::string& lock) {
  // The record comes first, since ViewChanged works out the red marks and the input from it.
  SetOpen(entry, lock);
  Clear(lock);
  ViewChanged();
}

void HoScene::SetOpen(const HoEntry& entry, const std::string& lock) {
  record_.Unlock(entry, lock);
  Keep();
}

void HoScene::Clear(const std::string& lock) {
  constexpr double kGoes = 0.15;
  for (const std::string& name : {plan_.Place(lock), plan_.Thing(lock)}) {
    if (game_.scene.HasObject(name)) game_.scene[name].FadeAway(kGoes);
  }
}

void HoScene::ShowUnlocked(const HoEntry& entry) {
  // Sets at once the state that OpenLock leads to: the cover gone, the animation at its end, and
  // the things in view if no lock is left.
  for (const auto& [lock, flag] : entry.locks) {
    if (record_.IsLocked(entry, lock)) continue;
    Clear(lock);
    if (game_.scene.HasObject(Animation(lock))) game_.scene[Animation(lock)].Opacity(1).Frame(kLastFrame);
  }
  // An entry without locks is left as it is. Showing its things here could bring what comes last
  // into view too early.
  if (entry.locks.empty() || record_.IsLocked(entry)) return;
  for (const std::string& thing : plan_.Things(entry)) {
    if (game_.scene.HasObject(thing)) game_.scene[thing].Opacity(1);
  }
}

// --- Finding

void HoScene::Bind(const HoEntry& entry, const std::string& thing) {
  game_.scene[thing]
      .OnPress([this, &entry, thing] { HoTaskFind(entry, thing); })
      .OnHover(HoverCursor(game_, CURSOR_GET));
}

void HoScene::HoTaskFind(const HoEntry& entry, const std::string& thing) {
  // Find adds to the record without looking, so a second press on the same thing would count
  // twice.
  if (record_.IsFound(thing)) return;
  AddFind(entry, thing);
  CountDown(entry, thing);
}

void HoScene::CountDown(const HoEntry& entry, const std::string& thing) {
  game_.interface.task_panel.CompleteTask(TextId(entry), thing, plan_.find_sound);
  if (plan_.HasStrip()) strip_.CloseUp(record_);
  if (plan_.panel == HoPlan::Panel::Counted) ShowNumber();
  Found(entry);
}

void HoScene::AddFind(const HoEntry& entry, const std::string& thing) {
  record_.Find(entry, thing);
  Keep();
  // The first half of a pair leaves its entry unfinished, and isn't passed on to the achievements
  // as a find.
  const bool is_half = plan_.kind == HoPlan::Kind::Pairs && record_.Left(entry) > 0;
  if (!is_half) game_.story.achievements.PassingHoCheck(plan_.name);
  if (record_.Left() == 0) SetWon();
  RefreshInput();
  if (IsLastLeft()) BringLast();
}

Task HoScene::BringLast() {
  // AddFind doesn't wait for this: it returns while the last thing is still to come, and the lock
  // covers that time.
  game_.Lock(true);
  Task revealed = RevealLast();
  co_await revealed;
  game_.Lock(false);
  if (plan_.panel == HoPlan::Panel::Words) ShowList();
  RefreshInput();
}

// It may have been in view all the time.
Task HoScene::RevealLast() {
  for (const HoEntry& entry : plan_.entries) {
    const std::string thing = plan_.Thing(entry.name);
    // A thing that is in view already is passed over without the wait.
    if (!entry.last || game_.scene[thing]->opacity == 1) continue;
    co_await game_.scene.Wait(kLastComes);
    game_.scene.Fade(thing, 1, kAppears);
  }
}

// --- The panel

// What comes last has a panel of its own, if the scene has one.
void HoScene::ShowList() {
  game_.interface.item_panel.Hide();
  // Only a list of words gives way to the panel of what comes last, and then holds those entries
  // alone. A strip or a number stays as it is.
  const bool is_listed = plan_.panel == HoPlan::Panel::Words, is_last_left = is_listed && IsLastLeft();
  std::vector<TaskPanel::Line> lines;
  for (const HoEntry& entry : plan_.entries) {
    if (is_last_left && !entry.last) continue;
    lines.push_back({TextId(entry), record_.Left(entry), IsOutOfReach(entry), Sign(entry)});
  }
  game_.interface.task_panel.Show(lines, is_listed && !is_last_left ? "" : "obj_" + plan_.name + "_panel");
  if (plan_.HasStrip()) strip_.Show(record_);
  if (plan_.panel == HoPlan::Panel::Counted) ShowNumber();
}

std::string HoScene::Sign(const HoEntry& entry) const {
  if (plan_.panel == HoPlan::Panel::Words) return "";
  return plan_.HasStrip() ? strip_.Slot(entry) : Number();
}

// The text counts what was found and what is left, until only the last thing is.
void HoScene::ShowNumber() {
  int found = 0, left = 0;
  for (const HoEntry& entry : plan_.entries) {
    // Entries are counted, not things: three of a kind go over to the found ones with the third.
    // Of ten entries, one of them last and four done, the text gets 4 and 5.
    if (!entry.last) ++(record_.Left(entry) > 0 ? left : found);
  }
  Ref text = game_.scene[Number()];
  text.TextParam(0, std::to_string(found)).TextParam(1, std::to_string(left));
  for (const HoEntry& entry : plan_.entries) {
    if (entry.last && left == 0) text.TextId(TextId(entry));
  }
}

// --- Input

HoScene::Names HoScene::Objects(const HoEntry& entry) const {
  // RefreshInput switches these names and no others, so whatever Live can name has to be among
  // them.
  Names names = plan_.Things(entry);
  for (const auto& [lock, flag] : entry.locks)
    names.insert(names.end(), {plan_.Place(lock), plan_.Thing(lock)});
  return names;
}

std::set<std::string> HoScene::Live() const {
  // Nothing takes input from the win on, whatever the record still lacks, as after a developer's
  // key.
  return IsWon() ? std::set<std::string>{} : TakesInput(plan_, record_, View());
}

void HoScene::RefreshInput() {
  const std::set<std::string> live = Live();
  for (const HoEntry& entry : plan_.entries) {
    for (const std::string& name : Objects(entry)) {
      // Set both ways, whatever it was before, so calling this once too often changes nothing.
      if (game_.scene.HasObject(name)) game_.scene[name].Input(live.contains(name));
    }
  }
}

// --- Hints

// Whatever lies elsewhere is pointed at by the way there.
std::vector<HoScene::Names> HoScene::Ways(const HoEntry& entry) const {
  if (!entry.hints.empty()) return entry.hints;
  const HoView view = View();
  std::vector<Names> ways;
  // The gate can be pointed at only from the scene itself. Inside another close-up the entry has
  // no way, and CreateHint leaves it out; the same goes for notes below.
  if (entry.zone != view.zone) {
    if (view.zone.empty()) ways.push_back({Gate(entry.zone)});
  } else if (entry.note != view.note) {
    if (view.note.empty()) ways.push_back({plan_.Thing(entry.note)});
  } else {
    // In the order of doing: CreateHint takes the first way whose objects all take input, so an
    // opened lock, which has lost its input, is passed over. A loose part is shown together with
    // its place.
    for (const auto& [lock, flag] : entry.locks) {
      const std::string place = plan_.Place(lock), part = plan_.Thing(lock);
      ways.push_back(game_.scene.HasObject(part) ? Names{part, place} : Names{place});
    }
    for (const std::string& thing : plan_.Things(entry)) ways.push_back({thing});
  }
  return ways;
}

std::vector<std::string> HoScene::CreateHint() const {
  Scene& scene = game_.scene;
  const auto is_ready = [&scene](const std::string& object) {
    return scene.HasObject(object) && scene[object]->input;
  };
  std::vector<Names> possible;
  // An entry adds one way at most, so three of a kind are no likelier to be picked than a single
  // thing.
  for (const HoEntry* const entry : record_.Wanted()) {
    const std::vector<Names> ways = Ways(*entry);
    const auto way = std::find_if(ways.begin(), ways.end(), [&](const Names& objects) {
      return std::all_of(objects.begin(), objects.end(), is_ready);
    });
    if (way != ways.end()) possible.push_back(*way);
  }
  if (possible.empty()) {
    if (open_note_.empty()) return {};
    return {plan_.Thing(open_note_ + "_big")};  // there is nothing more to do on it
  }
  return possible[std::size_t(scene.Random(0, int(possible.size()) - 1))];
}

HoScene::Names HoScene::Places() const {
  Names places;
  for (const std::string& name : Live()) {
    // Things and loose parts begin with "spr_" and are left out.
    if (name.starts_with("obj_")) places.push_back(name);
  }
  return places;
}

bool HoScene::Uncover() {
  // The answer tells the caller whether there was a close-up to close.
  if (!game_.zones.IsInSubRoom()) return false;
  game_.zones.CloseSubRoom();
  return true;
}

void HoScene::ShowHoHint() {
  const std::vector<const HoEntry*> wanted = record_.Wanted();
  const auto is_on_note = [this](const HoEntry* entry) { return entry->note == open_note_; };
  // With no note open, the empty name matches the entries that lie on none. This has to come
  // before CreateHint, because closing a note changes what takes input.
  if (std::none_of(wanted.begin(), wanted.end(), is_on_note)) CloseNote();
  for (const std::string& object : CreateHint()) {
    game_.interface.item_panel.ShowObject(object);
    game_.story.hints.effect.Show(object);
  }
}

// --- Winning

// Won from the last find on, also for a player who closes the window now.
void HoScene::SetWon() {
  // A search played to its end comes here twice, from AddFind and from Complete, but the event is
  // set only once.
  if (!IsWon()) game_.progress.SetEventDone(won_);
  // From now on the record names the exit as the current room, no longer the scene that is won.
  game_.record.Common(game_.chapter.type)["currentroom"] = plan_.exit_room;
  game_.zones.CloseSubRoom(true);
  game_.Lock(true);
}

void HoScene::Complete() {
  // The message and the developer's key can come again; the win is reported and shown once.
  if (is_complete_ || is_handed_over_) return;
  is_complete_ = true;
  game_.interface.task_panel.Hide();
  game_.interface.item_panel.Hide();
  // With the developer's key nothing has been won before this point.
  SetWon();
  RefreshInput();
  game_.port.Report("CompleteHO", {{"name", plan_.name}});
  game_.story.achievements.PassingHoWin(plan_.name);
  // A visit shows no window and hands over directly. Otherwise HandOver follows when the window's
  // hiding is announced.
  game_.chapter.IsVisit() ? HandOver() : Win();
}

void HoScene::Win() { game_.interface.dialog_ho.Show(plan_.Thing("win")); }

void HoScene::HandOver() {
  if (is_handed_over_) return;
  is_handed_over_ = true;
  game_.events.CallEventHandler(won_);
  game_.rooms.GotoRoom(plan_.exit_room);
}

void AddHoScene(Game& game, const HoPlan& plan) {
  // Held by pointer: a growing list must not move a scene, since its handlers keep its address.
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
    // The list keeps the scene; the caller only borrows it, and gets null in a room that belongs
    // to none.
    if (scene->scene() == game.rooms.GetCurrentRoom()) return scene.get();
  }
  return nullptr;
}
