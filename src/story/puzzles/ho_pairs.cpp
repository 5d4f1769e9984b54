#include "story/puzzles/ho_pairs.h"

#include <algorithm>
#include <utility>

#include "interface/cursors.h"
#include "runtime/json.h"
#include "shell/game.h"

namespace {

constexpr float kPitch = 95, kPictureSize = 42;  // of a slot, and of what it shows
constexpr double kLightSeconds = 0.3, kStays = 0.5, kFades = 1, kSlideSeconds = 0.6;
constexpr const char* kLight = "interface/spr_int_taskpanel_mini_ho_light";

std::string Light(const std::string& thing) { return thing + "_bold"; }

HoPlan CountedInHalves(HoPlan plan) {
  for (HoEntry& entry : plan.entries) entry.count = 2;
  return plan;
}

}  // namespace

HoPairs::HoPairs(Game& game, const HoPlan& plan) : HoScene(game, CountedInHalves(plan)) { MakeSlots(); }

void HoPairs::MakeSlots() {
  Scene& scene = game_.scene;
  const auto make_light = [&scene](const std::string& thing) {
    scene.Make(Light(thing), Kind::Plain, thing).Picture(kLight).Opacity(0).Input(false);
  };
  const std::string strip = "obj_" + plan_.name + "_tasks";
  const float width = kPitch * float(plan_.entries.size());
  scene[strip].Clip(Rect{-width / 2, -60, width, 120});
  for (const HoEntry& entry : plan_.entries) {
    scene.Make(Slot(entry), Kind::Plain, strip);
    float x = -kPictureSize / 2;
    for (const std::string& thing : plan_.Things(entry)) {
      const std::string picture = thing + "_task";
      const Point size = scene[thing]->size;
      scene.Make(picture, Kind::Plain, Slot(entry))
          .Picture(scene[thing]->picture)
          .X(std::exchange(x, -x))
          .Scale(kPictureSize / std::max({1.0f, size.x, size.y}));
      make_light(picture);
      make_light(thing);
    }
  }
}

float HoPairs::SlotX(const HoEntry& entry) const {
  float x = -kPitch * float(plan_.entries.size() - 1) / 2;
  for (const HoEntry& other : plan_.entries) {
    if (other.name == entry.name) break;
    if (record().Left(other) > 0) x += kPitch;
  }
  return x;
}

void HoPairs::ShowList() {
  std::vector<TaskPanel::Line> lines;
  for (const HoEntry& entry : plan_.entries) {
    const int left = record().Left(entry);
    game_.scene[Slot(entry)].X(SlotX(entry)).Opacity(left > 0 ? 1 : 0);
    lines.push_back({.text_id = TextId(entry), .left = left, .picture = Slot(entry)});
  }
  game_.interface.task_panel.Show(lines, "obj_" + plan_.name + "_panel");
}

void HoPairs::Bind(const HoEntry& entry, const std::string& thing) {
  game_.scene[thing]
      .OnPress([this, &entry, thing] { Select(entry, thing); })
      .OnHover(HoverCursor(game_, CURSOR_GET));
}

std::set<std::string> HoPairs::Live() const {
  std::set<std::string> live = HoScene::Live();
  live.erase(selected_);
  return live;
}

// While one waits, its partner is all that a hint can mean.
std::vector<HoScene::Names> HoPairs::Ways(const HoEntry& entry) const {
  Names things = plan_.Things(entry);
  if (selected_.empty()) return {things};
  if (std::erase(things, selected_) == 0) return {};
  return {things};
}

void HoPairs::SetLit(const std::string& thing, bool on) {
  for (const std::string& light : {Light(thing), Light(thing + "_task")}) {
    game_.scene.Fade(light, on ? 1 : 0, kLightSeconds);
  }
}

void HoPairs::Select(const HoEntry& entry, const std::string& thing) {
  const std::string waiting = std::exchange(selected_, "");
  if (waiting.empty()) {
    selected_ = thing;
    SetLit(thing, true);
    game_.story.sound.Effect("aud_ho_" + plan_.name + "_click_select");
    return RefreshInput();
  }
  SetLit(waiting, false);
  const Names things = plan_.Things(entry);
  if (std::find(things.begin(), things.end(), waiting) == things.end()) {
    game_.scene[Light(thing)].Opacity(1);
    SetLit(thing, false);
    return RefreshInput();
  }
  CompleteTask(entry);
}

Task HoPairs::CompleteTask(const HoEntry& entry) {
  constexpr Curve smooth = Curve::Smooth;
  game_.Lock(true);
  game_.story.sound.Effect("aud_ho_" + plan_.name + "_click_right");
  for (const std::string& thing : plan_.Things(entry)) HoTaskFind(entry, thing);
  const std::vector<Key> fade{{0, smooth, 1}, {kStays, smooth, 1}, {kFades, smooth, 0}};
  co_await game_.scene.Animated(Slot(entry), Property::Opacity, fade);
  for (const HoEntry& other : plan_.entries) {
    const float from = game_.scene[Slot(other)]->position.x, to = SlotX(other);
    if (record().Left(other) > 0 && from != to) {
      game_.scene.Animate(Slot(other), Property::X, {{0, smooth, from}, {kSlideSeconds, smooth, to}});
    }
  }
  co_await game_.scene.Wait(kSlideSeconds);
  if (!record().IsWon()) game_.Lock(false);  // else the prize is being held out
}
