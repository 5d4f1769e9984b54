/*
 * Shows an open book by hanging its owner's page objects on holders left and right of the spine,
 * and turns a leaf in two halves. `Init` must come first, as all else uses the scene and the
 * holders it makes. `Lay` swaps the pages at once, while `Turn` moves them between paper and leaf
 * and locks the book until the second half has ended.
 */
#include "interface/book.h"

#include <utility>

#include "shell/game.h"

namespace {

constexpr float kMiddle = 228;  // of a page, from the spine
constexpr double kHalfSeconds = 0.2;
constexpr Tint kShade{0.7f, 0.66f, 0.62f};

}  // namespace

// For a book on "diary" the right leaf is "diary_leaf_right".
std::string Book::Holder(const std::string& kind, bool right) const {
  return object_ + "_" + kind + (right ? "_right" : "_left");
}

void Book::Init(Game& game, const std::string& object) {
  game_ = &game;
  scene_ = &game.scene;
  object_ = object;
  // A second book in the same scene finds the widget already there.
  if (!scene_->HasObject("spr_book")) game.interface.LoadWidget("book");
  scene_->Make(object + "_cover", Kind::Plain, object).Picture("interface/spr_book").Depth(-3).Input(false);
  for (const bool right : {false, true}) {
    scene_->Make(Holder("page", right), Kind::Plain, object).Depth(-2);
    scene_->Make(Holder("leaf", right), Kind::Plain, object)
        .Picture(right ? "interface/spr_book_leaf_right" : "interface/spr_book_leaf_left")
        .Depth(-1)
        .Visible(false)
        .Input(false);
  }
}

void Book::AddButton(const std::string& button, const std::string& look, Action press) {
  const std::string focus = "spr_" + button + "_focus";
  (*scene_)[button].Picture("interface/spr_book_" + look).OnPress(std::move(press));
  // The glow takes no input, so that it does not come between the pointer and its button.
  scene_->Make(focus, Kind::Plain, button)
      .Picture("interface/spr_book_focus")
      .Depth(-1)
      .Opacity(0)
      .Input(false);
  game_->interface.BindGlow(button, focus);
  (*scene_)[button].AddHover([this] { game_->story.sound.PlayAudio("sfx", "audio/aud_menter"); });
}

// Pages and leaves hang on the spine, so that a page can go from one to the other.
void Book::Put(const std::string& page, bool right, const std::string& kind) {
  if (!page.empty()) (*scene_)[page].Attach(Holder(kind, right)).Position({right ? kMiddle : -kMiddle, 0});
}

void Book::Lay(const Pages& pages) {
  // The old pages go before the new ones are put, or a page that stays open would be taken away
  // again.
  for (const std::string& old : {open_.left, open_.right}) (*scene_)[old].Detach();
  open_ = pages;
  Put(pages.left, false, "page");
  Put(pages.right, true, "page");
}

// One half of a turn: the leaf narrows to nothing at the spine and darkens, or widens from it and
// brightens. Going up speeds up and coming down slows down, so the two halves join into one
// movement.
void Book::Swing(bool right, bool up, Action then) {
  const std::string leaf = Holder("leaf", right);
  const Curve curve = up ? Curve::Accelerating : Curve::Decelerating;
  const Point flat{1, 1}, upright{0, 1};
  const Tint lit, dark = kShade;
  (*scene_)[leaf].Visible(true).Scale(up ? flat : upright);
  scene_->Animate(leaf, Property::Tint,
                  {{0, curve, up ? lit : dark}, {kHalfSeconds, curve, up ? dark : lit}});
  scene_->Animate(leaf, Property::Scale,
                  {{0, curve, up ? flat : upright}, {kHalfSeconds, curve, up ? upright : flat}},
                  [this, leaf, then = std::move(then)] {
                    (*scene_)[leaf].Visible(false);
                    then();
                  });
}

// What stood on the leaf goes up with it, and comes to light where it lay; the back of the leaf comes down on
// the other side.
void Book::Turn(const Pages& pages, bool on, Action then) {
  // Turning on from pages A and B to C and D, B rises with the leaf and bares D, then C comes down
  // and covers A.
  const std::string rising = on ? open_.right : open_.left, covered = on ? open_.left : open_.right;
  const std::string bared = on ? pages.right : pages.left, falling = on ? pages.left : pages.right;
  is_turning_ = true;
  (*scene_)[object_].Input(false);
  // `open_` changes at once, so the steps below work with their own copies of the old names.
  open_ = pages;
  Put(rising, on, "leaf");
  Put(bared, on, "page");
  Swing(on, true, [=, this, then = std::move(then)] {
    (*scene_)[rising].Detach();
    Put(falling, !on, "leaf");
    Swing(!on, false, [=, this] {
      (*scene_)[covered].Detach();
      // `Swing` has hidden the leaf by now, so the page has to move from it onto the paper.
      Put(falling, !on, "page");
      (*scene_)[object_].Input(true);
      // Cleared before `then` runs, which may therefore start the next turn.
      is_turning_ = false;
      then();
    });
  });
}
