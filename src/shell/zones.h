#pragma once
#include <map>
#include <optional>
#include <string>

#include "runtime/geometry.h"
#include "runtime/messages.h"

class Game;

// A zoom zone (zz_) is a close-up of one place in a room. It grows out of the point that was pressed, lies in
// a frame over the darkened room, and only one can be open.
class Zones {
 public:
  struct Way {
    std::optional<Point> from;  // where it grows from; else from the pointer
    Point to = kDesignCentre;
    bool free = false;            // no clipping, and the frame travels with it
    std::optional<Point> button;  // no frame at all, only the close button, at this place
  };

  explicit Zones(Game& game);

  // Open a zone. Refused while another one is open or moving.
  bool GotoSubRoom(const std::string& zone, const Way& way);
  bool GotoSubRoom(const std::string& zone) { return GotoSubRoom(zone, ways_[zone]); }
  // How that zone opens when nobody says otherwise.
  void SetWay(const std::string& zone, const Way& way) { ways_[zone] = way; }
  // Close the open zone; `keep_lock` leaves the input lock on for what the caller does next.
  void CloseSubRoom(bool keep_lock = false);
  // Close at once whatever is open or moving: a room switch does not wait for it.
  void Finish();
  // The same for the game; the eye still has it, until Finish is called in the dark.
  void Leave();

  bool IsInSubRoom() const { return state_ == State::Opening || state_ == State::Open; }
  const std::string& GetCurrentSubRoom() const;  // empty as soon as closing begins
  bool subroom_anim() const { return state_ == State::Opening || state_ == State::Closing; }

 private:
  enum class State { Closed, Opening, Open, Closing };

  void SetFrame(Point size);
  void BeginClosing();
  void Opened();
  void BreakOff();
  void Closed();
  void TakeDown();

  Game& game_;
  State state_ = State::Closed;
  std::string zone_;  // on the screen
  std::string left_;  // still in sight, and no more than that
  Way way_;
  std::map<std::string, Way> ways_;
  bool keep_lock_ = false;
  Messages::Subscription close_click_;
};
