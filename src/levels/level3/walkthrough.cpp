#include "levels/level3/level3.h"

// The events of the chapter, room by room, each room's in the order in which one comes across them.
story::Names walkthrough3() {
  return story::InOrder(R"(
    opn_hut3 opn_basement3 opn_workshop3
    opn_privateplot3 opn_barn3 opn_dressingroom3
  )");
}
