#pragma once
#include <set>
#include <string>

#include "story/puzzles/ho_scene.h"

// A hidden-object scene whose things wait at the foot of the screen (`itm_<scene>_obj_1`) to be dragged into
// their places (`obj_<scene>_use_obj_1`), where they are seen then (`spr_<scene>_obj_1_used`). Two locks can
// keep one from its place: the "heap" in which it has to be found first, and a closed "case", which opens at
// a press. Nothing can be placed before all have been found.
class HoPlaces : public HoScene {
 public:
  using HoScene::HoScene;

 private:
  void Bind(const HoEntry& entry, const std::string& thing) override;
  void BindLock(const HoEntry& entry, const std::string& lock) override;
  void ShowUnlocked(const HoEntry&) override {}
  void Restore() override;
  void Opened() override;
  void Closed() override { flying_.clear(); }
  void ShowList() override;
  std::set<std::string> Live() const override;
  Names Objects(const HoEntry& entry) const override;
  std::vector<Names> Ways(const HoEntry& entry) const override;

  Task GetObject(const HoEntry& entry, std::string thing);
  void Arrived(const HoEntry& entry);
  void PressPlace(const HoEntry& entry);
  void UseItem(const HoEntry& entry);
  void HoItemFind(const HoEntry& entry);
  void ShowOpen(const HoEntry& entry);

  bool IsInHeap(const HoEntry& entry) const { return record().IsLocked(entry, "heap"); }
  bool IsClosed(const HoEntry& entry) const { return record().IsLocked(entry, "case"); }
  bool AreAllFound() const;
  bool AreAllAtHand() const { return flying_.empty() && AreAllFound(); }
  std::string Item(const HoEntry& entry) const { return plan_.Item(entry); }
  std::string UsePlace(const HoEntry& entry) const { return plan_.Place("use_" + entry.name); }

  std::set<std::string> flying_;  // entries whose things have been found and are on their way to the panel
};
