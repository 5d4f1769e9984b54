#pragma once
#include <string>
#include <vector>

#include "runtime/json.h"
#include "story/puzzles/mini_game.h"

// Places, numbered from 1, and the ways between them.
struct Net {
  std::vector<std::vector<int>> ways;  // from each place
  std::vector<int> goals;              // all are to be visited, in any order
  int end;                             // where a skip leads
  int limit = 0;                       // steps until it begins anew; 0: as many as one likes
};

// Something that is led over a net from place 1, a step at a time.
struct Walk {
  const Net* net = nullptr;
  int current = 1, count = 0;
  std::vector<bool> visited;  // the goals

  Walk() = default;
  explicit Walk(const Net& the_net) : net(&the_net), visited(the_net.goals.size()) {}

  bool CanGo(int place) const;
  void Go(int place);
  bool IsVisited(int place) const;
  bool IsWon() const;
  bool IsLost() const { return !IsWon() && net->limit > 0 && count >= net->limit; }
  bool IsSound() const;
};
void to_json(Json& record, const Walk& walk);
void from_json(const Json& record, Walk& walk);  // where it stands is enough

// The mini-game of it. Its places are `obj_<name>_item_1` and so on, with their lights; what walks is
// `obj_<name>_point`, and `txt_<name>_moves` counts its steps, if there is one.
class WalkGame : public BoardGame<Walk> {
 public:
  WalkGame(Game& game, const std::string& place, const std::string& room, const Net& net);

 protected:
  void Draw() override;
  void DrawWon() override;
  Task Clear() override;
  Task Solve() override;

  virtual std::string StepSound() const = 0;
  virtual std::string ClearSound() const { return ""; }

 private:
  Task Go(int place);
  Task Jump(int place);  // it fades, and is there
  void Light(bool ways);
  Point PlaceOf(int place) const { return places_[std::size_t(place - 1)]; }

  std::vector<Point> places_;  // they may be gone when all is won
};
