/*
 * Describes the barn as data, with one hand-written reaction for the horse. The zones pass items
 * round: the file3 from carriage3 frees the pitchfork3 in stable3, which frees the hay3 in
 * hayloft3. The hay3 and the lever3 from things3 together free the stirrup3, and that opens the
 * dressing room from carriage3.
 */
#include "levels/level3/level3.h"
#include "shell/game.h"
#include "story/remarks.h"

using namespace story;

namespace {

constexpr const char* kCalm = "anm_stable3_horse_static_1";
constexpr const char* kShying = "anm_stable3_horse_idle";

// The horse has his own opinion of being touched.
Task Shy(Game& game) {
  // The lock lasts through the awaited animation, while the calm horse is hidden. Both pictures
  // are set back before it is lifted, so the next touch finds him as he was.
  game.Lock(true);
  game.scene[kCalm].Opacity(0);
  co_await game.Play(kShying, "aud_xx_zz_stable3_2");
  game.scene[kShying].Opacity(0);
  game.scene[kCalm].Opacity(1);
  game.Lock(false);
  ShowBbt(game, "bbt_stable3_horse");
}

}  // namespace

// The barn at the end of the garden. A horse stands before what one needs, and the carriage has lost its
// step.
Room barn3() {
  // In stable3 the joint of hay3 and lever3 hides the horse spot along with both pictures that Shy
  // switches, since Shy ends by making the calm one visible again.
  return room(
      "barn3",  //
      arrival().task("task_3_6"),

      get("ladderframe3"), use("ladder3").idle("aud_barn3_ladder3_idle").end(opens("gzz_barn3_things3")),
      on("win_hohidden3").end(gone("gho_barn3_hohidden3", "spr_barn3_hayloft3_hohidden3")),

      zone("carriage3",  //
           get("file3"),
           use("stirrup3")
               .takes("file3")
               .idle("aud_xx_zz_carriage3_carriage")
               .hides("window_light")
               .plays("doors", "aud_zz_carriage3_open_doors")
               .end(opens("grm_barn3_dressingroom3"))),

      zone("stable3",  //
           hum(), spot("horse", Shy), get("stirrup3"), get("boards3"), get("pitchfork3"), get("ponytail3"),
           use("file3").idle("aud_xx_zz_stable3_1").end(frees("boards3", "pitchfork3")),
           use("hay3").idle("aud_xx_zz_stable3_4"), use("lever3").idle("aud_xx_zz_stable3_3"),
           joint("hay3", "lever3")
               .hides("horse", "horse_static_1", "horse_idle", "use_hay3", "rack")
               .plays("feed", "aud_zz_stable3_horse")
               .end(frees("stirrup3", "ponytail3"))),

      zone("things3",  //
           get("lever3"), get("shellpart3_5").piece_of("shellpart3"),
           use("spur3").idle("aud_xx_zz_things3_leather").end(frees("shellpart3_5", "note")),
           note("note").says("bbt_things3_note"))
          .stays(),

      zone("hayloft3",                                            //
           get("hay3").free().end(opens("gho_barn3_hohidden3")),  // which lies over the way in here
           use("pitchfork3").idle("aud_xx_zz_hayloft3_1").yields("hay3").end(frees("hay3"))));
}
