/*
 * Shows the things a search needs in a SlotBar of its own, in the place of the bag. Show fills the
 * slots before they slide in; Hide gives the place back at once but empties the slots only after
 * the slide, so they don't vanish on the way. Whether a thing is still to be found is told by its
 * picture's name, or by a tint where there is no such picture.
 */
#include "interface/item_panel.h"

#include "interface/foot_panel.h"
#include "shell/game.h"

namespace {

constexpr const char* kUnavailable = "_missing";  // the end of such a picture's name
constexpr Tint kMarked{0.5f, 0, 0};               // for what has no such picture

// "key_missing" becomes "key"; a name without the ending stays as it is.
std::string Available(std::string picture) {
  if (picture.ends_with(kUnavailable)) picture.resize(picture.size() - std::string(kUnavailable).size());
  return picture;
}

}  // namespace

ItemPanel::ItemPanel(Game& game) : game_(game), slots_(game, "itempanel") {
  slots_.lifted = [this] { game_.story.sound.PlayAudio("sfx", "audio/aud_ho_all_take"); };
  slots_.refused = [this] { game_.story.sound.PlayAudio("sfx", "audio/aud_ho_all_drop"); };
}

void ItemPanel::Init(float depth) {
  game_.interface.LoadWidget("itempanel");
  game_.interface.WidgetAdd("itempanel", depth);
  slots_.Init();
  reveal_.Init(game_.scene, "int_itempanel_impl",
               {.property = Property::Y, .hidden = kFootHiddenY, .shown = kFootShownY, .seconds = 0.4});
}

void ItemPanel::Show(const std::vector<Item>& items) {
  game_.interface.MakeWayForPanel(true);
  slots_.Clear();
  for (const Item& item : items) {
    slots_.Add(item.name, false);
    SetItemMark(item.name, item.marked);
  }
  // Hidden first, so the new things slide in even if the panel was already up.
  reveal_.HideAtOnce();
  reveal_.Show();
}

void ItemPanel::Hide() {
  if (!IsShown()) return;
  game_.interface.MakeWayForPanel(false);
  slots_.LetGo();
  reveal_.Hide([this] { slots_.Clear(); });
}

void ItemPanel::AddObjectAnim(const std::string& item, const std::string& scene_object, Action then) {
  if (!slots_.Has(item)) return;
  slots_.ShowObject(item);
  // The thing turns into its plain picture on the way, even while its slot still shows the missing
  // one.
  slots_.FlyIn(item, scene_object, Available(game_.scene[item]->picture), false, std::move(then));
}

void ItemPanel::SetItemMark(const std::string& item, bool marked) {
  if (!slots_.Has(item)) return;
  Ref object = game_.scene[item];
  // Taking the ending off first makes repeated marking harmless: it is never added twice.
  const std::string available = Available(object->picture), missing = available + kUnavailable;
  const bool has_picture = game_.scene.PictureSize(missing).has_value();
  object.Picture(marked && has_picture ? missing : available);
  object.Colour(marked && !has_picture ? kMarked : Tint{});
  object.Input(!marked);
}
