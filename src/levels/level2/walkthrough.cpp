#include "levels/level2/level2.h"

// The events of the chapter, room by room, each room's in the order in which one comes across them.
story::Names walkthrough2() {
  return story::InOrder(R"(
    opn_livingroom2 opn_trophyroom2 opn_townsquare2
    opn_performanceplace2 opn_hinterland2 opn_workshop2
  )");
}
