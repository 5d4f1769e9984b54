#pragma once
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "bot/bot_pointer.h"
#include "bot/bot_settings.h"
#include "bot/bot_way.h"
#include "runtime/json.h"
#include "story/stage.h"

class Game;

// What an automatic player has done so far, in all chapters of a run.
struct BotReport {
  int skipped = 0;  // events that it had completed by program
  int refused = 0;  // actions that the game did not take
  std::string last_try;
  std::set<std::string> chosen;  // scenes of a mode after the story, by their titles
  std::string playing;           // the last of them
  std::string stopped_by;        // why it gave up; empty while it plays, and when all is done
};

// The automatic player. It plays the chapter as a person would, by the pointer alone: it looks what the
// walkthrough wants next, goes there, and does what the hint says. One decision a step; what it can't do is
// completed by program, or it gives up.
class Bot {
 public:
  Bot(Game& game, BotReport& report);

  void Start();
  void Stop(const std::string& reason = "");
  bool IsPlaying() const { return is_playing_; }
  void Advance(double seconds);

  bool bonus_enabled = false;  // there is a bonus chapter to go on to

  // The events that it plays, in their order.
  const std::vector<ProgressRow>& order() const { return order_; }
  std::string NextEvent() const;  // empty when all is done

  // Take over an event that the bot can't play by itself, or whatever comes next, if none is named. The
  // handler says whether it did something.
  enum class Moment {
    Before,  // instead of everything else
    There,   // once the bot is at the place of the event
    Stuck,   // before it is completed by program
    Locked   // when the game has been locked for too long after it
  };
  using Handler = std::function<bool()>;
  void AddHandler(Moment moment, const std::string& event, Handler handler);

 private:
  // What follows a rule: nothing, so that the next rule is asked; or a wait of so many steps. No wait at all
  // means that something else goes on from here.
  using Next = std::optional<double>;
  static constexpr double kNoWait = 0;

  void Step();
  void End();
  bool Handle(Moment moment, const std::string& event);

  // --- The rules, in their order.
  Next WaitForGame();
  void AnswerWindow();
  Next CloseMap();
  Next LeaveGallery();
  Next AnswerTutorial();
  Next TakeTask();
  Next TakeOver();
  Next AskForHint();
  Next LeaveStuckEvent();
  Next DropCarried();
  Next FindPieces();
  Next Play();

  // --- What it does for an event.
  Next PlayHinted(const std::string& event);
  Next Act(const std::string& event, const HintRecord& hint);
  Next UseItem(const std::string& event, const HintRecord& hint);
  Next Search(const std::string& scene);
  Next Enter(const std::string& event);
  Next SetAside(const std::string& event);
  Next Skip(const std::string& event);
  Next Done(const std::string& event, double periods);  // it may leave the game first

  bool GoTo(const std::string& place);  // one move; false when it is there
  bool OpenMap(const std::string& event);
  bool TouchThings();
  bool SkipMiniGame();
  bool PressSearched();
  bool HasWorkOnNote() const;  // something that is searched for lies on the open note
  bool Press(const std::string& object);
  std::vector<std::string> LooseThings() const;

  bool IsLocked() const;

  Game& game_;
  BotReport& report_;
  const BotSettings settings_;
  BotPointer hands_;
  std::vector<ProgressRow> order_;
  std::unique_ptr<BotWay> way_;
  std::map<std::pair<Moment, std::string>, Handler> handlers_;

  bool is_playing_ = false;
  double wait_ = 0;
  int locked_steps_ = 0, carrying_steps_ = 0, steps_on_event_ = 0;
  Json state_of_event_;
  std::string previous_, entered_, shown_item_, pieces_for_;
  std::pair<std::string, std::string> hinted_;  // place and event of the last hint
  std::set<std::string> set_aside_, searched_;
  std::map<std::string, int> touched_, maps_opened_, tries_with_item_;
  int place_presses_ = 0;
};
