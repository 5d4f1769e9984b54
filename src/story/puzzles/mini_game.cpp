#include "story/puzzles/mini_game.h"

#include "interface/cursors.h"
#include "runtime/json.h"
#include "shell/game.h"
#include "shell/names.h"
#include "story/gates.h"

namespace {

constexpr Point kWayBack{44, 44};

}  // namespace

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
  game.interface.button_skip.Reload(game.progress.EventRecord(event).value("skiptimer", 1.0));
  game.story.achievements.PassingMgStart(name);
  return is_first;
}

bool MiniGameHide(Game& game, const std::string& name) {
  if (!IsMiniGameRunning(game, name)) return false;
  game.progress.EventRecord("win_" + name)["skiptimer"] = game.interface.button_skip.GetTime();
  game.story.achievements.PassingMgStop(name);
  game.interface.info_panel.InfoPanelHide();
  game.interface.button_skip.Hide();
  game.interface.button_hint.Show();
  return true;
}

story::Then story::begins(const std::string& mini_game) {
  return [mini_game](Game& game) { game.story.mini_games.at(mini_game)->Begin(); };
}

MiniGame::MiniGame(Game& game, const std::string& place, const std::string& room, Help help)
    : game_(game),
      place_(place),
      room_(room),
      name_(GetObjectName(place)),
      won_("win_" + name_),
      help_(help) {
  if (HasScene()) LoadScene();
  Module& module = game.modules[place];
  module.open += [this] {
    const bool is_on = HasScene() ? !game_.progress.IsEventDone(won_) : IsRunning();
    if (is_on) Show();
  };
  module.pre_close += [this] {
    if (help_ != Help::None) MiniGameHide(game_, name_);
  };
  if (help == Help::ResetAndSkip) {
    module.reset = [this] { Reset(); };
    module.skip = [this] { Skip(); };
  }
  game.story.hints.Ask(won_, [this] {
    const std::string next = IsRunning() ? NextPress() : "";
    return next.empty() ? HintRecord{} : HintRecord{.type = "click", .clk_obj = next};
  });
  // It is won, or a saved game comes back.
  game.events.AddSubscriber(
      won_,
      [this] {
        Read(record());
        if (game_.progress.IsEventDone(won_)) {
          DrawWon();
        } else {
          Draw();
        }
      },
      HasScene() ? place : room);
}

Tasks& MiniGame::tasks() const { return game_.tasks(); }
Json& MiniGame::record() const { return game_.progress.EventRecord(won_); }

std::string MiniGame::Part(const std::string& kind, const std::string& part, int number) const {
  return kind + "_" + name_ + "_" + part + (number == 0 ? "" : "_" + std::to_string(number));
}

void MiniGame::Leave() const { game_.rooms.GotoRoom(room_); }

// --- A screen of its own

void MiniGame::LoadScene() {
  game_.rooms.Load(place_);
  HintRecord hint;
  hint.type = "click";
  hint.room = place_;
  hint.clk_obj = Part("spr", "back");
  game_.story.stage.hint[won_] = hint;

  const std::string way_back = "grm_" + name_ + "_" + GetObjectName(room_);
  game_.scene.Make(way_back, Kind::Plain, place_).Picture("interface/spr_way_back").Depth(100);
  game_.interface.KeepAtEdge(way_back, -1, kWayBack.x);
  game_.scene[way_back].Y(kWayBack.y);
  BindGate(game_, way_back);

  Module& module = game_.modules[place_];
  module.exit_room = room_;
  module.pre_open += [this] {
    game_.interface.blackbartext.Hide();  // what was said in the room has nothing to do with it
    if (game_.progress.IsEventStart(won_)) return;
    Start();
    Enter();
  };
  module.open += [this] { OpenScene(); };
  module.pre_close += [this] { game_.story.sound.LeaveScene(); };
  module.close += [this] { game_.story.sound.PlayMusEnv(); };
}

void MiniGame::OpenScene() {
  const std::string opened = "opn_" + name_;
  game_.story.sound.EnterScene(name_);
  Opened();
  if (!game_.progress.IsEventDone(opened)) game_.complete(opened);
}

// --- The frame

void MiniGame::Begin() {
  if (HasScene()) return game_.rooms.GotoRoom(place_);
  Start();
  Show();
  Enter();
}

void MiniGame::Start() {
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

void MiniGame::Bind(const std::string& object, std::function<Task()> move, const std::string& light) {
  const Hover hand = HoverCursor(game_, CURSOR_HAND);
  const auto hover = [this, light](const Action& cursor, float opacity) {
    return [this, light, cursor, opacity] {
      cursor();
      if (!light.empty()) game_.scene[light].Opacity(opacity);
    };
  };
  game_.scene[object]
      .OnPress([this, move = std::move(move)] { Play(move); })
      .OnHover(hover(hand.enter, 1), hover(hand.leave, 0));
}

Task MiniGame::Play(std::function<Task()> move) {
  game_.Lock(true);
  co_await move();
  game_.Lock(false);
  Moved();
}

void MiniGame::Moved() {
  game_.progress.SetEventStart(won_);
  Write(record());
  if (IsSolved()) Win();
}

Task MiniGame::Enter() {
  game_.Lock(true);
  co_await Appear();
  game_.Lock(false);
}

Task MiniGame::Reset() {
  if (!IsRunning()) co_return;
  game_.Lock(true);
  co_await Clear();
  game_.Lock(false);
  Renew();
  Write(record());
  Draw();
}

Task MiniGame::Skip() {
  if (!IsRunning()) co_return;
  game_.Lock(true);
  co_await Solve();
  Write(record());
  Win();
}

// Won from the last move on, also for a player who closes the window now.
Task MiniGame::Win() {
  if (help_ != Help::None) MiniGameHide(game_, name_);
  game_.progress.SetEventDone(won_);
  if (LeavesWhenWon()) game_.record.Common(game_.chapter.type)["currentroom"] = room_;
  game_.Lock(true);
  co_await Celebrate();
  game_.Lock(false);
  game_.events.CallEventHandler(won_);
  game_.story.achievements.PassingMgWin(name_);
  if (LeavesWhenWon()) Leave();
}

Task MiniGame::Appear() { co_return; }
Task MiniGame::Clear() { co_return; }
Task MiniGame::Solve() { co_return; }
Task MiniGame::Celebrate() { co_return; }
