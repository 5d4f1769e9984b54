/*
 * A memory game on a ring of ten cards. Press turns a card up: the first is kept in current, the
 * second goes through Match, and a blow follows, ours for a pair and the enemy's otherwise. Unless
 * the game is won, MoveOn then animates the ring, changes the board, and lets Draw set the scene
 * from it.
 */
#include <algorithm>
#include <numeric>

#include "levels/level2/games.h"
#include "levels/level2/level2.h"
#include "shell/game.h"

// --- The board

bool Duel2::Match(int card) {
  // Card numbers start at 1, so the arrays are read at card - 1. With current 8, card 1 makes a
  // pair, because kPartners[0] is 8.
  const bool is_pair = kPartners[std::size_t(card - 1)] == current;
  if (is_pair) value[std::size_t(card - 1)] = value[std::size_t(current - 1)] = true;
  current = 0;
  return is_pair;
}

void Duel2::Turn() {
  // Places run from 1 to 10 and wrap round: place 1 becomes 3, 9 becomes 1 and 10 becomes 2.
  for (int& place : pos) place = (place + 1) % kCards + 1;
}

int Duel2::CountPairs() const { return int(std::count(value.begin(), value.end(), true)) / 2; }

bool Duel2::IsSound() const {
  // 0 means that no card is up alone; a card that is can't be one that has already been matched.
  if (current < 0 || current > kCards || (current > 0 && value[std::size_t(current - 1)])) return false;
  std::array<int, kCards> places = pos, all{};
  std::sort(places.begin(), places.end());
  std::iota(all.begin(), all.end(), 1);
  for (int card = 1; card <= kCards; ++card) {
    // Partners must agree, since a pair with only one card matched could never be finished.
    if (value[std::size_t(card - 1)] != value[std::size_t(kPartners[std::size_t(card - 1)] - 1)])
      return false;
  }
  // Once sorted, the places must be exactly 1 to 10, so no two cards can share one.
  return places == all;
}

// --- The mini-game: the Puppeteer holds Alexandra by five threads. Whoever remembers cuts one with each
// pair.

namespace {

constexpr std::array<Point, Duel2::kCards> kPlaces{{{540, 239},
                                                    {607, 289},
                                                    {641, 363},
                                                    {610, 450},
                                                    {540, 508},
                                                    {446, 509},
                                                    {375, 450},
                                                    {348, 363},
                                                    {382, 288},
                                                    {450, 239}}};
constexpr double kTurnUp = 0.4, kTurnDown = 1, kTurn = 1, kSkip = 2;

class Fight : public BoardGame<Duel2> {
 public:
  explicit Fight(Game& game) : BoardGame(game, "mg_mgfight2", "rm_workshop2") {
    ShutIn();
    PlayTo("audio/aud_fight_or_danger_loop_mus");
    for (int card = 1; card <= Duel2::kCards; ++card) {
      Bind(
          Card(card), [this, card] { return Press(card); }, Part("spr", "item", card) + "_light");
    }
  }

 private:
  std::string Card(int card) const { return Part("obj", "item", card); }
  std::string Side(int card, const char* side) const { return Part("spr", "item", card) + side; }
  Point PlaceOf(int card) const { return kPlaces[std::size_t(board.pos[std::size_t(card - 1)] - 1)]; }

  void Draw() override {
    for (int card = 1; card <= Duel2::kCards; ++card) {
      const bool is_up = board.value[std::size_t(card - 1)] || card == board.current;
      // This is also what gives the input back to cards that were turned down again.
      game_.scene[Card(card)].Position(PlaceOf(card)).Input(!is_up);
      game_.scene[Side(card, "_front")].Scale({is_up ? 1.0f : 0.0f, 1});
      game_.scene[Side(card, "_back")].Scale({is_up ? 0.0f : 1.0f, 1});
    }
    DrawThreads();
  }

  void DrawThreads() {
    for (int thread = 1; thread <= Duel2::kCards / 2; ++thread) {
      // After two pairs, threads 1 and 2 are gone and 3 to 5 still show.
      game_.scene[Part("spr", "thread", thread)].Opacity(thread > board.CountPairs() ? 1 : 0);
    }
  }

  void TurnUp(int card) {
    // Shut off before the flip begins, so that a card can't be pressed twice and matched against
    // itself.
    game_.scene[Card(card)].Input(false);
    game_.scene.Animate(Side(card, "_back"), Property::ScaleX, {{0, smooth, 1}, {kTurnUp / 2, smooth, 0}});
    game_.scene.Animate(Side(card, "_front"), Property::ScaleX,
                        {{0, smooth, 0}, {kTurnUp / 2, smooth, 0}, {kTurnUp, smooth, 1}});
  }

  void TurnDown(int card) {
    // The front stays readable for 0.6 seconds and closes by 0.8; the back is open at 1, which is
    // kTurnDown. The input stays off until Draw runs at the end of MoveOn.
    game_.scene.Animate(Side(card, "_front"), Property::ScaleX,
                        {{0, smooth, 1}, {0.6, smooth, 1}, {0.8, smooth, 0}});
    game_.scene.Animate(Side(card, "_back"), Property::ScaleX,
                        {{0, smooth, 0}, {0.8, smooth, 0}, {kTurnDown, smooth, 1}});
  }

  Task Press(int card) {
    Sound("click");
    TurnUp(card);
    co_await game_.scene.Wait(kTurnUp);
    // Kept here because Match sets current back to 0, and TurnDown still needs the first card.
    const int first = board.current;
    if (first == 0) {
      board.current = card;
      co_return;
    }
    const bool is_pair = board.Match(card);
    if (!is_pair) {
      TurnDown(first);
      TurnDown(card);
      co_await game_.scene.Wait(kTurnDown);
    }
    DrawThreads();
    co_await Strike(is_pair);
    if (!board.IsWon()) co_await MoveOn();
  }

  Task Strike(bool is_ours) {
    const std::string blow = Part("anm", is_ours ? "player_attack" : "enemy_attack");
    co_await game_.Play(blow, is_ours ? "aud_mg_mgfight2_hit_2" : "aud_mg_mgfight2_hit_1");
    game_.scene[blow].Opacity(0).Frame(0);
  }

  Task MoveOn() {
    Sound("move");
    for (int card = 1; card <= Duel2::kCards; ++card) {
      const std::size_t place = std::size_t(board.pos[std::size_t(card - 1)] - 1);
      // The path leads through the place between, so that cards follow the ring and don't cut
      // across it: from place 9 over 10 to 1, which is where Turn puts the card afterwards.
      game_.scene.Animate(Card(card), Property::Position,
                          {{0, Curve::Accelerating, kPlaces[place]},
                           {kTurn / 2, linear, kPlaces[(place + 1) % Duel2::kCards]},
                           {kTurn, Curve::Decelerating, kPlaces[(place + 2) % Duel2::kCards]}});
    }
    co_await game_.scene.Wait(kTurn);
    board.Turn();
    Draw();
  }

  Task Solve() override {
    for (int card = 1; card <= Duel2::kCards; ++card) {
      // The card that is up alone is left out, as the flip would start by showing its back again.
      if (!board.value[std::size_t(card - 1)] && card != board.current) TurnUp(card);
    }
    co_await game_.scene.Wait(kSkip);
    board.value.fill(true);
    DrawThreads();
  }
};

}  // namespace

void AddFight(Game& game) { game.story.mini_games["mgfight2"] = std::make_unique<Fight>(game); }
