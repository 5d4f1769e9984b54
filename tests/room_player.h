#pragma once
#include <algorithm>
#include <cmath>
#include <cstdio>
#include <functional>
#include <map>
#include <optional>
#include <random>
#include <string>
#include <vector>

#include "bot/bot_pointer.h"
#include "game_fixture.h"
#include "quiet_platform.h"
#include "runtime/json.h"
#include "shell/names.h"
#include "story/answers.h"
#include "story/drops.h"
#include "story/puzzles/ho_scene.h"
#include "story/puzzles/mini_game.h"
#include "story/seen_things.h"

// Energy that has run out for every third wish or so: the player tries again.
class StingyPlatform : public QuietPlatform {
 public:
  explicit StingyPlatform(std::uint32_t seed) : random_(seed) {}
  Energy CheckEnergy(const std::string&, const std::string&, const std::string&, bool) override {
    return random_() % 3 == 0 ? Energy::Refuses : Energy::Consents;
  }
  bool PortRequest(const std::string&, const std::string&, const std::string&) override {
    return false;  // nothing is sold, so that no window opens
  }

 private:
  std::mt19937 random_;
};

// Plays a room with the pointer, as a person who knows the way, and holds every step to what a saved game
// makes of it.
class RoomPlayer : public GameTest {
 protected:
  // How to solve what the hint only points at, by event. It may take several attempts.
  std::map<std::string, std::function<void()>> solutions;
  std::set<std::string> opened_by_story{"use_pointer2", "use_scroll2", "use_spell4_1"};
  // How the next step ends in the middle: the window is closed, or the power fails.
  struct Break {
    double after;
    bool is_closed;
  };
  std::optional<Break> interrupt;

  bool is_energy_scarce = true;  // while a room is played in some order

  // --- A whole room

  // Begin in a room, with all done that comes before it, or before `event`; then open a close-up there.
  void StartIn(const std::string& room, const std::string& event = "", const std::string& zone = "") {
    Start();
    for (const ProgressRow& row : game().progress_names) {
      if (row.event == (event.empty() ? "opn_" + room : event)) break;
      if (!row.event.starts_with("get_screensaver") && !row.event.starts_with("get_collect"))
        game().progress.SetEventDone(row.event);
    }
    game().record.Common(game().chapter.type)["currentroom"] = "rm_" + room;
    app->Close();
    Start();
    Run(3);
    Rest();
    ASSERT_EQ(game().rooms.GetCurrentRoom(), "rm_" + room);
    if (zone.empty()) return;
    game().zones.GotoSubRoom("zz_" + zone);
    Run(1);
    Rest();
  }

  // Do the room's steps in the order of the hints.
  void PlayInOrder() {
    const std::string room = game().rooms.GetCurrentRoom();
    ExpectOrderIsTold();
    const std::vector<ProgressRow> way = game().progress_names;
    int steps = 0;
    for (const ProgressRow& row : way) {
      if (game().rooms.GetCurrentRoom() != room && !ComeBack(room)) break;
      if (IsElsewhere(row)) DoElsewhere();
      if (!game().story.stage.IsDoneByHand(row.event) || game().progress.IsEventDone(row.event)) continue;
      EXPECT_TRUE(CanPlay(row)) << row.event << " comes too early in the walkthrough";
      const bool is_puzzle = IsMiniGameRunning(game(), GetObjectName(row.event));  // there one can skip
      if (++steps % 3 == 0 && !is_puzzle) FollowHint(row.event);
      Play(row.event);
      if (HasFatalFailure() || HasLeftChapter()) return;
      if (game().rooms.GetCurrentRoom() == room) CompareWithReload(row.event);
      if (HasFailure()) return;
    }
    ExpectAllDone(room);
    EXPECT_EQ(game().scene.UnknownNames(), std::set<std::string>());
    EXPECT_EQ(game().story.stage.faults(), std::vector<std::string>());
  }

  // Do them in one of the other orders that the story allows. Now and then energy is refused, or the game
  // ends in the middle of a step.
  void PlayInSomeOrder(std::uint32_t order) {
    const std::string room = game().rooms.GetCurrentRoom();
    std::mt19937 random(order);
    while (game().rooms.GetCurrentRoom() == room || ComeBack(room)) {
      DoElsewhere();
      std::vector<std::string> open;
      for (const ProgressRow& row : game().progress_names) {
        if (CanPlay(row)) open.push_back(row.event);
      }
      if (open.empty()) break;
      const std::string next = open[random() % open.size()];
      const unsigned chance = unsigned(random());
      if (chance % 4 == 0) interrupt = Break{.after = chance / 8 % 30 / 10.0, .is_closed = chance % 8 == 0};
      if (is_energy_scarce) app->platform = std::make_unique<StingyPlatform>(random());
      Play(next);
      if (HasLeftChapter()) return;
      if (random() % 4 == 0 && game().rooms.GetCurrentRoom() == room) CompareWithReload(next);
      if (HasFailure()) return;
    }
    ExpectAllDone(room);
  }

  // The story may lead on before all is done here.
  bool ComeBack(const std::string& room) {
    const auto is_left = [&](const ProgressRow& row) {
      return row.place == room && !game().progress.IsEventDone(row.event);
    };
    const std::vector<ProgressRow>& way = game().progress_names;
    if (HasLeftChapter() || std::none_of(way.begin(), way.end(), is_left)) return false;
    game().rooms.GotoRoom(room);
    Run(3);
    Rest();
    return game().rooms.GetCurrentRoom() == room;
  }

  bool HasLeftChapter() {
    const Chapter& chapter = game().chapter;
    return game().record.Common(chapter.type)["chapter"] != chapter.name;
  }

  // --- One step

  // Ask for a hint, and press what it points at, until that is the step itself.
  void FollowHint(const std::string& event) {
    const std::vector<std::string>& shown = game().story.hints.effect.targets();
    for (int presses = 0; presses < 4; ++presses) {
      game().interface.button_hint.Reload(0);
      Press("obj_int_button_hint");
      Run(0.5);  // the bag may have to scroll
      const HintRecord step = game().story.hints.Find(event);
      if (std::find(shown.begin(), shown.end(), step.place) != shown.end()) return;
      ASSERT_EQ(shown.size(), 1u) << "the way to " << event;
      Press(std::string(shown.front()));
      Rest();
    }
    ADD_FAILURE() << "the hint doesn't lead to " << event;
  }

  // Do one step; where it waits for something to be opened first, the hint says so and it takes two.
  void Play(const std::string& event) {
    for (int attempt = 0; attempt < 30 && !game().progress.IsEventDone(event); ++attempt) {
      const HintRecord hint = game().story.hints.Find(event);
      if (hint.place.starts_with("gho_") || hint.type == "win") {
        PassSearch(GetObjectName(hint.type == "win" ? hint.room : event));
        continue;
      }
      EnterCloseUp(hint);
      if (HasFatalFailure()) return;
      if (game().progress.IsEventDone(event)) break;  // it comes by itself there
      const auto solution = solutions.find(event);
      if (solution != solutions.end()) {
        solution->second();
      } else if (hint.type != "use") {
        Press(hint.place);
      } else {
        DragItem(hint.thing, hint.place);
      }
      if (HasFatalFailure()) return;
      if (const auto now = std::exchange(interrupt, std::nullopt)) {
        Run(now->after);
        if (HasLeftChapter()) return;
        now->is_closed ? app->Close() : app->SaveRecord();
        Start();
      }
      Rest();
      TakePrize();
      SolveScene();
    }
    EXPECT_TRUE(game().progress.IsEventDone(event)) << event << " did not happen";
  }

  // A hidden-object scene has tests of its own: here all is found at once.
  void PassSearch(const std::string& name) {
    game().rooms.GotoRoom("ho_" + name);
    Run(2);
    game().messages.Send("Event_DialogHo_Show");
    Rest();
    TakePrize();
    Run(2);
    Rest();
  }

  // A mini-game has tests of its own, and so has the price of skipping it.
  void SkipGame() {
    const bool is_in_zone = game().zones.IsInSubRoom();
    const std::string place = is_in_zone ? game().zones.GetCurrentSubRoom() : game().rooms.GetCurrentRoom();
    const std::string won = "win_" + GetObjectName(place);
    if (game().progress.IsEventDone(won)) return;
    app->platform = std::make_unique<QuietPlatform>();
    game().interface.button_skip.Reload(0);
    Press("obj_int_button_skip");
    Rest();
  }

  std::string WhatCovers(const std::string& name) {
    const Object* const object = game().scene.Find(name);
    if (!object) return "it is not there";
    const Object* const above = game().scene.PressTarget(MiddleOf(game(), name));
    return (above ? above->name : "nothing") + " takes the press in " + game().rooms.GetCurrentRoom();
  }

  // What Anna says to a press on the middle of an object, or beside that, whatever lies there.
  std::string AnswerTo(const std::string& name, Point beside = {}) {
    BotPointer(game()).BotMouseClick(MiddleOf(game(), name) + beside);
    Run(1.5);
    return game().interface.blackbartext.IsShown() ? Said(game()) : "";
  }

  // Press an object where a press reaches it.
  void Press(const std::string& name) {
    const std::optional<Point> at = FindPoint(name);
    ASSERT_TRUE(at) << name << " can't be pressed: " << WhatCovers(name);
    BotPointer(game()).BotMouseClick(*at);
  }

  // Let the bag scroll to a thing, or the spell scale slide in.
  void Reach(const std::string& item) {
    if (ScalePanel::Has(item)) game().interface.scale_panel.Show();
    game().interface.inventory.ShowObject(item);
    Run(0.5);
    Rest();
  }

  // The player thinks better of it: a thing that lies in the bag again is neither used nor spoken of.
  void PutBack(const std::string& item) {
    const std::string place = game().Place();
    const int count = CountInBag(game(), item);
    game().interface.blackbartext.HideAtOnce();
    const Point slot = game().scene.ToLayout(*game().scene.Find(item));
    BotPointer player(game());
    player.BotMouseDown(slot);
    Run(0.2);
    player.BotMouseUp(slot + Point{0, 12});
    Run(0.4);
    EXPECT_FALSE(game().interface.IsLocked()) << item << " was used on the bag";
    EXPECT_FALSE(game().interface.blackbartext.IsShown()) << Said(game());
    EXPECT_EQ(game().Place(), place) << item << " opened something from the bag";
    EXPECT_EQ(CountInBag(game(), item), count);
  }

  // Drop it on some part of what is seen of the place; every other part would do as well, but for a corner
  // where a neighbour lies.
  void DragItem(const std::string& item, const std::string& place) {
    Reach(item);
    if (item.starts_with("inv_") || item.starts_with("itm_")) PutBack(item);
    const std::optional<Point> from = FindPoint(item);
    ASSERT_TRUE(from) << item << " is not at hand";
    ASSERT_TRUE(FindPoint(place)) << place << " is not in reach";
    std::vector<Point> parts = PartsOf(place);
    const std::vector<Want> wants = game().story.stage.Wants();
    const bool is_wanted = std::any_of(wants.begin(), wants.end(), [&](const Want& want) {
      return want.thing == item && want.place == place;
    });
    if (!is_wanted) parts.resize(1);
    std::erase_if(parts, [&](const Point at) {
      game().scene.PointerMove(at);
      if (!is_wanted || ApplyObj(game(), item, place)) return false;
      const bool is_neighbour =
          WhereItGoes(game(), item).refused_by && !(at == parts.front());  // in a corner
      EXPECT_TRUE(is_neighbour) << item << " at " << at.x << "," << at.y << " of " << place;
      return true;
    });
    ASSERT_FALSE(parts.empty()) << item << " on " << place;
    const Point to = parts[drops_++ % parts.size()];
    BotPointer player(game());
    player.BotMouseDown(*from);
    Run(0.2);
    player.BotMouseMove(to);
    Run(0.1);
    player.BotMouseUp(to);
  }

  // The middle, the edges and the corners of a place as it is drawn.
  std::vector<Point> PartsOf(const std::string& name) {
    const Object& place = *game().scene.Find(name);
    const Rect seen =
        place.picture.empty() ? game().scene.HitArea(place) : app->pictures.Bounds(place.picture, place.size);
    std::vector<Point> parts;
    for (const float x : {0.5f, 0.0f, 1.0f}) {
      for (const float y : {0.5f, 0.0f, 1.0f})
        parts.push_back(game().scene.ToLayout(place, {seen.x + x * seen.w, seen.y + y * seen.h}));
    }
    return parts;
  }

  // Where a press reaches the object, also on a narrow screen.
  std::optional<Point> FindPoint(const std::string& name) {
    Scene& scene = game().scene;
    const Object* const object = scene.Find(name);
    if (!object) return {};
    const Rect area = scene.HitArea(*object);
    for (int step = 0; step < 400; ++step) {  // from the middle outwards
      const float reach = float(step) / 400, angle = float(step) * 2.4f;
      const Point local =
          area.Centre() + Point{std::cos(angle) * reach * area.w / 2, std::sin(angle) * reach * area.h / 2};
      const Point at = scene.ToLayout(*object, local);
      if (at.x < 0 || at.x > kDesignSize.x || at.y < 0 || at.y > kDesignSize.y) continue;
      if (scene.PressTarget(at) == object) return at;
    }
    return {};
  }

  void EnterCloseUp(const HintRecord& hint) {
    PutNoteDown();
    if (hint.room.starts_with("mg_") && game().rooms.GetCurrentRoom() != hint.room) {  // a prize lies there
      game().rooms.GotoRoom(hint.room);
      Run(2);
      Rest();
    }
    if (CloseUp() == hint.zz) return;
    LeaveCloseUp();
    Reach(hint.zz_gate);
    ExpectSeenInGate(hint);
    if (!hint.zz.empty()) Press(hint.zz_gate);
    Rest();
    ASSERT_EQ(CloseUp(), hint.zz);
  }

  // Whoever presses a thing that can be seen from the room gets into its close-up.
  void ExpectSeenInGate(const HintRecord& hint) {
    const std::string room = GetObjectName(game().rooms.GetCurrentRoom());
    for (const SeenThing& thing : ThingsSeenFromRoom(game())) {
      if (hint.zz_gate != "gzz_" + room + "_" + thing.zone) continue;
      const Point middle = thing.area.Centre();
      EXPECT_TRUE(game().scene.Covers(*game().scene.Find(hint.zz_gate), middle))
          << "what is seen at " << middle.x << "," << middle.y << " lies outside " << hint.zz_gate;
    }
  }

  void PutNoteDown() {
    // It may have to be unfolded first.
    for (int press = 0; press < 5 && game().story.notes.IsOpen(); ++press) {
      Press(std::string(game().story.notes.big_pic()));
      Rest();
    }
  }

  void LeaveCloseUp() {
    PutNoteDown();
    if (game().zones.IsInSubRoom()) Press("obj_int_frame_subroom_button");
    if (!game().interface.deploy_inv.GetCurrentName().empty()) Press("spr_int_deploy_inv_close");
    Rest();
  }

  bool CanPlay(const ProgressRow& row) {
    return game().progress.IsDue(row) && game().story.stage.IsDoneByHand(row.event);
  }

  // The steps of other rooms are done behind the scenes, as soon as the story allows them.
  bool IsElsewhere(const ProgressRow& row) {
    return row.place.starts_with("rm_") && row.place != game().rooms.GetCurrentRoom();
  }
  void DoElsewhere() {
    const std::vector<ProgressRow> way = game().progress_names;
    for (const ProgressRow& row : way) {
      if (IsElsewhere(row) && game().progress.IsDue(row)) game().complete(row.event);
    }
    Rest();
  }

  // A saved game that is loaded afresh must look as the one that was played.
  void CompareWithReload(const std::string& after) {
    LeaveCloseUp();
    LookIntoOpenables();
    BotPointer(game()).BotMouseLeave();
    Run(12);  // flights land, glows fade, the caption's clock runs
    const auto live = Describe();
    app->Close();
    Start();
    Rest();
    LookIntoOpenables();
    BotPointer(game()).BotMouseLeave();
    Run(1);
    const auto loaded = Describe();
    for (const auto& [name, look] : live) {
      const auto other = loaded.find(name);
      EXPECT_TRUE(other != loaded.end()) << "after " << after << " only the live game has " << name;
      if (other == loaded.end()) continue;
      EXPECT_EQ(look, other->second) << "after " << after << ": " << name;
    }
    for (const auto& [name, look] : loaded) {
      EXPECT_TRUE(live.contains(name)) << "after " << after << " only the loaded game has " << name;
    }
  }

  using Looks = std::map<std::string, std::string>;

  // How things stand: every object of the room and of the bag, with what the player can tell apart.
  Looks Describe() {
    Looks all;
    const auto describe_below = [&](const std::string& root) {
      if (!game().scene.HasObject(root)) return;
      for (const Object* child : game().scene.Find(root)->children) Describe(*child, all);
    };
    for (const auto& room : game().story.stage.rooms()) {
      if ("rm_" + room->name != game().rooms.GetCurrentRoom()) continue;
      describe_below("rm_" + room->name);
      for (const story::Place& zone : room->zones) describe_below("zz_" + zone.name);
    }
    if (FindHoScene(game())) describe_below(game().rooms.GetCurrentRoom());
    for (const Inventory::Entry& entry : game().interface.inventory.objects()) {
      describe_below(entry.name);
      describe_below("deploy_" + entry.name);
      const std::string count = "txt_" + entry.name + "_count";
      all["bag: " + entry.name] =
          std::to_string(entry.count) +
          (game().scene.HasObject(count) ? " " + game().scene.Find(count)->text.words : "");
    }
    return all;
  }

 private:
  std::size_t drops_ = 0;

  // Whoever comes too early with the right thing hears what comes first, unless the story sees to that
  // itself.
  void ExpectOrderIsTold() {
    for (const std::string& event : game().story.stage.DoneByHand()) {
      const HintRecord hint = game().story.stage.Where(event);
      const std::string place = "obj_" + GetObjectName(hint.zz.empty() ? hint.room : hint.zz) + "_" + event;
      const bool is_here = hint.room == game().rooms.GetCurrentRoom() || hint.room == "int_deploy_inv";
      if (hint.type != "use" || !is_here || !game().scene.HasObject(place)) continue;
      if (game().scene[place]->input || opened_by_story.contains(event)) continue;
      const std::string first = WhatComesFirst(game(), place);
      EXPECT_NE(first, "") << place << " is refused in silence";
      EXPECT_NE(first, RemarkOnStep(game(), event)) << place << " is to come before itself";
    }
  }

  // What a search has brought to light is held out until it is taken.
  void TakePrize() {
    if (!game().scene["int_dialog_ho"]->visible) return;
    EXPECT_NE(game().scene["txt_int_dialog_ho_name"]->text.words, "") << "a prize has no name";
    EXPECT_GT(game().scene["obj_int_dialog_ho"]->children.back()->opacity, 0) << "a prize can't be seen";
    Press("obj_int_dialog_ho_button");
    Rest();
  }

  // A step may lead into a mini-game or a search. It is solved there and then, and the way goes on.
  void SolveScene() {
    const std::string scene = game().rooms.GetCurrentRoom();
    const auto solution = solutions.find("win_" + GetObjectName(scene));
    if (scene.starts_with("rm_") || solution == solutions.end()) return;
    solution->second();
    Rest();
  }

  void ExpectAllDone(const std::string& room) {
    for (const ProgressRow& row : game().progress_names) {
      if (row.place != room) continue;
      EXPECT_TRUE(game().progress.IsEventDone(row.event)) << "no way to " << row.event;
    }
  }

  // The close-up on the screen: a zone, or the inside of an openable item.
  std::string CloseUp() {
    const std::string panel = game().interface.deploy_inv.GetCurrentName();
    return panel.empty() ? game().zones.GetCurrentSubRoom() : panel;
  }

  // An openable item is rebuilt when it is opened for the first time.
  void LookIntoOpenables() {
    if (!game().rooms.GetCurrentRoom().starts_with("rm_")) return;  // elsewhere the bag is out of sight
    const std::vector<Inventory::Entry> bag = game().interface.inventory.objects();
    for (const Inventory::Entry& entry : bag) {
      const std::string panel = "deploy_" + entry.name;
      if (!game().scene.HasObject(panel)) continue;
      EnterCloseUp({.zz = panel, .zz_gate = entry.name});
      LeaveCloseUp();
    }
  }

  void Describe(const Object& object, Looks& into) {
    const bool is_glow = object.name.ends_with("_focus") || object.name.find("int_") != std::string::npos;
    if (is_glow) return;
    // It comes from its small one.
    const bool is_shut_note = object.opacity == 0 && object.name.ends_with("_big");
    const Point at = is_shut_note ? Point{} : Point(object.position);
    char line[200];
    std::snprintf(
        line, sizeof line, "opacity %.2f input %d active %d visible %d at %.0f,%.0f size %.2f frame %.1f",
        double(object.opacity), object.input, object.active, object.visible, double(at.x), double(at.y),
        double(object.scale.x),
        object.kind == Kind::Clip && object.opacity > 0 && !object.play.loop ? object.play.position : 0);
    into[object.name] = line;
    for (const Object* child : object.children) Describe(*child, into);
  }
};

// Each room of a chapter, played by real presses and drags.
template <class Player>
class EveryRoomTest : public Player, public testing::WithParamInterface<std::string> {
 protected:
  void PlayInTheOrderOfTheHints() {
    this->Enter(GetParam());
    this->PlayInOrder();
  }

  // Any order that the story allows gets everything done, and closing the window in the middle loses nothing.
  void PlayInManyOrders() {
    for (std::uint32_t order = 1; order <= 6; ++order) {
      SCOPED_TRACE("order " + std::to_string(order));
      std::filesystem::remove_all(this->folder.path());
      this->Enter(GetParam());
      this->PlayInSomeOrder(order);
      if (this->HasFailure()) return;
    }
  }
};

// For the tests of a chapter: the names of all its rooms.
inline auto EveryRoomOf(const char* chapter) {
  std::vector<std::string> names;
  for (const auto make : FindChapter(chapter)->rooms) names.push_back(make().name);
  return testing::ValuesIn(names);
}
inline std::string NameOfRoom(const testing::TestParamInfo<std::string>& room) { return room.param; }
