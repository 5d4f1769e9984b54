/*
 * Runs a puzzle of question and answer: a sign is shown, and the player slides the book open,
 * turns its pages and presses an entry. The SpellBook board holds the current sign and page, and
 * Draw puts both on the scene. Press takes the board's verdict, plays the matching reply and,
 * after a right answer, lets Show raise the next sign. Whether the book is open is known to the
 * class alone, not to the board.
 */
#include "levels/level3/games.h"
#include "shell/game.h"
#include "story/puzzles/mini_game.h"

// The mannequin bars the cellar's door and makes signs. Alice's spell book has an answer to each.

namespace {

constexpr double kSlide = 0.5, kFade = 0.3;
constexpr float kCurtainShut = 850, kCurtainOpen = 384;

class Signs : public BoardGame<SpellBook> {
 public:
  explicit Signs(Game& game) : BoardGame(game, "mg_mgmagic3", "rm_basement3") {
    ShutIn();
    PlayTo("audio/aud_fight_or_danger_loop_mus");
    for (int entry = 1; entry <= SpellBook::kEntries; ++entry) {
      Bind(
          Part("obj", "item", entry), [this, entry] { return Press(entry); },
          Part("spr", "item", entry) + "_light");
    }
    for (const int way : {-1, 1}) {
      const int button = way < 0 ? 1 : 2;
      BindRepeated(
          Part("obj", "button", button), [this, way] { return Leaf(way); },
          Part("spr", "button", button) + "_light");
    }
    Bind(
        Part("obj", "button", 3), [this] { return Slide(); }, Part("spr", "button", 3) + "_light");
    Offer({{"carcass3"}});
  }

 private:
  std::string Sign(int number) const { return Part("anm", "symbols", number); }
  std::string Page(int number) const { return Part("obj", "page", number); }

  void Draw() override {
    for (int sign = 1; sign <= int(SpellBook::kAnswers.size()); ++sign) {
      game_.scene[Sign(sign)].Opacity(sign == board.item ? 1 : 0);
    }
    for (int page = 1; page <= SpellBook::kPages; ++page) {
      game_.scene[Page(page)].Opacity(page == board.page ? 1 : 0).Input(page == board.page);
    }
    // Leaf adds to the page without a check, so the range is kept here: on page 1 the button back
    // is hidden and deaf, on the last page the button forward.
    game_.scene[Part("obj", "button", 1)].Visible(board.page > 1).Input(board.page > 1);
    const bool has_more = board.page < SpellBook::kPages;
    game_.scene[Part("obj", "button", 2)].Visible(has_more).Input(has_more);
  }

  Task Appear() override { return Show(); }

  Task Show() {
    const std::vector<Key> rise{{0, smooth, 0}, {kFade, smooth, 1}};
    Sound("appear");
    Draw();
    co_await game_.scene.Animated(Part("obj", "symbols"), Property::Opacity, rise);
  }

  // A right answer that does not yet win leads on to Show; a wrong one leaves the same sign
  // standing. Slide only toggles, so an entry is meant to be pressed while the book is open.
  Task Press(int entry) {
    Sound("click");
    Task shut = Slide();
    const bool is_right = board.Press(entry);
    const std::string reply = Part("anm", is_right ? "symbols_next" : "enemy_damage");
    co_await game_.Play(reply, is_right ? "aud_mg_mgmagic3_hit_2" : "aud_mg_mgmagic3_hit_1");
    game_.scene[reply].Opacity(0).Frame(0);
    // The curtain has to be at rest before the next sign appears.
    co_await shut;
    if (is_right && !board.IsWon()) co_await Show();
  }

  Task Slide() {
    Sound(is_open_ ? "close" : "open");
    const std::vector<Key> way{{0, smooth, is_open_ ? kCurtainOpen : kCurtainShut},
                               {kSlide, smooth, is_open_ ? kCurtainShut : kCurtainOpen}};
    // Flipped between its two uses: the keys above need the old state, the button's scale below
    // the new one. From shut, the items go from 850 to 384 and the button ends mirrored from top
    // to bottom.
    is_open_ = !is_open_;
    co_await game_.scene.Animated(Part("obj", "items"), Property::Y, way);
    game_.scene[Part("spr", "button", 3)].Scale({1, is_open_ ? -1.0f : 1.0f});
  }

  Task Leaf(int way) {
    Sound("click");
    game_.scene.Fade(Page(board.page), 0, kFade, smooth);
    board.page += way;
    game_.scene.Fade(Page(board.page), 1, kFade, smooth);
    co_await game_.scene.Wait(kFade);
    // Only now do input and the two buttons follow the new page; the fades changed nothing but
    // opacity.
    Draw();
  }

  Task Solve() override {
    if (is_open_) co_await Slide();
    // One past the last sign, so that Draw finds no match and hides them all.
    board.item = int(SpellBook::kAnswers.size()) + 1;
  }

  Task Celebrate() override {
    game_.scene.Fade(Part("obj", "symbols"), 0, kFade, smooth);
    game_.scene.Fade(Part("obj", "items"), 0, kFade, smooth);
    // Twice the fade: the signs and the book are gone at 0.3, and the enemy stands alone for
    // another 0.3.
    co_await game_.scene.Wait(2 * kFade);
    game_.scene.Fade(Part("anm", "enemy_static"), 0, kFade, smooth);
    co_await game_.Play(Part("anm", "enemy_defeat"), "aud_mg_mgmagic3_win");
  }

  void DrawWon() override {
    for (const char* gone : {"symbols", "items"}) game_.scene[Part("obj", gone)].Delete();
    game_.scene[Part("anm", "enemy_static")].Delete();
    game_.scene[Part("anm", "enemy_defeat")].Opacity(1).Frame(100);
  }

  bool is_open_ = false;
};

}  // namespace

void AddSpellBook(Game& game) { game.story.mini_games["mgmagic3"] = std::make_unique<Signs>(game); }
