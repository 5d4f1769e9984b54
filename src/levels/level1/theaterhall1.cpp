#include "levels/level1/level1.h"
#include "shell/game.h"
#include "story/remarks.h"

using namespace story;

namespace {

// Behind the curtain a marionette hums Mother's lullaby, until somebody pulls it up.
Task Marionette(Game& game) {
  game.Lock(true);
  co_await game.Play("anm_theaterbox1_marionette1", "aud_zz_theaterbox1_anim_doll");
  game.Lock(false);
  game.complete("see_theaterbox1_marionette1");
  ShowBbt(game, "bbt_theaterbox1_marionette1");
}

}  // namespace

// The theatre's hall: one lamp on the stage, and the orchestra pit dark. Once that is lit, there are
// instruments to be put away, and somebody to thank Anna for it.
Room theaterhall1() {
  return room(
      "theaterhall1",  //
      arrival("", "task_1_3", 2), video("theaterhall1_monsters1").after("win_homusic1"),
      talk("corey1_1")
          .after("see_theaterhall1_monsters1")
          .music("audio/aud_mystic_2_mus", 65)
          .faces("puzzled", "grave", "kind")
          .gives("pass1")
          .task("task_1_4"),
      turn("see_theaterbox1_marionette1", Marionette).after("use_cord1").opening("theaterbox1"),

      tip("tutorial_map_1"), tip("tutorial_ho").closing("orchestrapit1"),

      on("win_homusic1").end(gone("gho_theaterhall1_homusic1")),
      on("see_theaterhall1_monsters1").at("rm_theaterhall1").end(shown("costumes")),

      zone("scene1",  //
           get("lightbulb1_3").piece_of("lightbulb1"), get("grindstone1"), get("sugar1"),
           get("carriagelayout1"),
           use("lever1")
               .idle("aud_xx_zz_scene1_mechanic")
               .end(frees("lightbulb1_3", "grindstone1", "use_cane1", "use_cylinder1")),
           joint("lever1").plays("decor").end(gone("decor"), uncopy("decor")),
           use("cane1").idle("aud_xx_zz_scene1_shine", "cylinder1").end(copy("cane1")),
           use("cylinder1").idle("aud_xx_zz_scene1_shine", "cane1").end(copy("cylinder1")),
           joint("cane1", "cylinder1")
               .plays("cabinet", "aud_zz_scene1_roll")
               .end(gone("cabinet"), uncopy("cabinet"), frees("sugar1", "carriagelayout1"))),

      zone("theaterbox1",  //
           get("brokenscissors1"), get("badge1"), get("sticker1"),
           get("powerbutton1").end(gone("spotlight"), uncopy("spotlight"), frees("lightbulb1_4")),
           get("lightbulb1_4").piece_of("lightbulb1"),
           use("cord1")
               .idle("aud_xx_zz_theaterbox1_curtain")
               .hushes(60)
               .end(frees("badge1", "sticker1", "use_scissors1"), loops("anm_theaterhall1_motes"),
                    shown("spr_theaterhall1_stand1_light", "spr_theaterhall1_stand1_screw1_light")),
           joint("cord1").plays("curtain").end(rest("curtain"), uncopy("curtain"), copy("curtain_open")),
           use("scissors1")
               .idle("aud_xx_zz_theaterbox1_wall")
               .end(gone("use_scissors1"), frees("powerbutton1")),
           joint("scissors1")
               .hides("use_scissors1")
               .plays("canvas")
               .end(gone("canvas"), uncopy("canvas"), copy("spotlight")),
           on("see_theaterbox1_marionette1").end(gone("marionette1"))),

      zone("stand1",  //
           get("lever1"), get("cylinder1"), get("screw1").end(gone("spr_theaterhall1_stand1_screw1_light")),
           get("lightbulb1_2").piece_of("lightbulb1"), get("pretzel1_4").piece_of("pretzel1"),
           use("glasses1").idle("aud_xx_zz_stand1_1", "badge1"),
           use("badge1").idle("aud_xx_zz_stand1_1", "glasses1"),
           joint("glasses1", "badge1")
               .hides("use_glasses1", "use_badge1")
               .plays("photo_open", "aud_zz_stand1_use_1")
               .end(gone("use_glasses1", "use_badge1"), rest("photo_open"), uncopy("photo"),
                    frees("lever1", "lightbulb1_2")),
           use("diamondshoe1").idle("aud_xx_zz_stand1_2").end(frees("cylinder1", "pretzel1_4")),
           joint("diamondshoe1").plays("hole").end(gone("hole"), uncopy("hole")),
           note("note").leaves(3).says("bbt_stand1_note"))
          .stays(),

      zone("orchestrapit1",  //
           get("cord1"), use("lightbulb1").idle("aud_xx_zz_orchestrapit1_1").end(copy("lightbulb1")),
           use("sticker1").idle("aud_xx_zz_orchestrapit1_2").end(copy("sticker1")),
           joint("lightbulb1", "sticker1")
               .hides("dark")
               .plays("turn", "aud_zz_orchestrapit1_anim_light")
               .end(gone("dark"), rest("turn"), uncopy("dark"), loops("anm_theaterhall1_lamps"),
                    opens("gho_theaterhall1_homusic1"))));
}
