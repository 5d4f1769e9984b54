/*
 * Holds the game still so that faults can be marked on the screen, each with a note, and saves the
 * whole as a picture. Begin lays a field over everything, a press on it makes a mark and opens its
 * note for typing, and once that is done both can be dragged. While note_ is set it belongs to the
 * last entry of faults_. What is drawn hangs under the field, so End removes it all by deleting
 * that one object.
 */
#include "bot/panel/review.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <ctime>
#include <filesystem>
#include <utility>

#include "bot/panel/plates.h"
#include "interface/cursors.h"
#include "runtime/log.h"
#include "runtime/renderer.h"
#include "shell/app.h"
#include "shell/game.h"

namespace {

constexpr const char* kWindows = "int_window";  // goes on while the game stands still
constexpr const char* kField = "obj_cheater_review_field";
constexpr const char* kCaption = "txt_cheater_review_field";
constexpr float kOverWindows = 50;

constexpr float kMarkReach = 32, kMarkGap = 4;
constexpr Point kNote{300, 64};
constexpr float kBand = 8;
constexpr Tint kMark{0.95f, 0.16f, 0.12f}, kPaper{1, 0.97f, 0.86f};

}  // namespace

void Review::ReviewMode() { is_on_ ? End() : Begin(); }

bool Review::Keeps(int key) const {
  constexpr int kEnter = 13, kEscape = 27;
  // Enter is left alone while a note is open, because there it ends the typing.
  return is_on_ && (key == kEscape || (key == kEnter && !note_));
}

void Review::Begin() {
  is_on_ = true;
  Scene& scene = game_.scene;
  // What the player is dragging is let go before everything stops.
  if (scene.dragged()) scene.LetGo();
  // The field hangs under the one object that isn't paused, so its handlers go on working. It
  // covers the widest layout, and presses land here and not in the game.
  scene.Make(kField, Kind::Plain, kWindows)
      .Depth(kOverWindows)
      .Hit(Rect{-kWideMargin, 0, kWidestLayout, kDesignSize.y})
      .OnPress([this] { ReviewMark(); })
      .OnHover(HoverCursor(game_, CURSOR_DEFAULT));
  const std::string place =
      game_.zones.IsInSubRoom() ? game_.zones.GetCurrentSubRoom() : game_.rooms.GetCurrentRoom();
  scene.Make(kCaption, Kind::Text, kField)
      .Words(place + ": press what is wrong. F12 saves the picture and goes on.")
      .Position({kDesignCentre.x, 16})
      .Input(false);
  scene.Animate(kCaption, Property::Opacity, {{0, smooth, 0.5}, {1.5, smooth, 1}, {3, smooth, 0.5}}, {},
                true);
  // Pauses at once, without waiting for the next frame.
  Advance();
}

// Whoever comes back from another window would let the game go on.
void Review::Advance() {
  if (!is_on_) return;
  game_.scene.PauseAllBut({kWindows});
  if (note_) Draw(faults_.back());  // it grows with its text
}

void Review::End() {
  // Comes before the picture, so that the keyboard is closed and a mark with an empty note is gone
  // from it.
  if (note_) ReviewTextEditingDone();
  App& app = game_.app;
  const std::string path = PicturePath();
  const int width = int(std::lround(game_.scene.layout_width()));
  std::error_code fault;
  // An error here is not looked at, since saving into a missing folder fails by itself below.
  std::filesystem::create_directories(std::filesystem::path(path).parent_path(), fault);
  // The marks must still be there when the picture is taken. If it can't be written, the review
  // stays on with all its marks, and F12 tries again.
  if (!SavePicture(game_.scene, width, int(kDesignSize.y), path, app.pictures, app.fonts, app.strings)) {
    return Log("can't write " + path);
  }
  Log("saved " + path);
  is_on_ = false;
  faults_.clear();
  game_.scene[kField].Delete();
  // With a window still open the game has to stand still for that, too.
  if (game_.interface.window_stack.IsEmpty()) game_.scene.Resume();
}

std::string Review::PicturePath() const {
  const std::time_t now = std::time(nullptr);
  char time[32];
  // Hyphens in the time, because Windows allows no colon in a file name.
  std::strftime(time, sizeof time, "%Y-%m-%d %H-%M-%S", std::localtime(&now));
  return game_.app.options.profiles + "/review/" + time + " " + game_.rooms.GetCurrentRoom() + ".png";
}

// --- Marks and their notes

void Review::ReviewMark() {
  // One note at a time: a press elsewhere during typing makes no second mark.
  if (note_) return;
  Scene& scene = game_.scene;
  const Point at = scene.pointer();
  // 150 + 32 + 4 = 186 from centre to centre. A mark 100 to the right of the middle gets its note
  // 86 to the left of it.
  const float aside = kNote.x / 2 + kMarkReach + kMarkGap;  // towards the middle of the screen
  faults_.push_back({++review_mark_count_, at, {at.x + (at.x > kDesignCentre.x ? -aside : aside), at.y}});
  const Fault& fault = faults_.back();
  const std::string words = "txt_cheater_" + fault.Back();

  AddPlate(scene, kField, {.name = fault.Link(), .colour = kMark});
  scene["spr_cheater_" + fault.Link()].Input(false);
  AddPlate(scene, kField, {.name = fault.Back(), .colour = kPaper});
  scene.Find(words)->text.size = 20;
  // With a wrap set, FitPlate no longer shrinks the words; Draw makes the note higher instead.
  scene.Find(words)->text.wrap = kNote.x - 24;
  scene.Make(fault.Mark(), Kind::Plain, kField).Picture("developer/spr_cheater_mark").Input(false);
  scene.Animate(fault.Mark(), Property::Tint,
                {{0, smooth, kMark}, {0.3, smooth, Tint{}}, {0.6, smooth, kMark}}, {}, true);
  Draw(fault);
  note_ = &game_.interface.keyboard.AddField(
      {.text = words, .longest = 400, .enter = [this] { ReviewTextEditingDone(); }});
  game_.interface.keyboard.Open(*note_);
}

void Review::ReviewTextEditingDone() {
  if (!note_) return;
  Scene& scene = game_.scene;
  const Fault& fault = faults_.back();
  // Read before the field is closed. The exchange clears note_ before Close runs, so a second call
  // from there would return at once.
  const bool is_empty = note_->text().empty();
  game_.interface.keyboard.Close(*std::exchange(note_, nullptr));
  if (is_empty) {
    for (const std::string& part : {fault.Back(), fault.Link()}) {
      scene["spr_cheater_" + part].Delete();
      scene["txt_cheater_" + part].Delete();
    }
    scene[fault.Mark()].Delete();
    faults_.pop_back();
    return;
  }
  // Starts from the tint the mark has just now, so the pulsing ends without a jump.
  scene.Animate(fault.Mark(), Property::Tint, {{0, smooth, scene[fault.Mark()]->tint}, {0.3, smooth, kMark}});
  // Handlers get the index and not a reference. It stays right as marks are added, since the only
  // one removed singly is the last, before it gets here.
  LetDrag(faults_.size() - 1);
}

// Its mark and its note go where the pointer takes them.
void Review::LetDrag(std::size_t number) {
  const auto bind = [this, number](const std::string& name, Point Fault::*place, bool is_mark) {
    Object& object = *game_.scene[name].Input(true).Draggable(true).Get();
    object.on.drag_start = [this, number, is_mark] {
      game_.scene.SetCursor(CURSOR_NULL);
      // Only a dragged mark can be resized, so a dragged note leaves dragged_ alone.
      if (is_mark) dragged_ = &faults_[number];
    };
    object.on.drag_move = [this, number, place] {
      faults_[number].*place = game_.scene.pointer();
      Draw(faults_[number]);
    };
    object.on.drop = [this] {
      game_.scene.SetCursor(CURSOR_DEFAULT);
      dragged_ = nullptr;
    };
  };
  bind(faults_[number].Mark(), &Fault::at, true);
  bind("spr_cheater_" + faults_[number].Back(), &Fault::note, false);
}

void Review::Resize(float change) {
  if (!dragged_) return;
  // The size of the change is also the least size: from 0.1, a change of -0.1 stays at 0.1 and
  // doesn't reach 0.
  dragged_->size = std::max(dragged_->size + change, std::abs(change));
  Draw(*dragged_);
}

void Review::Draw(const Fault& fault) {
  Scene& scene = game_.scene;
  // At least 64 high, and more once the text with 4 above and below needs it. The note's place is
  // its centre, so it grows both up and down.
  const float height =
      std::max(kNote.y, scene.DrawnSize(*scene.Find("txt_cheater_" + fault.Back())).y + 2 * kMarkGap);
  scene[fault.Mark()].Position(fault.at).Scale(fault.size);
  FitPlate(scene, fault.Back(), {fault.note.x - kNote.x / 2, fault.note.y - height / 2, kNote.x, height});
  ReviewLinkUpdatePos(fault, height);
}

// A band from the edge of the mark to that edge of the note which faces it.
void Review::ReviewLinkUpdatePos(const Fault& fault, float note_height) {
  const Point way = fault.note - fault.at;
  // The longer way decides which edges are joined: left and right, or top and bottom.
  const bool is_beside = std::abs(way.x) >= std::abs(way.y);
  Point from = fault.at, to = fault.note;
  if (is_beside) {
    from.x += std::copysign(kMarkReach * fault.size, way.x);
    to.x -= std::copysign(kNote.x / 2, way.x);
  } else {
    from.y += std::copysign(kMarkReach * fault.size, way.y);
    to.y -= std::copysign(note_height / 2, way.y);
  }
  const Point band = to - from;
  const float angle = std::atan2(band.y, band.x);
  // Laid out flat first, then placed and turned, as FitPlate sets a position of its own. A new
  // note leaves a gap of only 186 - 32 - 150 = 4, so the band is drawn 8 long, the least its
  // corners need.
  FitPlate(game_.scene, fault.Link(), {0, 0, std::max(std::hypot(band.x, band.y), kBand), kBand});
  // Moved by half its thickness, turned along with it, so that the middle of its short edge lies
  // on the starting point.
  game_.scene["spr_cheater_" + fault.Link()].Position(from + Turned({0, -kBand / 2}, angle)).Rotation(angle);
}
