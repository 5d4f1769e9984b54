/*
 * Opens, leafs through and closes a readable note. NoteScale starts the movement either way and
 * locks the game; when the scale track ends, its callback shows the remark and calls NoteScaleEnd,
 * which records an opened note or resets a closed one. Presses on the large copy go through Press,
 * which unfolds, turns a page or closes, in that order of preference. pictures_ is filled as the
 * opening starts but big_pic_ as it ends, so IsOpen() is still false while a note is on its way
 * up.
 */
#include "story/notes.h"

#include <limits>
#include <utility>

#include "interface/cursors.h"
#include "shell/game.h"
#include "story/remarks.h"

namespace {

constexpr double kSeconds = 0.3;
constexpr Rect kEverywhere{-1000, -1000, 2000, 2000};

std::string BigOf(const std::string& picture) { return picture + "_big"; }
std::string PageOf(const std::string& big, int page) { return big + "_" + std::to_string(page); }

}  // namespace

Tasks& Notes::tasks() const { return game_.tasks(); }

// A note whose pictures the story has taken away is no longer open.
bool Notes::IsOpen() const { return !big_pic_.empty() && game_.scene.HasObject(big_pic_); }

void Notes::NoteScale(const std::vector<std::string>& pictures, const Manner& manner) {
  Scene& scene = game_.scene;
  // A call during the movement is dropped: in mid-flight IsOpen() would give the wrong direction,
  // and the lock would be taken a second time.
  if (!pictures_.empty() && scene.IsAnimated(BigOf(pictures_.front()), Property::Scale)) return;
  const bool opens = !IsOpen();
  // With a note open the argument is ignored, and the open one goes back whatever was asked for.
  if (opens) pictures_ = pictures;
  const std::string small = pictures_.front(), big = BigOf(small);
  const bool is_close_up = game_.zones.IsInSubRoom() || !game_.interface.deploy_inv.GetCurrentName().empty();
  const Point middle = is_close_up ? Point{} : kDesignCentre;  // a close-up has its origin there

  game_.story.sound.PlayAudio("sfx", manner.sound);
  game_.Lock(true);
  const Point lies = manner.start.value_or(scene[small]->position);  // which may have changed
  if (opens) {
    Manner back = manner;
    back.text.clear();
    back.keep_lock = false;  // it was kept for what follows the opening
    scene[big].Opacity(1).Input(true).Hit(kEverywhere).OnPress([this, back] { Press(back); });
    page_ = 1;
    is_folded_ = manner.unfold != nullptr;
    if (manner.pages > 1) {
      scene[big].OnHover(HoverCursor(game_, CURSOR_RIGHT));
      for (int page = 1; page <= manner.pages; ++page) {
        // Page 1 has to lie on top: three pages get the depths 2, 1 and 0.
        scene[PageOf(big, page)].Depth(float(manner.pages - page));
      }
    }
  }

  // Both directions share these keys with the ends swapped: the small picture's opacity runs from
  // 1 to 0 on opening and from 0 to 1 on closing.
  const auto move = [&](Curve curve, Value shut, Value open) -> std::vector<Key> {
    return {{0, curve, opens ? shut : open}, {kSeconds, curve, opens ? open : shut}};
  };
  scene.Animate(small, Property::Opacity, move(linear, 1, 0));
  scene.Animate(big, Property::Position, move(smooth, lies, middle));
  scene.Animate(big, Property::Scale, move(smooth, 0, 1), [this, opens, manner] {
    if (opens && !manner.text.empty()) ShowBbt(game_, manner.text);
    NoteScaleEnd(pictures_, false, manner.keep_lock);
  });
}

void Notes::Press(const Manner& back) {
  // With an unfold and two pages, the first press unfolds, the second and third turn pages, and
  // the fourth closes, since page_ is 3 by then.
  if (std::exchange(is_folded_, false)) {
    back.unfold();
  } else if (back.pages > 1 && page_ <= back.pages) {
    TurnPage(back.pages);
  } else {
    NoteScale(pictures_, back);
  }
}

std::string Notes::OnTop() const { return IsOpen() ? big_pic_ : game_.story.stage.OpenHolder(); }

bool Notes::PutDown() {
  const std::string open = OnTop();
  if (open.empty()) return false;
  is_folded_ = false;
  // Beyond any page count, so that Press falls through to closing; the next opening sets it back
  // to 1.
  page_ = std::numeric_limits<int>::max();
  Action(game_.scene[open]->on.press)();  // a search has ways of its own
  return true;
}

// The top page is drawn out to the right and put back behind the others.
Task Notes::TurnPage(int pages) {
  constexpr double kTurnSeconds = 1;
  constexpr float kReach = 380;
  const std::string big = BigOf(pictures_.front()), page = PageOf(big, page_);
  const float top = game_.scene[page]->depth, half = kTurnSeconds / 2;
  game_.Lock(true);
  game_.story.sound.Effect("aud_" + game_.zones.GetCurrentSubRoom() + "_paper");
  // The two keys at the half make the depth jump while the page is drawn out. Page 1 lands at -1
  // and page 2 at -2, so once all are turned they lie in their first order again.
  game_.scene.Animate(page, Property::Depth, {{0, smooth, top}, {half, smooth, top}, {half, smooth, -page_}});
  const std::vector<Key> way{{0, smooth, 0}, {half, smooth, kReach}, {kTurnSeconds, smooth, 0}};
  co_await game_.scene.Animated(page, Property::X, way);
  game_.Lock(false);
  if (++page_ <= pages) co_return;
  game_.scene[big].OnHover(HoverCursor(game_, CURSOR_HAND));
  SetCursor(game_, CURSOR_HAND);
}

void Notes::NoteScaleEnd(const std::vector<std::string>& pictures, bool close, bool keep_lock) {
  const std::vector<std::string> listed = pictures;  // may be our own list, which is emptied below
  Scene& scene = game_.scene;
  if (!close && !keep_lock) game_.Lock(false);
  // An opening has just ended: from here on the note counts as open, and nothing is reset.
  if (!close && !IsOpen()) {
    big_pic_ = BigOf(listed.front());
    return;
  }
  for (const std::string& small : listed) {
    const std::string big = BigOf(small);
    if (!pictures_.empty() && pictures_.front() == small) {
      // Caught on its way, it would never let go of the lock.
      if (scene.IsAnimated(big, Property::Scale) && !keep_lock) game_.Lock(false);
      pictures_.clear();
      big_pic_.clear();
    }
    scene.StopTrack(small, Property::Opacity);
    scene.StopTrack(big, Property::Position);
    scene.StopTrack(big, Property::Scale);
    scene[small].Opacity(1).Input(true);
    scene[big].Opacity(0).Input(false).Scale(1);
  }
}

void Notes::ShutBelow(const std::string& place) {
  // Tested on pictures_ and not on big_pic_, so that a note still flying up is caught too.
  if (pictures_.empty()) return;
  const Object* const big = game_.scene.Find(BigOf(pictures_.front()));
  if (big && game_.scene.IsBelow(*big, place)) NoteScaleEnd(pictures_, true);
}
