#pragma once
#include <array>
#include <functional>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "runtime/geometry.h"
#include "runtime/late.h"

class Scene;

// What an object is, beyond a place that others can hang on.
enum class Kind {
  Plain,    // draws its picture if it has one; groups, gates and press areas are plain objects
  Clip,     // a frame animation or a video: a picture with a length and a way to move
  Text,     // a line or a block of text
  Sparkle,  // a twinkling light that marks what is worth a look; it shows only while it is active
  Grid,     // a frame of any size whose corners keep theirs
};

using Action = std::function<void()>;

// How large an object is at scale 1: as somebody said, or else as its picture, which is measured when
// somebody asks.
class Extent {
 public:
  Extent(Point size = {}) : size_(size) {}
  explicit Extent(Late<Rect> picture) : picture_(std::move(picture)) {}

  operator Point() const { return picture_ ? Point{picture_->w, picture_->h} : size_; }

 private:
  Point size_;
  Late<Rect> picture_;
};

// Where an object is, within its parent: as somebody said, or where a maker puts it when somebody asks.
class Position {
 public:
  Position(Point at = {}) : at_(at) {}
  explicit Position(Late<Point> late) : late_(std::move(late)) {}

  operator const Point&() const { return late_ ? *late_ : at_; }
  const Point* operator->() const { return late_ ? &*late_ : &at_; }
  // For whoever moves it from there.
  Point& Change() {
    if (late_) at_ = *std::exchange(late_, {});
    return at_;
  }

 private:
  Point at_;
  Late<Point> late_;
};

// What an object does while the pointer is over it.
struct Hover {
  Action enter, leave;
};

// What an object does with the pointer. Handlers are values: they can be read, replaced and put back. A press
// falls through an object that has no handler for it.
struct Handlers {
  Action press, release, enter, leave;
  Action move;  // over it
  Action drag_start, drag_move, drop;
  Action let_go;  // back to where it came from, whatever lies below; without one, it is dropped
};

// A text: an id of the string table, or the words themselves.
struct TextLook {
  std::string id;                     // looked up in the string tables; empty: `words` is shown
  std::string words;                  // shown as it is
  std::array<std::string, 5> params;  // stand in for {0} to {4}
  float size = 20;                    // height of the letters in layout units
  bool italic = false;
  unsigned colour = 0xFFE8BA;  // 0xRRGGBB
  float wrap = 0;              // width at which lines break; 0: never
  bool centred = true;         // else the text begins at the object's place

  bool operator==(const TextLook&) const = default;
};

// A frame animation or a video. Without drawn frames the picture moves as `motion` says; the last frame is
// the picture at rest. Setting a frame beyond the last gives the last.
struct ClipState {
  double seconds = 1;
  std::string motion;   // see motion.h; empty: the picture keeps still
  double position = 0;  // seconds played
  bool playing = false;
  bool loop = false;
  std::optional<double> from;  // it is a picture of a film: the second in which it comes; `seconds` it stays
};

constexpr double kFramesPerSecond = 20;

// Things of another place, such as a close-up's small ones in its room. They are drawn there as well, in the
// state that they have in their own place, and only while they are in it.
struct Shown {
  std::string place;             // empty: none yet
  std::set<std::string> things;  // with all that hangs on them; the place's own name: all that lies in it
  Point middle;                  // the point of the place that lies where the object is
  Late<Scene> scene{};           // a room stands in one of its own, and is seen with its walls

  float corner = 0;  // so round are the upper ones of the opening through which one sees it

  bool IsRoom() const { return things.size() == 1 && things.begin()->starts_with("rm_"); }
};

// One thing on the screen, or a group of things. Three switches each hold for everything below it and know
// nothing of each other: `visible` draws it, `input` lets presses reach it, `active` lets its time run.
// Opacity and tint multiply down the tree and never stop a press.
struct Object {
  std::string name;
  Kind kind = Kind::Plain;
  Object* parent = nullptr;       // null: kept in store, off the screen
  std::vector<Object*> children;  // in the order in which they were attached; drawn by depth, then by this

  Position position;
  Point scale{1, 1};
  float rotation = 0;  // radians, clockwise
  float depth = 0;     // larger is nearer the player, among the children of one parent
  float opacity = 1;
  Tint tint;
  bool visible = true, input = true, active = true;

  std::string about;    // which of the place's things it belongs to, where its name doesn't say so
  std::string picture;  // path below assets/, without extension; empty: nothing to draw
  Extent size;
  Late<Rect> hit;              // where presses count, around the object's place; without it, the drawn size
  std::vector<Point> outline;  // within that, only inside of these corners, when there are any
  std::optional<Rect> clip;    // nothing of the subtree shows or is pressed outside of it
  bool fades_as_one = false;   // half clear, it shows what lies below it, and nothing that its own parts hide
  bool draggable = false;
  bool is_mark = false;        // no part of the place: it tells what belongs there, or is held up to be read
  std::optional<Shown> shown;  // drawn on it

  Handlers on;
  TextLook text;
  ClipState play;
  std::array<Point, 16> grid{};  // corners of the nine cells of a Grid, row by row
};

// Whether another place that shows it draws it: what only guides the player stays where he can act on it.
inline bool IsShown(const Object& object) { return object.kind != Kind::Sparkle && !object.is_mark; }
