/*
 * Sets out the attic and the scenes that play in it: the opening film, the look round the room,
 * and the way out to the street. The longer scenes are coroutines that wait for a film or a
 * movement to end and then record how far the story has come. The table in attic1 hangs on the
 * same events, so the names have to agree on both sides: win_homemory1 lets the abduction video
 * come, see_attic1_abduction1 the tour, and the task that the tour adds leads to the first tip.
 */
#include "levels/level1/level1.h"
#include "shell/game.h"
#include "story/gates.h"
#include "story/movements.h"
#include "story/remarks.h"
#include "story/story_video.h"

using namespace story;

namespace {

constexpr const char* kFirstTask = "task_1_1";

// Mother pours tea and asks for a name; Anna goes up for the keepsakes.
Task Intro(Game& game) {
  game.port.ReportStep("prehistory_play", 13);
  const bool skipped = co_await StoryVideo(game, "attic1_intro1");
  // Only after the film: a game left in the middle of it has not yet counted the beginning as
  // done.
  game.progress.SetEventDone("beg_level1");
  if (skipped) game.port.ReportStep("prehistory_skip", 14);
  game.story.place_sounds.Begin("attic1");
  game.story.sound.StopMusEnv();
  game.rooms.GotoRoom("ho_homemory1");
}

// The tutorial has its first say when the task has been read.
void FirstTip(Game& game) {
  // Reached in two ways: when the new task has been read, and as the turn see_attic1_tutorial in
  // the table.
  game.interface.blackbartext.Hide();
  game.complete("see_attic1_tutorial");
  game.story.stage.GiveTip();
}

// A look round the room that has lost its door.
Task Tour(Game& game) {
  game.story.sound.PlayAudio("mus", "audio/aud_mystic_1_mus", false, 0, 75);
  ShowBbt(game, "sub_attic1_anna1_1");
  game.story.sound.PlayAudio("voc", "audio/level1/voc/aud_attic1_anna1_1_voc");
  game.story.sound.Effect("aud_rm_attic1_first_appear");
  // A point named twice running is a halt: (-120, -150) is reached at 1 second and held until 2.
  // The way ends at (0, 0), where it began, so the room is left in its usual place.
  const std::vector<Key> way{
      {0, smooth, Point{0, 0}},       {0.5, smooth, Point{0, 0}},     {1, smooth, Point{-120, -150}},
      {2, smooth, Point{-120, -150}}, {3, smooth, Point{34, -150}},   {4, smooth, Point{34, -150}},
      {6, smooth, Point{-238, -150}}, {7, smooth, Point{-238, -150}}, {8, smooth, Point{0, 0}}};
  co_await LookAround(game, "rm_attic1", way);
  // Marks the tour as done; one broken off before this line leaves no mark.
  game.story.stage.SetMark("attic1", "zoom");
  game.interface.key_tasks.KeyTaskAdd(kFirstTask, [&game] { FirstTip(game); });
}

// The lamps in the little street are lit, and Anna is in it.
Task Way(Game& game) {
  game.story.sound.StopAllEnv();
  // Set going before the film is waited for, so the room goes black and its close view shuts half
  // a second after the film is started, not when it is over.
  game.scene.After(0.5, [&game] {
    game.scene["rm_attic1"].Colour({0, 0, 0});
    game.zones.CloseSubRoom();
  });
  co_await StoryVideo(game, "attic1_way1");
  game.complete("see_attic1_way1");
  game.story.place_sounds.Begin("attic1");
  GotoRm(game, "street1");
}

}  // namespace

// The attic, where it begins. Everything here leads to the doll's house, and the doll's house leads out.
Room attic1() {
  // The things lead from zone to zone. keyg1 from the doll's house opens the secretaire, whose
  // vinegar1 leads to tower1 in the entresol; tower1 frees spinner1 in the doll's house, which
  // with roller1 starts the game of the boxes. window1 has one piece each in secretaire1,
  // entresol1 and boxes1. With colonnade1 it opens the doors to the search, whose win frees the
  // note. Then puff1 cleans, postersnippet1 completes the note, and see_attic1_way1 runs Way. An
  // event renamed in one entry has to be renamed in those that wait for it.
  return room(
      "attic1",  //
      turn("beg_level1", Intro).dark(),
      video("attic1_abduction1", Voice::Spoken).after("win_homemory1").first(),
      moment("zoom", Tour).after("see_attic1_abduction1").first_task(kFirstTask),
      turn("see_attic1_tutorial", FirstTip).after("see_attic1_abduction1"),

      tip("tutorial_page_1").before("get_keyg1"),    //
      tip("tutorial_page_2").opening("dollhouse1"),  //
      tip("tutorial_page_3").closing("dollhouse1"),  //
      tip("tutorial_miniho1")
          .opening("dollhouse1")
          .after("use_window1")
          .after("use_colonnade1")
          .before("win_dollhouse1ho"),
      tip("tutorial_screensavers").opening("secretaire1"), tip("tutorial_deploy").closing("secretaire1"),
      tip("tutorial_hint").closing("entresol1").after("use_vinegar1"),
      tip("tutorial_collectibles").closing("boxes1"),

      get("postersnippet1").says("bbt_attic1_get_postersnippet1"),
      on("win_homemory1").end(gone("gho_attic1_homemory1")),

      zone("secretaire1",  //
           get("bar1"), get("vinegar1"), get("window1_1").piece_of("window1"),
           use("keyg1")
               .takes("bar1")
               .idle("aud_xx_zz_secretaire1_1")
               .end(frees("vinegar1", "window1_1", "note1", "note2")),
           note("note1"), note("note2").says("sub_secretaire1_anna1_2").spoken("anna1_2"))
          .stays(),

      zone("entresol1",  //
           get("roller1"), get("tower1"), get("window1_2").piece_of("window1"), get("colonnade1"),
           use("vinegar1").idle("aud_xx_zz_entresol1_door").end(gone("use_vinegar1"), offers("clk_vinegar1")),
           click("vinegar1")
               .sound("aud_zz_entresol1_click_open")
               .end(rest("clk_vinegar1"), frees("tower1", "window1_2", "note")),
           use("windrose1").idle("aud_xx_zz_entresol1_box").end(frees("colonnade1")),
           note("note").takes("window1_2").says("bbt_entresol1_note"))
          .stays(),

      zone("boxes1",  //
           get("puff1"), get("mallet1"), get("window1_3").piece_of("window1"),
           use("roller1").takes("puff1").idle("aud_xx_zz_boxes1_2"),
           use("spinner1").idle("aud_xx_zz_boxes1_1"),
           joint("roller1", "spinner1")
               .says("bbt_boxes1_mmg_boxes1")
               .end(shown("mmg"), frees("mmg", "items"))
               .begins("boxes1"),
           on("win_boxes1")
               .at("obj_boxes1_button_1")
               .end(gone("mmg", "items", "use_roller1", "use_spinner1"), rest("cap_open", "cap_open2"),
                    swap("cap"), frees("mallet1", "window1_3"))),

      zone("dollhouse1",  //
           get("keyg1"), get("spinner1"), get("chisel1"),
           use("tower1").idle("aud_xx_zz_dollhouse1_3").end(frees("spinner1", "chisel1")),
           use("colonnade1").idle("aud_xx_zz_dollhouse1_2"), use("window1").idle("aud_xx_zz_dollhouse1_1"),
           joint("colonnade1", "window1")
               .hides("door_1", "door_2", "use_window1")
               .plays("doors_open", "aud_zz_dollhouse1_open")
               .end(frees("doors_open", "mini_ho")),
           search()
               .silhouettes(6)
               .starts_after("use_colonnade1", "use_window1")
               .plays("note", "aud_zz_dollhouse1_paper_shows")
               .prize("smokerbody1"),
           on("win_dollhouse1ho").end(rest("note"), frees("note")),
           note("note").holds({59, 72}, "clk_dollhouse1", "use_postersnippet1", "see_attic1_way1"),
           click("dollhouse1")
               .by("puff1")
               .sound("aud_zz_dollhouse1_clean")
               .end(gone("clk_dollhouse1", "note_dust"), shown("postersnippet1_idle"),
                    frees("use_postersnippet1")),
           use("postersnippet1")
               .sound("aud_zz_dollhouse1_divide_papers")
               .idle("aud_xx_zz_dollhouse1_paper")
               .says("bbt_dollhouse1_note")
               .end(gone("note_torn"), rest("use_postersnippet1"), frees("see_attic1_way1")),
           spot("see_attic1_way1", Way),
           on("see_attic1_way1").end(gone("see_attic1_way1"), opens("grm_attic1_street1")))
          .stays());
}
