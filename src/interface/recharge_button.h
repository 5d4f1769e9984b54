#pragma once
#include <string>
#include <vector>

#include "interface/reveal.h"
#include "runtime/messages.h"

class Game;

// A button that has to recharge after it has helped: the hint's and the skip's. It fills with light while it
// does, and glows when it is ready. What a press does is not its business: it says whether it was ready.
class RechargeButton {
 public:
  struct Manner {
    std::string name;                 // "hint": the widget is int_button_hint
    std::string message, field;       // sent at a press; the field says whether the button is charged
    std::string not_ready;            // text id of the message that goes away when it is
    std::vector<std::string> sounds;  // when it is charged
    double longest = 0;               // a recharge is cut to this many seconds ...
    bool cut_when_free = false;       // ... in free-to-play builds, or in all others
    int developer_key = 0;            // charges it at once
  };
  static const Manner kHint, kSkip;

  RechargeButton(Game& game, const Manner& manner) : game_(game), manner_(manner) {}
  RechargeButton(const RechargeButton&) = delete;
  RechargeButton& operator=(const RechargeButton&) = delete;
  void Init(float depth);

  void Show() { reveal_.Show(); }
  void Hide() { reveal_.Hide(); }  // it goes on recharging

  // Recharge with this part of the whole time to go: 1 is all of it, 0 makes the button ready at once.
  void Reload(double fraction);
  // It has helped: its light goes out, and it begins anew.
  void Spend();
  double GetTime() const;  // the part of the recharge that remains
  bool IsCharged() const { return GetTime() == 0; }

 private:
  std::string Object(const std::string& kind, const std::string& part = "") const;
  bool HasOwnTime() const;  // which the player has set himself
  double FullTime() const;
  void Draw();
  void Charged();
  void UpdateGameMode(int mode);

  Game& game_;
  const Manner& manner_;
  Reveal reveal_;
  double full_seconds_ = 0;  // of the last recharge; 0 before the first
  std::vector<Messages::Subscription> subscriptions_;
};
