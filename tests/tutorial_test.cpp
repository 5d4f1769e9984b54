#include "bot/bot_pointer.h"
#include "game_fixture.h"
#include "runtime/json.h"

class TutorialTest : public GameTest {
 protected:
  TutorialTest() { settings["tutorial"] = "1"; }

  // The page on the screen, or nothing.
  std::string Page() {
    return game().scene["int_tutorial_impl"]->visible ? game().scene["txt_int_tutorial"]->text.id : "";
  }
  void Press(const std::string& name) {
    EXPECT_TRUE(BotPointer(game()).BotTryObjClick(name)) << name;
    BotPointer(game()).BotMouseLeave();
    Run(0.1);
    Rest();
  }
  // Up to the look round the attic.
  void FinishOpening() {
    for (const char* event :
         {"beg_level1", "opn_attic1", "opn_homemory1", "win_homemory1", "see_attic1_abduction1"}) {
      game().progress.SetEventDone(event);
    }
    game().record.Common("std")["currentroom"] = "rm_attic1";
  }
  void Reload() {
    app->Close();
    Start();
    Run(2);
    Rest();
  }
};

TEST_F(TutorialTest, LeadsThroughTheAtticByPresses) {
  Start();
  FinishOpening();
  Reload();
  EXPECT_TRUE(game().scene["obj_int_dialog_task"]->visible) << "the look round ends with a task";

  const std::string yes = "obj_int_tutorial_buttons_left", close = "obj_int_frame_subroom_button", reload;
  const struct {
    std::string press, page;  // what is pressed, and the page that is there then
  } steps[] = {
      {"obj_int_dialog_task", "str_tutorial_start"},
      {reload, "str_tutorial_start"},
      {"gzz_attic1_dollhouse1", "str_tutorial_start"},  // an offer wants an answer
      {yes, "str_tutorial_page_1"},
      {reload, "str_tutorial_page_1"},
      {"gzz_attic1_dollhouse1", "str_tutorial_page_2"},  // one press closes the page and opens the zone
      {"spr_dollhouse1_keyg1", ""},
      {close, "str_tutorial_page_3"},
      {reload, "str_tutorial_page_3"},
      {"gzz_attic1_secretaire1", "str_tutorial_screensavers"},
      {yes, ""},
      {"spr_secretaire1_bar1", ""},
      {close, "str_tutorial_deploy"},
      {"gzz_attic1_dollhouse1", ""},  // each page comes once
      {close, ""},
      {reload, "str_tutorial_collectibles"},
      {"spr_attic1_collect_1_1", ""},
      {reload, ""},
  };
  for (const auto& [press, page] : steps) {
    SCOPED_TRACE(press.empty() ? "reload before " + page : press);
    press.empty() ? Reload() : Press(press);
    EXPECT_EQ(Page(), page);
    const int arrows = int(game().scene.HasObject("spr_int_tutorial_arrow_1"));
    EXPECT_EQ(arrows, page.empty() || page == "str_tutorial_start" ? 0 : 1);
  }
}

// Its light has only begun to shine when the page asks for it, and may be switched off for good.
TEST_F(TutorialTest, KnowsAWayThatHasJustOpened) {
  Start();
  FinishOpening();
  Reload();
  Scene& scene = game().scene;
  game().rooms.GotoRoom("rm_theaterhall1");
  Rest();
  EXPECT_FALSE(game().story.tutorials.TutorialShow("tutorial_ho")) << "it is shut";
  scene["gho_theaterhall1_homusic1"].Input(true).Opacity(0).Visible(false);
  EXPECT_TRUE(game().story.tutorials.TutorialShow("tutorial_ho"));
}

TEST_F(TutorialTest, KeepsToModeAndAnswer) {
  const struct {
    GameMode mode;
    bool is_on;          // the custom mode's switch
    const char* answer;  // to the offer
    const char* pages;   // which come up: the offer, an ordinary page, one for everybody
  } cases[] = {
      {GameMode::Casual, true, "left", "offer ordinary important "},
      {GameMode::Casual, true, "mid", "offer important "},
      {GameMode::Casual, true, "right", "offer "},
      {GameMode::Custom, true, "left", "offer ordinary important "},
      {GameMode::Custom, false, "left", ""},
      {GameMode::Advanced, true, "left", ""},
      {GameMode::Hardcore, true, "left", ""},
  };
  for (const auto& [mode, is_on, answer, pages] : cases) {
    SCOPED_TRACE(std::to_string(int(mode)) + " " + answer);
    std::filesystem::remove_all(folder.path());
    Start();
    FinishOpening();
    game().story.stage.SetMark("attic1", "zoom");
    game().record.kx_global["gamemode"] = int(mode);
    game().record.kx_global["gamemode_custom"]["tutorial"] = is_on;
    Reload();

    std::string shown;
    if (Page() == "str_tutorial_start") {
      shown += "offer ";
      Press(std::string("obj_int_tutorial_buttons_") + answer);
    }
    if (Page() == "str_tutorial_page_1") shown += "ordinary ";
    if (game().story.tutorials.TutorialShow("tutorial_ho1")) shown += "important ";
    EXPECT_EQ(shown, pages);
  }
}
