/*
 * Runs a memory duel against a shrinking ribbon. `Ask` shows three of six things and starts the
 * timer, `Pick` collects the player's choice, and `Judge` compares the two, changes the board's
 * health and asks again until five candles burn. `Judge` is started by the third pick or by the
 * timer. A filled `asked_` marks a running exchange, so `EndExchange` has to empty it before `Ask`
 * can begin another.
 */
#include <algorithm>

#include "interface/cursors.h"
#include "levels/level3/games.h"
#include "shell/game.h"
#include "story/puzzles/mini_game.h"

// The last duel, at the birthday table. Lars holds up three things and asks: do you remember? Whoever finds
// the same three before the ribbon has run out lights a candle.

namespace {

constexpr int kThings = 6, kShown = 3;
constexpr double kSeconds = 7, kQuestionFade = 0.3;

class Question : public BoardGame<Duel3> {
 public:
  explicit Question(Game& game) : BoardGame(game, "mg_mgchanges3", "rm_privateplot3") {
    ShutIn();
    PlayTo("audio/aud_fight_or_danger_loop_mus");
    for (int thing = 1; thing <= kThings; ++thing) {
      // No move: picking three in seven seconds must not wait for anything.
      game.scene[Ours(thing)].OnPress([this, thing] { Pick(thing); }).OnHover(HoverCursor(game, CURSOR_HAND));
    }
  }

 private:
  std::string Ours(int thing) const { return Part("spr", "player_item", thing); }
  std::string His(int place) const { return Part("spr", "enemy_item", place); }
  std::string Candle(int number) const { return Part("spr", "health", number); }

  void Draw() override {
    for (int candle = 1; candle <= Duel3::kCandles; ++candle) {
      game_.scene[Candle(candle)].Opacity(candle <= board.health ? 1 : 0);
    }
  }

  void Opened() override {
    if (!board.IsWon()) Ask();
  }
  void Renewed() override { Ask(); }

  Task Ask() {
    if (!asked_.empty()) co_return;
    // Shuffling all six and keeping the first three gives three different things. The list must
    // hold the numbers 1 to `kThings`.
    std::vector<int> things{1, 2, 3, 4, 5, 6};
    std::shuffle(things.begin(), things.end(), game_.scene.random());
    things.resize(kShown);
    asked_ = things;
    // The game is locked while the question fades in, and the clock starts only afterwards, so the
    // fade costs the player none of the seven seconds.
    game_.Lock(true);
    for (int place = 1; place <= kShown; ++place) {
      game_.scene[His(place)].Picture("levels/level3/mg_mgchanges3/add_symbol" +
                                      std::to_string(asked_[std::size_t(place - 1)]));
      game_.scene.Fade(His(place), 1, kQuestionFade, smooth);
    }
    co_await game_.scene.Wait(kQuestionFade);
    game_.Lock(false);
    game_.scene[Part("obj", "player")].Input(true);
    // Ribbon and timer share `kSeconds`, and the ribbon shrinks evenly: at half its length, 3.5
    // seconds are left.
    game_.scene.Animate(Part("spr", "time"), Property::ScaleX, {{0, linear, 1}, {kSeconds, linear, 0}});
    game_.scene.SetTimer(
        Part("tmr", "attack"), kSeconds, [this] { Play([this] { return Judge(); }); }, "mg_mgchanges3");
  }

  void Pick(int thing) {
    // A second press on the same thing is ignored; it neither counts twice nor takes the pick
    // back.
    if (std::find(picked_.begin(), picked_.end(), thing) != picked_.end()) return;
    Sound("click");
    game_.scene.Fade(Ours(thing) + "_light", 1, kQuestionFade, smooth);
    picked_.push_back(thing);
    if (picked_.size() == kShown) Play([this] { return Judge(); });
  }

  // The same three, in any order; fewer are wrong, too.
  Task Judge() {
    std::sort(asked_.begin(), asked_.end());
    std::sort(picked_.begin(), picked_.end());
    // This must be settled before `EndExchange`, which empties both lists. Sorting makes 5, 1, 3
    // equal to 1, 3, 5.
    const bool is_right = asked_ == picked_;
    EndExchange();
    co_await game_.scene.Wait(kQuestionFade);
    const std::string reply = Part("anm", is_right ? "player_attack" : "enemy_attack");
    co_await game_.Play(reply, is_right ? "aud_mg_mgchanges3_right" : "aud_mg_mgchanges3_wrong");
    game_.scene[reply].Opacity(0).Frame(0);
    // Taken before `Answer` changes the health. With two candles burning, a right answer lights
    // number 3 and a wrong one puts out number 2; with none burning, a wrong one leaves nothing to
    // fade.
    const int candle = is_right ? board.health + 1 : board.health;
    board.Answer(is_right);
    if (candle > 0) game_.scene.Fade(Candle(candle), is_right ? 1 : 0, kQuestionFade, smooth);
    co_await game_.scene.Wait(kQuestionFade);
    if (!board.IsWon()) co_await Ask();
  }

  void EndExchange() {
    // Without this, an exchange judged at the third pick would be judged again when the ribbon's
    // time is up.
    game_.scene.StopTimer(Part("tmr", "attack"));
    game_.scene.StopTrack(Part("spr", "time"), Property::ScaleX);
    game_.scene[Part("spr", "time")].Scale({0, 1});
    game_.scene[Part("obj", "player")].Input(false);
    for (int thing = 1; thing <= kThings; ++thing)
      game_.scene.Fade(Ours(thing) + "_light", 0, kQuestionFade, smooth);
    for (int place = 1; place <= kShown; ++place) game_.scene.Fade(His(place), 0, kQuestionFade, smooth);
    asked_.clear();
    picked_.clear();
  }

  Task Clear() override {
    EndExchange();
    for (int candle = 1; candle <= Duel3::kCandles; ++candle)
      game_.scene.Fade(Candle(candle), 0, kQuestionFade, smooth);
    co_await game_.scene.Wait(kQuestionFade);
  }

  Task Solve() override {
    EndExchange();
    for (int candle = 1; candle <= Duel3::kCandles; ++candle)
      game_.scene.Fade(Candle(candle), 1, kQuestionFade, smooth);
    // Solving skips the questions, so the health is set by hand to the value that `IsWon` looks
    // for.
    board.health = Duel3::kCandles;
    co_await game_.scene.Wait(kQuestionFade);
  }

  // He believes it, and lets go of the strings.
  Task Celebrate() override {
    game_.scene.Fade(Part("obj", "strings"), 0, 1, smooth);
    co_await game_.Play(Part("anm", "enemy_defeat"), "aud_mg_mgchanges3_win");
  }

  // Neither list belongs to the board, whose only stored value is the health.
  std::vector<int> asked_, picked_;
};

}  // namespace

void AddDuel(Game& game) { game.story.mini_games["mgchanges3"] = std::make_unique<Question>(game); }
