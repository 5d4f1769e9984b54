/*
 * Prepares the objects of declared places and changes them as events happen. Build makes clips and
 * sparkles for the steps and hides what outcomes will show, so it has to run before any event is
 * applied. Looks are carried out by Apply, which blends things in and out while is_watched says so
 * and switches them at once otherwise. What has happened is asked of is_done_ and not kept here;
 * settled_ and read_places_ hold only what Build has found out. SetLook replays a list of events
 * through the same methods.
 */
#include "story/scenery.h"

#include <algorithm>

#include "shell/names.h"

using namespace story;

namespace {

constexpr double kUseSeconds = 1.2, kIdleSeconds = 0.5;
constexpr double kLastFrame = 100;
constexpr double kBlendSeconds = 0.2;  // what comes has come before what goes is gone

}  // namespace

// Only reports: nothing stops, and without an on_fault handler the gap passes in silence.
void Scenery::Expect(const std::string& name) const {
  if (!scene_.Find(name) && on_fault) on_fault("no place for " + name);
}

bool Scenery::AreDone(const Names& events) const {
  return std::all_of(events.begin(), events.end(), is_done_);
}

// --- How it begins

void Scenery::Build(const std::vector<Site>& sites) {
  // All objects are made before anything is hidden, because Hide looks up sparkles and clips by
  // name and would miss those not made yet.
  for (const Site& site : sites) MakeObjects(site);
  for (const Site& site : sites) {
    for (const Outcome& outcome : site.place->Outcomes()) Hide(site, outcome.looks);
  }
}

// The animations and sparkles that every step needs lie where its thing lies; a scene file only places the
// thing.
void Scenery::MakeObjects(const Site& site) {
  for (const Step& step : site.place->steps) {
    if (step.kind == Step::Kind::Get) {
      const std::string sprite = site.Object("spr", step.item);
      Expect(sprite);
      const Object* const object = scene_.Find(sprite);
      if (object && object->parent && !step.is_magic) {  // signs have a light of their own
        // The function keeps copies of position and size, not the object, which may be deleted
        // later. A thing of 50 by 40 at (100, 200) gets its sparkle at (110, 190).
        scene_.Make(site.Object("gfx", step.item), Kind::Sparkle, object->parent->name)
            .Depth(object->depth + 0.5f)
            .Get()
            ->position = Position(Late<Point>([at = object->position, extent = object->size] {
          const Point size = extent;
          return at + Point{size.x * 0.2f, -size.y * 0.25f};
        }));
      }
    } else {
      const std::string place = site.Object("obj", step.Event());
      Expect(place);
      if (step.kind == Step::Kind::Click) continue;
      const std::string missing = scene_[place]->picture;  // the idle hint doesn't give the answer away
      // The idle clip carries the spot's own picture, the other one that of the item. Both stay
      // hidden until something shows them.
      MakeLike(site.Object("anm", step.item + "_idle"), place, "shake", kIdleSeconds, missing);
      MakeLike(site.Object("anm", step.Event()), place, "settle", kUseSeconds, "things/" + step.item);
    }
  }
  for (const Note& note : site.place->notes) {
    const std::string small = site.Object("spr", note.name), big = small + "_big";
    for (const std::string& name : {small, big}) Expect(name);
    for (int page = 1; note.pages > 1 && page <= note.pages; ++page) Expect(big + "_" + std::to_string(page));
    scene_[big].Opacity(0).Input(false);
    if (Object* const open = scene_[big].Get()) open->is_mark = true;  // it is held up to be read
    // A held note starts from its own point at scale 0, not from where the scene file puts its big
    // picture.
    if (!note.held.empty()) scene_[big].Position(note.from).Scale(0);
    if (note.new_place.empty()) continue;
    const std::string aside = site.Object("spr", note.new_place);
    Expect(aside);
    // Only the position is kept, under the name of the small picture; Read moves the note there.
    read_places_[small] = scene_[aside]->position;
  }
}

// Makes a hidden clip that lies where the model lies. Nothing is made when the model is missing or
// has no parent, or when the scene already has an object of that name, so a clip placed by hand
// wins over a made one.
void Scenery::MakeLike(const std::string& name, const std::string& model, const std::string& motion,
                       double seconds, const std::string& picture) {
  const Object* const like = scene_.Find(model);
  if (!like || !like->parent || scene_.HasObject(name)) return;
  Ref made = scene_.Make(name, Kind::Clip, like->parent->name);
  made.Picture(picture).Position(like->position).Depth(like->depth + 0.25f).Opacity(0);
  made.Size(like->size);
  made.Get()->play.motion = motion;
  made.Get()->play.seconds = seconds;
}

// What some event will show starts hidden, and what it will free starts out of reach.
void Scenery::Hide(const Site& site, const Looks& looks) {
  // Hands out an object only the first time its name comes up, and an empty Ref after that. The
  // set is shared by all sites, so the first outcome to settle an object decides how it starts.
  const auto settle = [this](const std::string& name) -> Ref {
    return settled_.insert(name).second ? scene_[name] : Ref(scene_, nullptr);
  };
  for (const Look& look : looks) {
    const auto things = [&] {
      Names names = Objects(site, look.name);
      if (names.empty()) Expect(site.Object("*", look.name));
      return names;
    };
    switch (look.verb) {
      case Look::Verb::Shown:
      case Look::Verb::Loops:
        for (const std::string& name : things()) scene_[name].Opacity(0);
        break;
      case Look::Verb::Frees:
        for (const std::string& name : things()) settle(name).Input(false);
        // The sparkle waits with its thing; Frees in Apply wakes both.
        if (const std::string sparkle = site.Object("gfx", look.name); scene_.HasObject(sparkle)) {
          settle(sparkle).Active(false);
        }
        break;
      case Look::Verb::Copy:
        Expect(site.Copy(look.name));
        settle(site.Copy(look.name)).Opacity(0);
        break;
      case Look::Verb::Uncopy:
        Expect(site.Copy(look.name));
        break;
      case Look::Verb::Opens:
        Expect(look.name);
        // A way is named in full, without its site. Opens in Apply undoes all three settings.
        settle(look.name).Opacity(0).Input(false).Active(false);
        break;
      case Look::Verb::Gone:
      case Look::Verb::Rest:
        // Called for its check alone: nothing starts differently, but a look that matches no
        // object is reported.
        things();
        break;
    }
  }
}

// --- What events leave

Names Scenery::Objects(const Site& site, const std::string& thing) const {
  if (scene_.HasObject(thing)) return {thing};
  Names names;
  for (const char* kind : {"spr", "obj", "anm", "vid"}) {
    const std::string name = site.Object(kind, thing);
    if (scene_.HasObject(name)) names.push_back(name);
  }
  return names;
}

// Before the player's eyes nothing is there all at once, and nothing gone.
void Scenery::Appear(const std::string& name) {
  const Ref thing = scene_[name];
  if (is_watched() && thing->opacity == 0 && scene_.IsOnScreen(*thing)) {
    scene_.Fade(name, 1, kBlendSeconds);
  } else {
    scene_[name].Opacity(1);
  }
}

void Scenery::Vanish(const std::string& name) {
  if (is_watched()) {
    scene_[name].FadeAway(kBlendSeconds);
  } else {
    scene_[name].Delete();
  }
}

void Scenery::Apply(const Site& site, const Looks& looks) {
  for (const Look& look : looks) {
    const std::string sparkle = site.Object("gfx", look.name), copy = site.Copy(look.name);
    switch (look.verb) {
      case Look::Verb::Gone:
        for (const std::string& name : Objects(site, look.name)) Vanish(name);
        if (scene_.HasObject(sparkle)) scene_[sparkle].Delete();
        break;
      case Look::Verb::Shown:
        for (const std::string& name : Objects(site, look.name)) Appear(name);
        break;
      case Look::Verb::Frees:
        for (const std::string& name : Objects(site, look.name)) scene_[name].Input(true);
        if (scene_.HasObject(sparkle)) scene_[sparkle].Active(true);
        break;
      case Look::Verb::Rest:
        for (const std::string& name : Objects(site, look.name)) {
          // The frame is set before the clip appears, so that no earlier frame shows while it
          // fades in.
          scene_[name].Frame(kLastFrame);
          Appear(name);
        }
        break;
      case Look::Verb::Loops:
        for (const std::string& name : Objects(site, look.name)) {
          Appear(name);
          scene_.Play(name, {}, true);
        }
        break;
      case Look::Verb::Copy:
        if (scene_.HasObject(copy)) Appear(copy);
        break;
      case Look::Verb::Uncopy:
        if (scene_.HasObject(copy)) Vanish(copy);
        break;
      case Look::Verb::Opens:
        scene_[look.name].Input(true).Active(true);
        Appear(look.name);
        // Told last, when the way already takes input and has begun to appear.
        if (on_way_open) on_way_open(look.name);
        break;
    }
  }
}

// Removes the sparkle and, for a zone, the copy in the room, but not the thing itself: Redo
// deletes that on its own. Magic steps were given no sparkle in MakeObjects.
void Scenery::Take(const Site& site, const Step& step) {
  if (!step.is_magic) scene_[site.Object("gfx", step.item)].Delete();
  if (const std::string copy = site.Copy(step.item); site.IsZone() && scene_.HasObject(copy)) {
    scene_[copy].Delete();
  }
  Apply(site, step.looks);
}

// The spot goes for uses and clicks alike; only a use has an idle clip to remove.
void Scenery::Begin(const Site& site, const Step& step) {
  Vanish(site.Object("obj", step.Event()));
  if (step.kind == Step::Kind::Use) scene_[site.Object("anm", step.item + "_idle")].Delete();
}

// A rebuilt game runs every member's end of a joint; each finds it done and shows it open.
void Scenery::Finish(const Site& site, const Step& step) {
  // A use normally leaves its clip at rest. That default is skipped when one of the step's looks
  // names the same event and clears it, since the declaration then settles the matter itself.
  const bool is_settled = std::any_of(step.looks.begin(), step.looks.end(), [&step](const Look& look) {
    return look.name == step.Event() && look.Clears();
  });
  if (step.kind == Step::Kind::Use && !is_settled) Apply(site, rest(step.Event()));
  Apply(site, step.looks);
  if (step.kind != Step::Kind::Use) return;
  for (const Joint& joint : site.place->joints) {
    const bool is_member = std::find(joint.items.begin(), joint.items.end(), step.item) != joint.items.end();
    // AreDone asks is_done_ and not the step at hand, so the use that completes a joint has to be
    // on record before Finish is called.
    if (is_member && AreDone(joint.Events())) Apply(site, joint.looks);
  }
}

// Only notes with a new place have an entry from MakeObjects; others stay where they are.
void Scenery::Read(const Site& site, const Note& note) {
  const auto place = read_places_.find(site.Object("spr", note.name));
  if (place != read_places_.end()) scene_[place->first].Position(place->second);
}

// Keeps no memory of having run: once all its events are done, every further call applies the
// looks again.
bool Scenery::React(const Site& site, const Reaction& reaction) {
  if (!AreDone(reaction.events)) return false;
  Apply(site, reaction.looks);
  return true;
}

void Scenery::Rest(const Room& room, const Turn& turn) {
  // An empty zone means the room itself: the animation door gives anm_hall_door for the room hall,
  // and anm_desk_door for the zone desk.
  const std::string place = "anm_" + (turn.zone.empty() ? room.name : turn.zone) + "_";
  for (const Played& part : turn.played) scene_[place + part.animation].Opacity(1).Frame(kLastFrame);
}

void story::ShowFound(Scene& scene, const Search& search, const std::string& thing) {
  if (search.appears) {
    scene[thing].Opacity(1);
    return;
  }
  scene[thing].Delete();
  if (const std::string instead = thing + "_found"; scene.HasObject(instead)) scene[instead].Opacity(1);
}

// --- Without a game

// What was taken is in nobody's bag, and what is done at a place leaves it at once.
static void Redo(Scene& scene, Scenery& scenery, const Site& site, const std::string& event) {
  for (const Step& step : site.place->steps) {
    if (step.Event() != event) continue;
    if (step.kind == Step::Kind::Get || step.is_loose) scene[site.Object("spr", step.item)].Delete();
    if (step.kind == Step::Kind::Get) {
      for (const std::string& part : step.parts) scenery.Apply(site, gone(part));
      scenery.Take(site, step);
    } else {
      scenery.Begin(site, step);
      scenery.Finish(site, step);
    }
  }
  for (const Note& note : site.place->notes) {
    if (note.event == event) scenery.Read(site, note);
  }
  if (IsFind(event)) scenery.Apply(site, gone(GetObjectName(event)));
  for (const Search& search : site.place->searches) {
    // A search is replayed as a whole at its win: for the place attic that is win_atticho, and
    // then all things from 1 to count are shown as found.
    if (event != "win_" + site.place->name + "ho") continue;
    for (int i = 1; i <= search.count; ++i) {
      for (const std::string& thing : search.Things(site.place->name, i)) ShowFound(scene, search, thing);
    }
  }
  for (const Reaction& reaction : site.place->reactions) {
    if (std::count(reaction.events.begin(), reaction.events.end(), event) > 0) scenery.React(site, reaction);
  }
}

void story::SetLook(Scene& scene, const Room& room, const Names& done) {
  const std::set<std::string> events(done.begin(), done.end());
  // The lambda refers to the local set, which therefore has to outlive scenery. is_watched keeps
  // its default of false, so every change takes effect at once.
  Scenery scenery(scene, [&events](const std::string& event) { return events.contains(event); });
  std::vector<Site> sites;
  for (const Place* const place : room.Places()) sites.push_back({&room, place});
  scenery.Build(sites);
  for (const std::string& event : done) {
    for (const Site& site : sites) Redo(scene, scenery, site, event);
    for (const Turn& turn : room.turns) {
      if (turn.event == event) scenery.Rest(room, turn);
    }
  }
}
