/*
 * Runs a hidden-object scene in two stages: things are gathered from a heap into the item panel,
 * then each is put in its place. GetObject opens the "heap" lock and sends the thing to the panel,
 * and Arrived makes it usable there. PressPlace opens a closed case, and UseItem leads a fitting
 * drop to HoItemFind, which counts the find and completes the scene. Restore rebuilds the same end
 * states from the record without the flights.
 */
#include "story/puzzles/ho_places.h"

#include <algorithm>

#include "interface/cursors.h"
#include "interface/see_off.h"
#include "runtime/json.h"
#include "shell/game.h"
#include "story/answers.h"
#include "story/drops.h"

bool HoPlaces::AreAllFound() const {
  return std::none_of(plan_.entries.begin(), plan_.entries.end(),
                      [this](const HoEntry& entry) { return IsInHeap(entry); });
}

// --- What can be done

HoScene::Names HoPlaces::Objects(const HoEntry& entry) const {
  Names names = plan_.Things(entry);
  names.push_back(Item(entry));
  names.push_back(UsePlace(entry));
  return names;
}

std::set<std::string> HoPlaces::Live() const {
  std::set<std::string> live;
  for (const HoEntry& entry : plan_.entries) {
    const Names things = plan_.Things(entry);
    if (record().Left(entry) == 0) continue;
    if (entry.last) {
      if (IsLastLeft()) live.insert(things.begin(), things.end());
    } else if (IsInHeap(entry)) {
      live.insert(things.begin(), things.end());
    } else if (!flying_.contains(entry.name)) {
      // While its thing is flying, the item is neither in the heap nor in the panel, so neither
      // can be used.
      live.insert(Item(entry));
    }
    // An entry with `after` has its place opened up once that other entry is fully placed. The
    // place is live even while its item is in the heap, so that a press there can be answered.
    const bool is_reached = entry.after.empty() || record().Left(Entry(entry.after)) == 0;
    if (is_reached && !entry.last) live.insert(UsePlace(entry));
  }
  return live;
}

std::vector<HoScene::Names> HoPlaces::Ways(const HoEntry& entry) const {
  if (entry.last || IsInHeap(entry)) return {plan_.Things(entry)};
  if (!AreAllFound()) return {};  // its place refuses it
  if (IsClosed(entry)) return {{UsePlace(entry)}};
  return {{Item(entry), UsePlace(entry)}};
}

// --- Finding

void HoPlaces::Bind(const HoEntry& entry, const std::string& thing) {
  // The last entry has no item or place of its own and is found by a plain press, as in the base
  // class.
  if (entry.last) return HoScene::Bind(entry, thing);
  Scene& scene = game_.scene;
  scene[UsePlace(entry)]
      .OnPress([this, &entry] { PressPlace(entry); })
      .OnHover(HoverCursor(game_, CURSOR_USE));
  scene[Item(entry)].OnHover(HoverCursor(game_, CURSOR_GET));
  Handlers& on = scene.Find(Item(entry))->on;
  on.drag_start = [this] { CloseNote(); };
  on.drop = [this, &entry] { UseItem(entry); };
}

void HoPlaces::BindLock(const HoEntry& entry, const std::string& lock) {
  // The "case" lock needs nothing here, as PressPlace, bound above, opens it.
  if (lock != "heap") return;
  for (const std::string& thing : plan_.Things(entry)) {
    game_.scene[thing]
        .OnPress([this, &entry, thing] { GetObject(entry, thing); })
        .OnHover(HoverCursor(game_, CURSOR_GET));
  }
}

// It counts from the press on, and the next one can be pressed while it flies. What lies there in parts comes
// together where it was pressed.
Task HoPlaces::GetObject(const HoEntry& entry, std::string thing) {
  constexpr double kJoinSeconds = 1;
  Scene& scene = game_.scene;
  // Marked as flying before the heap lock opens and input is refreshed, otherwise Live would
  // already offer the item.
  flying_.insert(entry.name);
  SetOpen(entry, "heap");
  RefreshInput();
  game_.story.sound.Effect("aud_ho_" + plan_.name + "_click");
  for (const std::string& part : plan_.Things(entry)) {
    if (part == thing) continue;
    const std::vector<Key> way{{0, smooth, scene[part]->position},
                               {kJoinSeconds, smooth, scene[thing]->position}};
    // Awaited inside the loop, so the parts come one at a time: a thing in three parts takes two
    // seconds before it flies off.
    co_await scene.Animated(part, Property::Position, way);
    scene[part].Delete();
  }
  game_.interface.item_panel.AddObjectAnim(Item(entry), thing, [this, &entry] { Arrived(entry); });
}

void HoPlaces::Arrived(const HoEntry& entry) {
  flying_.erase(entry.name);
  game_.interface.item_panel.SetItemMark(Item(entry), false);
  RefreshInput();
  if (AreAllAtHand()) Opened();
}

void HoPlaces::Opened() {
  if (plan_.pages.empty()) return;
  // A plan with a single page shows the same one at both stages.
  game_.story.tutorials.TutorialShow(AreAllAtHand() ? plan_.pages.back() : plan_.pages.front());
}

// --- Placing

void HoPlaces::PressPlace(const HoEntry& entry) {
  if (!AreAllAtHand()) return SayOrTap(game_, "bbt_" + plan_.name + "_early");
  if (!IsClosed(entry)) return Tap(game_);
  SetOpen(entry, "case");
  game_.story.sound.Effect("aud_ho_" + plan_.name + "_click_3");
  ShowOpen(entry);
}

void HoPlaces::ShowOpen(const HoEntry& entry) {
  constexpr double kOpens = 0.15;
  const std::string closed = plan_.Thing(entry.name + "_case_close");
  // Where both names lead to the same object there is no separate lid, and fading it would take
  // the case away as well.
  if (closed != plan_.Case(entry)) game_.scene[closed].FadeAway(kOpens);
  if (game_.scene.HasObject(plan_.Case(entry))) game_.scene.Fade(plan_.Case(entry), 1, kOpens);
}

void HoPlaces::UseItem(const HoEntry& entry) {
  if (!IsLetGoOn(game_, UsePlace(entry))) return;
  // A drop on a closed case merely opens it, and a second drop is needed to place the item. Before
  // all are at hand, PressPlace answers with its early remark.
  if (!AreAllAtHand() || IsClosed(entry)) return PressPlace(entry);  // that opens it
  HoItemFind(entry);
}

void HoPlaces::HoItemFind(const HoEntry& entry) {
  Scene& scene = game_.scene;
  const std::string item = Item(entry), holder = plan_.Case(entry), used = plan_.Thing(entry.name + "_used");
  game_.story.sound.Effect("aud_ho_" + plan_.name + "_" + entry.sound);
  game_.interface.item_panel.DeleteObject(item);
  scene[item].Delete();
  scene[UsePlace(entry)].Delete();
  scene[used].Opacity(1);
  if (scene.HasObject(holder)) {
    // Hung on the case without moving, so that it leaves together with it.
    scene[used].AttachKeepingPlace(holder);
    SeeOff(game_, holder, "");
  }
  AddFind(entry, item);
  if (IsWon()) Complete();
}

// --- The panel, and what a saved game left

void HoPlaces::ShowList() {
  if (IsLastLeft()) return HoScene::ShowList();
  std::vector<ItemPanel::Item> items;
  for (const HoEntry& entry : plan_.entries) {
    // Placed items drop out of the list. The flag marks those still to be found, and Arrived
    // clears it.
    if (!entry.last && record().Left(entry) > 0) items.push_back({Item(entry), IsInHeap(entry)});
  }
  game_.interface.item_panel.Show(items);
}

void HoPlaces::Restore() {
  Scene& scene = game_.scene;
  for (const HoEntry& entry : plan_.entries) {
    if (entry.last) continue;
    // The lock was opened at the press, so a thing that was still flying is restored as already
    // gathered.
    if (!IsInHeap(entry)) {
      for (const std::string& thing : plan_.Things(entry)) {
        if (scene.HasObject(thing)) scene[thing].Delete();
      }
    }
    if (!IsClosed(entry)) ShowOpen(entry);
    if (record().Left(entry) > 0) continue;
    scene[UsePlace(entry)].Delete();
    const std::string used = plan_.Thing(entry.name + "_used");
    // Ends as HoItemFind does: a case has left with its content, so both go, while an item without
    // a case stays in view.
    if (scene.HasObject(plan_.Case(entry))) {
      scene[plan_.Case(entry)].Delete();
      scene[used].Delete();
    } else {
      scene[used].Opacity(1);
    }
  }
}
