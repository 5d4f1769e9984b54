#pragma once
#include <string>
#include <vector>

#include "interface/carrier.h"
#include "runtime/task.h"

class Game;

// A row of slots with things in them: a window over what may be a longer row, with an arrow at either end. A
// thing flies in, is dragged out by the player, and flies back when nothing takes it. The bag and the items
// of a search lie in such rows.
class SlotBar {
 public:
  struct Entry {
    std::string name;
    int count = 1;
    int position = 0;           // of its slot, as last laid out: -1 and the window's size lie outside of it
    bool is_returning = false;  // nothing took it: on its way back, it can't be lifted
    Handlers own = {};          // what the thing did before it came here
  };

  // `widget` has the row, "inventory" in `obj_int_inventory`.
  SlotBar(Game& game, std::string widget);
  void Init();

  // Put an object into a slot of its own at the end of the row, or another copy of it into the slot it has.
  void Add(const std::string& thing, bool in_view);
  void Remove(const std::string& thing);  // with all its copies, and with its own handlers
  void Clear();                           // all of them
  void LetGo();                           // what the player is dragging goes back
  // Let an object of the scene turn into a thing of the bar and fly to its slot; with `fills` that is empty
  // until then. `then` runs when it has landed, if the thing is still there.
  Task FlyIn(std::string thing, std::string scene_object, std::string picture, bool fills, Action then);

  void ShowObject(const std::string& thing);  // scroll it into view
  bool IsVisible(const std::string& thing) const;
  bool Has(const std::string& thing) const { return Index(thing) >= 0; }
  const std::vector<Entry>& objects() const { return objects_; }
  bool IsMoving() const;
  bool IsUnderPointer() const;  // its panel is
  int count_flying() const { return count_flying_; }
  const std::string& dragged() const { return dragged_; }

  // What its widget does when the player lifts a thing; when nothing has taken it; when a flight or a drag is
  // over.
  Action lifted, refused, settled;
  bool arrows_wait = false;  // until the row stands still

  Carrier carrier;
  Tasks& tasks() const;

 private:
  int Index(const std::string& thing) const;  // -1 when it is not here
  int SlotPosition(int index) const;
  bool IsOutside(int position) const { return position < 0 || position >= window_; }
  std::string Slot(const std::string& part, const std::string& thing) const;
  void MakeSlot(Entry& entry);
  void Lay();
  void BindArrow(const std::string& side, int way);
  void ArrowClick(int way);
  void StartDrag(const std::string& thing);
  void StopDrag(const std::string& thing);
  void FlyBack(const std::string& thing);
  void Land();
  void ShowName(const std::string& thing);
  void Zoom(const std::string& thing, float scale);

  Game& game_;
  const std::string widget_, move_timer_;
  std::vector<Entry> objects_;  // in order of arrival
  int window_ = 8;
  int first_ = 0;  // the leftmost thing in the window
  int count_flying_ = 0;
  std::string dragged_;
};
