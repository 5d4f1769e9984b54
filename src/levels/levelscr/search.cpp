/*
 * Runs the timed search over the rooms of kSearchPlaces. Enter leads to TakeUp, which announces
 * the stage, sets its props alternating with their disguises and starts the watch; a press on a
 * prop leads to Find, and the last one of a stage back to TakeUp, until no stage is left and End
 * lowers the curtain. record_ holds what was found and the time, game_.progress which stages are
 * begun or done, and the panels show these. Several steps are coroutines that wait for the player,
 * their continuation kept in begin_ or answered_ until a handler takes it out.
 */
#include <algorithm>
#include <cmath>
#include <memory>
#include <utility>

#include "interface/cursors.h"
#include "interface/growing_window.h"
#include "interface/see_off.h"
#include "levels/levelscr/curtain.h"
#include "levels/levelscr/levelscr.h"
#include "levels/levelscr/medal_panel.h"
#include "levels/levelscr/stage_panel.h"
#include "levels/levelscr/stopwatch.h"
#include "runtime/json.h"
#include "runtime/log.h"
#include "runtime/scene_file.h"
#include "shell/app.h"
#include "shell/game.h"
#include "shell/menu_ways.h"
#include "shell/names.h"
#include "shell/secret_record.h"
#include "story/alternate.h"

namespace {

using Spot = SecretRecord::Spot;

std::string Prop(const Spot& spot) {
  return "spr_" + GetObjectName(spot.place) + "_" + spot.thing + "_scr_" + std::to_string(spot.number);
}
// What it looks like most of the time.
std::string Disguise(const Spot& spot) { return Prop(spot) + "_morph"; }

Alternate Looks(const Spot& spot) {
  return {.looks = {Disguise(spot), Prop(spot)}, .least = 15, .most = 30, .fade = 0.5};
}

// Fractions are cut off and nothing is padded: 3725.9 gives 1:2:5. Enter rounds up beforehand.
std::string Clock(double time) {
  const int seconds = int(time);
  return std::to_string(seconds / 3600) + ":" + std::to_string(seconds / 60 % 60) + ":" +
         std::to_string(seconds % 60);
}

// Corey asks for one kind of thing after the other. Each is disguised as something that belongs where it
// lies, and shows itself for a moment now and then, but only while it is its turn.
class Search {
 public:
  explicit Search(Game& game)
      : game_(game),
        record_(game.record),
        panel_(game),
        medals_(game, record_),
        curtain_(game, record_),
        stopwatch_(game, [this](double seconds) { SetTime(seconds); }),
        window_(game, "dialog_scr") {
    window_.Init(21, [this] { Begin(); });
    // Furnish loads the scene files with the disguises, and Hide copies their size and position,
    // so this order matters.
    for (const std::string& place : kSearchPlaces) Furnish(place);
    for (const Spot& spot : SecretRecord::AllSpots()) Hide(spot);
    for (const SearchStage& stage : kSearchStages) game.progress_names.push_back({stage.Event(), "", {}});
    subscriptions_ = {game.messages.Subscribe("Event_Hint_Given",
                                              [this](const Messages::Fields&) {
                                                record_.Lose("no_hint");
                                                medals_.Refresh();
                                              }),
                      game.messages.Subscribe("Event_Tutorial_Click", [this](const Messages::Fields&) {
                        // Emptied before the call, because the coroutine it resumes may go
                        // straight on to the next page and store a new continuation here.
                        if (const Action answered = std::exchange(answered_, {})) answered();
                      })};
  }
  Tasks& tasks() const { return game_.tasks(); }

  // What was found before is gone. Of the cameos only one was ever searched for; the others stay what they
  // seem to be.
  void GoOnWithRecord() {
    for (const Spot& spot : SecretRecord::AllSpots()) {
      const bool is_cameo = spot.thing == kSearchStages.back().thing;
      // ChooseLast marks cameos as found that nobody has found, so for them the record is no
      // ground for deleting.
      if (is_cameo || !record_.IsFound(spot)) continue;
      for (const std::string& look : Looks(spot).looks) game_.scene[look].Delete();
    }
    stopwatch_.Set(record_.Time());
    record_.SetRunning(false);
    medals_.Refresh();
  }

 private:
  // --- The places

  void Furnish(const std::string& place) {
    Scene& scene = game_.scene;
    const std::string room = GetObjectName(place);
    LoadSceneFile(scene, game_.app.pictures, game_.app.assets + "/levels/levelscr/" + room + ".xml");
    scene["obj_" + room + "_props"].Attach(place).Depth(100);  // on top of what belongs there
    for (const std::string& gate : scene.ChildrenOf("obj_" + room + "_gates")) {
      if (gate.starts_with("gzz_")) scene[gate].Delete();
    }
    Module& module = game_.modules[place];
    // open and pre_close are added to what the room already does; skip and back are replaced.
    module.open += [this] { Enter(); };
    module.pre_close += [this, place] { Leave(place); };
    module.skip = [this] { SkipStage(); };
    module.back = [this] {
      if (window_.IsOpen()) return Begin();
      game_.interface.dialogs.options.Show("game");
    };
  }

  void Hide(const Spot& spot) {
    Scene& scene = game_.scene;
    const Object& disguise = *scene[Disguise(spot)];
    // The prop lies exactly where its disguise does, but unseen and without input, so it cannot be
    // pressed before its turn comes.
    scene.Make(Prop(spot), Kind::Plain, "obj_" + GetObjectName(spot.place) + "_props")
        .Picture("things/" + spot.thing + "_scr")
        .Size(disguise.size)
        .Position(disguise.position)
        .Opacity(0)
        .Input(false)
        .OnPress([this, spot] { Find(spot); })
        .OnHover(HoverCursor(scene, CURSOR_GET));
  }

  void SetTime(double seconds) {
    record_.SetTime(seconds);
    medals_.Refresh();
  }

  Task Enter() {
    if (curtain_.HasFallen()) co_return;
    const SearchStage* const stage = Stage();
    Log("search for " +
        (stage ? stage->thing + ", " + std::to_string(CountFound(*stage)) + " found" : "nothing") + ", " +
        Clock(std::ceil(record_.Time())));
    // Page 1 needs the panel up while it is read, so it is awaited here and not through Explain.
    // Pages 2 and 3 are tried only in its wake.
    if (game_.story.tutorials.TutorialShow("tutorial_page_1_scr")) {
      ShowPanel(*stage);
      co_await Answered();
      co_await Explain("tutorial_page_2_scr");
      co_await Explain("tutorial_page_3_scr");
    }
    stopwatch_.Start();
    TakeUp();
  }

  void Leave(const std::string& place) {
    stopwatch_.Pause();
    // TakeUp set only the props of its own room alternating, so only these are stopped; coming
    // back starts them anew.
    for (const Spot& spot : SecretRecord::AllSpots()) {
      if (spot.place == place) StandStill(game_.scene, Looks(spot));
    }
  }

  // The watch stands while the player reads.
  Task Explain(std::string page) {
    if (!game_.story.tutorials.TutorialShow(page)) co_return;
    // The watch is not started again here. The callers see to that, by Start or by way of TakeUp.
    stopwatch_.Pause();
    co_await Answered();
  }
  Scene::Awaiter Answered() {
    return {[this](Action then) { answered_ = std::move(then); }};
  }

  // --- The stages

  void Begin() { window_.Close(std::exchange(begin_, {})); }

  // The one that is under way; null when everything was found.
  const SearchStage* Stage() const {
    const auto is_left = [this](const SearchStage& stage) {
      return !game_.progress.IsEventDone(stage.Event());
    };
    // Stages go in the order of the table: the first whose event is not done is the current one,
    // so no index is kept.
    const auto stage = std::find_if(kSearchStages.begin(), kSearchStages.end(), is_left);
    return stage == kSearchStages.end() ? nullptr : &*stage;
  }

  // Begin it, or go on with it in the place where the player is.
  Task TakeUp() {
    const SearchStage* const stage = Stage();
    // Reached after the last find, or on entering with a game in which that find already counted
    // but the curtain had not yet fallen.
    if (!stage) {
      Win();
      co_return;
    }
    if (IsLastStage(*stage)) ChooseLast(*stage);
    // The mark is set only after the window has been closed, so a game left while it is open
    // announces the stage again.
    if (!game_.progress.IsEventStart(stage->Event())) {
      stopwatch_.Pause();
      panel_.Hide();
      record_.SetRunning(false);
      co_await Announce(*stage);
      game_.progress.SetEventStart(stage->Event());
    }
    for (const Spot& spot : record_.Left(*stage, game_.rooms.GetCurrentRoom())) {
      TakeTurns(game_.scene, Looks(spot));
    }
    ShowPanel(*stage);
    record_.SetRunning(true);
    stopwatch_.Start(true);
  }

  // Corey says what he misses. The player begins by closing the window.
  Scene::Awaiter Announce(const SearchStage& stage) {
    return {[this, thing = stage.thing](Action then) {
      begin_ = std::move(then);
      game_.scene["spr_int_dialog_scr_thing"].Picture("things/" + thing + "_scr");
      game_.scene["txt_int_dialog_scr"].TextId("str_int_dialog_scr_" + thing).TextParam(0, Words(thing));
      window_.Open();
    }};
  }

  std::string Words(const std::string& thing) const { return game_.app.strings["str_task_scr_" + thing]; }

  // One cameo is enough, and it is somewhere else.
  void ChooseLast(const SearchStage& stage) {
    const std::vector<Spot> left = record_.Left(stage);
    // TakeUp calls this each time the last stage is taken up; once a single cameo is left, the
    // choice stands and is not drawn again.
    if (left.size() < 2) return;
    std::vector<Spot> elsewhere = left;
    std::erase_if(elsewhere, [this](const Spot& spot) { return spot.place == game_.rooms.GetCurrentRoom(); });
    const std::string chosen = Prop(elsewhere[std::size_t(game_.scene.Random(0, int(elsewhere.size()) - 1))]);
    // With four left, one in each room, the one here drops out, one of the other three is drawn,
    // and the rest are marked as found, this room's included.
    for (const Spot& spot : left) {
      if (Prop(spot) != chosen) record_.SetFound(spot);
    }
  }

  // It counts from the press on, even if the game is left before it has flown away.
  Task Find(Spot spot) {
    // Taken before SetEventDone, after which Stage() would give the next one. It refers to an
    // entry of kSearchStages, so it outlives the waits below.
    const SearchStage& stage = *Stage();
    record_.SetFound(spot);
    const bool is_last = record_.Left(stage).empty();
    if (is_last) game_.progress.SetEventDone(stage.Event());
    game_.scene[Disguise(spot)].Delete();
    game_.Lock(true);
    co_await SeeOff(game_, Prop(spot), StagePanel::icon);
    game_.Lock(false);
    Refresh(stage);
    co_await Explain("tutorial_page_5_scr");
    if (!is_last) {
      stopwatch_.Start(true);
      co_return;
    }
    co_await Explain("tutorial_page_6_scr");
    if (game_.story.tutorials.IsTutorialShown("tutorial_page_6_scr")) record_.SetTaught();
    TakeUp();
  }

  // For developers: nothing of the stage is left. A search that ends so earns no medal.
  void SkipStage() {
    if (window_.IsOpen()) {  // as if it had been read
      // Running begin lets TakeUp mark the stage as started; otherwise the check below would turn
      // the second call away.
      return window_.Close([this, begin = std::exchange(begin_, {})] {
        begin();
        SkipStage();
      });
    }
    const SearchStage* const stage = Stage();
    if (!stage || !game_.progress.IsEventStart(stage->Event()) || game_.interface.IsLocked()) return;
    for (const Spot& spot : record_.Left(*stage)) {
      record_.SetFound(spot);
      game_.scene[Disguise(spot)].Delete();
      game_.scene[Prop(spot)].Delete();
    }
    game_.progress.SetEventDone(stage->Event());
    Refresh(*stage);
    if (!IsLastStage(*stage)) {
      TakeUp();
      return;
    }
    stopwatch_.Pause();
    record_.End();
    End();
  }

  void ShowPanel(const SearchStage& stage) {
    if (!panel_.IsOpen()) panel_.Show(stage);
    Refresh(stage);
  }

  static int CountAll(const SearchStage& stage) {
    return IsLastStage(stage) ? 1 : stage.count * int(kSearchPlaces.size());
  }
  int CountFound(const SearchStage& stage) const {
    // With 3 to a room and four rooms there are 12, so 5 left means 7 found. Before ChooseLast has
    // run, the last stage may have 4 left against a total of 1, and max turns the -3 into 0.
    return std::max(0, CountAll(stage) - int(record_.Left(stage).size()));
  }

  void Refresh(const SearchStage& stage) {
    const std::string& here = game_.rooms.GetCurrentRoom();
    const std::vector<Spot> left = record_.Left(stage), left_here = record_.Left(stage, here);
    panel_.SetCount(CountFound(stage), CountAll(stage));
    panel_.SetLeftHere(!left_here.empty());
    medals_.Refresh();
    // A finished stage has no next goal, and front() below needs at least one element. A prop in
    // this room is preferred to one elsewhere.
    if (left.empty()) return;
    const Spot& next = left_here.empty() ? left.front() : left_here.front();
    record_.SetGoal(next);
    game_.story.stage.PointTo(stage.Event(), {.type = "get", .place = Prop(next), .room = next.place});
  }

  void Win() {
    stopwatch_.Pause();
    record_.Win();
    End();
  }

  Task End() {
    panel_.Hide();
    medals_.Refresh();
    game_.story.achievements.PassingSecretWin();
    co_await curtain_.Fall();
    // Both times become text as Ask is called, before either answer can reset the record.
    game_.interface.dialogs.common.Ask(
        "finishsecretroom",
        [this] {
          record_.Reset();
          StartGame(game_, "scr");
        },
        [this] {
          record_.Reset();
          game_.app.SaveRecord();
          GotoExtras(game_);
        },
        Clock(record_.Time()), Clock(record_.BestTime()));
  }

  Game& game_;
  SecretRecord record_;
  StagePanel panel_;
  MedalPanel medals_;
  Curtain curtain_;
  Stopwatch stopwatch_;
  GrowingWindow window_;
  Action begin_;     // the stage that the window announces
  Action answered_;  // the page of the tutorial that is read
  std::vector<Messages::Subscription> subscriptions_;
};

}  // namespace

void AddSearch(Game& game) {
  game.interface.LoadWidget("secret_search");
  // The load handler keeps a copy of this pointer and so keeps the Search alive after the return;
  // the handlers set inside the class hold only a bare this.
  const auto search = std::make_shared<Search>(game);
  game.modules[kSearchPlaces.front()].load += [search] { search->GoOnWithRecord(); };
}
