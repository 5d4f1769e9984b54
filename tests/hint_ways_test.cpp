#include "room_player.h"

// Whoever is stuck asks for a hint, in whatever place he is and however far he has come.
class HintWaysTest : public RoomPlayer, public testing::WithParamInterface<const char*> {
 protected:
  HintWaysTest() {
    start = GetParam();
    begins_in_attic = false;
  }

  // Begin before a step, in one of the rooms that can be entered by then.
  void BeginBefore(std::size_t step, std::mt19937& random) {
    std::filesystem::remove_all(folder.path());
    Start();
    const std::vector<ProgressRow>& way = game().progress_names;
    for (std::size_t done = 0; done < step; ++done) game().progress.SetEventDone(way[done].event);
    const std::vector<std::string> open = OpenRooms();
    game().record.Common(game().chapter.type)["currentroom"] = open[random() % open.size()];
    app->Close();
    Start();
    Run(3);
    Rest();
  }

  std::vector<std::string> OpenRooms() {
    std::vector<std::string> open;
    std::set<std::string> closed;
    const auto is_open = [this](const std::string& room) {
      return "rm_" + room == game().chapter.start_room || game().progress.IsEventDone("opn_" + room);
    };
    for (const auto& room : game().story.stage.rooms()) {
      if (is_open(room->name)) closed.insert(room->closed_behind.begin(), room->closed_behind.end());
    }
    for (const auto& room : game().story.stage.rooms()) {
      if (is_open(room->name) && !closed.contains(room->name)) open.push_back("rm_" + room->name);
    }
    return open;
  }

  // Press what the hint shows, until it shows the step itself, or that has come by itself. Searches and
  // mini-games have hints of their own.
  void FollowHints() {
    const std::string step = game().story.hints.NextStep();
    std::string shown;
    for (int presses = 0; presses < 8; ++presses) {
      const std::string room = game().rooms.GetCurrentRoom();
      if (game().progress.IsEventDone(step) || !room.starts_with("rm_")) return;
      if (game().story.hints.Find(step).place == room) return;  // it comes by itself there
      if (IsMiniGameRunning(game(), GetObjectName(step))) return;
      game().interface.button_hint.Reload(0);
      Press("obj_int_button_hint");
      Run(0.7);  // the bag may have to scroll
      if (game().interface.dialog_hint.IsOpen()) {
        Press("obj_int_dialog_hint_teleport");
        Run(3);
        Rest();
        continue;
      }
      const std::vector<std::string> targets = game().story.hints.effect.targets();
      ASSERT_FALSE(targets.empty()) << "the hint says nothing after " << shown;
      const bool is_at_hand = std::any_of(targets.begin(), targets.end(),
                                          [this](const std::string& target) { return FindPoint(target); });
      ASSERT_TRUE(is_at_hand) << targets.front() << ": " << WhatCovers(targets.front());
      if (game().interface.button_hint.GetTime() > 0) return;  // it has told all it knows
      shown = targets.front();
      Press(shown);
      Run(1);
      Rest();
    }
    ADD_FAILURE() << "the hint leads round in circles, at last to " << shown;
  }
};

TEST_P(HintWaysTest, LeadSomewhereFromEveryPlace) {
  std::mt19937 random(7);
  Start();
  const std::size_t steps = game().progress_names.size();
  for (std::size_t step = 1; step < steps; step += 3) {
    BeginBefore(step, random);
    if (HasLeftChapter()) break;
    SCOPED_TRACE("before " + game().progress_names[step].event + " in " + game().rooms.GetCurrentRoom());
    if (game().story.hints.NextStep().empty()) continue;  // the story goes on by itself
    FollowHints();
    if (HasFatalFailure()) return;
  }
}

INSTANTIATE_TEST_SUITE_P(All, HintWaysTest, testing::Values("level1", "level2", "level3", "levelext"),
                         [](const auto& chapter) { return std::string(chapter.param); });
