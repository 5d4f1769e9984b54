/*
 * Carries a mini-game from its beginning to its win, around a board that the derived class keeps.
 * Start makes the board and writes it to the record of the win event; Show marks that event as
 * started. Play locks the game around a move, then Moved saves the board and calls Win if it is
 * solved. The win event's handler reads the record back and draws the board, either as won or as
 * it was left. A place with a scene gets its room and way back from LoadScene; any other is played
 * in the open zone.
 */
#include "story/puzzles/mini_game.h"

#include <algorithm>

#include "interface/cursors.h"
#include "runtime/json.h"
#include "shell/game.h"
#include "shell/names.h"
#include "story/gates.h"

bool IsMiniGameRunning(const Game& game, const std::string& name) {
  return game.progress.IsEventStart("win_" + name) && !game.progress.IsEventDone("win_" + name);
}

bool MiniGameShow(Game& game, const std::string& name) {
  const std::string event = "win_" + name;
  const bool is_first = !game.progress.IsEventStart(event);
  if (is_first) {
    game.progress.SetEventStart(event);
    game.progress.EventRecord(event)["skiptimer"] = 1;
  }
  game.story.sound.PlayAudio("sfx", "audio/aud_mgenter_sfx");
  game.interface.button_hint.Hide();
  game.interface.info_panel.InfoPanelShow(name);
  game.interface.button_skip.Show();
  // The board is saved in the same record, and BoardGame merges its fields in, so this value
  // outlives a save. A record without it counts as 1.
  game.interface.button_skip.Reload(game.progress.EventRecord(event).value("skiptimer", 1.0));
  game.story.achievements.PassingMgStart(name);
  return is_first;
}

bool MiniGameHide(Game& game, const std::string& name) {
  // Called at every closing with help on, so a game that isn't running must leave the buttons and
  // the panel alone.
  if (!IsMiniGameRunning(game, name)) return false;
  game.progress.EventRecord("win_" + name)["skiptimer"] = game.interface.button_skip.GetTime();
  game.story.achievements.PassingMgStop(name);
  game.interface.info_panel.InfoPanelHide();
  game.interface.button_skip.Hide();
  game.interface.button_hint.Show();
  return true;
}

story::Then story::begins(const std::string& mini_game) {
  // The game is looked up when the step runs, so it needn't exist yet when the step is made.
  return [mini_game](Game& game) { game.story.mini_games.at(mini_game)->Begin(); };
}

// The handlers call virtual methods of the derived class, which can't be reached while this
// constructor runs; they are only registered here. name_ has to be declared before won_, which is
// built from it.
MiniGame::MiniGame(Game& game, const std::string& place, const std::string& room, Help help)
    : game_(game),
      place_(place),
      room_(room),
      name_(GetObjectName(place)),
      won_("win_" + name_),
      help_(help),
      room_when_won_(room) {
  if (HasScene()) LoadScene();
  Module& module = game.modules[place];
  module.open += [this] {
    const bool is_late = !HasScene() && !IsRunning() && IsDue();  // the window was closed as it began
    if (is_late) Start();
    // At the first visit to a scene, pre_open has called Start, but only Show marks the event as
    // started. IsRunning() would still be false there, so a scene is asked whether it is ready and
    // not yet won.
    const bool is_on = HasScene() ? !game_.progress.IsEventDone(won_) && IsReady() : IsRunning();
    if (is_on || is_late) Show();
    if (IsRunning() && IsSolved()) Win();  // the window was closed as it ended
  };
  module.pre_close += [this] {
    PutBack();
    if (help_ != Help::None) MiniGameHide(game_, name_);
  };
  if (help == Help::ResetAndSkip) {
    module.reset = [this] { Reset(); };
    module.skip = [this] { Skip(); };
  }
  game.story.hints.Ask(won_, [this] {
    const std::string next = IsRunning() ? NextPress() : "";
    if (next.empty()) return HintRecord{};
    const std::string goal = NextPlace();
    if (!goal.empty()) return HintRecord{.type = "use", .thing = next, .place = goal};
    return HintRecord{.type = "click", .place = next};
  });
  // It is won, or a saved game comes back.
  game.events.AddSubscriber(
      won_,
      [this] {
        Read(record());
        if (game_.progress.IsEventDone(won_)) {
          // The record may hold the board from before the last move, see Keep(), so it is put in
          // order before it is drawn.
          Order();
          DrawWon();
          ShowPrizes();
        } else {
          Write(record());  // as today's version does
          Draw();
        }
      },
      HasScene() ? place : room);
}

bool MiniGame::IsDue() const {
  const std::vector<ProgressRow>& way = game_.progress_names;
  // Without a row for this win the answer is false, and a zone then starts only through Begin().
  return std::any_of(way.begin(), way.end(), [this](const ProgressRow& row) {
    return row.event == won_ && game_.progress.IsDue(row);
  });
}

Tasks& MiniGame::tasks() const { return game_.tasks(); }
Json& MiniGame::record() const { return game_.progress.EventRecord(won_); }

std::string MiniGame::Part(const std::string& kind, const std::string& part, int number) const {
  // Number 0 means no number, so numbered parts count from 1.
  return kind + "_" + name_ + "_" + part + (number == 0 ? "" : "_" + std::to_string(number));
}

void MiniGame::Sound(const std::string& what) const {
  game_.story.sound.Effect((HasScene() ? "aud_mg_" : "aud_mmg_zz_") + name_ + "_" + what);
}

// --- What lies in it

void MiniGame::Offer(const std::vector<Prize>& prizes, Handing handing) {
  prizes_ = prizes;
  handing_ = handing;
  for (const Prize& prize : prizes_) {
    const std::string event = "get_" + prize.item, thing = Part("spr", prize.item);
    // The thing can't be pressed and its sparkle is off until ShowPrizes() turns both on after the
    // win.
    game_.scene[thing]
        .Input(false)
        .OnPress([this, prize] { Take(prize); })
        .OnHover(HoverCursor(game_, CURSOR_GET));
    game_.scene[Part("gfx", prize.item)].Active(false);
    game_.story.walkthrough.AddStep({event, room_, {won_}}, {.type = "get", .place = thing, .room = place_});
    game_.events.AddSubscriber(
        event, [this, prize, thing] { game_.interface.inventory.AddObject("inv_" + prize.item, thing); });
    game_.events.AddSubscriber(
        event, [this, prize] { game_.scene[Part("gfx", prize.item)].Delete(); }, place_);
  }
  game_.events.AddSubscriber(
      "update_game_mode_" + name_,
      [this] {
        for (const Prize& prize : prizes_) {
          // The sparkle is deleted once its item has been taken, but the mode can still change
          // after that.
          if (!game_.scene.HasObject(Part("gfx", prize.item))) continue;
          game_.scene[Part("gfx", prize.item)].Visible(game_.record.IsCustomOn("sparkle_area"));
        }
      },
      place_);
}

void MiniGame::ShowPrizes() {
  constexpr double kAppears = 0.3;
  for (const Prize& prize : prizes_) {
    const std::string thing = Part("spr", prize.item);
    if (!game_.scene.HasObject(thing)) continue;  // taken in an earlier game
    game_.scene[thing].Input(true);
    game_.scene.Fade(thing, 1, kAppears);
    game_.scene[Part("gfx", prize.item)].Active(true);
  }
}

void MiniGame::Take(const Prize& prize) {
  const auto take = [this](const std::string& item) {
    // What comes along may have been got already; its event isn't completed a second time.
    if (!game_.progress.IsEventDone("get_" + item)) game_.complete("get_" + item);
  };
  take(prize.item);
  for (const std::string& other : prize.along) take(other);
  GetObjectSfx(game_);
  // Only the prizes themselves count here, not what came along with them.
  if (IsEmpty()) game_.rooms.GotoRoom(room_when_won_);
}

// --- A screen of its own

void MiniGame::LoadScene() {
  game_.rooms.Load(place_);
  game_.story.stage.PointTo(won_, {.type = "click", .place = Part("spr", "back"), .room = place_});

  MakeWayBack(game_, place_, WayBack());

  Module& module = game_.modules[place_];
  module.exit_room = room_;
  module.pre_open += [this] {
    game_.interface.blackbartext.Hide();  // what was said in the room has nothing to do with it
    const bool is_begun = game_.progress.IsEventStart(won_) || game_.progress.IsEventDone(won_);
    // A board that was begun before is left as it is. One that still waits for something is
    // started by Begin() later.
    if (is_begun || !IsReady()) return;
    Start();
    Enter();
  };
  module.open += [this] { OpenScene(); };
  module.pre_close += [this] { game_.story.sound.LeaveScene(music_); };
  module.close += [this] { game_.story.sound.PlayMusEnv(); };
}

// There is nothing left to take.
bool MiniGame::IsEmpty() const {
  // True also for a game that offers nothing, so a scene without prizes is left as soon as it is
  // won.
  return std::all_of(prizes_.begin(), prizes_.end(),
                     [this](const Prize& each) { return game_.progress.IsEventDone("get_" + each.item); });
}

std::string MiniGame::WayBack() const { return "grm_" + name_ + "_" + GetObjectName(room_); }

void MiniGame::ShutIn() {
  // On a visit the way back stays open.
  if (game_.chapter.IsVisit()) return;
  game_.scene[WayBack()].Visible(false).Input(false).Active(false);
  game_.modules[place_].is_shut_in = true;
}

void MiniGame::OpenScene() {
  const std::string opened = "opn_" + name_;
  game_.story.sound.EnterScene(name_, IsReady() ? music_ : "");
  Opened();
  // Opened() runs at every visit, this event is completed only once.
  if (!game_.progress.IsEventDone(opened)) game_.complete(opened);
}

// --- The frame

void MiniGame::Begin() {
  // From elsewhere this only changes rooms; the scene's own pre_open and open handlers then do the
  // starting and showing.
  if (HasScene() && game_.rooms.GetCurrentRoom() != place_) return game_.rooms.GotoRoom(place_);
  if (HasScene()) game_.story.sound.PlayAudio("mus", music_, true, 1);  // it has waited for that
  Start();
  Show();
  Enter();
}

void MiniGame::Start() {
  // Doesn't mark the event as started; Show() does that afterwards, and MiniGameShow tells the
  // first time by it.
  Renew();
  Write(record());
  Draw();
}

void MiniGame::Show() {
  if (help_ == Help::None) {
    game_.progress.SetEventStart(won_);
  } else {
    MiniGameShow(game_, name_);
  }
}

// --- Playing

// The hand over what can be used, and its light.
void MiniGame::Reach(const std::string& object, const std::string& light) {
  const Hover hand = HoverCursor(game_, CURSOR_HAND);
  const auto hover = [this, light](const Action& cursor, float opacity) {
    return [this, light, cursor, opacity] {
      cursor();
      if (!light.empty()) game_.scene[light].Opacity(opacity);
    };
  };
  game_.scene[object].OnHover(hover(hand.enter, 1), hover(hand.leave, 0));
}

void MiniGame::Bind(const std::string& object, std::function<Task()> move, const std::string& light) {
  Reach(object, light);
  game_.scene[object].OnPress([this, move = std::move(move)] { Play(move); });
}

void MiniGame::BindRepeated(const std::string& object, std::function<Task()> move, const std::string& light) {
  Bind(object, std::move(move), light);
  game_.interface.CountPresses(object);
}

void MiniGame::BindPiece(const std::string& piece, const Carry& carry, const std::string& light) {
  Reach(piece, light);
  Object* const object = game_.scene[piece].Draggable(true).Get();
  if (!object) return;
  const auto follow = [this, piece, carry] {
    game_.scene[piece].Position(game_.scene.PointerIn(Part("obj", "transporter")));
    if (carry.over) carry.over();
  };
  object->on.drag_start = [this, piece, carry, follow] {
    // Hanging below the transporter is also how PutBack() knows the piece as one of this game's.
    game_.scene[piece].AttachKeepingPlace(Part("obj", "transporter"));
    if (carry.take) carry.take();
    follow();
  };
  object->on.drag_move = follow;
  object->on.drop = [this, put = carry.put] { Play(put); };
  object->on.let_go = [this] {
    // The record is written only after a move, so reading it undoes whatever `take` did to the
    // board.
    Read(record());  // as it was before it was taken
    Draw();
  };
}

// Whoever leaves with a piece in his hand leaves it where it was.
void MiniGame::PutBack() {
  const Object* const held = game_.scene.dragged();
  // Something else may be dragged, and that is not this game's to drop.
  if (held && game_.scene.IsBelow(*held, Part("obj", "transporter"))) game_.scene.LetGo();
}

// The move is taken by value, so the coroutine owns it, captures and all, for as long as it is
// suspended.
Task MiniGame::Play(std::function<Task()> move) {
  if (game_.progress.IsEventDone(won_)) co_return;  // what is in order stays so
  game_.Lock(true);
  co_await move();
  game_.Lock(false);
  // Comes after the unlocking, because a win locks the game again for its celebration.
  Moved();
  game_.interface.AnswerEarlyPress();  // somebody is quicker than the board
}

void MiniGame::Moved() {
  game_.progress.SetEventStart(won_);
  Keep();
  if (IsSolved()) Win();
}

void MiniGame::Keep() {
  // A solved board is normally not written. A code of four thus keeps value 4 in its record; 5
  // would fail IsSound() and be read back as a fresh start.
  if (keeps_solved_ || !IsSolved()) Write(record());
}

Task MiniGame::Enter() {
  game_.Lock(true);
  co_await Appear();
  game_.Lock(false);
}

Task MiniGame::Reset() {
  if (!IsRunning()) co_return;
  game_.Lock(true);
  // Runs while the old board is still there, so that its going can be shown; Renew() replaces it
  // afterwards.
  co_await Clear();
  game_.Lock(false);
  Renew();
  Write(record());
  Draw();
  Renewed();
}

Task MiniGame::Skip() {
  if (!IsRunning()) co_return;
  game_.Lock(true);
  co_await Solve();
  Keep();
  // Win() doesn't ask whether the board is solved, so a skip counts even if Solve() changes
  // nothing. It also lifts the lock taken above.
  Win();
}

// Won from the last move on, also for a player who closes the window now.
Task MiniGame::Win() {
  // Has to come before the event is done: MiniGameHide does nothing for a game that no longer
  // runs, and the skip button would stay.
  if (help_ != Help::None) MiniGameHide(game_, name_);
  game_.progress.SetEventDone(won_);
  // A game saved during the celebration then comes back in the room the winner goes to, not on the
  // finished screen.
  if (LeavesWhenWon()) game_.record.Common(game_.chapter.type)["currentroom"] = room_when_won_;
  // Only what could have been skipped counts.
  if (help_ != Help::None) game_.story.achievements.PassingMgWin(name_);
  game_.Lock(true);
  co_await Celebrate();
  game_.Lock(false);
  // Draws the won board and shows the prizes, which is why it waits for the celebration to end.
  game_.events.CallEventHandler(won_);
  if (LeavesWhenWon()) {
    game_.rooms.GotoRoom(room_when_won_);
    co_return;
  }
  // The prizes lie there to be pressed, and Take() leaves with the last of them.
  if (handing_ == Handing::ByPress) co_return;
  for (const Prize& prize : prizes_) Take(prize);
}

// These four end at once, so a game that overrides none of them goes on without a pause.
Task MiniGame::Appear() { co_return; }
Task MiniGame::Clear() { co_return; }
Task MiniGame::Solve() { co_return; }
Task MiniGame::Celebrate() { co_return; }
