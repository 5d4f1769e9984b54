#pragma once
#include <string>
#include <vector>

#include "runtime/object.h"

class Game;

// A search with a magnifying glass: the player takes it out of the bag and carries it over a room or a zone,
// and what comes under its lens is found. For "trace1" in the street that is obj_street1_use_trace1; then
// spr_street1_trace1 appears. A panel spr_street1_taskpanel, if there is one, counts what is left.
struct LoupeSearch {
  std::string item;                 // the glass in the bag: "loupe4"
  std::vector<std::string> places;  // what there is to find
  // What the last find leads to. Its event is only kept, as `last_found_event` in the record of the place:
  // whoever completes the search marks it done, else the glass finds it again.
  Action then;
};

void AddLoupe(Game& game, LoupeSearch search);
