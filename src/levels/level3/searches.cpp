#include "levels/level3/level3.h"
#include "shell/game.h"
#include "story/puzzles/ho_scene.h"

// The hidden-object scenes of chapter 3; the bushes have a file of their own.

namespace {

// The hay of the barn. Twelve links of a chain go back to their hook, and at last the chain is taken from it.
class Links : public HoScene {
 public:
  explicit Links(Game& game) : HoScene(game, Plan()) {}

 private:
  static HoPlan Plan() {
    HoPlan plan{.name = "hohidden3",
                .exit_room = "rm_barn3",
                .reward = "inv_chain3",
                .panel = HoPlan::Panel::Counted,
                .pages = {"tutorial_ho6"}};
    for (int i = 1; i <= 12; ++i) plan.entries.push_back({.name = "obj_" + std::to_string(i)});
    const auto hide = [&plan](int number, const std::string& lock, const std::string& flag,
                              const std::string& sound) {
      HoEntry& entry = plan.entries[std::size_t(number - 1)];
      entry.locks = {{lock, flag}};
      entry.sound = sound;
      entry.taken = "take";
      entry.dropped = "drop";
    };
    hide(5, "note_click", "clicked", "4");
    plan.entries[4].note = "note";
    hide(6, "use_obj_6", "obj_6", "1");
    hide(7, "use_obj_7", "obj_7", "3");
    hide(8, "use_obj_8", "obj_8", "2");
    hide(12, "obj_12_click", "hay", "hay");
    plan.entries.push_back({.name = "obj_win", .last = true});
    return plan;
  }

  std::string Sign(const HoEntry&) const override { return "obj_hohidden3_obj_win"; }
  void Found(const HoEntry&) override { Hang(record().FoundObjects().size()); }
  void Restore() override {
    for (std::size_t i = 1; i <= record().FoundObjects().size(); ++i) Hang(i);
  }
  // In the order in which they are found, whatever their numbers. They go with the chain.
  void Hang(std::size_t link) {
    const std::string name = "spr_hohidden3_obj_win_" + std::to_string(link);
    if (game_.scene.HasObject(name)) game_.scene.Fade(name, 1, kArrives);
  }
  static constexpr double kArrives = 1;
};

// The nook where Alice found her ideas. A pot wants water and a musical box its key; a flower lies in a
// letter.
HoPlan Ideas() {
  return {.name = "homuse3",
          .exit_room = "rm_workshop3",
          .reward = "inv_display3",
          .entries = {{.name = "obj_1"},
                      {.name = "obj_2"},
                      {.name = "obj_3"},
                      {.name = "obj_4"},
                      {.name = "obj_5", .count = 3},
                      {.name = "obj_6"},
                      {.name = "obj_7"},
                      {.name = "obj_8"},
                      {.name = "obj_9", .locks = {{"use_obj_9"}}, .sound = "2"},
                      {.name = "obj_10"},
                      {.name = "obj_11", .note = "note"},
                      {.name = "obj_12", .locks = {{"use_obj_12"}}, .sound = "1"}}};
}

}  // namespace

void AddSearches3(Game& game) {
  AddFlora(game);
  game.story.ho_scenes.push_back(std::make_unique<Links>(game));
  AddHoScene(game, Ideas());
}
