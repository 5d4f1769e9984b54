/*
 * A slot puzzle with nineteen places, of which five are filled and fixed from the start. SlotGame
 * supplies the board; Fans adds part names, sounds, the ribbons between related slots and the look
 * after the win. ShowOrder keeps no list of what was right before: the opacity of the ribbons in
 * the scene is its memory.
 */
#include <array>
#include <utility>

#include "levels/level2/games.h"
#include "levels/level2/level2.h"
#include "shell/game.h"

// The screen in the parlour: a family of fans. Each one bears a flower of her own, and small ones of those
// that she descends from.

const SlotRules fans2{.start = {1, 2, 3, 0, 0, 0, 0, 0, 0, 0, 11, 0, 0, 0, 0, 0, 0, 18, 0},
                      .displaced = SlotRules::Displaced::GoesHome,
                      .fixed = {1, 2, 3, 11, 18},
                      .twins = {{12, 13}, {16, 17}}};

namespace {

// Who descends from whom: the two slots that a ribbon ties.
constexpr std::array<std::pair<int, int>, 17> kRibbons{{{1, 4},
                                                        {1, 5},
                                                        {2, 6},
                                                        {2, 7},
                                                        {3, 7},
                                                        {3, 9},
                                                        {4, 10},
                                                        {4, 11},
                                                        {6, 12},
                                                        {6, 13},
                                                        {8, 18},
                                                        {8, 14},
                                                        {9, 14},
                                                        {9, 15},
                                                        {11, 16},
                                                        {11, 17},
                                                        {18, 19}}};

class Fans : public SlotGame {
 public:
  explicit Fans(Game& game) : SlotGame(game, "mg_mgfan2", "rm_livingroom2", fans2) {
    BindPieces();
    Offer({{"star2"}});
  }

 private:
  std::string Slot(int number) const override { return Part("obj", "slot", number); }
  std::string Home(int fan) const override { return Part("obj", "item", fan); }
  // SlotOf gives 0 for a fan that lies in no slot, so one that goes home sounds different from one
  // that finds a place.
  void Heard(int fan) override { Sound(board.SlotOf(fan) == 0 ? "drop" : "insert"); }

  // A ribbon shines between two fans that are right.
  void ShowOrder() override {
    bool is_new = false;
    for (int i = 1; i <= int(kRibbons.size()); ++i) {
      const auto& [one, other] = kRibbons[std::size_t(i - 1)];
      const Ref ribbon = game_.scene[Part("spr", "line", i)];
      const bool is_lit = board.IsRight(one) && board.IsRight(other);
      // Has to be read before the next line overwrites the opacity. Ribbon 1 ties slots 1 and 4:
      // slot 1 is fixed, so the ribbon is new when slot 4 comes right, and no longer new on later
      // calls, when its opacity is 1.
      is_new = is_new || (is_lit && ribbon->opacity == 0);
      game_.scene[Part("spr", "line", i)].Opacity(is_lit ? 1 : 0);
    }
    // One sound at most for each call, however many ribbons light up, and none while another room
    // is current or the game isn't running.
    if (is_new && game_.rooms.GetCurrentRoom() == "mg_mgfan2" && IsRunning()) Sound("right");
  }

  Task Celebrate() override { co_await game_.Play(Part("anm", "win"), "aud_mg_mgfan2_win"); }

  void DrawWon() override {
    // Draw comes first, while the items still exist; then frame 100 of the win animation takes
    // their place and the slots get no more input.
    Draw();
    game_.scene[Part("anm", "win")].Opacity(1).Frame(100);
    game_.scene[Part("obj", "slots")].Input(false);
    game_.scene[Part("obj", "items")].Delete();
  }
};

}  // namespace

void AddFans(Game& game) { game.story.mini_games["mgfan2"] = std::make_unique<Fans>(game); }
