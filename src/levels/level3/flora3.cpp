#include <algorithm>
#include <utility>

#include "interface/cursors.h"
#include "levels/level3/level3.h"
#include "shell/game.h"
#include "story/puzzles/ho_scene.h"

// The bushes round the hut. Each hides a toy, and each toy has a twin in another bush. Two can be held open
// at a time: if their toys match, both are found, and the bushes stay as small hands leave them.

namespace {

constexpr double kOpens = 0.35, kLook = 0.9;
constexpr float kShut = 23, kOpen = 78, kLean = 0.26f;

HoPlan Plan() {
  HoPlan plan{.name = "hoflora3",
              .exit_room = "rm_hut3",
              .reward = "inv_tray3",
              .kind = HoPlan::Kind::Pairs,
              .panel = HoPlan::Panel::Counted,
              .pages = {"tutorial_ho5"}};
  for (int i = 1; i <= 6; ++i) plan.entries.push_back({.name = "use_obj_" + std::to_string(i), .count = 2});
  return plan;
}

// "spr_hoflora3_use_obj_1" lies in the bush "obj_hoflora3_use_obj_1".
std::string Bush(const std::string& toy) { return "obj" + toy.substr(3); }

class HoFlora3 : public HoScene {
 public:
  explicit HoFlora3(Game& game) : HoScene(game, Plan()) {}

 private:
  void Bind(const HoEntry& entry, const std::string& toy) override;
  void Restore() override;
  void KeepTrack() override;
  std::set<std::string> Live() const override;
  Names Objects(const HoEntry& entry) const override;
  std::vector<Names> Ways(const HoEntry& entry) const override;

  void Press(const HoEntry& entry, const std::string& toy);
  void Part(const std::string& bush, float gap);
  void Close(const std::string& toy);
  Task Take(const HoEntry& entry);
  Task LetGo(Names toys);

  std::string held_;  // the toy whose bush is held open
};

void HoFlora3::Bind(const HoEntry& entry, const std::string& toy) {
  game_.scene[toy].Input(false);
  game_.scene[Bush(toy)]
      .OnPress([this, &entry, toy] { Press(entry, toy); })
      .OnHover(HoverCursor(game_, CURSOR_HAND));
}

HoScene::Names HoFlora3::Objects(const HoEntry& entry) const {
  Names bushes;
  for (const std::string& toy : plan_.Things(entry)) bushes.push_back(Bush(toy));
  return bushes;
}

std::set<std::string> HoFlora3::Live() const {
  std::set<std::string> live;
  if (IsWon() || !View().note.empty()) return live;
  for (const HoEntry& entry : plan_.entries) {
    for (const std::string& bush : Objects(entry)) live.insert(bush);
  }
  if (!held_.empty()) live.erase(Bush(held_));
  return live;
}

// While one is held open, only its twin can be meant.
std::vector<HoScene::Names> HoFlora3::Ways(const HoEntry& entry) const {
  Names bushes = Objects(entry);
  if (!held_.empty() && std::erase(bushes, Bush(held_)) == 0) return {};
  return {bushes};
}

void HoFlora3::Press(const HoEntry& entry, const std::string& toy) {
  const bool is_empty = record().IsFound(toy);
  const std::string other = std::exchange(held_, "");
  const Names twins = plan_.Things(entry);
  game_.story.sound.Effect("aud_ho_hoflora3_click");
  Part(Bush(toy), kOpen);
  if (other.empty() && is_empty) {
    LetGo({toy});
  } else if (other.empty()) {
    held_ = toy;
  } else if (std::find(twins.begin(), twins.end(), other) == twins.end()) {
    LetGo({toy, other});
  } else {
    Take(entry);
  }
  RefreshInput();
}

// A bush is two halves that lean on each other.
void HoFlora3::Part(const std::string& bush, float gap) {
  for (const float side : {-1.0f, 1.0f}) {
    const std::string half = bush + (side < 0 ? "_left" : "_right");
    const Ref now = game_.scene[half];
    const float lean = side * kLean * (gap - kShut) / (kOpen - kShut);
    game_.scene.Animate(half, Property::X, {{0, smooth, now->position->x}, {kOpens, smooth, side * gap}});
    game_.scene.Animate(half, Property::Rotation, {{0, smooth, now->rotation}, {kOpens, smooth, lean}});
  }
}

// What has been picked over looks it.
void HoFlora3::Close(const std::string& toy) {
  Part(Bush(toy), kShut);
  if (!record().IsFound(toy)) return;
  for (const char* half : {"_left", "_right"}) {
    game_.scene[Bush(toy) + half].Picture(game_.scene[toy + "_twigs"]->picture);
  }
}

void HoFlora3::Restore() {
  for (const std::string& toy : record().FoundObjects()) Close(toy);
}

void HoFlora3::KeepTrack() {
  Json pairs;
  for (const HoEntry& entry : plan_.entries) pairs.push_back(record().Left(entry) == 0);
  own_record()["pairs_found"] = pairs;
}

// Both count at once; one sees them before they go.
Task HoFlora3::Take(const HoEntry& entry) {
  const Names toys = plan_.Things(entry);
  for (const std::string& toy : toys) AddFind(entry, toy);
  co_await game_.scene.Wait(kOpens);
  game_.story.sound.Effect("aud_ho_hoflora3_right");
  for (const std::string& toy : toys) CountDown(entry, toy);
  LetGo(toys);
}

Task HoFlora3::LetGo(Names toys) {
  co_await game_.scene.Wait(kLook);
  game_.story.sound.Effect("aud_ho_hoflora3_close");
  for (const std::string& toy : toys) {
    if (held_ != toy) Close(toy);
  }
}

}  // namespace

void AddFlora(Game& game) { game.story.ho_scenes.push_back(std::make_unique<HoFlora3>(game)); }
