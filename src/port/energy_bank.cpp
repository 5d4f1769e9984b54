/*
 * Counts energy without a timer: it stores the points at one moment and works out from the time
 * passed what has come back since. Paying and buying both take the current count and set a new one
 * through SetPoints, which keeps the progress towards the next point. Costs are looked up by
 * class.
 */
#include "port/energy_bank.h"

#include <algorithm>
#include <cmath>
#include <map>

#include "runtime/json.h"

namespace {

constexpr int kMost = 50;
constexpr double kPointSeconds = 300, kGiftSeconds = 4 * 3600;

// What an action costs, by its class.
const std::map<std::string, int> kCosts{{"get", 1},  {"clk", 1},    {"reset", 1}, {"use", 2},
                                        {"hint", 5}, {"openho", 5}, {"skip", 10}};

int CostOf(const std::string& cost_class) {
  const auto cost = kCosts.find(cost_class);
  // An unknown class costs nothing.
  return cost == kCosts.end() ? 0 : cost->second;
}

}  // namespace

void EnergyBank::Load(const Json& saved) {
  points_ = std::max(0, saved.at("points").get<int>());
  since_ = saved.at("since");
  gift_at_ = saved.at("gift_at");
  purchases_ = saved.at("purchases");
  lessons = saved.at("lessons");
}

Json EnergyBank::Save() const {
  return {{"points", points_},
          {"since", since_},
          {"gift_at", gift_at_},
          {"purchases", purchases_},
          {"lessons", lessons}};
}

Platform::Balance EnergyBank::Count(double now) const {
  // A clock set back counts as no time passed, rather than taking points away.
  const double passed = std::max(0.0, now - since_);
  // Capped while still a double, so that a very long absence can't overflow the int.
  const double back = std::min(std::floor(passed / kPointSeconds), double(kMost));
  // From 40 points, 700 seconds give 2 more, with the next due in 200. At 50 or above nothing
  // comes back, and `next_seconds` is -1.
  const int points = points_ < kMost ? std::min(kMost, points_ + int(back)) : points_;
  return {.points = points,
          .most = kMost,
          .point_seconds = kPointSeconds,
          .next_seconds = points < kMost ? kPointSeconds - std::fmod(passed, kPointSeconds) : -1,
          .gift_seconds = std::clamp(gift_at_ - now, 0.0, kGiftSeconds)};
}

void EnergyBank::SetPoints(int points, double now) {
  const Platform::Balance before = Count(now);
  points_ = points;
  // With 200 of 300 seconds still to wait, `since_` goes 100 back, so paying doesn't cost the
  // player the part already waited. From a full balance the wait begins now.
  since_ = before.next_seconds < 0 ? now : now - (kPointSeconds - before.next_seconds);
}

bool EnergyBank::CanPay(const std::string& cost_class, double now) const {
  return Count(now).points >= CostOf(cost_class);
}

void EnergyBank::Pay(const std::string& cost_class, double now) {
  // Nothing is checked here; CanPay has to be asked first, or the balance may go below zero.
  SetPoints(Count(now).points - CostOf(cost_class), now);
}

const std::vector<Platform::Lot>& EnergyBank::Lots() {
  static const std::vector<Platform::Lot> lots{{"free", 20, "0"},         {"free_tutorial", 300, "0"},
                                               {"lot_1", 600, "4.99$"},   {"lot_2", 1400, "9.99$"},
                                               {"lot_3", 3000, "19.99$"}, {"lot_4", 7000, "39.99$"},
                                               {"lot_5", 210, "1.99$"}};
  return lots;
}

bool EnergyBank::Buy(const std::string& name, double now) {
  const auto lot =
      std::find_if(Lots().begin(), Lots().end(), [&name](const auto& one) { return one.name == name; });
  if (lot == Lots().end()) return false;
  const Platform::Balance balance = Count(now);
  const bool is_gift = name.starts_with("free");
  if (name == "free" && balance.gift_seconds > 0) return false;
  if (name == "free_tutorial" && lessons >= 2) return false;
  // Bought energy may exceed the 50: 45 and a lot of 20 make 65.
  SetPoints(balance.points + lot->energy, now);
  // Either free lot starts the four hours' wait anew, though only "free" has to wait for it.
  if (is_gift) SetGift(kGiftSeconds, now);
  if (!is_gift) ++purchases_;
  return true;
}
