#pragma once
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "runtime/messages.h"
#include "story/hint_effect.h"
#include "story/stage.h"

class Game;

// What the player has before him when he asks for a hint. Empty: no such thing is open.
struct HintView {
  std::string scene;
  std::string zone;   // "zz_boxes1"
  std::string panel;  // the inside of an openable item: "deploy_inv_bar1"
  std::string note;   // the large picture of a note
};

// What he gets for it.
struct HintAnswer {
  std::vector<std::string> targets;  // objects to point at
  std::string other_room;            // or where to go first
  std::string sound;
  bool spends = false;  // it shows the step itself, so the button has to recharge
  bool closes_zone = false, closes_panel = false;

  bool operator==(const HintAnswer&) const = default;
};

// How to point at a step from there: at the step itself if it can be seen, else at what leads to it.
HintAnswer AnswerHint(const std::string& event, const HintRecord& step, const HintView& view);

// Answers the hint button: finds the next step and points at it from wherever the player is.
class Hints {
 public:
  explicit Hints(Game& game);

  // A puzzle or a search is asked what it wants next. `wish` fills in the type and the objects, or leaves the
  // type empty when it wants nothing. While it is on view, it goes before the walkthrough.
  using Wish = std::function<HintRecord()>;
  void Ask(const std::string& event, Wish wish) { wishes_[event] = std::move(wish); }
  // It has begun: until it is won it is the next step, wherever the player goes meanwhile.
  void PutFirst(const std::string& event);

  // Where a step is done right now.
  HintRecord Find(const std::string& event) const;
  std::string NextStep() const;  // its event; empty when nothing is left
  HintView View() const;

  HintEffect effect;

 private:
  void ButtonHint_Click(bool charged);
  void CountClick();
  void SearchHint();
  void Give(const HintAnswer& answer);

  Game& game_;
  std::map<std::string, Wish> wishes_;  // by event
  std::vector<std::string> begun_;      // events, the last one first
  Messages::Subscription click_;
};
