#pragma once
#include <string>
#include <vector>

#include "port/platform.h"
#include "runtime/json_fwd.h"

// Energy as the stand-in counts it: a point comes back every five minutes until it is full, and what is
// bought lies on top. Times are seconds of the machine's clock, which may be set back.
class EnergyBank {
 public:
  void Load(const Json& saved);
  Json Save() const;

  bool CanPay(const std::string& cost_class, double now) const;
  void Pay(const std::string& cost_class, double now);
  Platform::Balance Count(double now) const;
  void SetPoints(int points, double now);
  void SetGift(double seconds, double now) { gift_at_ = now + seconds; }

  static const std::vector<Platform::Lot>& Lots();
  // Credit a lot. False when there is none of that name, or the gift is not there yet.
  bool Buy(const std::string& lot, double now);
  int purchases() const { return purchases_; }

  int lessons = 0;

 private:
  int points_ = 50;
  double since_ = 0;    // when `points_` was right, and the next one began to come
  double gift_at_ = 0;  // when the next gift is there
  int purchases_ = 0;
};
