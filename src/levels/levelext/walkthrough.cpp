#include "levels/levelext/levelext.h"

// The events of the chapter, room by room, each room's in the order in which one comes across them.
story::Names walkthrough4() {
  return story::InOrder(R"(
    opn_facade4 opn_auditorium4 opn_office4
    opn_lane4 opn_storage4 opn_den4
    opn_yard4 opn_house4 opn_apartment4
  )");
}
