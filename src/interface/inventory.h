#pragma once
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "interface/carrier.h"
#include "runtime/messages.h"
#include "runtime/object.h"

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
  void DeleteObject(const std::string& item);  // with all its copies
  void ShowObject(const std::string& item);    // scroll it into view

  // Open the bar; `mouse_over` keeps it open until the pointer counts as gone.
  void Show(bool mouse_over = false);
  void Hide();                 // ask for a close check
  void Hide(bool mouse_over);  // the same, and say whether the pointer is over the bar
  void SetAutohide(bool on, bool force = false);
  bool GetAutohide() const { return is_autohide_; }

  struct Entry {
    std::string name;
    int count = 1;
    std::function<void()> func;
  };
  const std::vector<Entry>& objects() const { return m_objects_; }
  bool IsVisible(const std::string& item) const;  // lies in the window of slots
  int count_flying() const { return count_fly_animation_playing_; }

 private:
  Game& game_;
  Carrier carrier_;
  std::vector<Entry> m_objects_;
  std::map<std::string, Handlers> m_objects_params_;  // the items' own handlers
  std::map<std::string, int> item_positions_;
  int count_visible_objects_ = 0;
  int m_left_object_index_ = 0;
  bool is_autohide_ = false;
  bool is_inventory_opened_ = true;
  bool is_mouse_over_inventory_ = false;
  bool is_objects_moving_ = false;
  bool block_input_inventory_ = false;
  int count_fly_animation_playing_ = 0;
  std::string m_dragging_object_;
  std::vector<Messages::Subscription> subscriptions_;
};
