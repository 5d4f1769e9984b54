#include "levels/level2/level2.h"
#include "shell/game.h"
#include "story/puzzles/ho_scene.h"

// The hidden-object scenes of chapter 2.

namespace {

std::vector<HoEntry> Twelve() {
  std::vector<HoEntry> entries;
  for (int i = 1; i <= 12; ++i) {
    entries.push_back({.name = "obj_" + std::to_string(i), .sound = std::to_string(i)});
  }
  return entries;
}

// The family vault. Twelve heirlooms are at hand from the start, and each goes back to where it belongs.
HoPlan Heirlooms() {
  return {.name = "hohistory2",
          .exit_room = "rm_hinterland2",
          .reward = "inv_familycrest2",
          .entries = Twelve(),
          .kind = HoPlan::Kind::Places,
          .pages = {"tutorial_ho4"}};
}

// Under the fountain, among what people wished for.
HoPlan Wishes() {
  return {.name = "howater2",
          .exit_room = "rm_townsquare2",
          .reward = "inv_lockpicks2",
          .entries = Twelve(),
          .panel = HoPlan::Panel::Pictures,
          .find_sound = "aud_ho_howater2_take"};
}

// The painted night beyond the balcony. One sees only what the lantern shows, and that goes where one looks.
class Night : public HoScene {
 public:
  explicit Night(Game& game)
      : HoScene(game, {.name = "hooverview2",
                       .exit_room = "rm_livingroom2",
                       .reward = "inv_book2",
                       .entries = Twelve()}) {
    constexpr double kAgain = 0.01;
    game.scene.Animate(
        kLantern, Property::Rotation, {{0, linear, 0}, {kAgain, linear, 0}}, [this] { Follow(); }, true);
  }

 private:
  static constexpr const char* kLantern = "obj_hooverview2_lantern2";
  static constexpr Point kBelowHand{125, 75};

  // It is put down to read, and when there is nothing left to find.
  void Follow() {
    const Point pointer = game_.scene.pointer();
    if (pointer == Scene::kNoPointer || !View().note.empty() || IsWon()) return;
    game_.scene[kLantern].Position(pointer + kBelowHand);
  }
};

}  // namespace

void AddSearches2(Game& game) {
  AddHoScene(game, Heirlooms());
  AddHoScene(game, Wishes());
  game.story.ho_scenes.push_back(std::make_unique<Night>(game));
}
