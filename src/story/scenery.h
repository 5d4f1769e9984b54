#pragma once
#include <functional>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "runtime/scene.h"
#include "story/site.h"

// What declared places look like: the objects that their steps need, how all of it begins, and what each
// event leaves to see. The stage plays with it, and a picture of a room that nobody plays is set by the same
// hand.
class Scenery {
 public:
  // `is_done` tells what has happened.
  Scenery(Scene& scene, std::function<bool(const std::string& event)> is_done)
      : scene_(scene), is_done_(std::move(is_done)) {}

  // Make what follows from the declarations, and hide what is still to come.
  void Build(const std::vector<Site>& sites);

  // What a declaration means by a thing.
  story::Names Objects(const Site& site, const std::string& thing) const;
  void Apply(const Site& site, const story::Looks& looks);

  // A thing is taken: whatever spoke of it there goes.
  void Take(const Site& site, const story::Step& step);
  // A use or a click begins, and is over.
  void Begin(const Site& site, const story::Step& step);
  void Finish(const Site& site, const story::Step& step);
  // A note has been read, and may lie somewhere else.
  void Read(const Site& site, const story::Note& note);
  // False while it waits for another event.
  bool React(const Site& site, const story::Reaction& reaction);
  // A turn of the story has played.
  void Rest(const story::Room& room, const story::Turn& turn);

  std::function<bool()> is_watched = [] { return false; };  // somebody plays, and sees it happen
  std::function<void(const std::string& gate)> on_way_open;
  std::function<void(const std::string& fault)> on_fault;  // the scene file lacks something

 private:
  void MakeObjects(const Site& site);
  void MakeLike(const std::string& name, const std::string& model, const std::string& motion, double seconds,
                const std::string& picture);
  void Hide(const Site& site, const story::Looks& looks);
  void Appear(const std::string& name);
  void Vanish(const std::string& name);
  void Expect(const std::string& name) const;
  bool AreDone(const story::Names& events) const;

  Scene& scene_;
  std::function<bool(const std::string& event)> is_done_;
  std::set<std::string> settled_;             // objects whose first state is known
  std::map<std::string, Point> read_places_;  // of notes, once they have been read
};

namespace story {

// A thing that was found in a search goes, or comes to light at last.
void ShowFound(Scene& scene, const Search& search, const std::string& thing);

// Bring what a room's scene file holds into the state that it has when these events are done, in that order,
// and no others. The chapter need not be running.
void SetLook(Scene& scene, const Room& room, const Names& done);

}  // namespace story
