#pragma once
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "port/config.h"

struct Notification;

// What the machine and its services do for the game. A phone's bridge would stand here; this build has a
// local stand-in. No service is trusted to answer: one that is late or broken never holds up the play.
class Platform {
 public:
  virtual ~Platform() = default;

  // What it says of its own accord. The game hears it as the message Platform_<what>, with the field "name":
  //   energy     points, the next gift or what is sold have changed
  //   network    the network is back
  //   heartbeat  the game's server doesn't answer any more
  //   dialog     the player is to see that message or dialog: "anotheruser", "myaccount"
  std::function<void(const std::string& what, const std::string& name)> says;

  // --- Energy, where actions cost any

  // May this action go on? The cost is charged when it may, unless `only_check`.
  enum class Energy { Consents, Refuses, Silent };
  virtual Energy CheckEnergy(const std::string& cost_class, const std::string& action,
                             const std::string& progress, bool only_check) = 0;
  // How much there is, how long a point and the next one take, and when the next gift comes. Nothing where
  // actions are free.
  struct Balance {
    int points, most;
    double point_seconds, next_seconds, gift_seconds;
  };
  virtual std::optional<Balance> EnergyBalance() const = 0;
  // What can be had of the "store": the gifts "free" and "free_tutorial", and the lots that are sold now.
  struct Lot {
    std::string name;
    int energy;
    std::string price;  // as the player reads it
  };
  virtual std::vector<Lot> Lots() const { return {}; }
  virtual int Purchases() const { return 0; }  // how many lots this player has paid for
  // How many lessons about energy were learned.
  virtual int EnergyTutorialSteps() const = 0;
  virtual void SetEnergyTutorialSteps(int) {}

  // --- The player's account

  // What the service knows of whoever is signed in.
  struct Account {
    std::string name, mail;
    std::string birthday;       // "1999-12-31"; empty: never told
    std::string sex = "other";  // or "male", "female"
    bool is_temporary = false;  // the name was made up for him
  };
  virtual std::optional<Account> SignedIn() const { return {}; }
  // A wish, with what was typed for it. Nobody keeps, logs or shows that.
  //   signin                   mail, password
  //   signin_fb, signin_apple, signin_google
  //                            the player signs in there
  //   signout
  //   recover                  mail: a letter goes there; the answer comes once its link was followed
  //   password                 password: a new one, for whoever is signed in or was just recovered
  //   mail, birthday, sex      the same: a new one
  // `then` is told "complete", "canceled", "error", or which message says why not: "mail_notfound",
  // "mail_wrong", "mail_used". It may be told at once, later, or never.
  using Typed = std::map<std::string, std::string>;
  virtual void AskAccount(const std::string& wish, const Typed& typed,
                          std::function<void(const std::string& answer)> then) = 0;

  // --- Everything else

  // Papers that a service has: "terms", "policy", "personaldata". Empty: the game's own hold.
  virtual std::string Text(const std::string&) const { return ""; }

  // Services that take their time. `then` is told the answer at once, later, or never.
  //   store          a lot by its name; it is credited before the answer
  //   consent        "1" and "0": the player agrees, or does no longer; "forget": delete his data
  //   network        "reconnect"; that it is back will be said
  //   start          the checks before the first picture
  //   account        "retry": get the account back from another device
  //   notifications  "permission": may the game call the player back?
  //   performance    "warning": say that fewer effects may be better here
  //   moregames      "pressed": the player asks for other games
  virtual void Ask(const std::string& service, const std::string& what, std::function<void(bool)> then) = 0;

  // A panel of the port layer is asked for. False where this build doesn't have it.
  virtual bool PortRequest(const std::string& kind, const std::string& action,
                           const std::string& parameter) = 0;
  // Show a web page in the player's browser. False for anything that is no web address.
  virtual bool OpenLink(const std::string& address) = 0;

  // What is only told.
  virtual void SendEvent(const std::string& name, const std::string& fields) = 0;  // analytics

  // The start of the program.
  virtual bool MayStart() const { return true; }
  virtual bool IsOnline() const { return true; }
  virtual bool IsLoaded() const { return true; }            // free-to-play: its shop has been looked up
  virtual std::string News() const { return ""; }           // what the player is to be told: a SystemMessage
  virtual std::string UserId() const { return "UNKNOWN"; }  // "-1": there is no such player
  virtual void MarketingPlacement(const std::string& placement, const std::string& detail) = 0;
  // Tell the player something while he is away. Replaces what was planned before.
  virtual void Notify(const std::vector<Notification>& list) = 0;

  virtual double SecondOfDay() const = 0;  // by the player's clock
};

// `after` runs something when that many seconds have passed.
using Clock = std::function<void(double seconds, std::function<void()> then)>;
// `file` is where it remembers things; empty: nowhere. `opens_links`: else web pages are only told in the
// log.
std::unique_ptr<Platform> MakeLocalPlatform(const Config& config, Clock after, const std::string& file,
                                            bool opens_links);
