#include "interface/inventory.h"

#include <algorithm>
#include <utility>

#include "shell/app.h"
#include "shell/game.h"
#include "shell/names.h"
#include "story/cursors.h"
#include "story/drops.h"
#include "story/openable.h"

namespace {

constexpr float kItemPositionOffset = 83.4f;
constexpr float kItemScale = 0.6f, kItemScaleFocus = 0.7f;
constexpr float kItemSize = 110;
constexpr float kShownY = 700, kHiddenY = 792;
constexpr double kSlideSeconds = 0.4, kMoveSeconds = 0.3, kZoomSeconds = 0.15, kMorphSeconds = 0.3,
                 kFlashSeconds = 0.3;
constexpr double kCloseCheckSeconds = 0.1, kOpenSeconds = 10;

constexpr const char* kMoveTimer = "tmr_int_inventory_items_move";
constexpr const char* kCloseTimer = "int_inventory_timer_active_portable";
constexpr const char* kPanel = "int_inventory_impl";
constexpr const char* kRow = "obj_int_inventory";

std::string Slot(const std::string& part, const std::string& item) {
  return part + "_int_inventory_" + GetObjectName(item);
}

}  // namespace

Inventory::Inventory(Game& game) : game_(game), carrier_(game.scene, Interface::int_top) {}

void Inventory::Init(float depth) {
  count_visible_objects_ = std::max(1, int(game_.app.config.Number("inventory_size", 8)));
  game_.interface.LoadWidget("inventory");
  game_.interface.WidgetAdd("inventory", depth);
  for (const char* panel : {"spr_int_inventory", "obj_int_inventory_fairy"}) {
    game_.scene[panel].OnPress([this] { PressBackground(); });
  }
  BindArrow("left", -1);
  BindArrow("right", 1);
  for (const auto& [message, step] :
       {std::pair{"Command_Inventory_IncreaseZ", 1}, {"Command_Inventory_DecreaseZ", -1}}) {
    subscriptions_.push_back(game_.messages.Subscribe(message, [this, change = float(step)](const auto&) {
      Ref bar = game_.scene["int_inventory"];
      bar.Depth(bar->depth + change);
    }));
  }
}

void Inventory::BindArrow(const std::string& side, int way) {
  const std::string arrow = "obj_int_inventory_btn_" + side;
  game_.interface.BindGlow(arrow, "spr_int_inventory_btn_" + side + "_focus");
  game_.scene[arrow].OnPress([this, way] { ArrowClick(way); }).Input(false);
}

int Inventory::Index(const std::string& item) const {
  const auto found = std::find_if(m_objects_.begin(), m_objects_.end(),
                                  [&](const Entry& entry) { return entry.name == item; });
  return found == m_objects_.end() ? -1 : int(found - m_objects_.begin());
}

// 0 is the leftmost slot of the window; -1 lies left of it, its size right of it.
int Inventory::SlotPosition(int index) const {
  return std::clamp(index - m_left_object_index_, -1, count_visible_objects_);
}

bool Inventory::IsVisible(const std::string& item) const {
  const int index = Index(item), slot = SlotPosition(index);
  return index >= 0 && slot >= 0 && slot < count_visible_objects_;
}

std::string Inventory::PictureOf(const std::string& item) const {
  return "levels/" + game_.chapter.name + "/inv/" + item;
}
Tasks& Inventory::tasks() const { return game_.tasks(); }

// --- Coming

void Inventory::AddObject(const std::string& item, const std::string& scene_object,
                          const std::string& picture, std::function<void()> then) {
  const bool is_in_the_air = game_.scene.HasObject(scene_object + "_morph");
  const bool flies = !game_.IsLoading() && !is_in_the_air && game_.scene.HasObject(scene_object);
  if (!scene_object.empty() && !flies) game_.scene[scene_object].Delete();
  if (flies) game_.scene[scene_object].Input(false);

  int index = Index(item);
  if (index >= 0) {
    ++m_objects_[std::size_t(index)].count;
  } else {
    index = int(m_objects_.size());
    m_objects_.push_back({item, 1, {}});
  }
  Entry& entry = m_objects_[std::size_t(index)];
  entry.func = std::move(then);
  m_left_object_index_ = std::clamp(m_left_object_index_, index - count_visible_objects_ + 1, index);
  if (entry.count == 1) MakeSlot(entry);
  if (flies) {
    FlyIn(item, entry.count, scene_object, picture);
  } else if (entry.func) {
    std::function<void()>(entry.func)();
  }
  if (flies || !is_autohide_) Show();
  MoveObjects();
  CheckDeployInvPlus(game_);
}

Ref Inventory::MakeItem(const std::string& item) {
  const bool is_new = !game_.scene.HasObject(item);
  Ref made = game_.scene.MakeStored(item, Kind::Plain);
  if (is_new) made.Size({kItemSize, kItemSize}).Get()->picture = PictureOf(item);
  return made;
}

void Inventory::MakeSlot(const Entry& entry) {
  Scene& scene = game_.scene;
  const std::string item = entry.name, hub = Slot("hub", item), sub = Slot("sub", item),
                    place = Slot("itm", item);
  const int position = SlotPosition(Index(item));
  item_positions_[item] = position;
  scene.Make(hub, Kind::Plain, kRow).Position({kItemPositionOffset * float(position), 0});
  scene.Make(sub, Kind::Plain, hub);
  scene.Make(place, Kind::Plain, sub).Depth(13).Scale(kItemScale);
  MakeItem(item).Attach(place).Position({0, 0}).Input(true).Draggable(true);

  Handlers& on = scene.Find(item)->on;
  const Handlers own = m_objects_params_[item] = on;
  on.drag_start = [this, item] { StartDrag(item); };
  on.drop = [this, item] { StopDrag(item); };
  on.drag_move = [this] { carrier_.Follow(); };
  on.enter = [this, item, own] {
    Zoom(item, kItemScaleFocus);
    if (own.enter) own.enter();
  };
  on.leave = [this, item, own] {
    Zoom(item, kItemScale);
    if (own.leave) own.leave();
  };
}

void Inventory::SetCount(const std::string& item, const std::string& words) {
  const std::string label = "txt_" + item + "_count";
  if (!game_.scene.HasObject(label)) {
    const std::string plate = "spr_" + item + "_count";
    MakeItem(item);
    game_.scene.Make(plate, Kind::Plain, item).Position({0, 42}).Depth(99).Input(false);
    game_.scene[plate].Picture("interface/spr_int_inventory_count");
    game_.scene.Make(label, Kind::Text, item).Position({0, 42}).Depth(100).Input(false);
    game_.scene.Find(label)->text.size = 30;
  }
  game_.scene[label].Words(words);
}

void Inventory::Zoom(const std::string& item, float scale) {
  const std::string place = Slot("itm", item);
  if (!game_.scene.HasObject(place)) return;
  game_.scene.Animate(
      place, Property::Scale,
      {{0, Curve::Smooth, game_.scene[place]->scale}, {kZoomSeconds, Curve::Smooth, Point{scale, scale}}});
}

// The thing turns into its picture in the bag, and that flies to its slot.
Task Inventory::FlyIn(std::string item, int count, std::string scene_object, std::string picture) {
  Scene& scene = game_.scene;
  const std::string sub = Slot("sub", item);
  std::string carrier = Slot("fly", item) + "_" + std::to_string(count);
  while (scene.HasObject(carrier)) carrier += "_again";  // a copy that has left the bag is still in the air
  const std::string morph = scene_object + "_morph", effect = "fx_" + GetObjectName(scene_object);

  const Object& layer = *scene.Find(Interface::int_top);
  const Point place = scene.FromLayout(layer, scene.ToLayout(*scene.Find(scene_object)));
  scene.Make(carrier, Kind::Plain, Interface::int_top).Position(place).Input(false);
  scene[scene_object].AttachKeepingPlace(carrier).Position({0, 0});
  scene.Make(morph, Kind::Plain, carrier).Depth(1000).Size(Point{kItemSize, kItemSize} * kItemScale).Scale(0);
  scene.Find(morph)->picture = picture.empty() ? PictureOf(item) : picture;
  scene.Make(effect + "_top", Kind::Sparkle, carrier).Depth(1001).Scale(1.6f);
  ++count_fly_animation_playing_;
  if (count == 1) scene[sub].Scale(0);  // its slot is empty until it is there

  const std::vector<Key> shrink{{0, Curve::Linear, scene[scene_object]->scale},
                                {kMorphSeconds, Curve::Linear, Point{0, 0}}};
  const std::vector<Key> grow{{0, Curve::Linear, Point{0, 0}}, {kMorphSeconds, Curve::Linear, Point{1, 1}}};
  const std::vector<Key> fade{{0, Curve::Smooth, 1}, {kFlashSeconds, Curve::Smooth, 0}};
  const std::vector<Key> spread{{0, Curve::Decelerating, Point{0.4f, 0.4f}},
                                {kMorphSeconds, Curve::Decelerating, Point{1, 1}}};
  scene.Animate(scene_object, Property::Scale, shrink);
  co_await scene.Animated(morph, Property::Scale, grow);
  scene.Make(effect + "_bot", Kind::Plain, carrier).Depth(-1).Picture("interface/spr_int_inventory_smoke");
  scene.Animate(effect + "_bot", Property::Scale, spread);
  co_await carrier_.FlyToSlot(carrier, sub, count == 1);
  scene[morph].Opacity(0);
  co_await scene.Animated(carrier, Property::Opacity, fade);

  scene[scene_object].Delete();
  scene[carrier].Delete();
  const int index = Index(item);
  if (index >= 0 && m_objects_[std::size_t(index)].func)
    std::function<void()>(m_objects_[std::size_t(index)].func)();
  FlightEnded();
  Hide();
}

void Inventory::FlightEnded() {
  count_fly_animation_playing_ = std::max(0, count_fly_animation_playing_ - 1);
}

// --- Going

void Inventory::DeleteObject(const std::string& item) {
  const int index = Index(item);
  if (index < 0) return;
  Scene& scene = game_.scene;
  if (m_dragging_object_ == item) {
    m_dragging_object_.clear();
    scene.StopDrag();
    scene.SetCursor(CURSOR_DEFAULT);
    Hide(false);
  }
  // A flight back ends with its item: its landing will not be told any more.
  if (scene[item]->data.has_value()) FlightEnded();
  carrier_.Stop(Slot("itm", item));

  const bool was_visible = IsVisible(item);
  if (index < m_left_object_index_ || (was_visible && m_left_object_index_ > 0)) --m_left_object_index_;
  m_objects_.erase(m_objects_.begin() + index);
  Handlers& on = scene.Find(item)->on;
  Handlers own = std::move(m_objects_params_.extract(item).mapped());
  own.press = on.press;  // the bar never had these
  own.release = on.release;
  on = std::move(own);
  scene[item].Attach("int_inventory_items_hub").Get()->data.reset();
  scene[Slot("itm", item)].Delete();
  scene[Slot("hub", item)].Delete();
  MoveObjects();
  Hide();
  CheckDeployInvPlus(game_);
}

// --- The window of slots

void Inventory::ShowObject(const std::string& item) {
  const int index = Index(item);
  if (index < 0 || IsVisible(item)) return;
  m_left_object_index_ = index < m_left_object_index_ ? index : index - count_visible_objects_ + 1;
  MoveObjects();
}

void Inventory::ArrowClick(int way) {
  const int last = std::max(0, int(m_objects_.size()) - count_visible_objects_);
  const int next = std::clamp(m_left_object_index_ + way, 0, last);
  if (next == m_left_object_index_ || game_.scene.TimerLeft(kMoveTimer) > 0) return;
  m_left_object_index_ = next;
  MoveObjects();
}

void Inventory::MoveObjects() {
  Scene& scene = game_.scene;
  const bool more_left = m_left_object_index_ > 0;
  const bool more_right = m_left_object_index_ + count_visible_objects_ < int(m_objects_.size());
  for (const auto& [side, more] : {std::pair{"left", more_left}, {"right", more_right}}) {
    scene[std::string("obj_int_inventory_btn_") + side].Input(more);
    scene[std::string("spr_int_inventory_btn_") + side + "_na"].Opacity(more ? 0 : 1);
  }
  const auto is_outside = [this](int position) { return position < 0 || position >= count_visible_objects_; };
  for (int i = 0; i < int(m_objects_.size()); ++i) {
    const std::string& item = m_objects_[std::size_t(i)].name;
    const std::string hub = Slot("hub", item);
    const int position = SlotPosition(i), before = std::exchange(item_positions_[item], position);
    scene.Animate(hub, Property::X,
                  {{0, Curve::Smooth, scene[hub]->position.x},
                   {kMoveSeconds, Curve::Smooth, kItemPositionOffset * float(position)}});
    const float size = is_outside(position) ? 0 : 1;
    if (is_outside(before) == is_outside(position) && scene[hub]->scale.x == size) continue;
    const Curve curve = size == 0 ? Curve::Decelerating : Curve::Accelerating;
    scene.Animate(hub, Property::Scale,
                  {{0, curve, scene[hub]->scale}, {kMoveSeconds, curve, Point{size, size}}});
    scene.Animate(hub, Property::Opacity, {{0, curve, scene[hub]->opacity}, {kMoveSeconds, curve, size}});
  }
  scene.SetTimer(kMoveTimer, kMoveSeconds, {});
}

// --- Opening and closing

void Inventory::Slide(float y, Curve curve) {
  game_.scene.Animate(kPanel, Property::Y,
                      {{0, curve, game_.scene[kPanel]->position.y}, {kSlideSeconds, curve, y}});
}

void Inventory::Show(bool mouse_over) {
  const bool needed = count_fly_animation_playing_ > 0 || !is_autohide_ || mouse_over;
  if (mouse_over) is_mouse_over_inventory_ = true;
  if (!needed) return Hide(false);
  game_.scene.SetTimer(
      kCloseTimer, kOpenSeconds, [this] { Hide(false); }, "int_inventory");
  if (is_inventory_opened_) return;
  is_inventory_opened_ = true;
  Slide(kShownY, Curve::Decelerating);
}

// It turns the bar over. While it opens, a second press is one too many.
void Inventory::PressBackground() {
  if (!is_inventory_opened_) {
    Show(true);
  } else if (!game_.scene.IsAnimated(kPanel, Property::Y)) {
    Hide(false);
  }
}

void Inventory::Hide(bool mouse_over) {
  is_mouse_over_inventory_ = mouse_over;
  Hide();
}

void Inventory::Hide() {
  game_.scene.SetTimer(
      "int_inventory close check", kCloseCheckSeconds, [this] { StartHide(); }, "int_inventory");
}

void Inventory::StartHide() {
  const bool needed = is_mouse_over_inventory_ || count_fly_animation_playing_ > 0 || !is_autohide_ ||
                      !m_dragging_object_.empty();
  if (!is_inventory_opened_ || needed) return;
  is_inventory_opened_ = false;
  Slide(kHiddenY, Curve::Accelerating);
}

void Inventory::SetAutohide(bool on, bool force) {
  is_autohide_ = on;
  game_.interface.hud_buttons.SetLock(on);
  if (on || !force) return;
  is_inventory_opened_ = true;
  game_.scene.StopTrack(kPanel, Property::Y);
  game_.scene[kPanel].Y(kShownY);
}

void Inventory::HideInvPanel(const std::string& mini_game) {
  SwapPanel("obj_" + mini_game + "_invpanel", true);
}
void Inventory::ShowInvPanel(const std::string& mini_game) {
  SwapPanel("obj_" + mini_game + "_invpanel", false);
}

Task Inventory::SwapPanel(std::string lent, bool lend) {
  Scene& scene = game_.scene;
  constexpr Curve curve = Curve::Decelerating;
  const std::vector<Key> down{{0, curve, kShownY}, {kSlideSeconds, curve, kHiddenY}};
  if (scene[kPanel]->position.y == kShownY) {
    scene.Animate(kPanel, Property::Y, down);
    co_await scene.Wait(kSlideSeconds);  // the bar may slide it elsewhere meanwhile
  }
  scene["spr_int_inventory"].Visible(!lend).Input(!lend);
  if (lend) {
    scene[lent].Attach(kPanel);
    old_is_autohide_ = std::exchange(is_autohide_, false);
  } else {
    scene[lent].Detach();
    is_autohide_ = old_is_autohide_;
  }
  scene.Animate(kPanel, Property::Y, {{0, curve, kHiddenY}, {kSlideSeconds, curve, kShownY}});
}

// --- Dragging

void Inventory::StartDrag(const std::string& item) {
  Scene& scene = game_.scene;
  if (scene[item]->data.has_value()) return scene.StopDrag();  // it is still on its way back
  scene.SetCursor(CURSOR_NULL);
  if (const Thing* const thing = game_.app.pictures.FindThing(item)) {
    game_.interface.popup.PopupShow("pop_item", {thing->name});
  }
  m_dragging_object_ = item;
  scene[item].Input(false);
  carrier_.PickUp(Slot("itm", item), [this, item] { game_.scene[item].Input(true); });
  if (const Action own = m_objects_params_[item].drag_start) own();
}

void Inventory::StopDrag(const std::string& item) {
  Scene& scene = game_.scene;
  carrier_.Follow();
  carrier_.Stop(Slot("itm", item));
  scene[item].Input(false);
  DropItem(game_, item);
  const bool was_taken =
      std::exchange(m_dragging_object_, "") != item;  // taken for good: it has left the bar
  scene.SetCursor(CURSOR_DEFAULT);
  if (was_taken) return;
  scene.Find(item)->data = true;  // on its way back, where it can't be lifted
  ++count_fly_animation_playing_;
  carrier_.FlyBack(Slot("itm", item), Slot("sub", item), kItemScale, [this, item] {
    game_.scene[item].Input(true).Get()->data.reset();
    FlightEnded();
    Hide(false);
  });
}
