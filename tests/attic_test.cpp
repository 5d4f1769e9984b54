#include "level1_player.h"
#include "runtime/json.h"
#include "runtime/log.h"

using AtticTest = Level1Player;

// Services that fail or are late hold nothing up. Energy that is refused once is asked for again; nothing is
// lost by it, and no lock stays on.
TEST_F(AtticTest, CanBePlayedWhateverTheServicesDo) {
  const std::map<std::string, std::string> troubles[] = {
      {{"freetoplay", "0"}, {"services", "refuse"}},
      {{"freetoplay", "1"}, {"services", "fail"}},
      {{"freetoplay", "1"}, {"services_seconds", "3"}},
      {{"freetoplay", "1"}, {"services", "refuse"}, {"services_energy", "grant"}}};
  is_energy_scarce = false;  // the services themselves say so
  int refusals = 0;
  SetLogListener([&](const std::string& line) {
    if (!app || !line.starts_with("energy for") || settings["services_energy"].empty()) return;
    const bool was_refused = line.ends_with("refused");
    refusals += was_refused;
    app->config.Set("services_energy", was_refused ? "grant" : "refuse");
  });
  for (const auto& trouble : troubles) {
    std::filesystem::remove_all(folder.path());
    settings = trouble;
    Enter("attic1");
    PlayInSomeOrder(1);
    if (HasFailure()) break;
  }
  SetLogListener({});
  EXPECT_GT(refusals, 10);
}

// What was opened last closes first: the playbill before the doll's house on which it hangs.
TEST_F(AtticTest, TheBackKeyShutsThePlaybillFirst) {
  StartIn("attic1", "clk_dollhouse1", "dollhouse1");
  Press("spr_dollhouse1_note");
  Rest();
  ASSERT_NE(game().story.stage.OpenHolder(), "");
  const auto escape = [this] {
    game().messages.Send("Application_Key", {{"key", kEscape}});
    Rest();
  };
  escape();
  EXPECT_EQ(game().story.stage.OpenHolder(), "");
  EXPECT_TRUE(game().zones.IsInSubRoom());
  escape();
  EXPECT_FALSE(game().zones.IsInSubRoom());
}

// The next chapter begins with the bag and the hint as this one has left them.
TEST_F(AtticTest, BagAndHintGoOnInTheNextChapter) {
  StartIn("attic1", "");
  game().interface.inventory.SetAutohide(true);
  game().interface.button_hint.Reload(0.25);
  game().LevelSwitch("level2");
  app->SwitchIfAsked();
  EXPECT_TRUE(game().interface.inventory.GetAutohide());
  EXPECT_NEAR(game().interface.button_hint.GetTime(), 0.25, 0.05);
}

// Nobody has to leaf through to the end to get out of a note.
TEST_F(AtticTest, TheBackKeyPutsDownANoteOfSeveralPages) {
  StartIn("theaterhall1", "", "stand1");
  Press("spr_stand1_note");
  Rest();
  ASSERT_TRUE(game().story.notes.IsOpen());
  game().messages.Send("Application_Key", {{"key", kEscape}});
  Rest();
  EXPECT_FALSE(game().story.notes.IsOpen());
  EXPECT_TRUE(game().zones.IsInSubRoom());
}

// The number wheel takes its time. Who presses faster is heard all the same, but a double press is one.
TEST_F(AtticTest, QuickPressesOnAPuzzleCount) {
  StartIn("attic1", "win_boxes1");
  EnterCloseUp(game().story.stage.Where("win_boxes1"));
  for (const auto& [pause, turns] : {std::pair{0.1, 1}, {0.25, 2}}) {
    const int before = Kept("win_boxes1")[0];
    Press("obj_boxes1_button_1");
    Run(pause);
    BotPointer(game()).BotMouseClick(MiddleOf(game(), "obj_boxes1_button_1"));
    Run(1);
    EXPECT_EQ(Kept("win_boxes1")[0], before + turns) << pause;
  }
}
