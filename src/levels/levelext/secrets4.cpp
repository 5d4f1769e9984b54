#include "levels/levelext/levelext.h"
#include "shell/game.h"
#include "story/answers.h"
#include "story/drops.h"
#include "story/gates.h"
#include "story/puzzles/ho_scene.h"
#include "story/remarks.h"

// The star's dressing room, newly painted for Alexandra. Four of its fourteen things lie in close-ups: a
// cuckoo in his clock, a doll without her wig, a ring in a casket that wants two gems, and a horse tied up
// with cord.

namespace {

constexpr const char* kWig = "spr_hosecrets4_drag_1";
constexpr const char* kStand = "gzz_hosecrets4_stand";
constexpr const char* kLid = "obj_hosecrets4_lid";
constexpr double kLidOpens = 0.6;
constexpr const char *kHands = "obj_hosecrets4_arrows_1", *kHandsOnTheHour = "obj_hosecrets4_arrows_2";

HoPlan Plan() {
  HoPlan plan{.name = "hosecrets4",
              .exit_room = "rm_auditorium4",
              .reward = "inv_letterl4",
              .panel = HoPlan::Panel::Silhouettes};
  for (int i = 1; i <= 14; ++i) plan.entries.push_back({.name = "obj_" + std::to_string(i)});
  const auto hide = [&plan](std::size_t number, const char* zone, const std::vector<std::string>& locks,
                            const char* sound, const char* taken = "", const char* dropped = "") {
    HoEntry& entry = plan.entries[number - 1];
    entry.zone = zone;
    for (const std::string& lock : locks) entry.locks.push_back({lock, lock});
    entry.sound = sound;
    entry.taken = taken;
    entry.dropped = dropped;
  };
  hide(5, "stand", {"cuckoo"}, "zz_stend_open_clock");
  hide(6, "stand", {"drag_1"}, "zz_stend_insert");
  hide(11, "table", {"drag_2", "drag_3"}, "zz_table_insert_glass", "zz_table_take_glass",
       "zz_table_drop_glass");
  hide(12, "table", {"drag_4"}, "zz_table_cut", "zz_table_take", "zz_table_drop");
  return plan;
}

class HoSecrets4 : public HoScene {
 public:
  explicit HoSecrets4(Game& game) : HoScene(game, Plan()) {
    constexpr std::size_t kRing = 11;  // the first thing that the table is good for
    game.scene["obj_hosecrets4_early"].OnPress(
        [this] { Asked() < kRing ? SayOrTap(game_, "bbt_hosecrets4_early") : Tap(game_); });
  }

 private:
  void BindLock(const HoEntry& entry, const std::string& lock) override;
  void OpenLock(const HoEntry& entry, const std::string& lock) override;
  void Restore() override;
  void KeepTrack() override;
  std::set<std::string> Live() const override;
  std::vector<Names> Ways(const HoEntry& entry) const override;

  Task SetClock(const HoEntry& entry, std::string lock);
  void RaiseLid(double seconds);
  void BindStirring(const std::string& lock, const Names& things, const std::string& sound);
  // How many things have been on the strip so far.
  std::size_t Asked() const { return HoPlan::kOnStrip + record().FoundObjects().size(); }
  bool IsWigLoose() const { return game_.scene.HasObject(kWig); }
};

// The wig lies in the room, and the doll in a close-up. Dropped on the way there, it stays in the hand and
// goes along.
void HoSecrets4::BindLock(const HoEntry& entry, const std::string& lock) {
  HoScene::BindLock(entry, lock);
  if (entry.name == "obj_11") BindStirring(lock, {kLid}, "chest");
  if (entry.name == "obj_12") BindStirring(lock, {plan_.Thing("obj_12"), "anm_hosecrets4_drag_4"}, "horse");
  if (plan_.Thing(lock) != kWig) return;
  const auto takes = [this, &entry, lock] {
    if (IsLetGoOn(game_, kStand)) {
      GotoZz(game_, "stand");
      game_.scene.StartDrag(kWig);
      return true;
    }
    const bool is_worn = IsLetGoOn(game_, plan_.Place(lock));
    if (is_worn) OpenLock(entry, lock);
    return is_worn;
  };
  hand_.Add(kWig, {.takes = takes,
                   .returned = [this] { RefreshInput(); },
                   .take_sound = "aud_ho_hosecrets4_take_1",
                   .drop_sound = "aud_ho_hosecrets4_drop_1"});
}

// Casket and horse don't give, but stir.
void HoSecrets4::BindStirring(const std::string& lock, const Names& things, const std::string& sound) {
  game_.scene[plan_.Place(lock)].OnPress([this, lock, things, sound] {
    constexpr double kTurn = 0.1;
    constexpr float kTilt = 0.05f;
    for (const std::string& thing : things) {
      game_.scene.Animate(
          thing, Property::Rotation,
          {{0, smooth, 0}, {kTurn, smooth, -kTilt}, {3 * kTurn, smooth, kTilt}, {4 * kTurn, smooth, 0}});
    }
    game_.story.sound.Effect("aud_xx_ho_hosecrets4_zz_table_" + sound);
    ShowBbt(game_, "bbt_hosecrets4_" + lock);
  });
}

std::set<std::string> HoSecrets4::Live() const {
  std::set<std::string> live = HoScene::Live();
  if (IsWigLoose() && !IsWon()) live.insert(kWig);
  return live;
}

std::vector<HoScene::Names> HoSecrets4::Ways(const HoEntry& entry) const {
  if (!IsWigLoose() || entry.name != "obj_6" || View().zone == "table") return HoScene::Ways(entry);
  const Object* const held = game_.scene.dragged();
  if (View().zone.empty()) return {{kWig, kStand}};
  if (held && held->name == kWig) return {{plan_.Place("drag_1")}};
  return {};  // it was left in the room
}

// With both gems in it, the lid goes up.
void HoSecrets4::OpenLock(const HoEntry& entry, const std::string& lock) {
  if (entry.name == "obj_5") {
    SetClock(entry, lock);
    return;
  }
  HoScene::OpenLock(entry, lock);
  if (entry.name != "obj_11" || record().IsLocked(entry)) return;
  game_.story.sound.Effect("aud_ho_hosecrets4_zz_table_open_chest");
  RaiseLid(kLidOpens);
}

// The cuckoo comes when it is his hour.
Task HoSecrets4::SetClock(const HoEntry& entry, std::string lock) {
  constexpr double kSeconds = 0.3;
  const std::vector<Key> leave{{0, smooth, 1}, {kSeconds, smooth, 0}},
      arrive{{0, smooth, 0}, {kSeconds, smooth, 1}};
  game_.Lock(true);
  co_await game_.scene.Animated(kHands, Property::Opacity, leave);
  co_await game_.scene.Animated(kHandsOnTheHour, Property::Opacity, arrive);
  game_.Lock(false);
  HoScene::OpenLock(entry, lock);
}

// It stands tilted behind the casket then.
void HoSecrets4::RaiseLid(double seconds) {
  constexpr float kShut = -26, kOpen = -88, kTilted = 0.3f;
  game_.scene.Animate(kLid, Property::Y, {{0, smooth, kShut}, {seconds, smooth, kOpen}});
  game_.scene.Animate(kLid, Property::ScaleY, {{0, smooth, 1}, {seconds, smooth, kTilted}});
}

void HoSecrets4::Restore() {
  for (const HoEntry& entry : plan_.entries) {
    if (record().IsLocked(entry)) continue;
    if (entry.name == "obj_11") RaiseLid(0);
    if (entry.name != "obj_5") continue;
    game_.scene[kHands].Opacity(0);
    game_.scene[kHandsOnTheHour].Opacity(1);
  }
}

// Which things have been asked for: those that came out of a close-up are not any more.
void HoSecrets4::KeepTrack() {
  Json active = Json::array();
  for (std::size_t number = 1; number <= plan_.entries.size(); ++number) {
    const HoEntry& entry = plan_.entries[number - 1];
    const bool is_gone = (number == 5 || number == 6 || number == 12) && record().Left(entry) == 0;
    active.push_back(number <= Asked() ? Json(!is_gone) : Json());
  }
  own_record()["active"] = active;
}

}  // namespace

void AddSecrets(Game& game) { game.story.ho_scenes.push_back(std::make_unique<HoSecrets4>(game)); }
