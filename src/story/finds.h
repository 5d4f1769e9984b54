#pragma once
#include <array>
#include <string>
#include <vector>

#include "interface/plaque.h"
#include "runtime/object.h"
#include "runtime/task.h"

class Game;

// The collector's finds: curios that lie in the rooms (`collect_1_2`) and pieces of pictures in the zones
// (`screensaver_1_2`). Rooms say nothing of them: they are known by their names. What is found once is found
// for all games of a profile.
class Finds {
 public:
  explicit Finds(Game& game);

  // Bind all that lies hidden in the chapter, once its scenes are built.
  void Bind();
  // Take away what was found in any game before. Without the collector's edition nothing is left to find.
  void Restore();

  void Add(const std::string& object);  // pick it up
  bool IsGet(const std::string& event) const;
  bool HasPlaque() const;  // on the screen
  Tasks& tasks() const;

 private:
  // What sets the two kinds apart.
  struct Kind {
    const char* word;    // in an object's name
    const char* record;  // in the profile's record
    int per_chapter;
    const char* report;  // the analytics' name for a find, and for its fields
    const char* found_field;
    const char* all_field;
    const char* page;  // of the tutorial, about a find
    Plaque plaque;
  };
  Kind& KindOf(const std::string& event);
  void BindBelow(const Object& object, const std::string& room, const std::string& zone);
  Task PickUp(std::string object, std::string event);
  void Remember(const Kind& kind, const std::string& event);
  void Report(const Kind& kind, const std::string& event);

  Game& game_;
  std::array<Kind, 2> kinds_;
  std::vector<std::string> events_;
};
