/*
 * Drops fractions of a second and pads each field to two digits.
 */
#include "interface/clock_text.h"

#include <algorithm>

static std::string TwoDigits(long number) { return (number < 10 ? "0" : "") + std::to_string(number); }

std::string MinutesText(double seconds) {
  const long whole = std::max(0L, long(seconds));
  return TwoDigits(whole / 60) + ":" + TwoDigits(whole % 60);
}

std::string HoursText(double seconds) {
  const long whole = std::max(0L, long(seconds));
  // 3725 leaves 125 after its one hour, which MinutesText writes as "02:05".
  return TwoDigits(whole / 3600) + ":" + MinutesText(double(whole % 3600));
}
