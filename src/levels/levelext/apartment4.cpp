#include "interface/cursors.h"
#include "levels/levelext/levelext.h"
#include "shell/app.h"
#include "shell/game.h"
#include "story/story_video.h"

using namespace story;

// The strings slide out of Alexandra's hand. Nothing marks this as seen: whoever closes the window before the
// credits have written down the end sees it again.
static Task Outro(Game& game) {
  game.story.sound.StopAllEnv();
  game.story.sound.StopAllMus();
  game.scene.After(0.5, [&game] { game.scene["rm_apartment4"].Colour({0, 0, 0}); });
  co_await StoryVideo(game, "apartment4_outro4", Voice::Spoken);
  game.port.Report("FinishBG");
  game.port.IsAllProgressDone("bonus_game");
  game.app.SaveRecord();
  game.scene.SetCursor(CURSOR_DEFAULT);
  game.rooms.GotoRoom("rm_credits");
}

// Eleanor's apartment, and who stands behind her. One spell puts the puppet to sleep, the other heals the
// hand that holds the strings.
Room apartment4() {
  return room(
      "apartment4",                        // the sound's file is spelt so
      hum("msgic").until("use_spell4_3"),  //
      arrival("", 0).task("task_4_11").music("audio/aud_tension_mus", 60),
      moment("hand").after("get_symbol4_7", "get_symbol4_8").task("task_4_12"),
      moment("outro", Outro).after("use_spell4_4"),
      // What is said of the needlework and of Eleanor holds when the one is mended and the other asleep.
      remark("table"), remark("needlework"), remark("eleanor"),

      use("spell4_3")
          .from_scale()
          .idle("aud_apartment4_spell4_3_idle")
          .sound("aud_rm_apartment4_use_spell4_3")
          .hides("eleanor_static_1")
          .end(gone("use_spell4_3"), loops("eleanor_static_2"), offers("symbol4_7", "symbol4_8")),
      get("symbol4_7").into_scale().sound("aud_rm_apartment4_use_2"),
      get("symbol4_8").into_scale().sound("aud_rm_apartment4_use_3"),
      use("spell4_4")
          .from_scale()
          .idle("aud_apartment4_spell4_4_idle")
          .sound("aud_rm_apartment4_use_spell4_4")
          .end(gone("alexandra_static")),

      zone("panel4",  //
           get("bulltotem4"), get("symbol4_6").into_scale().sound("aud_zz_totem4_take_symbol"),
           use("floss4").idle("aud_xx_zz_panel4_after"), use("boneneedle4").idle("aud_xx_zz_panel4_break"),
           joint("floss4", "boneneedle4")
               .used_up()
               .plays("sewing", "aud_zz_panel4_anim")
               .end(gone("hole"), offers("symbol4_6"))));
}
