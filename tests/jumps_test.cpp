#include "bot/panel/jumps.h"

#include "room_player.h"

// A developer jumps along each chapter's steps, forwards and backwards.
class JumpsTest : public RoomPlayer, public testing::WithParamInterface<const char*> {
 protected:
  JumpsTest() {
    start = GetParam();
    begins_in_attic = false;
  }
  // Let whatever begins by itself come to its end.
  void Settle() {
    Run(3);
    for (int times = 0; times < 5; ++times) {
      game().interface.dialog_video.SkipClick();
      Rest();
      Run(1);
    }
  }
  void GoTo(const std::string& room) {
    if (game().rooms.GetCurrentRoom() != room) game().rooms.GotoRoom(room);
    Settle();
  }
  // How the step's room looks, which must be what a saved game makes of it.
  Looks Look(const ProgressRow& step) {
    GoTo(step.place);
    CompareWithReload(step.event);
    return Describe();
  }
};

TEST_P(JumpsTest, LeaveTheSceneAsPlayingDoes) {
  constexpr std::size_t kLeap = 7;
  Start();
  Settle();
  const std::vector<ProgressRow> way = game().progress_names;
  std::map<std::size_t, Looks> seen;
  for (std::size_t row = kLeap; row < way.size() && !IsFind(way[row].event); row += kLeap) {
    if (!way[row].place.starts_with("rm_")) continue;  // it is done in the bag
    GoTo(way[row].place);
    ProgressExecute(game(), ProgressFind(game()), row);
    Settle();
    if (HasLeftChapter()) break;
    seen[row] = Look(way[row]);
    if (HasFailure()) return;
  }
  EXPECT_GT(seen.size(), 15u);

  for (auto place = seen.rbegin(); place != seen.rend(); ++place) {
    const ProgressRow& step = way[place->first];
    SCOPED_TRACE("back to " + step.event);
    ProgressGoBack(game(), place->first);
    app->SwitchIfAsked();
    Settle();
    const Looks looks = Look(step);
    for (const auto& [name, look] : place->second) {
      EXPECT_EQ(looks.contains(name) ? looks.at(name) : "gone", look) << name;
    }
    EXPECT_EQ(looks.size(), place->second.size());
    if (HasFailure()) return;
  }
}

INSTANTIATE_TEST_SUITE_P(Chapters, JumpsTest, testing::Values("level1", "level2", "level3", "levelext"),
                         [](const auto& chapter) { return std::string(chapter.param); });
