#pragma once
#include <set>
#include <string>
#include <utility>
#include <vector>

#include "runtime/json_fwd.h"

// What keeps a thing out of reach. It is named after the place where the player opens it,
// `obj_<scene>_<name>`: by a press, or with the loose part `spr_<scene>_<name>` if one lies there. What then
// happens is the animation `anm_<scene>_<name>`. One without a name is open from the start.
struct HoLock {
  std::string name;
  // What the record calls it when it is open: "hay", or "opened/0". One lock of an entry needs none: it is
  // the entry's mark.
  std::string flag = {};
};

// One line on the list of a hidden-object scene: a thing to find, or several of a kind.
struct HoEntry {
  std::string name;                // "obj_3"
  int count = 1;                   // several of a kind lie there as "obj_3_1", "obj_3_2" and so on
  int parts = 1;                   // named alike: one thing that lies there in parts, which come together
  std::vector<HoLock> locks = {};  // out of reach until all of these are open
  std::string after = {};  // the entry that must be in its place before this one's place can be reached
  bool last = false;       // comes to light when everything else has been found
  std::string zone = {};   // it lies in that close-up: "table" is `zz_table`, behind `gzz_<scene>_table`
  std::string note = {};   // it lies on that note, and is in reach while the player reads it
  std::string sound = {};  // as a lock of it opens, or it is put into its place: "insert" is
                           // `aud_ho_<scene>_insert`
  std::string taken = {}, dropped = {};  // the same as its loose part is picked up, and laid down elsewhere
  // Ways to point at it, in the order of what has to be done: each names the objects that belong together.
  // Empty: what follows from the kind of the scene.
  std::vector<std::vector<std::string>> hints = {};
};

// A hidden-object scene as it is declared.
struct HoPlan {
  // What the player does: press the things on a list; press things that belong together, one after the other;
  // or put things into their places.
  enum class Kind { List, Pairs, Places };
  // How the things are told: by their names; by the pictures or shapes of the next six, which are all that
  // can be found then; or by a number.
  enum class Panel { Words, Pictures, Silhouettes, Counted };

  std::string name;       // "homemory1": the scene is `ho_homemory1`, its win the event `win_homemory1`
  std::string exit_room;  // where the player comes from and returns to
  std::string reward;     // the item that it yields; empty for none
  std::vector<HoEntry> entries;
  Kind kind = Kind::List;
  Panel panel = Panel::Words;
  std::vector<std::string> pages = {};  // of the tutorial: for the search, and for what follows it
  std::string find_sound = "audio/aud_hide_sfx";

  std::string Thing(const std::string& object) const { return "spr_" + name + "_" + object; }
  std::string Place(const std::string& lock) const { return "obj_" + name + "_" + lock; }
  std::vector<std::string> Things(const HoEntry& entry) const;
  // In a scene of places: the thing at the foot of the screen, and the picture of its case, if it has one.
  std::string Item(const HoEntry& entry) const { return "itm_" + name + "_" + entry.name; }
  std::string Case(const HoEntry& entry) const;
  static constexpr std::size_t kOnStrip = 6;
  bool HasStrip() const { return panel == Panel::Pictures || panel == Panel::Silhouettes; }
};

// How far a player has come in a hidden-object scene: a plain value. Scenes are never saved: this is all that
// is kept of one, in the record of its win.
class SearchRecord {
 public:
  explicit SearchRecord(const HoPlan& plan) : plan_(&plan) {}  // nothing has been found yet
  // As it was saved, also in the words of earlier versions. It begins anew when something was found that the
  // scene doesn't have, or when there is nothing left to find in one that isn't won.
  SearchRecord(const HoPlan& plan, const Json& saved);
  void Write(Json& saved) const;  // in the words of today

  void Find(const HoEntry& entry, const std::string& object) { found_.emplace_back(&entry, object); }
  bool IsFound(const std::string& object) const;
  std::vector<std::string> FoundObjects() const;
  int Left(const HoEntry& entry) const;
  int Left() const;
  bool IsLastLeft() const;  // nothing else is to be found any more
  // What the player is asked for now: all that is left, or the next six on a strip.
  std::vector<const HoEntry*> Wanted() const;

  void Unlock(const HoEntry& entry, const std::string& lock) { open_.insert({&entry, lock}); }
  bool IsLocked(const HoEntry& entry) const;  // until all its locks are open
  bool IsLocked(const HoEntry& entry, const std::string& lock) const;

 private:
  bool Read(const Json& saved);

  const HoPlan* plan_;
  std::vector<std::pair<const HoEntry*, std::string>> found_;  // a thing of each, in the order of finding
  std::set<std::pair<const HoEntry*, std::string>> open_;      // a lock of each
};

// What lies over a scene while something in it is being looked at.
struct HoView {
  std::string zone;  // the close-up that is open
  std::string note;  // and the note
};

// Everything in a scene that can be pressed or lifted right now. It is asked anew after every change, so that
// there are no switches to forget: a thing that was found never comes back.
std::set<std::string> TakesInput(const HoPlan& plan, const SearchRecord& record, const HoView& view);
