/*
 * Brings the objects of a room's scene into the state they have after a list of events, by
 * replaying that list. Set first hides in every place what is still to be shown, then takes the
 * events in order and offers each to every place. Do picks out the declarations that an event
 * belongs to, Leave clears up after a step, and Apply carries out the looks. The whole list is
 * known from the start, so joints and reactions are judged against all of it and not against the
 * events replayed so far.
 */
#include "story/room_look.h"

#include <algorithm>

#include "runtime/scene.h"

namespace story {

namespace {

constexpr double kLastFrame = 100;

class RoomLook {
 public:
  RoomLook(Scene& scene, const Room& room, const Names& done) : scene_(scene), room_(room), done_(done) {}

  void Set() {
    // Every place is hidden before the first event is replayed. Objects can also find a name
    // outside its place, so a later Begin could hide again what an event has already shown.
    for (const Place* const place : room_.Places()) Begin(*place);
    for (const std::string& event : done_) {
      for (const Place* const place : room_.Places()) Do(*place, event);
    }
  }

 private:
  bool IsDone(const std::string& event) const {
    return std::find(done_.begin(), done_.end(), event) != done_.end();
  }
  // An empty list counts as done. With the prefix use_, the items key and rope ask for use_key and
  // use_rope.
  bool AreDone(const Names& events, const std::string& prefix = "") const {
    return std::all_of(events.begin(), events.end(),
                       [&](const auto& event) { return IsDone(prefix + event); });
  }

  std::string Copy(const Place& place, const std::string& thing) const {
    return "spr_" + room_.name + "_" + place.name + "_" + thing;
  }
  // A name that the scene knows as it stands is taken alone. Otherwise key in the place desk may
  // mean spr_desk_key, obj_desk_key and so on, whichever exist; with none, the callers' loops do
  // nothing.
  std::vector<Ref> Objects(const Place& place, const std::string& thing) const {
    if (scene_.HasObject(thing)) return {scene_[thing]};
    std::vector<Ref> objects;
    for (const char* kind : {"spr_", "obj_", "anm_", "vid_"}) {
      const std::string name = kind + place.name + "_" + thing;
      if (scene_.HasObject(name)) objects.push_back(scene_[name]);
    }
    return objects;
  }

  // What some event will show can't be seen yet.
  void Begin(const Place& place) {
    for (const Step& step : place.steps) Hide(place, step.looks);
    for (const Joint& joint : place.joints) Hide(place, joint.looks);
    for (const Reaction& reaction : place.reactions) Hide(place, reaction.looks);
    for (const Note& note : place.notes) {
      for (Ref& page : Objects(place, note.name + "_big")) page.Opacity(0);
    }
  }
  void Hide(const Place& place, const Looks& looks) {
    using Verb = Look::Verb;
    for (const Look& look : looks) {
      if (look.verb == Verb::Copy) scene_[Copy(place, look.name)].Opacity(0);
      if (look.verb == Verb::Opens) scene_[look.name].Opacity(0);
      if (look.verb != Verb::Shown && look.verb != Verb::Loops) continue;
      for (Ref& object : Objects(place, look.name)) object.Opacity(0);
    }
  }

  void Do(const Place& place, const std::string& event) {
    for (const Step& step : place.steps) {
      if (step.Event() != event) continue;
      // Leave goes first so that the step's own looks have the last word, such as a Gone that
      // removes the clip Leave has just shown.
      Leave(place, step);
      Apply(place, step.looks);
    }
    for (const Joint& joint : place.joints) {
      // Any member's event matches here: with use_a and use_b both done, the looks are applied at
      // use_a and again at use_b.
      const bool is_last = std::any_of(joint.items.begin(), joint.items.end(),
                                       [&event](const auto& item) { return "use_" + item == event; });
      if (is_last && AreDone(joint.items, "use_")) Apply(place, joint.looks);
    }
    for (const Reaction& reaction : place.reactions) {
      const bool is_one = std::count(reaction.events.begin(), reaction.events.end(), event) > 0;
      if (is_one && AreDone(reaction.events)) Apply(place, reaction.looks);
    }
  }

  // What was taken is gone, what was pressed is over, and what was put somewhere lies there.
  void Leave(const Place& place, const Step& step) {
    if (step.kind == Step::Kind::Get) {
      scene_["spr_" + place.name + "_" + step.item].Delete();
      if (const std::string copy = Copy(place, step.item); scene_.HasObject(copy)) scene_[copy].Delete();
      return;
    }
    const std::string spot = "obj_" + place.name + "_" + step.Event();
    const std::string rest = "anm_" + place.name + "_" + step.Event();
    const Ref at = scene_[spot];
    // A clip is made only where the scene has none of its own, and takes position, depth and size
    // from the spot. That is why the spot is deleted last.
    if (step.kind == Step::Kind::Use && at && at->parent && !scene_.HasObject(rest)) {
      scene_.Make(rest, Kind::Clip, at->parent->name)
          .Picture("things/" + step.item)
          .Position(at->position)
          .Depth(at->depth)
          .Size(at->size);
    }
    if (step.kind == Step::Kind::Use && scene_.HasObject(rest)) scene_[rest].Opacity(1).Frame(kLastFrame);
    scene_[spot].Delete();
  }

  void Apply(const Place& place, const Looks& looks) {
    for (const Look& look : looks) {
      switch (look.verb) {
        case Look::Verb::Gone:
          for (Ref& object : Objects(place, look.name)) object.Delete();
          break;
        case Look::Verb::Shown:
        case Look::Verb::Loops:
          for (Ref& object : Objects(place, look.name)) object.Opacity(1);
          break;
        case Look::Verb::Rest:
          for (Ref& object : Objects(place, look.name)) object.Opacity(1).Frame(kLastFrame);
          break;
        case Look::Verb::Copy:
          scene_[Copy(place, look.name)].Opacity(1);
          break;
        case Look::Verb::Uncopy:
          scene_[Copy(place, look.name)].Delete();
          break;
        case Look::Verb::Opens:
          scene_[look.name].Opacity(1);
          break;
        case Look::Verb::Frees:
          break;
      }
    }
  }

  Scene& scene_;
  const Room& room_;
  const Names& done_;
};

}  // namespace

void SetLook(Scene& scene, const Room& room, const Names& done) { RoomLook(scene, room, done).Set(); }

}  // namespace story
