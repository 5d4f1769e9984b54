/*
 * Lets pictures be sorted into a viewer of four pages, with a box that holds one of them. Dance is
 * the board: it swaps, turns pages, counts what is right and checks a position. Movement turns
 * drags and arrows into calls on it and then lets Draw put every picture where the board says.
 * Nothing else decides where a picture belongs, so a change has to reach the board before Draw.
 */
#include "levels/level1/mgmovement1.h"

#include <algorithm>
#include <array>
#include <optional>

#include "levels/level1/level1.h"
#include "runtime/json.h"
#include "shell/game.h"
#include "story/puzzles/mini_game.h"

// --- The board

void Dance::Flip(int pages) { page = (page - 1 + pages + kPages) % kPages + 1; }

bool Dance::Put(int picture, int slot) {
  Page& shown = items[std::size_t(page - 1)];
  // The index is the slot number, with 0 for the box. These are pointers, so the swap below
  // changes the board itself. On the first board, Put(8, 0) leaves 8 in the box and 0 in slot 1 of
  // page 1.
  const std::array<int*, 3> places{&box, &shown[0], &shown[1]};
  const auto from = std::find_if(places.begin(), places.end(), [&](const int* at) { return *at == picture; });
  // 0 marks an empty place and can't be moved. A picture on another page isn't found, and one
  // dropped where it already lies changes nothing. The slot itself is not checked: it must be 0, 1
  // or 2.
  if (picture == 0 || from == places.end() || *from == places[std::size_t(slot)]) return false;
  std::swap(**from, *places[std::size_t(slot)]);
  return true;
}

void Dance::Solve() {
  for (int i = 0; i < kPictures; ++i) items[std::size_t(i / 2)][std::size_t(i % 2)] = i + 1;
  box = 0;
}

bool Dance::IsRight(int picture) const {
  // Picture 5 belongs in items[2][0], the first slot of page 3. Without the test for 0, the
  // remainder would be -1 and the index far out of range.
  return picture > 0 && items[std::size_t((picture - 1) / 2)][std::size_t((picture - 1) % 2)] == picture;
}

int Dance::CountRight() const {
  int count = 0;
  for (int picture = 1; picture <= kPictures; ++picture) count += IsRight(picture);
  return count;
}

bool Dance::IsSound() const {
  // Eight slots and the box make nine values. Sorted, they must read 0 to 8: one empty place and
  // each picture once. A picture that is there twice breaks the run.
  std::array<int, kPictures + 1> seen{box};
  for (std::size_t i = 0; i < kPictures; ++i) seen[i + 1] = items[i / 2][i % 2];
  std::sort(seen.begin(), seen.end());
  for (int i = 0; i <= kPictures; ++i) {
    if (seen[std::size_t(i)] != i) return false;
  }
  return page >= 1 && page <= kPages;
}

// --- The mini-game: the viewer in the mystery room. In the right order its pictures dance, and the drawer
// below opens.

namespace {

constexpr double kFlip = 0.3, kBlink = 0.3, kPictureSeconds = 0.12;
constexpr int kRounds = 3;

class Movement : public BoardGame<Dance> {
 public:
  explicit Movement(Game& game) : BoardGame(game, "mg_mgmovement1", "rm_mysteryroom1") {
    KeepSolved();
    for (int picture = 1; picture <= Dance::kPictures; ++picture) {
      BindPiece(Picture(picture), {.put = [this, picture] { return Put(picture); }});
    }
    for (const int arrow : {1, 2}) {
      BindRepeated(
          Part("obj", "button", arrow), [this, arrow] { return Flip(arrow); },
          Part("spr", "button", arrow) + "_light");
    }
    Offer({{"pendant1", {"lanternshell1"}}, {"lanternshell1", {"pendant1"}}});
  }

 private:
  std::string Picture(int picture) const { return Part("spr", "item", picture); }
  std::string Page(int page) const { return Part("obj", "page", page); }
  std::string Slot(int slot) const { return Page(board.page) + "_slot_" + std::to_string(slot); }

  // Where the picture is: in the box, or in a slot of a page.
  std::string PlaceOf(int picture) const {
    for (int page = 1; page <= Dance::kPages; ++page) {
      for (const int slot : {1, 2}) {
        if (board.items[std::size_t(page - 1)][std::size_t(slot - 1)] == picture) {
          return Page(page) + "_slot_" + std::to_string(slot);
        }
      }
    }
    return Part("obj", "box");
  }

  void Draw() override {
    for (int page = 1; page <= Dance::kPages; ++page) {
      // A hidden page gets no input, or it could catch presses meant for the one that is up.
      game_.scene[Page(page)].Opacity(page == board.page ? 1 : 0).Input(page == board.page);
    }
    for (int picture = 1; picture <= Dance::kPictures; ++picture) {
      // The position is reset within the new parent, so a dropped picture snaps into its place.
      game_.scene[Picture(picture)].Attach(PlaceOf(picture)).Position({});
      // The counters show how many are right, not which: with three right, the first three are
      // lit.
      game_.scene[Part("spr", "counter", picture)].Opacity(picture <= board.CountRight() ? 1 : 0);
    }
  }

  // The slot of the open page that a picture is held over; 0: the box. None: nothing of the kind.
  std::optional<int> PlaceBelow(int picture) const {
    for (const int slot : {1, 2}) {
      if (game_.scene.IsOver(Picture(picture), Slot(slot))) return slot;
    }
    if (game_.scene.IsOver(Picture(picture), Part("obj", "box"))) return 0;
    return {};
  }

  Task Put(int picture) {
    const std::optional<int> place = PlaceBelow(picture);
    Sound("insert");
    if (place) board.Put(picture, *place);
    // Drawn even when the picture was let go over nothing, since this is what sends it back.
    Draw();
    co_return;
  }

  Task Flip(int arrow) {
    const std::string old_page = Page(board.page);
    // The pages go round: back from page 1 gives (1 - 1 - 1 + 4) % 4 + 1 = 4.
    board.Flip(arrow == 1 ? -1 : 1);
    game_.scene.Fade(old_page, 0, kFlip, smooth);
    game_.scene.Fade(Page(board.page), 1, kFlip, smooth);
    co_await game_.Play(Part("anm", "button", arrow), "aud_mg_mgmovement1_click_arrow");
    Draw();
  }

  Task Solve() override {
    for (int picture = 1; picture <= Dance::kPictures; ++picture) {
      if (picture == board.box || board.IsRight(picture)) continue;
      game_.scene.Animate(Picture(picture), Property::Opacity,
                          {{0, smooth, 1}, {kBlink, smooth, 0}, {2 * kBlink, smooth, 1}});
    }
    // Half the blink: the misplaced pictures are invisible at this moment, so the board can change
    // unseen. The second wait covers their return.
    co_await game_.scene.Wait(kBlink);
    board.Solve();
    Draw();
    co_await game_.scene.Wait(0.7);
  }

  Task Celebrate() override {
    const std::string dancer = Part("spr", "dancer");
    game_.story.sound.Effect("aud_mg_mgmovement1_win");
    game_.scene[Part("obj", "dance")].Opacity(1);
    // Three rounds of eight pictures at 0.12 seconds take 2.88 seconds and end on picture 8, the
    // one DrawWon shows.
    for (int i = 0; i < kRounds * Dance::kPictures; ++i) {
      game_.scene[dancer].Picture(game_.scene[Picture(i % Dance::kPictures + 1)]->picture);
      co_await game_.scene.Wait(kPictureSeconds);
    }
    co_await game_.Play(Part("anm", "win"));
  }

  void DrawWon() override {
    Draw();
    game_.scene[Part("obj", "dance")].Opacity(1);
    game_.scene[Part("spr", "dancer")].Picture(game_.scene[Picture(Dance::kPictures)]->picture);
    game_.scene[Part("anm", "win")].Opacity(1).Frame(100);
    game_.scene[Part("obj", "pages")].Input(false);
    game_.scene[Part("obj", "buttons")].Input(false);
  }
};

}  // namespace

void AddMovement(Game& game) { game.story.mini_games["mgmovement1"] = std::make_unique<Movement>(game); }
