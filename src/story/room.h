#pragma once
#include <functional>
#include <map>
#include <set>
#include <string>
#include <utility>
#include <vector>

#include "runtime/geometry.h"
#include "story/story_video.h"

class Game;

// A room is a value: it says what is special about its scene, and the stage (stage.h) works out the rest.
// Names in a declaration are stems: in the zone `dollhouse1` of the room `attic1` the thing `tower1` is the
// sprite `spr_dollhouse1_tower1` with the sparkle `gfx_dollhouse1_tower1`, and `use_tower1` is both an event
// and the place where the thing belongs. The room's own view follows by itself where the scene file `shows`
// the zone there.
namespace story {

using Names = std::vector<std::string>;
Names InOrder(const std::string& events);  // that stand there with blanks between them

// What follows an action: a plain function of the game, or a task.
using Then = std::function<void(Game&)>;
// A mini-game begins, which code of a room may ask for: else it says use("puff1").begins("cashier1").
Then begins(const std::string& mini_game);

// --- Looks: what an event does to the picture. They are data, so that live play, the rebuilding of a saved
// game, the scene's first state and the checks all read the same list. Each can run again without harm, and
// what one deletes no other brings back, so their order does not matter.
struct Look {
  enum class Verb { Gone, Shown, Frees, Rest, Loops, Copy, Uncopy, Opens };
  Verb verb;
  std::string name;

  // Until then the thing is in the way.
  bool Clears() const { return verb == Verb::Gone || verb == Verb::Rest; }
  // Until then it is out of reach.
  bool Admits() const { return verb == Verb::Frees || verb == Verb::Opens; }
};
using Looks = std::vector<Look>;

template <class... More>
Looks MakeLooks(Look::Verb verb, More... names) {
  return {Look{verb, names}...};
}

// The thing goes, with its sparkle.
template <class... More>
Looks gone(More... names) {
  return MakeLooks(Look::Verb::Gone, names...);
}
// It appears.
template <class... More>
Looks shown(More... names) {
  return MakeLooks(Look::Verb::Shown, names...);
}
// It can be pressed from now on, and sparkles.
template <class... More>
Looks frees(More... names) {
  return MakeLooks(Look::Verb::Frees, names...);
}
// An animation is over: its last picture stays.
template <class... More>
Looks rest(More... names) {
  return MakeLooks(Look::Verb::Rest, names...);
}
// An animation appears and never ends: a lamp that flickers.
template <class... More>
Looks loops(More... names) {
  return MakeLooks(Look::Verb::Loops, names...);
}
// Seen from the room, something may need a drawing of its own: `spr_attic1_dollhouse1_tower1`. This copy
// appears, or goes.
template <class... More>
Looks copy(More... names) {
  return MakeLooks(Look::Verb::Copy, names...);
}
template <class... More>
Looks uncopy(More... names) {
  return MakeLooks(Look::Verb::Uncopy, names...);
}
// A copy that was shut is open now: swap("door") takes away `door_close` and shows `door_open`.
Looks swap(const std::string& name);
// The way to another scene is open: its gate shows, takes presses and blinks. By the gate's full name.
template <class... More>
Looks opens(More... gates) {
  return MakeLooks(Look::Verb::Opens, gates...);
}

template <class... More>
Looks Join(Looks all, const More&... more) {
  (all.insert(all.end(), more.begin(), more.end()), ...);
  return all;
}

// It appears, and can be pressed from now on.
template <class... More>
Looks offers(More... names) {
  return Join(shown(names...), frees(names...));
}

// --- What follows: the same words for a step, a turn of the story, a video or a conversation.
struct Sequel {
  std::string remark;      // Anna says it; one that begins with "sub_" is heard as well
  std::string next_task;   // the current key task is done, and this one begins
  bool is_first = false;   // no task is done by it
  Then once_read;          // follows when the player has read that
  std::string soundtrack;  // the ambient music stays away from it for so long
  double soundtrack_seconds = 0;
  std::string next_room;  // the player is there next, and it is dark until then
  std::string mini_game;  // that begins
  Then run;
};

template <class Self>
struct Followed {
  Sequel sequel;

  Self says(std::string id) && { return sequel.remark = std::move(id), Me(); }
  Self task(std::string id) && { return sequel.next_task = std::move(id), Me(); }
  Self once_read(Then what) && { return sequel.once_read = std::move(what), Me(); }
  Self first_task(std::string id) && { return sequel.is_first = true, std::move(*this).task(std::move(id)); }
  Self music(std::string path, double seconds) && {
    return sequel.soundtrack = std::move(path), sequel.soundtrack_seconds = seconds, Me();
  }
  Self leads_to(std::string room_name) && { return sequel.next_room = std::move(room_name), Me(); }
  Self begins(std::string name) && { return sequel.mini_game = std::move(name), Me(); }
  Self then(Then what) && { return sequel.run = std::move(what), Me(); }

 protected:
  Self Me() { return std::move(static_cast<Self&>(*this)); }
};

// An animation of the place, with its sound.
struct Played {
  std::string animation, sound;
};

// What an action does: the same words for a step and for several together.
template <class Self>
struct Acted : Followed<Self> {
  // After the action's own animation, one after the other; the last picture stays.
  std::vector<Played> played;
  Names hidden;             // out of the way as these begin, and gone for good
  bool is_used_up = false;  // so is what was used
  Names taken_along;        // items that lie with it or would be in the way: taken as it begins
  Names brought;            // items that its animation brings to light: taken as it ends
  Looks looks;

  Self plays(std::string name, std::string sound = "") && {
    return played.push_back({std::move(name), std::move(sound)}), this->Me();
  }
  template <class... More>
  Self hides(More... names) && {
    return hidden = Names{names...}, this->Me();
  }
  Self used_up() && { return is_used_up = true, this->Me(); }
  template <class... More>
  Self takes(More... items) && {
    return taken_along = Names{items...}, this->Me();
  }
  template <class... More>
  Self yields(More... items) && {
    return brought = Names{items...}, this->Me();
  }
  template <class... More>
  Self end(const More&... more) && {
    return looks = Join({}, more...), this->Me();
  }
};

// What is left to see of an action that `played` and `hidden` such things, beside the looks that say so.
Looks Remains(const Looks& said, const std::vector<Played>& played, const Names& hidden);
template <class Act>
Act Settled(Act act) {
  if (act.is_used_up) {
    for (const std::string& event : act.Events()) act.hidden.push_back(event);
  }
  act.looks = Remains(act.looks, act.played, act.hidden);
  return act;
}

// --- Steps: what the player does at a place.
struct Step : Acted<Step> {
  enum class Kind { Get, Use, Click };
  Kind kind = Kind::Get;
  std::string item;
  std::string whole;       // Get: the item that this is a piece of
  std::string used_item;   // Use: the item, when it has several uses
  std::string tool;        // Click: an item that does it, too, and is kept
  std::string sound_name;  // of the action; a use has one by its item
  std::string idle_sound;  // Use: when the place is pressed without the item
  std::string sibling;     // Use: an item whose place stirs along with this one
  std::string partner;     // Use: an item that changes that sound once it has been used, and what stirs then
  std::string partner_sound;
  std::string given_back;     // an item that comes into the bag once more
  bool stays_in_bag = false;  // Use: the item has more to do
  bool is_loose = false;      // Use: the item is never in the bag: it is dragged from where it lies
  std::string missed;         // and this is said when it is let go anywhere else
  bool is_magic = false;      // Get: a sign that flies into the spell scale. Use: a spell dragged from there
  bool is_free = false;       // it takes no energy; what is got so comes without a sound
  bool can_stay = false;      // Get: without energy it stays where it is, also when it would be taken along
  double silence = 0;         // Use: for so many seconds all music holds its breath
  Names parts;                // Get: what is fixed to it and goes along

  std::string Event() const;  // "use_keyg1"
  Names Events() const { return {Event()}; }
  // What is dragged for a use: "keyg1"; "carcass3" for use("carcass3_1").of("carcass3").
  const std::string& Used() const { return !tool.empty() ? tool : used_item.empty() ? item : used_item; }

  Step piece_of(std::string item_name) && { return whole = std::move(item_name), Me(); }
  Step by(std::string item_name) && { return tool = std::move(item_name), Me(); }
  Step of(std::string item_name) && { return used_item = std::move(item_name), Me(); }
  Step keeps() && { return stays_in_bag = true, Me(); }
  Step lies_here(std::string remark_on_miss = "") && {
    return is_loose = true, missed = std::move(remark_on_miss), Me();
  }
  Step free() && { return is_free = true, Me(); }
  Step may_stay() && { return can_stay = true, Me(); }
  Step into_scale() && { return is_magic = true, Me(); }
  Step from_scale() && { return is_magic = true, Me(); }
  Step returns(std::string item_name) && { return given_back = std::move(item_name), Me(); }
  Step sound(std::string name) && { return sound_name = std::move(name), Me(); }
  Step idle(std::string name, std::string other = "") && {
    return idle_sound = std::move(name), sibling = std::move(other), Me();
  }
  Step idle_with(std::string other, std::string name) && {
    return partner = std::move(other), partner_sound = std::move(name), Me();
  }
  Step hushes(double seconds) && { return silence = seconds, Me(); }
  template <class... More>
  Step with(More... things) && {
    return parts = Names{things...}, Me();
  }
};
Step get(std::string item);     // a thing to take
Step use(std::string item);     // a thing of the inventory to put where it belongs
Step click(std::string thing);  // something to press

// Uses that open one thing together. Whichever comes last plays the rest.
struct Joint : Acted<Joint> {
  Names items;
  std::map<std::string, std::string> last_sounds;  // of the first animation, when this item came last

  Names Events() const;  // "use_keyg1", for each

  Joint sounds(const std::string& last_item, std::string sound) && {
    return last_sounds[last_item] = std::move(sound), Me();
  }
};
template <class... More>
Joint joint(More... items) {
  Joint made;
  made.items = Names{items...};
  return made;
}

// A paper to read: the small picture lies in the place, a large one opens over it. One that `holds` something
// lets the player work on it while it is open.
struct Note {
  std::string name;
  std::string remark;       // said when it is open
  std::string voice;        // reads it, the first time only
  std::string taken_along;  // reading it also takes this item
  std::string event;        // done by reading it: "clk_note2"
  std::string new_place;    // where it lies once that is done: an object of the place
  std::string mark;         // it is folded until the open page is pressed, which is remembered by this
  std::string unfolding;    // and what is heard then
  int pages = 1;            // `spr_<zone>_<note>_big_1` and so on, when it has several
  Names held;               // events of what lies on the open note
  Point from;               // a note that holds something: where it grows from

  Note says(std::string id) && { return remark = std::move(id), std::move(*this); }
  Note spoken(std::string sound) && { return voice = std::move(sound), std::move(*this); }
  Note takes(std::string item) && { return taken_along = std::move(item), std::move(*this); }
  Note read_as(std::string event_name) && { return event = std::move(event_name), std::move(*this); }
  Note then_lies(std::string object) && { return new_place = std::move(object), std::move(*this); }
  Note unfolds(std::string remembered_as, std::string sound = "audio/aud_paper") && {
    return mark = std::move(remembered_as), unfolding = std::move(sound), std::move(*this);
  }
  Note leaves(int count) && { return pages = count, std::move(*this); }
  template <class... More>
  Note holds(Point grows_from, More... events) && {
    return from = grows_from, held = Names{events...}, std::move(*this);
  }
};
Note note(std::string name);

// A small search in a zone for what lies there: `spr_<zone>_obj1` and so on, or for pairs the halves
// `spr_<zone>_obj1_1` and `spr_<zone>_obj1_2`. It is won as `win_<zone>ho` and hands over a prize, which the
// scene file draws as `spr_<zone>_ho_win`, outside of the zone; its panel hangs in `obj_<zone>_mini_ho`, as
// in dressingroom3.xml. Words are `tsk_<zone>ho_task1` and so on.
struct Search {
  // How the things are told: by their shapes, by their names, by how many are left, or by their other halves.
  enum class Kind { Silhouettes, Words, Counted, Pairs };
  Kind kind = Kind::Silhouettes;
  int count = 6;
  Names earlier;                                      // it begins once these events are done
  std::string item;                                   // the prize
  std::string last, last_sound;                       // an animation of the zone when all is found
  std::string behind, behind_sound;                   // one that goes on behind the prize
  std::string click_sound, right_sound, wrong_sound;  // of halves
  bool appears = false;                               // what is found fades in, and stays
  std::map<int, std::string> locks;                   // thing -> the event before which it can't be found
  std::map<int, int> shared;                          // thing -> the one whose place on the panel it shares
  std::set<int> singles;                              // pairs of which one half is all there is

  Search silhouettes(int number) && { return Of(Kind::Silhouettes, number); }
  Search words(int number) && { return Of(Kind::Words, number); }
  Search counted(int number) && { return Of(Kind::Counted, number); }
  Search pairs(int number) && { return Of(Kind::Pairs, number); }
  Search prize(std::string item_name) && { return item = std::move(item_name), std::move(*this); }
  Search plays(std::string animation, std::string sound = "") && {
    return last = std::move(animation), last_sound = std::move(sound), std::move(*this);
  }
  Search plays_behind(std::string animation, std::string sound = "") && {
    return behind = std::move(animation), behind_sound = std::move(sound), std::move(*this);
  }
  Search fades_in() && { return appears = true, std::move(*this); }
  Search locked(int thing, std::string event) && { return locks[thing] = std::move(event), std::move(*this); }
  Search shares(int thing, int with) && { return shared[thing] = with, std::move(*this); }
  Search single(int pair) && { return singles.insert(pair), std::move(*this); }
  Search sounds(std::string click, std::string right, std::string wrong) && {
    click_sound = std::move(click), right_sound = std::move(right), wrong_sound = std::move(wrong);
    return std::move(*this);
  }
  // The objects of one thing, which counts from 1: itself, or its halves.
  Names Things(const std::string& zone, int thing) const;

  template <class... More>
  Search starts_after(More... events) && {
    return earlier = Names{events...}, std::move(*this);
  }

 private:
  Search Of(Kind what, int number) { return kind = what, count = number, std::move(*this); }
};
inline Search search() { return {}; }

// What follows when all of these events are done, wherever that happens: a won puzzle, a video seen, a use in
// another zone. It runs at once when the last one happens, and again when a saved game is rebuilt.
struct Reaction {
  Names events;
  std::string pressed;  // what the hint points at for the event, if anything: it is done here, by a press
  Names brought;        // items that come to light: taken, unless they have been
  Looks looks;
  Then next;

  Reaction at(std::string thing) && { return pressed = std::move(thing), std::move(*this); }
  Reaction then(Then run) && { return next = std::move(run), std::move(*this); }
  template <class... More>
  Reaction yields(More... items) && {
    return brought = Names{items...}, std::move(*this);
  }
  template <class... More>
  Reaction end(const More&... more) && {
    return looks = Join({}, more...), std::move(*this);
  }
};
template <class... More>
Reaction on(More... events) {
  Reaction made;
  made.events = Names{events...};
  return made;
}

// A thing to press that is no step of its own: it costs nothing and leaves its event to what it runs.
struct Spot {
  std::string name;
  Then run;    // without it, Anna only says what she thinks of the thing
  Names ends;  // it goes when these events are done

  Spot until(std::string event) && { return ends.push_back(std::move(event)), std::move(*this); }
};
Spot spot(std::string name, Then run);
// A thing that is worth a word and no more: `bbt_<place>_<thing>`.
Spot remark(std::string name);

// A sound that a place has: hum("water") is always heard there, until or from an event on. For a zone it is
// `aud_zz_<zone>_env`, for a room a second sound under its own, `aud_rm_<room>_water_env`. A sound by its
// full path is music, and takes the place of the ambient tracks.
struct Hum {
  std::string name;
  Names begins, ends;  // all of these are done

  template <class... More>
  Hum from(More... events) && {
    return begins = Names{events...}, std::move(*this);
  }
  template <class... More>
  Hum until(More... events) && {
    return ends = Names{events...}, std::move(*this);
  }
};
Hum hum(std::string name = "");

// What is different in a place once all of these events are done.
struct Outcome {
  Names events;
  const Looks& looks;
  const Names& brought;  // items that come to light
};

// A place: a zoom zone, the close-up of an openable item, or the room's own view. When all that can be done
// in a close-up is done, it closes for good, unless it `stays`.
struct Place {
  std::string name;
  std::string item;  // the openable item that opens into it: "inv_bar1"
  bool stays_open = false;
  bool has_frame = true;
  Point button;  // without a frame: where the button that closes it stands
  std::vector<Hum> hums;
  std::vector<Step> steps;
  std::vector<Joint> joints;
  std::vector<Note> notes;
  std::vector<Reaction> reactions;
  std::vector<Spot> spots;
  std::vector<Search> searches;

  std::vector<Outcome> Outcomes() const;  // by its steps, by several together, and by what happens elsewhere
  // What an object is called here: "use_keyg1" for `obj_chest1_use_keyg1`. Others keep their names.
  std::string NameOf(const std::string& object) const;

  Place stays() && { return stays_open = true, std::move(*this); }
  Place frameless(Point button_at) && { return has_frame = false, button = button_at, std::move(*this); }

  void Add(Step part) { steps.push_back(Settled(std::move(part))); }
  void Add(Joint part) { joints.push_back(Settled(std::move(part))); }
  void Add(Note part) { notes.push_back(std::move(part)); }
  void Add(Reaction part) { reactions.push_back(std::move(part)); }
  void Add(Spot part) {
    if (!part.ends.empty()) reactions.push_back({.events = part.ends, .looks = gone(part.name)});
    spots.push_back(std::move(part));
  }
  void Add(Search part) { searches.push_back(std::move(part)); }
  void Add(Hum part) { hums.push_back(std::move(part)); }
};
template <class... Parts>
Place zone(std::string name, Parts... parts) {
  Place made;
  made.name = std::move(name);
  (made.Add(std::move(parts)), ...);
  return made;
}

// An item of the bag that opens into a close-up, where it is worked on until it yields what is in it. It
// reads as a zone does, and its objects are named alike: `obj_deploy_inv_bar1_use_mallet1`. What has been put
// in is seen on its icon.
template <class... Parts>
Place openable(std::string item, Parts... parts) {
  Place made = zone("deploy_inv_" + item, std::move(parts)...);
  made.item = "inv_" + item;
  return made;
}

// A turn of the story that comes by itself, as soon as it is due and the player is in its room: as that
// opens, or after whatever he did there. An open zone closes for it, unless that is where it happens.
struct Turn : Followed<Turn> {
  std::string event;           // due until this is done
  bool is_mark = false;        // which is no event of the chapter, but something that the room remembers
  Names earlier;               // and once these are
  std::string zone;            // where it happens; empty: in the room
  bool in_dark = false;        // the room stays black until it has begun
  bool is_opening = false;     // nothing can be done in the room before it
  std::vector<Played> played;  // animations of the place that it consists of
  double silence = 0;          // for so many seconds no other music plays
  std::string film;            // or a story video
  Voice voice = Voice::None;
  Then own;  // or whatever this does: that says itself when it is done, and what follows

  template <class... More>
  Turn after(More... events) && {
    return (earlier.push_back(events), ...), Me();
  }
  Turn opening(std::string name) && { return zone = std::move(name), Me(); }
  Turn dark() && { return in_dark = true, Me(); }
  Turn first() && { return is_opening = true, Me(); }
  Turn plays(std::string animation, std::string sound = "") && {
    return played.push_back({std::move(animation), std::move(sound)}), Me();
  }
  Turn hushes(double seconds) && { return silence = seconds, Me(); }
};
Turn turn(std::string event);            // it consists of what it `plays`, and is done then
Turn turn(std::string event, Then own);  // it is whatever that does
// One that is no event: the room remembers it by this name.
Turn moment(std::string name, Then own = {});
// The first visit of a room: Anna's first words there, if any, with one of the two pieces of music for
// arrivals; 0 for none.
Turn arrival(std::string words = "", int music = 1);
// A story video of the room, which is dark until it has been seen: "attic1_abduction1" is done as
// `see_attic1_abduction1`.
Turn video(const std::string& name, Voice voice = Voice::None);

// A conversation. The name begins with who speaks, and what is said is `str_<room>_<name>_1` and on: one line
// for each face. It takes its turn when it is due.
struct Conversation : Followed<Conversation> {
  std::string name;     // "corey1_1"
  Names looks;          // the speaker's face, line by line
  int questions = 0;    // that may be asked then: `str_<room>_<name>_question_1`, answered by `..._answer_1`
  Names gifts;          // held out with the last line
  Names shown;          // so are these, which then lie in the room to be taken
  std::string handing;  // sounds meanwhile
  std::string coming, going;  // sounds of whoever doesn't stand there before and after
  Names earlier;              // not before these events are done
  std::string figure;         // who stands in the room, and leaves it while the conversation lasts

  std::string Event(const std::string& where) const { return "dlg_" + where + "_" + name; }
  std::string Speaker() const { return name.substr(0, name.find_first_of("0123456789")); }

  // Everybody who speaks, the first one first.
  Names Speakers() const;

  Conversation answers(int count) && { return questions = count, Me(); }
  template <class... More>
  Conversation gives(More... items) && {
    return gifts = Names{items...}, Me();
  }
  Conversation hands_over(std::string sound) && { return handing = std::move(sound), Me(); }
  Conversation comes(std::string sound) && { return coming = std::move(sound), Me(); }
  Conversation goes(std::string sound) && { return going = std::move(sound), Me(); }
  template <class... More>
  Conversation shows(More... items) && {
    return shown = Names{items...}, Me();
  }
  template <class... More>
  Conversation after(More... events) && {
    return (earlier.push_back(events), ...), Me();
  }
  Conversation instead_of(std::string object) && { return figure = std::move(object), Me(); }
  template <class... More>
  Conversation faces(More... each) && {
    return looks = Names{each...}, Me();
  }
};
Conversation talk(std::string name);

// A page of the tutorial that the room asks for: when it is entered, or as one of its zones opens or has
// closed. The first one that can be shown is. A page about a thing waits by itself until that is there.
struct Tip {
  enum class Moment { Entering, Opening, Closing };
  std::string page;
  Moment moment = Moment::Entering;
  std::string zone;
  Names earlier, later;  // not before these events are done, nor once one of those is

  Tip opening(std::string name) && { return At(Moment::Opening, std::move(name)); }
  Tip closing(std::string name) && { return At(Moment::Closing, std::move(name)); }
  Tip after(std::string event) && { return earlier.push_back(std::move(event)), std::move(*this); }
  Tip before(std::string event) && { return later.push_back(std::move(event)), std::move(*this); }

 private:
  Tip At(Moment when, std::string name) { return moment = when, zone = std::move(name), std::move(*this); }
};
Tip tip(std::string page);

// Rooms that can't be reached any more once this one has been entered.
struct Behind {
  Names rooms;
};
template <class... More>
Behind closes(More... rooms) {
  return {Names{rooms...}};
}

// Things that lie in the bag when the chapter begins; pieces too. Their `get_` events are done with it.
struct Luggage {
  Names items;
};
template <class... More>
Luggage brings(More... items) {
  return {Names{items...}};
}

struct Room {
  std::string name;
  Place view;  // what can be done in the room's own view
  std::vector<Place> zones;
  std::vector<Turn> turns;
  std::vector<Conversation> talks;
  std::vector<Tip> tips;
  Names closed_behind;
  Names luggage;

  std::vector<const Place*> Places() const;  // its own view, and the zones

  void Add(Conversation part);
  void Add(Place part) { zones.push_back(std::move(part)); }
  void Add(Turn part) { turns.push_back(std::move(part)); }
  void Add(Tip part) { tips.push_back(std::move(part)); }
  void Add(Behind part) { closed_behind = std::move(part.rooms); }
  void Add(Luggage part) { luggage = std::move(part.items); }
  template <class Part>
  void Add(Part part) {
    view.Add(std::move(part));
  }
};
template <class... Parts>
Room room(std::string name, Parts... parts) {
  Room made;
  made.name = made.view.name = std::move(name);
  (made.Add(std::move(parts)), ...);
  return made;
}

}  // namespace story
