/*
 * Keeps the things the player carries in a SlotBar and slides the bag that holds them up and down
 * at the foot of the screen. Adding a thing makes its object, gives it a slot and, where it can,
 * flies it in from the scene. Closing always takes two steps: Hide only sets a short timer, and
 * StartHide decides when that fires whether the pointer, a flight, a dragged thing or the autohide
 * setting still needs the bar. Init has to come first, as it loads the widget that the other
 * methods reach by name.
 */
#include "interface/inventory.h"

#include <utility>

#include "interface/foot_panel.h"
#include "shell/game.h"
#include "story/answers.h"
#include "story/drops.h"
#include "story/openable.h"

namespace {

constexpr float kItemSize = 110;
constexpr double kBagSlideSeconds = 0.4, kCloseCheckSeconds = 0.1, kBagOpenSeconds = 10;

constexpr const char* kCloseTimer = "int_inventory_timer_active_portable";
constexpr const char* kBag = "int_inventory_impl";

}  // namespace

Inventory::Inventory(Game& game) : game_(game), slots_(game, "inventory") {
  slots_.arrows_wait = true;
  // With the pointer flag cleared here, the close check that `settled` asks for is not held up by
  // a pointer that was over the bar when the drag began.
  slots_.lifted = [this] {
    is_mouse_over_inventory_ = false;
    game_.story.notes.ShutBelow("root");  // it would take nothing, and hide what does
  };
  slots_.settled = [this] { Hide(); };
}

void Inventory::Init(float depth) {
  game_.interface.LoadWidget("inventory");
  game_.interface.WidgetAdd("inventory", depth);
  slots_.Init();
  for (const char* panel : {"spr_int_inventory", "obj_int_inventory_fairy"}) {
    game_.scene[panel].OnPress([this] { PressBackground(); });
  }
  for (const auto& [message, step] :
       {std::pair{"Command_Inventory_IncreaseZ", 1}, {"Command_Inventory_DecreaseZ", -1}}) {
    // The depth is read when the message comes, so steps add up: two increases raise the bar by 2.
    subscriptions_.push_back(game_.messages.Subscribe(message, [this, change = float(step)](const auto&) {
      Ref bar = game_.scene["int_inventory"];
      bar.Depth(bar->depth + change);
    }));
  }
}

std::string Inventory::PictureOf(const std::string& item) const {
  return "levels/" + game_.chapter.Home() + "/inv/" + item;
}

// --- Coming and going

void Inventory::AddObject(const std::string& item, const std::string& scene_object,
                          const std::string& picture, std::function<void()> then) {
  // All four conditions must hold for a flight. Without one the scene object goes at once; with
  // one it stays for the flight but takes no more presses.
  const bool is_in_the_air = game_.scene.HasObject(scene_object + "_morph");
  const bool has_bag = game_.scene.IsOnScreen(*game_.scene.Find("int_inventory"));
  const bool flies = has_bag && !game_.IsLoading() && !is_in_the_air && game_.scene.HasObject(scene_object);
  if (!scene_object.empty() && !flies) game_.scene[scene_object].Delete();
  if (flies) game_.scene[scene_object].Input(false);
  if (!has_bag) {  // in a visit the thing only goes
    if (then) then();
    return;
  }

  // Asked before Add, after which the item would always count as there.
  const bool is_new = !slots_.Has(item);
  MakeItem(item);
  slots_.Add(item, true);
  if (flies) {
    slots_.FlyIn(item, scene_object, picture.empty() ? PictureOf(item) : picture, is_new, std::move(then));
  } else if (then) {
    then();
  }
  // With autohide on and nothing flying, Show would find no need for the bar and ask for it to
  // close, so it is called only for a flight or a bar that stays open.
  if (flies || !is_autohide_) Show();
  CheckDeployInvPlus(game_);
}

void Inventory::DeleteObject(const std::string& item) {
  slots_.Remove(item);
  CheckDeployInvPlus(game_);
}

Ref Inventory::MakeItem(const std::string& item) {
  // Size and picture are set only when the object is first made, and the drop handler only where
  // there is none, so whatever others have changed on the object survives later calls.
  const bool is_new = !game_.scene.HasObject(item);
  Ref made = game_.scene.MakeStored(item, Kind::Plain);
  if (is_new) made.Size({kItemSize, kItemSize}).Get()->picture = PictureOf(item);
  if (!made->on.drop) made.Get()->on.drop = [this, item] { Drop(item); };
  return made;
}

// What is of no use there is answered as a press would be, unless it is only put back.
void Inventory::Drop(const std::string& item) {
  if (!DropItem(game_, item) && !IsUnderPointer() && !game_.interface.IsLocked()) SayWhatIsHere(game_);
}

void Inventory::SetCount(const std::string& item, const std::string& words) {
  const std::string label = "txt_" + item + "_count";
  // Plate and label are made once, as parts of the item's object; later calls only change the
  // words. Neither takes input, so a press on them is left to the thing itself.
  if (!game_.scene.HasObject(label)) {
    const std::string plate = "spr_" + item + "_count";
    MakeItem(item);
    constexpr Point kFoot{0, 57};  // it hides nothing of the thing
    game_.scene.Make(plate, Kind::Plain, item).Position(kFoot).Depth(99).Input(false);
    game_.scene[plate].Picture("interface/spr_int_inventory_count");
    game_.scene.Make(label, Kind::Text, item).Position(kFoot).Depth(100).Input(false);
    game_.scene.Find(label)->text.size = 27;
  }
  game_.scene[label].Words(words);
}

// --- Opening and closing

void Inventory::Slide(float y, Curve curve) {
  // Starting from the present height lets the bag turn round in the middle of a slide without a
  // jump.
  game_.scene.Animate(kBag, Property::Y,
                      {{0, curve, game_.scene[kBag]->position->y}, {kBagSlideSeconds, curve, y}});
}

void Inventory::Show(bool mouse_over) {
  const bool needed = count_flying() > 0 || !is_autohide_ || mouse_over;
  if (mouse_over) is_mouse_over_inventory_ = true;
  if (!needed) return Hide(false);
  // Set before the test for an open bar, so a call that finds it open sets the timer too. After
  // ten seconds Hide(false) drops the pointer flag and asks for the close check.
  game_.scene.SetTimer(
      kCloseTimer, kBagOpenSeconds, [this] { Hide(false); }, "int_inventory");
  if (is_inventory_opened_) return;
  is_inventory_opened_ = true;
  Slide(kFootShownY, Curve::Decelerating);
}

// It turns the bar over. While it opens, a second press is one too many.
void Inventory::PressBackground() {
  if (!is_inventory_opened_) {
    Show(true);
  } else if (!game_.scene.IsAnimated(kBag, Property::Y)) {
    // The opened flag turns true as soon as the slide begins, so only the running animation tells
    // a bar that is opening from one that is open.
    Hide(false);
  }
}

void Inventory::Hide(bool mouse_over) {
  is_mouse_over_inventory_ = mouse_over;
  Hide();
}

void Inventory::Hide() {
  // What counts is the state when the timer fires, not now: if the pointer leaves the bar and
  // Show(true) comes within the tenth of a second, the bar stays open.
  game_.scene.SetTimer(
      "int_inventory close check", kCloseCheckSeconds, [this] { StartHide(); }, "int_inventory");
}

void Inventory::StartHide() {
  // Nothing here tries again. Whatever ends the last need must call Hide once more, as `settled`
  // does after a drag.
  const bool needed =
      is_mouse_over_inventory_ || count_flying() > 0 || !is_autohide_ || !slots_.dragged().empty();
  if (!is_inventory_opened_ || needed) return;
  is_inventory_opened_ = false;
  Slide(kFootHiddenY, Curve::Accelerating);
}

void Inventory::SetAutohide(bool on, bool force) {
  is_autohide_ = on;
  game_.interface.hud_buttons.SetLock(on);
  // Only switching autohide off with `force` moves the bar, and then without a slide. The track is
  // stopped first, or a slide under way would go on changing the height set here.
  if (on || !force) return;
  is_inventory_opened_ = true;
  game_.scene.StopTrack(kBag, Property::Y);
  game_.scene[kBag].Y(kFootShownY);
}

void Inventory::HideInvPanel(const std::string& mini_game) {
  SwapPanel("obj_" + mini_game + "_invpanel", true);
}
void Inventory::ShowInvPanel(const std::string& mini_game) {
  SwapPanel("obj_" + mini_game + "_invpanel", false);
}

// The callers don't wait for this task. `lent` is taken by value because the caller's temporary
// string is gone by the time the coroutine goes on after its wait.
Task Inventory::SwapPanel(std::string lent, bool lend) {
  Scene& scene = game_.scene;
  constexpr Curve curve = Curve::Decelerating;
  const std::vector<Key> down{{0, curve, kFootShownY}, {kBagSlideSeconds, curve, kFootHiddenY}};
  // Only a bag that is fully up slides down before the swap; in any other position the panels
  // change places at once.
  if (scene[kBag]->position->y == kFootShownY) {
    scene.Animate(kBag, Property::Y, down);
    co_await scene.Wait(kBagSlideSeconds);  // the bar may slide it elsewhere meanwhile
  }
  scene["spr_int_inventory"].Visible(!lend).Input(!lend);
  if (lend) {
    scene[lent].Attach(kBag);
    // Autohide is off while the place is lent, so StartHide leaves the bar open. Lending and
    // taking back must alternate: a second lending in a row would keep `false` as the old setting.
    old_is_autohide_ = std::exchange(is_autohide_, false);
  } else {
    scene[lent].Detach();
    is_autohide_ = old_is_autohide_;
  }
  scene.Animate(kBag, Property::Y, {{0, curve, kFootHiddenY}, {kBagSlideSeconds, curve, kFootShownY}});
}
