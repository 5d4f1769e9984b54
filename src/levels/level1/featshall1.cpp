/*
 * Describes the hall as a single table, with no functions of its own to run: the entries name a
 * thing, a use or an event, and what follows from it. Things freed in one zone are used in
 * another, so a name changed here must be changed wherever it stands.
 */
#include "levels/level1/level1.h"

using namespace story;

// The hall of feats: four fairy tales to put in order. The machine and the mirror yield what the coach wants;
// the sweet house opens last.
Room featshall1() {
  // slider1 from the sweet house joins powerbutton1 to start the map's game. Winning it frees
  // pumpkinhandle1, which opens the coach for diamondshoe1 and pretzel1_3. preciousapple1 opens
  // the mirror for wrench1, which gets crystalflower1 and card1_1 out of the coach. Neither of the
  // coach's two tools waits for the other. Only pretzel1 and lollipop1 together open the way to
  // hoalexandra1, and as pretzel1 needs pretzel1_3, the map has to be won first. Winning
  // hoalexandra1 removes that way and brings task_1_5.
  return room("featshall1",  //
              arrival("bbt_featshall1_open"), moment("task_1_5").after("win_hoalexandra1").task("task_1_5"),
              on("win_hoalexandra1").end(gone("gho_featshall1_hoalexandra1")),

              zone("travelmap1",  //
                   get("pretzel1_2").piece_of("pretzel1"), get("pumpkinhandle1"), get("stick1"),
                   use("powerbutton1").idle("aud_xx_zz_travelmap1_mech", "slider1").plays("screen_1"),
                   use("slider1").idle("aud_xx_zz_travelmap1_mech"),
                   joint("powerbutton1", "slider1")
                       .plays("screen_2", "aud_zz_travelmap1_on")
                       .end(gone("screen_1"), offers("mmg"))
                       .begins("travelmap1"),
                   on("win_travelmap1")
                       .at("obj_travelmap1_mmg")
                       .end(gone("items"), rest("drawer_open"), frees("pumpkinhandle1", "stick1"))),

              zone("sweethouse1",  //
                   get("slider1"), use("pretzel1").idle("aud_xx_zz_sweethouse1_shine", "lollipop1"),
                   use("lollipop1").idle("aud_xx_zz_sweethouse1_shine", "pretzel1"),
                   joint("pretzel1", "lollipop1")
                       .used_up()
                       .hides("door")
                       .plays("door_open", "aud_zz_sweethouse1_open_door")
                       .end(opens("gho_featshall1_hoalexandra1"))),

              zone("coach1",  //
                   get("diamondshoe1").says("bbt_coach1_get_diamondshoe1"), get("crystalflower1"),
                   get("mold1"), get("pretzel1_3").piece_of("pretzel1"), get("card1_1").piece_of("card1"),
                   use("pumpkinhandle1").idle("aud_xx_zz_coach1_1").end(frees("diamondshoe1", "pretzel1_3")),
                   use("wrench1").idle("aud_xx_zz_coach1_2").end(frees("crystalflower1", "card1_1"))),

              zone("magicmirror1",  //
                   get("wrench1"), get("picturepart1"), get("mirrorshard1").takes("wrench1"),
                   use("preciousapple1")
                       .takes("picturepart1")
                       .idle("aud_xx_zz_magicmirror1_magic")
                       .plays("hologram")
                       .plays("mirror_open")
                       .end(gone("hologram"), frees("wrench1", "mirrorshard1")),
                   hum().until("use_preciousapple1")));
}
