/*
 * Runs a piano puzzle in which the board counts how far the tune has come and a light shows the
 * place. A pressed key plays its note first, then goes to the board, and Draw moves the light to
 * wherever the board now stands. Skipping sets the count past the last note and draws in the same
 * way.
 */
#include "levels/levelext/games.h"
#include "shell/game.h"

// The office's piano. A light goes over the pictures of a lullaby; each belongs to what is painted on one of
// the keys, as a feather belongs to a bird.

namespace {

// One place for each of the tune's 14 notes, in their order; a longer tune needs more places.
constexpr std::array<Point, 14> kNotes{{{132, 136},
                                        {237, 180},
                                        {328, 107},
                                        {447, 162},
                                        {602, 155},
                                        {764, 133},
                                        {895, 127},
                                        {125, 296},
                                        {295, 259},
                                        {410, 296},
                                        {516, 254},
                                        {655, 288},
                                        {759, 247},
                                        {895, 248}}};
constexpr int kKeys = 7;

class Piano : public BoardGame<Lullaby> {
 public:
  explicit Piano(Game& game) : BoardGame(game, "mg_mgkeys4", "rm_office4") {
    for (int key = 1; key <= kKeys; ++key) {
      BindRepeated(Part("obj", "button", key), [this, key] { return Press(key); });
    }
    Offer({{"lock4", {"cutters4"}}, {"cutters4"}});
  }

 private:
  void Draw() override {
    // The count starts at 1, the index at 0. The solved count of 15 is held at 14, so the light
    // stays on the last picture. A count of 0 would wrap round to a huge index.
    const std::size_t note = std::min(std::size_t(board.value), kNotes.size()) - 1;
    game_.scene[Part("spr", "light")].Position(kNotes[note]);
  }

  Task Press(int key) {
    co_await game_.Play(Part("anm", "button", key), "aud_mg_mgkeys4_note_" + std::to_string(key));
    // Back to the first frame, so that the key is at rest before the board answers.
    game_.scene[Part("anm", "button", key)].Frame(0);
    board.Press(key);
    Sound("move");
    Draw();
  }

  Task Solve() override {
    // One past the last note, 15.
    board.value = int(kNotes.size()) + 1;
    Draw();
    co_await game_.scene.Wait(1);
  }

  Task Celebrate() override { co_await game_.Play(Part("anm", "open"), "aud_mg_mgkeys4_win"); }

  void DrawWon() override {
    game_.scene[Part("spr", "light")].Delete();
    game_.scene[Part("obj", "buttons")].Input(false);
    game_.scene[Part("anm", "open")].Opacity(1).Frame(100);
  }
};

}  // namespace

void AddKeys(Game& game) { game.story.mini_games["mgkeys4"] = std::make_unique<Piano>(game); }
