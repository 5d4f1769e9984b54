/*
 * Puts a border around an opened zoom zone and reports a press on its button or beside it as a
 * message; it closes nothing itself. Init must come first, as it loads the widget and binds the
 * presses. Construct then fits the frame and its four press strips to a zone. Show and Hide move
 * the whole widget along the tracks handed in, and presses are let in only once the fade in has
 * ended.
 */
#include "interface/frame_subroom.h"

#include <algorithm>

#include "interface/cursors.h"
#include "interface/frame_grid.h"
#include "shell/game.h"

namespace {

constexpr const char* kZoneWidget = "int_frame_subroom";
constexpr const char* kZoneButton = "obj_int_frame_subroom_button";
constexpr const char* kStrips[] = {"obj_int_frame_subroom_top", "obj_int_frame_subroom_bot",
                                   "obj_int_frame_subroom_left", "obj_int_frame_subroom_right"};
constexpr FrameRules kZoneFrame{
    .corner_w = 100, .corner_h = 100, .mid_w = 2, .mid_h = 2, .border_w = 56, .border_h = 48};

// Where a press beside the zone closes it: the whole view down to the inventory bar.
constexpr Rect kView{-kWideMargin, 0, kWidestLayout, 660};

}  // namespace

void FrameSubroom::Init(float depth) {
  game_.interface.LoadWidget("frame_subroom");
  game_.interface.WidgetAdd("frame_subroom", depth);
  HideAtOnce();

  Scene& scene = game_.scene;
  scene["grd_int_frame_subroom_impl"].Picture(scene["grd_int_frame_subroom"]->picture);
  scene[kZoneButton].OnPress([this] { ButtonCloseClick(); });
  game_.interface.BindGlow(kZoneButton, "spr_int_frame_subroom_button_focus");
  for (const char* strip : kStrips) {
    // The note comes first: if PutDown answers true, the press ends there and the zone stays open.
    const auto leave = [this] {
      if (!game_.story.notes.PutDown()) ButtonCloseClick();
    };
    scene[strip].OnPress(leave).OnHover(HoverCursor(scene, CURSOR_DOWN));
  }
}

void FrameSubroom::Construct(Point zone_size, Point place) {
  Scene& scene = game_.scene;
  for (const char* grid : {"int_frame_subroom", "int_frame_subroom_impl"}) {
    FitFrame(scene, grid, kZoneFrame, zone_size);
  }

  // Read after FitFrame, which has just given the grid its size. The strips are laid out around
  // `place`, so that is taken off the view: with place.y 300 the view runs from -300 to 360, and a
  // frame from -200 to 200 leaves strips 100 high above and 160 below.
  const Rect frame = scene.HitArea(*scene["grd_int_frame_subroom"]);
  const float left = kView.x - place.x, right = left + kView.w;
  const float top = kView.y - place.y, bottom = top + kView.h;
  const float frame_right = frame.x + frame.w, frame_bottom = frame.y + frame.h;
  // In the order of kStrips, as both are walked with one index.
  const Rect beside[] = {{left, top, kView.w, frame.y - top},
                         {left, frame_bottom, kView.w, bottom - frame_bottom},
                         {left, frame.y, frame.x - left, frame.h},
                         {frame_right, frame.y, right - frame_right, frame.h}};
  for (std::size_t i = 0; i < std::size(kStrips); ++i) {
    Rect strip = beside[i];
    strip.h = std::min(strip.h, bottom - strip.y);
    scene[kStrips[i]].Hit(strip);
  }
}

void FrameSubroom::Show(const Tracks& tracks) {
  Scene& scene = game_.scene;
  scene[kZoneWidget].Input(false).Visible(true).Active(true);
  Animate(tracks, [&scene] { scene[kZoneWidget].Input(true); });
}

void FrameSubroom::Hide(const Tracks& tracks) {
  game_.scene[kZoneWidget].Input(false);
  Animate(tracks, [this] { HideAtOnce(); });
}

void FrameSubroom::HideAtOnce() {
  game_.scene.StopTrack(kZoneWidget, Property::Opacity);
  game_.scene[kZoneWidget].Input(false).Visible(false).Active(false);
}

void FrameSubroom::Animate(const Tracks& tracks, Action then) {
  Scene& scene = game_.scene;
  // Only the opacity track carries `then`, so its end alone decides when Show takes presses and
  // Hide puts the widget away.
  scene.Animate(kZoneWidget, Property::Opacity, tracks.opacity, std::move(then));
  scene.Animate(kZoneWidget, Property::Position, tracks.position);
  scene.Animate(kZoneWidget, Property::Scale, tracks.scale);
}

void FrameSubroom::ButtonCloseClick() {
  if (!block_) game_.messages.Send("Event_FrameSubroom_Click");
}
