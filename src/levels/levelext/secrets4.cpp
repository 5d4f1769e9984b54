#include "levels/levelext/levelext.h"
#include "shell/game.h"
#include "story/drops.h"
#include "story/gates.h"
#include "story/puzzles/ho_scene.h"

// The star's dressing room, newly painted for Alexandra. Four of its fourteen things lie in close-ups: a
// cuckoo in his clock, a doll without her wig, a ring in a casket that wants two gems, and a horse tied up
// with cord.

namespace {

constexpr const char* kWig = "spr_hosecrets4_drag_1";
constexpr const char* kStand = "gzz_hosecrets4_stand";
constexpr const char* kLid = "obj_hosecrets4_lid";
constexpr double kLidOpens = 0.6;

HoPlan Plan() {
  HoPlan plan{.name = "hosecrets4",
              .exit_room = "rm_auditorium4",
              .reward = "inv_letterl4",
              .panel = HoPlan::Panel::Silhouettes};
  for (int i = 1; i <= 14; ++i) plan.entries.push_back({.name = "obj_" + std::to_string(i)});
  const auto hide = [&plan](std::size_t number, const char* zone, std::vector<std::string> locks,
                            const char* sound) {
    HoEntry& entry = plan.entries[number - 1];
    entry.zone = zone;
    entry.locks = std::move(locks);
    entry.sound = sound;
  };
  hide(5, "stand", {"cuckoo"}, "zz_stend_open_clock");
  hide(6, "stand", {"drag_1"}, "zz_stend_insert");
  hide(11, "table", {"drag_2", "drag_3"}, "zz_table_insert_glass");
  hide(12, "table", {"drag_4"}, "zz_table_cut");
  return plan;
}

class HoSecrets4 : public HoScene {
 public:
  explicit HoSecrets4(Game& game) : HoScene(game, Plan()) {}

 private:
  void BindLock(const HoEntry& entry, const std::string& lock) override;
  void OpenLock(const HoEntry& entry, const std::string& lock) override;
  void Restore() override;
  void Found(const HoEntry& entry) override { TakeCopy(entry); }
  std::set<std::string> Live() const override;
  std::vector<Names> Ways(const HoEntry& entry) const override;

  bool IsWigLoose() const { return game_.scene.HasObject(kWig); }
  void TakeCopy(const HoEntry& entry);  // as it was seen from the room
};

// The wig lies in the room, and the doll in a close-up. Dropped on the way there, it stays in the hand and
// goes along.
void HoSecrets4::BindLock(const HoEntry& entry, const std::string& lock) {
  HoScene::BindLock(entry, lock);
  if (plan_.Thing(lock) != kWig) return;
  const auto takes = [this, &entry, lock] {
    if (ApplyObj(game_, kWig, kStand)) {
      GotoZz(game_, "stand");
      game_.scene.StartDrag(kWig);
      return true;
    }
    const bool is_worn = ApplyObj(game_, kWig, plan_.Place(lock));
    if (is_worn) OpenLock(entry, lock);
    return is_worn;
  };
  hand_.Add(kWig, {.takes = takes, .returned = [this] { RefreshInput(); }});
}

std::set<std::string> HoSecrets4::Live() const {
  std::set<std::string> live = HoScene::Live();
  if (IsWigLoose() && !record().IsWon()) live.insert(kWig);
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
  HoScene::OpenLock(entry, lock);
  if (entry.name == "obj_11" && !record().IsLocked(entry)) game_.scene.Fade(kLid, 0, kLidOpens);
}

void HoSecrets4::Restore() {
  for (const HoEntry& entry : plan_.entries) {
    if (record().Left(entry) == 0) TakeCopy(entry);
    if (entry.name == "obj_11" && !record().IsLocked(entry)) game_.scene[kLid].Opacity(0);
  }
}

void HoSecrets4::TakeCopy(const HoEntry& entry) {
  const std::string copy = plan_.Thing(entry.name + "_small");
  if (game_.scene.HasObject(copy)) game_.scene[copy].Delete();
}

}  // namespace

void AddSecrets(Game& game) { game.story.ho_scenes.push_back(std::make_unique<HoSecrets4>(game)); }
