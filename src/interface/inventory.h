#pragma once
#include <functional>
#include <string>
#include <vector>

#include "interface/slot_bar.h"
#include "runtime/messages.h"

class Game;

// The bar of things that the player carries. A thing flies in when it is taken, is dragged out to be used,
// and flies back when nothing takes it. It is never saved: loading a chapter fills it again.
class Inventory {
 public:
  explicit Inventory(Game& game);
  void Init(float depth);

  // Add one copy of an item ("inv_keyg1"). `scene_object` is what flies in, or empty; `picture` what it turns
  // into on the way, or empty for the item's own; `then` runs when it has landed.
  void AddObject(const std::string& item, const std::string& scene_object = "",
                 const std::string& picture = "", std::function<void()> then = {});
  void DeleteObject(const std::string& item);                            // with all its copies
  void ShowObject(const std::string& item) { slots_.ShowObject(item); }  // scroll it into view
  // The object that an item is in the bar; made when it is first wanted, so that others can add to it.
  Ref MakeItem(const std::string& item);
  // The words at an item's foot: how many of its pieces are there.
  void SetCount(const std::string& item, const std::string& words);

  // Open the bar. `mouse_over` keeps it open until the pointer counts as gone.
  void Show(bool mouse_over = false);
  void Hide();                 // close it soon, if nothing needs it
  void Hide(bool mouse_over);  // the same, and say whether the pointer is over the bar
  void SetAutohide(bool on, bool force = false);
  bool GetAutohide() const { return is_autohide_; }

  // Lend the panel's place to a mini-game's own panel, `obj_<mini_game>_invpanel`, and take it back.
  void HideInvPanel(const std::string& mini_game);
  void ShowInvPanel(const std::string& mini_game);

  using Entry = SlotBar::Entry;
  const std::vector<Entry>& objects() const { return slots_.objects(); }
  bool IsVisible(const std::string& item) const { return slots_.IsVisible(item); }  // in the window of slots
  bool IsUnderPointer() const { return slots_.IsUnderPointer(); }
  int count_flying() const { return slots_.count_flying(); }
  Tasks& tasks() const { return slots_.tasks(); }

 private:
  void Drop(const std::string& item);
  std::string PictureOf(const std::string& item) const;
  void PressBackground();
  void StartHide();
  void Slide(float y, Curve curve);
  Task SwapPanel(std::string lent, bool lend);

  Game& game_;
  SlotBar slots_;
  bool is_autohide_ = false;
  bool old_is_autohide_ = false;  // while the panel is lent
  bool is_inventory_opened_ = true;
  bool is_mouse_over_inventory_ = false;
  std::vector<Messages::Subscription> subscriptions_;
};
