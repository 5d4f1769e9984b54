#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "shell/config.h"

struct Notification;

// What the machine and its services do for the game. A phone's bridge would stand here; this build has a
// local stand-in. No service is trusted to answer: one that is late or broken never holds up the play.
class Platform {
 public:
  virtual ~Platform() = default;

  // The energy service: may this action go on? It charges the cost when it consents, unless `only_check`.
  enum class Energy { Consents, Refuses, Silent };
  virtual Energy CheckEnergy(const std::string& cost_class, const std::string& action,
                             const std::string& progress, bool only_check) = 0;
  virtual int EnergyTutorialSteps() const = 0;
  // How much energy there is, how long a point and the next one take, and when the next gift comes. Nothing
  // where actions cost none.
  struct Balance {
    int points, most;
    double point_seconds, next_seconds, gift_seconds;
  };
  virtual std::optional<Balance> EnergyBalance() const = 0;

  // Services that take their time: "store" (a purchase), "account" (a sign-in), "consent" (a wish about
  // personal data), "network" (a new connection), "start" (the checks before the first picture). `then` is
  // told the answer later, or never.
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
// `opens_links`: else web pages are only told in the log.
std::unique_ptr<Platform> MakeLocalPlatform(const Config& config, Clock after, bool opens_links);
