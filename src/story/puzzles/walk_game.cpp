/*
 * Moves a point over a net of numbered places until all goals have been visited. Walk holds the
 * state and its rules; WalkGame binds the places, and a press on an open one runs Go, which
 * animates the step, passes it to the board and draws it again. A lost walk goes through Clear and
 * is replaced by a fresh one. Places count from 1, so their index in the net is one less.
 */
#include "story/puzzles/walk_game.h"

#include <algorithm>

#include "runtime/json.h"
#include "shell/game.h"

namespace {

constexpr double kStep = 0.5, kArrowBlink = 0.3;

}  // namespace

// --- The board

bool Walk::CanGo(int place) const {
  const std::vector<int>& ways = net->ways[std::size_t(current - 1)];
  return std::find(ways.begin(), ways.end(), place) != ways.end();
}

void Walk::Go(int place) {
  if (IsWon() || !CanGo(place)) return;
  current = place;
  ++count;
  for (std::size_t i = 0; i < visited.size(); ++i) {
    // visited[i] belongs to goals[i], so goals may be reached in any order.
    if (net->goals[i] == place) visited[i] = true;
  }
}

bool Walk::IsVisited(int place) const {
  const auto goal = std::find(net->goals.begin(), net->goals.end(), place);
  return goal != net->goals.end() && visited[std::size_t(goal - net->goals.begin())];
}

bool Walk::IsWon() const { return std::find(visited.begin(), visited.end(), false) == visited.end(); }

bool Walk::IsSound() const {
  // A finished walk, won or lost, is not sound, so only one still under way passes.
  return current >= 1 && current <= int(net->ways.size()) && visited.size() == net->goals.size() &&
         count >= 0 && !IsWon() && !IsLost();
}

void to_json(Json& record, const Walk& walk) {
  record = {{"current", walk.current}, {"count", walk.count}, {"visited", walk.visited}};
}

void from_json(const Json& record, Walk& walk) {
  // Only "current" is required and throws when missing; the other two keep the values walk already
  // has.
  record.at("current").get_to(walk.current);
  walk.count = record.value("count", walk.count);
  walk.visited = record.value("visited", walk.visited);
}

// --- The mini-game

WalkGame::WalkGame(Game& game, const std::string& place, const std::string& room, const Net& net)
    : BoardGame(game, place, room, Help::ResetAndSkip, Walk(net)) {
  for (int i = 1; i <= int(net.ways.size()); ++i) {
    Bind(Part("obj", "item", i), [this, i] { return Go(i); });
    places_.push_back(game.scene[Part("obj", "item", i)]->position);
  }
}

void WalkGame::Draw() {
  game_.scene[Part("obj", "point")].Position(PlaceOf(board.current));
  if (board.net->limit > 0) {
    game_.scene[Part("txt", "moves")]
        .TextParam(0, std::to_string(board.count))
        .TextParam(1, std::to_string(board.net->limit));
  }
  Light(true);
}

void WalkGame::DrawWon() { game_.scene[Part("obj", "point")].Position(PlaceOf(board.net->end)); }

// Goals that have been visited stay lit; so is what can be reached from here, and only that takes presses.
void WalkGame::Light(bool ways) {
  for (int i = 1; i <= int(board.net->ways.size()); ++i) {
    const bool is_open = ways && board.CanGo(i);
    game_.scene[Part("obj", "item", i)].Input(is_open);
    game_.scene[Part("spr", "item", i) + "_light"].Opacity(is_open || board.IsVisited(i) ? 1 : 0);
  }
}

Task WalkGame::Go(int place) {
  const std::vector<Key> way{{0, smooth, PlaceOf(board.current)}, {kStep, smooth, PlaceOf(place)}};
  // Input is off while the point moves; Draw turns it on again from the new place.
  Light(false);
  game_.scene[Part("spr", "item", place) + "_light"].Opacity(1);
  game_.story.sound.Effect(StepSound());
  co_await game_.scene.Animated(Part("obj", "point"), Property::Position, way);
  board.Go(place);
  Draw();
  if (!board.IsLost()) co_return;
  co_await Clear();
  board = Walk(*board.net);
  Draw();
}

Task WalkGame::Jump(int place) {
  const std::string point = Part("obj", "point");
  const std::vector<Key> blink{{0, smooth, 1}, {kArrowBlink, smooth, 0}, {2 * kArrowBlink, smooth, 1}};
  const Point from = game_.scene[point]->position;
  // Two keys at 0.3 s hold the point where it is until it is invisible, then set it at the new
  // place in no time.
  game_.scene.Animate(
      point, Property::Position,
      {{0, smooth, from}, {kArrowBlink, smooth, from}, {kArrowBlink, smooth, PlaceOf(place)}});
  co_await game_.scene.Animated(point, Property::Opacity, blink);
}

Task WalkGame::Clear() {
  Light(false);
  if (board.current == 1) co_return;
  if (!ClearSound().empty()) game_.story.sound.Effect(ClearSound());
  co_await Jump(1);
}

Task WalkGame::Solve() {
  // All goals count as visited first, so Light leaves them lit during the jump.
  board.visited.assign(board.visited.size(), true);
  Light(false);
  co_await Jump(board.net->end);
  board.current = board.net->end;
}
