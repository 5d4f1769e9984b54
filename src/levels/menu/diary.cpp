/*
 * Shows the found diary pages as a book, two to a spread, and remembers the open spread in the
 * common record of "std". Refresh gathers the pages, places their texts, brings the saved number
 * into range and lays the book open there. Turn then moves one spread at a time, and Open keeps
 * the number, the record and the two buttons in agreement.
 */
#include "story/diary.h"

#include <algorithm>

#include "interface/book.h"
#include "levels/menu/menu.h"
#include "runtime/json.h"
#include "shell/game.h"

namespace {

constexpr const char* kBook = "obj_diary_book";

// Mother's diary: the pages that were found, two by two, in the order in which they turned up.
class Diary {
 public:
  explicit Diary(Game& game) : game_(game) {
    book_.Init(game, kBook);
    book_.AddButton("btn_diary_left", "prev", [this] { Turn(-1); });
    book_.AddButton("btn_diary_right", "next", [this] { Turn(1); });
  }

  void Refresh() {
    pages_ = FoundPages(game_);
    for (const int page : pages_) HangText(page);  // measuring is slow: not before somebody reads them
    // The inner max matters when no page was found: there are 0 spreads then, and std::clamp needs
    // an upper bound not below the lower one.
    Open(std::clamp(saved().value("current", 1), 1, std::max(CountSpreads(), 1)));
    book_.Lay(Spread(current_));
  }

 private:
  Json& saved() const { return game_.record.Common("std")["diary"]; }
  // Rounds up, so 5 pages make 3 spreads.
  int CountSpreads() const { return int(pages_.size() + 1) / 2; }

  // The text begins below the picture, however long it is.
  void HangText(int page) {
    constexpr float kTop = -52;
    const Ref text = game_.scene["txt_diary_page_" + std::to_string(page)];
    // Y is the middle of the text, so half its height is added to keep the top at -52: a text 200
    // high is placed at 48.
    if (text) game_.scene[text->name].Y(kTop + game_.scene.DrawnSize(*text).y / 2);
  }

  Book::Pages Spread(int number) const {
    const auto page = [this](std::size_t found) {
      return found < pages_.size() ? "obj_diary_page_" + std::to_string(pages_[found]) : "";
    };
    // Spread 2 begins at index 2. With three pages found its right side would be index 3, which
    // gives an empty name.
    const std::size_t left = std::size_t(number - 1) * 2;
    return {page(left), page(left + 1)};
  }

  void Open(int spread) {
    saved()["current"] = current_ = spread;
    constexpr Tint dead{0.4f, 0.4f, 0.4f};
    const bool has_next = spread < CountSpreads();
    const bool has_previous = spread > 1;
    game_.scene["btn_diary_right"].Colour(has_next ? Tint{} : dead).Input(has_next);
    game_.scene["btn_diary_left"].Colour(has_previous ? Tint{} : dead).Input(has_previous);
  }

  void Turn(int step) {
    // The room takes no input until the page has landed, because current_ changes only then and
    // another press would still count from the old spread.
    game_.scene["rm_diary"].Input(false);
    game_.story.sound.PlayAudio("sfx", "audio/aud_list_diary");
    book_.Turn(Spread(current_ + step), step > 0, [this, step] {
      game_.scene["rm_diary"].Input(true);
      Open(current_ + step);
    });
  }

  Game& game_;
  Book book_;
  std::vector<int> pages_;
  int current_ = 1;
};

}  // namespace

void AddDiary(Game& game) {
  LoadFrontRoom(game, "rm_diary");
  const auto diary = std::make_shared<Diary>(game);
  AddGallery(game, {.name = "diary", .refresh = [diary] { diary->Refresh(); }, .is_silent = true});
  AddDiaryPages(game);
}
