#pragma once
#include <set>
#include <string>
#include <vector>

#include "shell/profile_store.h"

// One line on the list of a hidden-object scene: a thing to find, or several of a kind.
struct HoEntry {
  std::string name;     // "obj_3"
  int count = 1;        // several of a kind lie there as "obj_3_1", "obj_3_2" and so on
  bool locked = false;  // out of reach until its place has been opened
  bool last = false;    // comes to light when everything else has been found
  std::string zone;     // the close-up in which it lies; empty: the scene itself
  // Ways to point at it, in the order of what has to be done: each names the objects that belong together.
  // Empty: first its place, then the thing itself.
  std::vector<std::vector<std::string>> hints;
};

// A hidden-object scene as it is declared.
struct HoPlan {
  std::string name;       // "homemory1": the scene is `ho_homemory1`, its win the event `win_homemory1`
  std::string exit_room;  // where the player comes from and returns to
  std::string reward;     // the item that it yields; empty for none
  std::vector<HoEntry> entries;

  std::string Thing(const std::string& object) const { return "spr_" + name + "_" + object; }
  // What opens the place of a locked entry.
  std::string Place(const HoEntry& entry) const { return "obj_" + name + "_" + entry.name + "_unlock"; }
  std::vector<std::string> Things(const HoEntry& entry) const;
};

// How far a player has come in a hidden-object scene. Scenes are never saved: this is all that is kept of
// one, in the record of its win.
class SearchRecord {
 public:
  explicit SearchRecord(Json& record) : record_(record) {}

  bool IsStarted() const { return record_.value("start", 0) == 1; }
  bool IsWon() const { return record_.value("done", 0) == 1; }
  void InitHo(const HoPlan& plan);  // the first visit begins

  void Find(const std::string& entry, const std::string& object);
  bool IsFound(const std::string& object) const;
  std::vector<std::string> FoundObjects() const;
  int Left(const HoEntry& entry) const;
  int Left(const HoPlan& plan) const;

  void Unlock(const std::string& entry);
  bool IsLocked(const std::string& entry) const;

 private:
  Json& record_;
};

// What lies over a scene while something in it is being looked at.
struct HoView {
  std::string zone;  // the close-up that is open
  bool note = false;
};

// Everything in a scene that can be pressed or lifted right now. It is asked anew after every change, so that
// there are no switches to forget: a thing that was found never comes back, nor does anything in a scene that
// is won.
std::set<std::string> TakesInput(const HoPlan& plan, const SearchRecord& record, const HoView& view);
