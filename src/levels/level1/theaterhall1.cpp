/*
 * Builds the theatre's hall as a single room value: the scenes that tell the story stand first,
 * the four zones after them. The zones work towards the light in the orchestra pit, whose joint
 * opens the hidden-object scene. Winning that sets off the video, the video the talk, and the talk
 * gives pass1 for the museum's door in the street. The stage's cabinet is a second thread, which
 * needs cane1, the reward of that scene, and a shoe from elsewhere.
 */
#include "levels/level1/level1.h"
#include "shell/game.h"
#include "story/remarks.h"

using namespace story;

// The theatre's hall: one lamp on the stage, and the orchestra pit dark. Once that is lit, there are
// instruments to be put away, and somebody to thank Anna for it.
Room theaterhall1() {
  // Lightbulb1 is in four pieces: 1_1 lies in the street, the others here, each behind its own
  // step. Glasses1 and badge1 on the stand free 1_2 and lever1. The lever on the stage frees 1_3
  // and grindstone1. The grindstone and screw1 mend the scissors in the bag, the scissors cut the
  // canvas and free powerbutton1, and taking the button frees 1_4. The cut canvas also copies the
  // spotlight into the hall, so taking the button has to remove both the spotlight and its copy.
  // In the same way, taking screw1 puts out the light that the cord has shown on it.
  return room(
      "theaterhall1",  //
      arrival("", 2).task("task_1_3"), video("theaterhall1_monsters1").after("win_homusic1"),
      talk("corey1_1")
          .after("see_theaterhall1_monsters1")
          .music("audio/aud_mystic_2_mus", 65)
          .faces("puzzled", "grave", "kind")
          .gives("pass1")
          .hands_over("aud_rm_theaterhall1_take_stuff")
          .task("task_1_4"),
      // Behind the curtain a marionette hums Mother's lullaby, until somebody pulls it up.
      turn("see_theaterbox1_marionette1")
          .after("use_cord1")
          .opening("theaterbox1")
          .hushes(60)
          .plays("marionette1", "aud_zz_theaterbox1_anim_doll")
          .says("bbt_theaterbox1_marionette1"),

      tip("tutorial_map_1"), tip("tutorial_ho").closing("orchestrapit1"),

      on("win_homusic1").end(gone("gho_theaterhall1_homusic1", "instruments")),
      on("see_theaterhall1_monsters1").end(shown("costumes")),

      zone("scene1",  //
           get("lightbulb1_3").piece_of("lightbulb1"), get("grindstone1"), get("sugar1"),
           get("carriagelayout1"),
           use("lever1")
               .idle("aud_xx_zz_scene1_mechanic")
               .plays("decor")
               .end(gone("decor"), frees("lightbulb1_3", "grindstone1", "use_cane1", "use_cylinder1")),
           use("cane1").idle("aud_xx_zz_scene1_shine", "cylinder1"),
           use("cylinder1").idle("aud_xx_zz_scene1_shine", "cane1"),
           joint("cane1", "cylinder1")
               .plays("cabinet", "aud_zz_scene1_roll")
               .end(frees("sugar1", "carriagelayout1"))),

      zone("theaterbox1",  //
           get("brokenscissors1"), get("badge1"), get("sticker1"),
           get("powerbutton1").end(gone("spotlight"), uncopy("spotlight"), frees("lightbulb1_4")),
           get("lightbulb1_4").piece_of("lightbulb1"),
           use("cord1")
               .idle("aud_xx_zz_theaterbox1_curtain")
               .hushes(60)
               .plays("curtain")
               .end(frees("badge1", "sticker1", "use_scissors1"), loops("anm_theaterhall1_motes"),
                    shown("spr_theaterhall1_stand1_light", "spr_theaterhall1_stand1_screw1_light")),
           use("scissors1")
               .idle("aud_xx_zz_theaterbox1_wall")
               .used_up()
               .plays("canvas")
               .end(gone("canvas"), copy("spotlight"), frees("powerbutton1")),
           on("see_theaterbox1_marionette1").end(gone("marionette1"))),

      zone("stand1",  //
           get("lever1"), get("cylinder1"), get("screw1").end(gone("spr_theaterhall1_stand1_screw1_light")),
           get("lightbulb1_2").piece_of("lightbulb1"), get("pretzel1_4").piece_of("pretzel1"),
           use("glasses1").idle("aud_xx_zz_stand1_1", "badge1").end(gone("use_glasses1", "face")),
           use("badge1").idle("aud_xx_zz_stand1_1", "glasses1").end(gone("use_badge1", "lapel")),
           joint("glasses1", "badge1")
               .used_up()
               .hides("face", "lapel")
               .plays("photo_open", "aud_zz_stand1_use_1")
               .end(frees("lever1", "lightbulb1_2")),
           use("diamondshoe1").idle("aud_xx_zz_stand1_2").plays("hole").end(frees("cylinder1", "pretzel1_4")),
           note("note").leaves(3).says("bbt_stand1_note"))
          .stays(),

      zone("orchestrapit1",  //
           get("cord1"), use("lightbulb1").idle("aud_xx_zz_orchestrapit1_1"),
           use("sticker1").idle("aud_xx_zz_orchestrapit1_2"),
           joint("lightbulb1", "sticker1")
               .hides("dark")
               .plays("turn", "aud_zz_orchestrapit1_anim_light")
               .end(uncopy("dark"), loops("anm_theaterhall1_lamps"), shown("spr_theaterhall1_instruments"),
                    opens("gho_theaterhall1_homusic1"))));
}
