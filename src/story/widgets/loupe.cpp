/*
 * Lets the player drag a glass from the inventory over the place he is in and uncovers the spots
 * its lens touches. A press on the item runs TakeOut, which fades the glass in and starts the
 * drag; Carry then follows the pointer and tests the spots, and Drop puts the glass back. The last
 * find ends the drag through Finish. The handlers share one Loupe and keep it alive, and `place_`,
 * set by TakeOut, goes into the names that the other methods look up.
 */
#include "story/widgets/loupe.h"

#include <algorithm>
#include <memory>
#include <utility>

#include "interface/cursors.h"
#include "interface/reveal.h"
#include "runtime/json.h"
#include "shell/game.h"
#include "shell/names.h"

namespace {

constexpr const char* kWidget = "int_loupe";
constexpr const char* kLoupe = "obj_int_loupe";
constexpr const char* kLens = "obj_int_loupe_apply";
constexpr float kOverBag = 23;  // over the bag, whose place the panel takes
constexpr double kAppearSeconds = 1, kRestSeconds = 1.3;

const RevealManner kFade{.in = Curve::Decelerating, .out = Curve::Decelerating};
const RevealManner kSlide{.property = Property::Y, .hidden = 798, .shown = 706, .seconds = 0.6};

class Loupe {
 public:
  Loupe(Game& game, LoupeSearch search) : game_(game), search_(std::move(search)) {
    game.interface.LoadWidget("loupe");
    game.interface.WidgetAdd("loupe", kOverBag);
    loupe_.Init(game.scene, kLoupe, kFade);
  }

  void TakeOut() {
    const std::string& room = game_.rooms.GetCurrentRoom();
    // The glass stays in the bag in a room without the "rm_" prefix, or while deploy_inv has a
    // current name.
    if (!room.starts_with("rm_") || !game_.interface.deploy_inv.GetCurrentName().empty()) return;
    place_ = GetObjectName(game_.zones.IsInSubRoom() ? game_.zones.GetCurrentSubRoom() : room);
    game_.Lock(true);
    game_.interface.tutorial.TutorialHide();
    game_.scene[Item()].Opacity(0);
    Follow();
    ShowPanel();
    loupe_.Show([this] {
      game_.scene.LetGo();  // the press that took it out has also lifted its icon
      game_.interface.popup.PopupHide();
      game_.Lock(false);
      game_.scene.StartDrag(kLoupe);
    });
  }

  void Carry() {
    Follow();
    for (const std::string& place : search_.places) {
      const std::string spot = "obj_" + place_ + "_use_" + place;
      const bool is_new = game_.scene.HasObject(spot) && !game_.progress.IsEventDone("use_" + place);
      // A find that isn't the last lets the loop go on, so one move can uncover several spots.
      if (is_new && game_.scene.IsOver(spot, kLens) && Find(place)) return Finish();
    }
  }

  void Drop() {
    PutAway([this] { game_.Lock(false); });
  }

 private:
  std::string Item() const { return "inv_" + search_.item; }
  // The brackets make a std::string first, as two C strings can't be added: "spr" in "street1"
  // gives "spr_street1_taskpanel".
  std::string Panel(const char* kind) const { return kind + ("_" + place_) + "_taskpanel"; }
  bool HasPanel() const { return game_.scene.HasObject(Panel("spr")); }
  Json& PlaceRecord() const { return game_.progress.EventRecord("opn_" + place_); }

  void Follow() {
    Scene& scene = game_.scene;
    scene[kLoupe].Position(scene.PointerIn(kWidget));
    scene.SetCursor(CURSOR_NULL);  // whatever lies below wants another one
  }

  void ShowPanel() {
    if (!HasPanel()) return;
    game_.scene[Panel("spr")].Attach(kWidget);
    ShowCount(CountFound());
    panel_.Init(game_.scene, Panel("spr"), kSlide);
    panel_.Show();
    game_.interface.MakeWayForPanel(true);
  }

  int CountFound() const {
    return int(std::count_if(search_.places.begin(), search_.places.end(), [this](const std::string& place) {
      return game_.progress.IsEventDone("use_" + place);
    }));
  }

  void ShowCount(int found) {
    if (HasPanel())
      game_.scene[Panel("txt")].TextParam(0, std::to_string(int(search_.places.size()) - found));
  }

  // Was it the last?
  bool Find(const std::string& place) {
    const std::string event = "use_" + place, picture = "spr_" + place_ + "_" + place;
    Json& record = PlaceRecord();
    // This event isn't marked yet, so CountFound misses it: with 5 places and 4 done, `found` is 5
    // and this is the last.
    const int found = CountFound() + 1;
    const bool is_last = found == int(search_.places.size());
    ShowCount(found);
    if (is_last) {
      record["last_found_event"] = event;
    } else {
      record["found"] = found;
      game_.progress.SetEventDone(event);
    }
    game_.events.CallEventHandler(event + "_inv");
    game_.events.CallEventHandler(event + "_beg");
    game_.story.sound.PlayAudio("sfx", "audio/aud_hide_sfx");
    game_.scene.Animate(picture, Property::Opacity, {{0, smooth, 0}, {kAppearSeconds, smooth, 1}},
                        [this, event] { game_.events.CallEventHandler(event + "_end"); });
    return is_last;
  }

  // The screen stays locked, so that the player is still there when it goes on.
  void Finish() {
    game_.scene.StopDrag();
    PutAway({});
    // The last picture needs 1 second to appear, so a rest of 1.3 leaves room for its "_end"
    // handler before the search goes on.
    game_.scene.After(kRestSeconds, [this] {
      game_.Lock(false);
      if (search_.then) search_.then();
    });
  }

  // Leaves the screen locked. Drop unlocks it in `then`, Finish only after its rest.
  void PutAway(Action then) {
    game_.Lock(true);
    game_.scene[Item()].Opacity(1);
    game_.scene.SetCursor(CURSOR_DEFAULT);
    if (HasPanel()) {
      panel_.Hide();
      game_.interface.MakeWayForPanel(false);
    }
    loupe_.Hide(std::move(then));
  }

  Game& game_;
  const LoupeSearch search_;
  Reveal loupe_, panel_;
  std::string place_;  // where it was taken out: "street1"
};

}  // namespace

void AddLoupe(Game& game, LoupeSearch search) {
  // Built before the next line moves `search` away, after which its strings can't be relied on.
  const std::string item = "inv_" + search.item;
  const auto loupe = std::make_shared<Loupe>(game, std::move(search));
  game.interface.inventory.MakeItem(item).OnPress([loupe] { loupe->TakeOut(); });
  // The constructor has loaded the widget by now, so the glass can be looked up.
  Handlers& on = game.scene.Find(kLoupe)->on;
  // Start and move share a handler, so a spot already under the lens counts before the pointer
  // moves.
  on.drag_start = on.drag_move = [loupe] { loupe->Carry(); };
  on.drop = [loupe] { loupe->Drop(); };
}
