#pragma once
#include <string>

// A span of time as a clock shows it: "62:05", or with hours "01:02:05". Less than nothing counts as nothing.
std::string MinutesText(double seconds);
std::string HoursText(double seconds);
