#include "interface/cursors.h"
#include "levels/levelext/levelext.h"
#include "shell/game.h"
#include "story/puzzles/ho_scene.h"

// The hidden-object scenes of the bonus chapter; the star's dressing room has a file of its own.

namespace {

HoPlan WithThings(HoPlan plan, int count) {
  for (int i = 1; i <= count; ++i) plan.entries.push_back({.name = "obj_" + std::to_string(i)});
  return plan;
}

void Hide(HoPlan& plan, int number, const std::string& sound, const std::string& taken = "",
          const std::string& dropped = "") {
  HoEntry& entry = plan.entries[std::size_t(number - 1)];
  entry.locks = {{"use_" + entry.name, plan.panel == HoPlan::Panel::Counted ? entry.name : ""}};
  entry.sound = sound;
  entry.taken = taken;
  entry.dropped = dropped;
}

// The cellar of the Eleanor. A jester waits in a box for its handle, a skull in a drawer for its knob; and
// one of two letters has been crumpled up.
class Cellar : public HoScene {
 public:
  explicit Cellar(Game& game) : HoScene(game, Plan()) {
    game.scene[kCrumpled].OnPress([this] { Smooth(); }).OnHover(HoverCursor(game, CURSOR_HAND));
  }

 private:
  static constexpr const char* kCrumpled = "obj_hobasement4_crumpled";
  static constexpr double kSmoothed = 0.2;

  static HoPlan Plan() {
    HoPlan plan = WithThings({.name = "hobasement4", .exit_room = "rm_facade4", .reward = "inv_poster4"}, 12);
    Hide(plan, 1, "insert", "take", "drop");
    Hide(plan, 6, "draw", "take", "drop");
    return plan;
  }

  void KeepTrack() override {
    Json& is_smooth = own_record()["uncrumpled"];
    is_smooth = is_smooth == true;
  }
  void Restore() override {
    if (own_record()["uncrumpled"] == true) Smooth();
  }
  void Smooth() {
    own_record()["uncrumpled"] = true;
    game_.scene[kCrumpled].FadeAway(kSmoothed);
    game_.scene.Fade("spr_hobasement4_note1", 1, kSmoothed);
  }
};

// The greenhouse. The last thing on the strip is the second sign of the spell scale, and flies there.
class Flowers : public HoScene {
 public:
  explicit Flowers(Game& game)
      : HoScene(game, WithThings({.name = "hoflowers4",
                                  .exit_room = "rm_yard4",
                                  .reward = "inv_luffa4",
                                  .panel = HoPlan::Panel::Silhouettes,
                                  .pages = {"tutorial_ho8"}},
                                 12)) {
    // It is found as the others are, and the search goes on without it.
    game.story.walkthrough.AddStep({kTaken, "rm_yard4", {"opn_hoflowers4"}},
                                   {.type = "win", .room = "ho_hoflowers4"});
  }

 private:
  static constexpr const char* kSign = "spr_hoflowers4_obj_12";
  static constexpr const char* kTaken = "get_symbol4_2";

  void Bind(const HoEntry& entry, const std::string& thing) override {
    HoScene::Bind(entry, thing);
    if (thing == kSign) game_.scene[thing].OnPress([this, &entry] { TakeSign(entry); });
  }
  Task TakeSign(const HoEntry& entry) {
    if (!game_.scene["int_scalepanel"]->active) {  // outside of the story it is a thing like others
      HoTaskFind(entry, kSign);
      co_return;
    }
    AddFind(entry, kSign);
    game_.story.sound.Effect("aud_ho_hoflowers4_click_panel");
    Task taken = game_.interface.scale_panel.Take(kSign);
    co_await taken;
    game_.scene[kSign].Delete();
    game_.complete(kTaken);
    CountDown(entry, kSign);
  }
  // The search can't be won without it, whoever ends it.
  void Win() override {
    if (!game_.progress.IsEventDone(kTaken)) game_.complete(kTaken);
    HoScene::Win();
  }
  // Whoever leaves while it flies has it all the same.
  void Restore() override {
    if (record().IsFound(kSign)) game_.progress.SetEventDone(kTaken);
  }
};

// The storeroom: twelve masks, and then what they were looking at.
HoPlan Masks() {
  HoPlan plan = WithThings({.name = "hostorage4",
                            .exit_room = "rm_storage4",
                            .reward = "inv_shackles4",
                            .panel = HoPlan::Panel::Counted,
                            .pages = {"tutorial_ho7"}},
                           12);
  Hide(plan, 5, "3", "1", "2");
  Hide(plan, 10, "4");
  plan.entries[11].note = "note";
  plan.entries.push_back({.name = "obj_win", .last = true});
  return plan;
}

}  // namespace

void AddSearches4(Game& game) {
  game.story.ho_scenes.push_back(std::make_unique<Cellar>(game));
  AddSecrets(game);
  game.story.ho_scenes.push_back(std::make_unique<Flowers>(game));
  AddHoScene(game, Masks());
}
