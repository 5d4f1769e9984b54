#include "levels/level3/level3.h"

using namespace story;

static Conversation Call(const std::string& name) {
  return talk(name).comes("aud_rm_hut3_appear").goes("aud_rm_hut3_diss");
}

// Mother's voice in the cameo. She has something to say at each of the three thresholds of her past.
std::vector<Conversation> calls3() {
  return {
      Call("mother3_1")
          .after("opn_hut3")
          .music("audio/aud_first_appear_1_mus", 26)
          .faces("tender", "lost")
          .gives("pawprint3")
          .hands_over("aud_take_stuff_1"),
      Call("mother3_2")
          .after("opn_workshop3")
          .faces("grave", "tender")
          .gives("firesphere3")
          .hands_over("aud_rm_basement3_take_stuff"),
      Call("mother3_3")
          .after("opn_privateplot3")
          .music("audio/aud_mystic_1_mus", 75)
          .faces("lost", "grave")
          .gives("skimmer3")
          .hands_over("aud_take_stuff_1")
          .task("task_3_5"),
  };
}
