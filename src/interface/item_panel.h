#pragma once
#include <string>
#include <vector>

#include "interface/reveal.h"
#include "interface/slot_bar.h"

class Game;

// The things that a search wants put into their places, in slots where the bag was. One that the player has
// yet to find shows its shape.
class ItemPanel {
 public:
  struct Item {
    std::string name;     // the object: "itm_homusic1_obj_1"
    bool marked = false;  // not at hand yet
  };

  explicit ItemPanel(Game& game);
  void Init(float depth);

  void Show(const std::vector<Item>& items);
  void Hide();
  bool IsShown() const { return reveal_.IsOpen(); }
  bool IsUnderPointer() const { return slots_.IsUnderPointer(); }

  // Something found in the scene flies into its item's slot.
  void AddObjectAnim(const std::string& item, const std::string& scene_object, Action then);
  void DeleteObject(const std::string& item) { slots_.Remove(item); }  // it is in its place
  void SetItemMark(const std::string& item, bool marked);
  void ShowObject(const std::string& item) { slots_.ShowObject(item); }  // scroll it into view

 private:
  Game& game_;
  SlotBar slots_;
  Reveal reveal_;
};
