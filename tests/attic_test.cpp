#include "room_player.h"
#include "runtime/log.h"

class AtticTest : public RoomPlayer {
 protected:
  void PlayOpening() {
    StartIn("attic1", "see_attic1_abduction1");
    Run(40);  // the video and the look round the room
    Rest();
    ASSERT_TRUE(game().progress.IsEventDone("see_attic1_abduction1"));
  }
};

TEST_F(AtticTest, CanBePlayedInTheOrderOfTheHints) {
  PlayOpening();
  PlayInOrder();
  EXPECT_TRUE(game().progress.IsEventDone("see_attic1_way1"));
}

// Services that fail or are late hold nothing up. Energy that is refused once is asked for again; nothing is
// lost by it, and no lock stays on.
TEST_F(AtticTest, CanBePlayedWhateverTheServicesDo) {
  const std::map<std::string, std::string> troubles[] = {
      {{"freetoplay", "0"}, {"services", "refuse"}},
      {{"freetoplay", "1"}, {"services", "fail"}},
      {{"freetoplay", "1"}, {"services_seconds", "3"}},
      {{"freetoplay", "1"}, {"services", "refuse"}, {"services_energy", "grant"}}};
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
    PlayOpening();
    PlayInSomeOrder(1);
    if (HasFailure()) break;
  }
  SetLogListener({});
  EXPECT_GT(refusals, 10);
}

// Any order that the story allows leads out, and closing the window in the middle of a step loses nothing.
TEST_F(AtticTest, CanBePlayedInAnyOrder) {
  for (std::uint32_t order = 1; order <= 6; ++order) {
    SCOPED_TRACE("order " + std::to_string(order));
    std::filesystem::remove_all(folder.path());
    PlayOpening();
    PlayInSomeOrder(order);
    if (HasFailure()) return;
  }
}
