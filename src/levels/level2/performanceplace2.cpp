/*
 * Declares the fairground, with two helpers that the rules call through then(). CallCrow plays the
 * crow's flight after the first video and, by way of AddCrow2, when the room opens later.
 * KeepPlate ties the event of the open plate to the record of the carousel's win, and is called
 * from both of those events.
 */
#include "levels/level2/level2.h"
#include "runtime/json.h"
#include "shell/game.h"

using namespace story;

// At every visit the crow comes flying to her nest.
static void CallCrow(Game& game) {
  game.story.stage.AnimPlay("anm_performanceplace2_crow", {}, "aud_rm_crimescene2_crow_appear");
}

// The carousel's game remembers whether its plate is open.
static void KeepPlate(Game& game) {
  constexpr const char *kOpened = "see_carousel2_plate2", *kOpen = "carousel2_open";
  Json& carousel = game.progress.EventRecord("win_mgattraction2");
  // Works in both directions. Once the plate has been seen open, the record is marked; if the
  // record is marked but the event isn't done, the event is completed from it, so the plate counts
  // as open again.
  if (game.progress.IsEventDone(kOpened)) {
    carousel[kOpen] = true;
  } else if (carousel.contains(kOpen) && carousel[kOpen] == true) {
    game.complete(kOpened);
  }
}

// The fairground, late on the same day. A camera that is sent up on a balloon knows the way out of it; what
// it lacks is with a monkey, a crow and a carousel.
Room performanceplace2() {
  // The way out needs paper2 and cover2 in the camera; the balloon then offers forestmap2, which
  // opens hinterland2. For cover2 one needs decor2, whose pieces lie with the monkey, in the
  // carousel and in the ticketholder2 zone of the square. The carousel in turn needs saddle2 from
  // the cart in the square, which is freed by the magnet2 found here, so the path leads back there
  // once.
  return room(
      "performanceplace2",  //
      video("performanceplace2_represent2", Voice::Spoken).then(CallCrow),
      talk("alexandra2_2")
          .instead_of("anm_performanceplace2_alexandra2")
          .faces("puzzled", "grave")
          .gives("paper2")
          .hands_over("aud_take_stuff_2lvl")
          .music("audio/aud_tension_mus", 60)
          .task("task_2_3"),
      remark("alexandra2"),
      turn("see_performanceplace2_baloon2")
          .after("use_paper2", "use_cover2")
          .plays("baloon2", "aud_rm_crimescene2_anim_loc"),
      on("see_performanceplace2_baloon2").end(offers("forestmap2")),
      turn("see_carousel2_plate2")
          .opening("carousel2")
          .after("win_mgattraction2")
          .plays("plate_open", "aud_zz_carousel2_win_after"),
      on("win_mgattraction2").end(gone("gmg_performanceplace2_mgattraction2")).then(KeepPlate),

      get("magnet2").may_stay(), get("forestmap2"),
      use("cracker2")
          .idle("aud_xx_rm_crimescene2_crow")
          .yields("magnet2")
          .end(gone("use_cracker2"), frees("magnet2")),
      use("forestmap2")
          .idle("aud_performanceplace2_forestmap2_idle")
          .end(gone("alexandra2"), opens("grm_performanceplace2_hinterland2")),

      zone("pinholecamera2",  //
           get("banana2"), use("paper2").idle("aud_xx_zz_pinholecamera2_shine", "cover2"),
           use("cover2").idle("aud_xx_zz_pinholecamera2_shine", "paper2")),

      zone("monkey2",  //
           get("cracker2"), get("pick2"), get("decor2_2").piece_of("decor2"),
           use("berries2").idle("aud_xx_zz_monkey2_monkey"), use("banana2").idle("aud_xx_zz_monkey2_monkey"),
           joint("berries2", "banana2")
               .plays("give", "aud_zz_monkey2_take_stuff")
               .end(frees("cracker2", "pick2"))),

      zone("carousel2",  //
           get("decor2_3").piece_of("decor2"), get("brokenbucket2").takes("decor2_3"),
           use("saddle2")
               .idle("aud_xx_zz_carousel2_horse")
               .end(opens("gmg_performanceplace2_mgattraction2"))
               .begins("mgattraction2"),
           on("see_carousel2_plate2")
               .end(rest("plate_open"), frees("decor2_3", "brokenbucket2"))
               .then(KeepPlate)),

      zone("puppetshow2",  //
           get("cover2"),
           use("decor2")
               .idle("aud_xx_zz_puppetshow2_cell_stuffs")
               .plays("bar", "aud_zz_puppetshow2_bar")
               .end(frees("cover2"))));
}

void AddCrow2(Game& game) {
  // Added with += so that other handlers of the room's opening remain. The lambda holds game by
  // reference, so game must outlive it.
  game.modules["rm_performanceplace2"].open += [&game] {
    // Until the first video has been seen the crow stays away; that time the video's own then()
    // calls her.
    if (game.progress.IsEventDone("see_performanceplace2_represent2")) CallCrow(game);
  };
}
