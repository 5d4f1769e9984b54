/*
 * Opens one zoom zone over the current room and closes it again, moving state_ from Closed through
 * Opening and Open to Closing and back. GotoSubRoom and CloseSubRoom start animations whose end
 * calls Opened and Closed, with the game locked meanwhile. A room switch cuts this short: Leave
 * ends the zone but lets its picture hang, remembered in left_, until Finish takes it down in the
 * dark.
 */
#include "shell/zones.h"

#include <utility>

#include "runtime/log.h"
#include "shell/game.h"

namespace {

constexpr const char* kContainer = "subroom";
constexpr const char* kZoneBlack = "spr_subroom_black_screen";
constexpr const char* kFrame = "grd_int_frame_subroom";
constexpr const char* kTravellingFrame = "grd_int_frame_subroom_impl";
constexpr const char* kButton = "obj_int_frame_subroom_button";
constexpr Point kButtonInCorner{-22, 26};

constexpr double kSeconds = 0.5;
constexpr float kDarkness = 0.8f;
constexpr float kSwell = 1.1f;  // it grows a little too far before it settles

}  // namespace

// Needs the layer that the Rooms constructor makes, so Rooms has to be built first.
Zones::Zones(Game& game) : game_(game) {
  game.scene.Make(kContainer, Kind::Plain, Rooms::level).Depth(1).Visible(false).Input(false).Active(false);
  game.scene[kZoneBlack].Attach(kContainer).Position(kDesignCentre);
  close_click_ = game.messages.Subscribe("Event_FrameSubroom_Click", [this](const auto&) { CloseSubRoom(); });
}

const std::string& Zones::GetCurrentSubRoom() const {
  static const std::string kNone;
  return IsInSubRoom() ? zone_ : kNone;
}

bool Zones::GotoSubRoom(const std::string& zone, const Way& way) {
  if (state_ != State::Closed) return false;
  // A zone that Leave left hanging is still attached and goes first.
  TakeDown();
  Scene& scene = game_.scene;
  const Object* const object = scene.Find(zone);
  if (!object) {
    Log("there is no zone " + zone);
    return false;
  }
  game_.story.hints.effect.DeleteHintFx();
  state_ = State::Opening;
  zone_ = zone;
  way_ = way;
  keep_lock_ = false;
  // Stored in way_, because closing shrinks the zone back to the same point.
  if (!way_.from) way_.from = scene.pointer() == Scene::kNoPointer ? way_.to : scene.pointer();

  game_.port.TapDown(kSeconds);
  game_.port.pinch_zoom.Reset();
  game_.interface.LeaveFor(zone);
  game_.Lock(true);
  game_.rooms.SetCurrentRoomActive(false);
  game_.rooms.SetCurrentRoomInput(false);
  scene[kContainer].Visible(true).Input(true).Active(true);
  scene[zone].Attach(kContainer).FadesAsOne().Depth(1).Visible(true).Input(false).Active(true);

  // The zone swells to 1.1 at 0.4 seconds and settles to 1 at 0.5. The frame gets the same tracks
  // and so moves with it.
  const FrameSubroom::Tracks tracks{
      .opacity = {{0, linear, 0}, {kSeconds, Curve::Accelerating, 1}},
      .position = {{0, linear, *way_.from}, {kSeconds, Curve::Accelerating, way_.to}},
      .scale = {{0, linear, Point{0, 0}},
                {kSeconds - 0.1, smooth, Point{kSwell, kSwell}},
                {kSeconds, smooth, Point{1, 1}}}};
  // Only this track has a callback, so Opened runs once.
  scene.Animate(zone, Property::Opacity, tracks.opacity, [this] { Opened(); });
  scene.Animate(zone, Property::Position, tracks.position);
  scene.Animate(zone, Property::Scale, tracks.scale);
  scene.Animate(kZoneBlack, Property::Opacity, {{0, linear, 0}, {kSeconds, linear, kDarkness}});
  game_.interface.frame_subroom.Show(tracks);
  SetFrame(scene.DrawnSize(*object));
  game_.modules[zone].pre_open();
  return true;
}

// Nothing of an ordinary zone shows outside of its own picture.
void Zones::SetFrame(Point size) {
  Scene& scene = game_.scene;
  const bool is_ordinary = !way_.free && !way_.button;
  const Rect area{-size.x / 2, -size.y / 2, size.x, size.y};
  if (is_ordinary) scene[zone_].Hit(area);
  scene[zone_].Clip(is_ordinary ? std::optional(area) : std::nullopt);
  // An ordinary zone has the fixed frame, a free one without a button the travelling one, and a
  // zone with its own button neither.
  scene[kFrame].Visible(is_ordinary);
  scene[kTravellingFrame].Attach(zone_).Depth(-1).Visible(way_.free && !way_.button);
  scene[kButton].Position(way_.button.value_or(kButtonInCorner));
  game_.interface.frame_subroom.Construct(size, way_.to);
}

void Zones::Opened() {
  state_ = State::Open;
  game_.Lock(false);
  game_.scene[zone_].Input(true);
  game_.modules[zone_].open();
}

void Zones::CloseSubRoom(bool keep_lock) {
  // While the zone is closing, a call can add the wish to keep the lock, but not take it back.
  if (state_ == State::Closing) keep_lock_ |= keep_lock;
  if (!IsInSubRoom()) return;
  keep_lock_ = keep_lock;
  // The pre_close hook in here may switch rooms; Leave has then already closed the zone and
  // cleared zone_.
  BeginClosing();
  if (state_ != State::Closing) return;  // a room switch came in between

  game_.port.TapDown(kSeconds);
  game_.interface.popup.PopupHide();
  game_.Lock(true);
  Scene& scene = game_.scene;
  const Ref now = scene[zone_];  // it may not have opened all the way
  const FrameSubroom::Tracks tracks{
      .opacity = {{0, linear, now->opacity}, {kSeconds, linear, 0}},
      .position = {{0, linear, now->position}, {kSeconds, linear, *way_.from}},
      .scale = {
          {0, linear, now->scale}, {0.1, smooth, now->scale * kSwell}, {kSeconds, smooth, Point{0, 0}}}};
  scene.Animate(zone_, Property::Opacity, tracks.opacity, [this] {
    // Released before Closed, whose hook may open the next zone: that takes the lock anew and
    // resets keep_lock_.
    if (!keep_lock_) game_.Lock(false);
    Closed();
    game_.interface.AnswerEarlyPress();
  });
  scene.Animate(zone_, Property::Position, tracks.position);
  scene.Animate(zone_, Property::Scale, tracks.scale);
  scene.Fade(kZoneBlack, 0, kSeconds / kDarkness);
  game_.interface.frame_subroom.Hide(tracks);
}

void Zones::BeginClosing() {
  state_ = State::Closing;
  game_.story.hints.effect.DeleteHintFx();  // it may point at the button that closes it
  game_.scene[zone_].Input(false);
  game_.story.notes.ShutBelow(zone_);
  game_.modules[zone_].pre_close();
}

void Zones::Finish() {
  if (state_ != State::Closed) {
    BreakOff();
    Closed();
  }
  TakeDown();
}

void Zones::Leave() {
  if (state_ == State::Closed) return;
  BreakOff();
  // Set before Closed, which then skips TakeDown.
  left_ = zone_;
  game_.interface.frame_subroom.Hide({.opacity = {{0, linear, 1}, {kSeconds, linear, 0}},
                                      .position = {{0, linear, way_.to}},
                                      .scale = {{0, linear, Point{1, 1}}}});
  Closed();
}

void Zones::BreakOff() {
  // Read before BeginClosing changes the state. A lock that somebody asked to keep is not released
  // here.
  const bool holds_lock = subroom_anim() && !keep_lock_;
  if (IsInSubRoom()) BeginClosing();
  if (holds_lock) game_.Lock(false);
  for (const Property property : {Property::Opacity, Property::Position, Property::Scale}) {
    // Otherwise a track could still reach its end and call Opened or Closed for a zone that is
    // gone.
    game_.scene.StopTrack(zone_, property);
  }
}

// The zone's own hook comes last: it may open the next zone or leave the room.
void Zones::Closed() {
  state_ = State::Closed;
  // Cleared before the hook runs, which may set it again by opening a zone; the name is kept for
  // that last call.
  const std::string zone = std::exchange(zone_, "");
  game_.scene[kContainer].Input(false);
  if (left_.empty()) {
    left_ = zone;
    TakeDown();
  }
  game_.rooms.SetCurrentRoomActive(true);
  game_.rooms.SetCurrentRoomInput(true);
  game_.modules[zone].close();
}

void Zones::TakeDown() {
  if (left_.empty()) return;
  game_.interface.frame_subroom.HideAtOnce();
  // SetFrame hung it on the zone, so it is taken off before the zone goes.
  game_.scene[kTravellingFrame].Detach();
  game_.scene[std::exchange(left_, "")].Detach();
  game_.scene[kContainer].Visible(false).Input(false).Active(false);
}
