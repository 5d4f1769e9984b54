/*
 * Sets out the last room's puzzles and leads from its final page to the end of the chapter. The
 * room's script runs until the pendant brings out a note at the statue; BindStatue takes over from
 * there. Pressing the note marks the zone as shut in, pressing the enlarged page closes the zone,
 * and the closing starts Outro.
 */
#include "levels/level1/level1.h"
#include "shell/game.h"
#include "story/ending.h"
#include "story/remarks.h"

using namespace story;

namespace {

constexpr const char* kRoom = "rm_mysteryroom1";
constexpr const char* kPage = "spr_statue1_note";

// Anna has read the last page of her mother's diary, and the room folds shut.
Task Outro(Game& game) {
  co_await PlayEnding(game, "mysteryroom1_outro1", Voice::Spoken);
  // Marked as done only after the ending has been played, and before the chapter ends.
  game.progress.SetEventDone("clk_diary1");
  EndChapter1(game);
}

}  // namespace

// The Puppeteer's study, at the bottom of the lake. A raven opens his chest, a planet his statue, and four
// pictures of a dance the last page of a diary.
Room mysteryroom1() {
  // The restorative agent from the statue cleans the picture, which frees the raven for the chest.
  // The search there gives the planet for the statue. Pieces of the card lie in all three places,
  // and with the mirror shard the card begins the dance, whose prizes include the pendant.
  return room(
      "mysteryroom1",  //
      hum("water"),
      video("mysteryroom1_alice1", Voice::Spoken)
          .says("bbt_mysteryroom1_alice1")
          .music("audio/aud_mystic_1_mus", 75),

      note("note").says("bbt_mysteryroom1_note"), on("see_mysteryroom1_alice1").end(offers("note")),
      on("win_mgmovement1").end(shown("prizes")), on("get_lanternshell1").end(gone("prizes")),
      on("get_pendant1", "get_lanternshell1").end(gone("gmg_mysteryroom1_mgmovement1")),

      zone("picture1",  //
           get("card1_2").piece_of("card1"), get("forgedvorn1").takes("gasbottle1"), get("gasbottle1"),
           use("picturepart1").idle("aud_xx_zz_picture1_1").end(offers("use_restorativeagent1")),
           use("restorativeagent1")
               .idle("aud_xx_zz_picture1_2")
               .says("bbt_picture1_restorativeagent1")
               .end(gone("use_picturepart1", "use_restorativeagent1", "dirt"),
                    frees("forgedvorn1", "gasbottle1", "shelf"))),

      zone(
          "chest1",  //
          get("nozzle1"), get("card1_4").piece_of("card1").takes("anastaciafigurine1"),
          get("anastaciafigurine1"),
          use("forgedvorn1")
              .idle("aud_xx_zz_chest1_1")
              .end(gone("lid", "use_forgedvorn1"), shown("lid_open")),
          search().words(6).starts_after("use_forgedvorn1").prize("planet1"),
          use("gascutter1")
              .idle("aud_xx_zz_chest1_2")
              .end(gone("metal_detail", "drawer", "use_gascutter1"), frees("card1_4", "anastaciafigurine1"))),

      zone("statue1",  //
           get("restorativeagent1"), get("trigger1"), get("card1_3").piece_of("card1"),
           use("planet1")
               .idle("aud_xx_zz_statue1_1")
               .end(gone("cap", "use_planet1"), shown("planet"), frees("trigger1", "card1_3")),
           use("pendant1").idle("aud_xx_zz_statue1_2").end(offers("note")),
           note("note").says("bbt_statue1_note"), on("clk_diary1").at(kPage), hum().until("use_planet1"))
          .stays(),

      zone("praxinoscope1",  //
           use("card1").idle("aud_xx_zz_praxinoscope1_shine", "mirrorshard1"),
           use("mirrorshard1").idle("aud_xx_zz_praxinoscope1_shine", "card1"),
           joint("card1", "mirrorshard1").end(opens("gmg_mysteryroom1_mgmovement1")).begins("mgmovement1")));
}

// Once the page has been read, there is no way back into the room. Whoever only visits may read it and stay.
void BindStatue(Game& game) {
  // The page counts as a step only after both the pendant has been used and the lantern shell
  // taken.
  game.story.walkthrough.AddStep({"clk_diary1", kRoom, {"use_pendant1", "get_lanternshell1"}});
  Module& zone = game.modules["zz_statue1"];
  const auto read = [&game, &zone] {
    // Set before the page can be closed, because pre_close goes by it.
    zone.is_shut_in = true;
    Notes::Manner manner;
    manner.text = "bbt_statue1_note";
    game.story.notes.NoteScale({kPage}, manner);
    const std::string open_page = std::string(kPage) + "_big";
    game.scene[open_page].OnPress([&game] { game.zones.CloseSubRoom(); });
    // The hint moves to the enlarged page, since that is what has to be pressed next.
    HintRecord where = game.story.stage.Where("clk_diary1");
    where.place = open_page;
    game.story.stage.PointTo("clk_diary1", where);
  };
  // On a visit this handler is not bound, so the zone isn't shut in here and closing it starts no
  // outro.
  if (!game.chapter.IsVisit()) game.scene[kPage].OnPress(read);

  zone.open += [&game] {
    // The mark makes the remark come only the first time the zone is opened.
    if (!game.story.stage.HasMark("mysteryroom1", "opn_statue1")) {
      game.story.stage.SetMark("mysteryroom1", "opn_statue1");
      ShowBbt(game, "bbt_statue1_open");
    }
  };
  zone.pre_close += [&game, &zone] {
    if (zone.is_shut_in) Outro(game);
  };
}
