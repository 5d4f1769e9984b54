#pragma once
#include <functional>
#include <optional>
#include <string>

struct Chapter;
class Game;

// Only one scene is on screen at a time: a room (rm_), a hidden-object scene (ho_) or a mini-game (mg_).
// Every change goes through GotoRoom: the handlers that waited for the new scene run, the black screen closes
// over the old one, the profile is saved in the dark, and the new one opens.
class Rooms {
 public:
  explicit Rooms(Game& game);

  // The layer under which the scene on screen hangs, with what covers it.
  static constexpr const char* level = "level";

  // Read a scene of this chapter from its file, `ho_homemory1/homemory1.xml`, so that it can be entered.
  void Load(const std::string& scene);

  // Enter a scene. `dont_save` leaves no trace of the visit: no logical room, no waiting handlers. What is
  // asked for during a switch comes after it.
  void GotoRoom(const std::string& scene, bool dont_save = false);

  // The scene on screen; empty before the first. An open zoom zone never changes it.
  const std::string& GetCurrentRoom() const { return current_; }
  // The logical room: where the player is in the story.
  const std::string& logical_room() const { return logical_; }

  // Leave this game for another one of the same mode: a visit, or back from there.
  void LeaveFor(const Chapter& chapter);
  // Does a way there leave the visit?
  bool LeadsOut(const std::string& scene) const;

  void SetAutosave(bool on) { autosave_ = on; }
  void SetCurrentRoomActive(bool on);
  void SetCurrentRoomInput(bool on);
  bool IsSwitching() const { return switching_; }

 private:
  bool MayEnter(const std::string& scene);
  void ReportWay(const std::string& scene) const;
  void BreakOff(const std::string& next);
  void Switch(std::function<void()> then);
  void Hidden();
  void Enter(const std::string& scene);
  void Shown();
  void FadeBlack(float from, float to, std::function<void()> then);

  Game& game_;
  std::string current_, logical_;
  bool autosave_ = false;
  bool switching_ = false;
  struct Request {
    std::string scene;
    bool dont_save;
  };
  std::optional<Request> next_;  // asked for during a switch
};
