#pragma once
#include <functional>
#include <map>
#include <string>
#include <utility>
#include <vector>

// What is called at a turn of a scene's life, by everybody who wants to: the scene that was declared first
// comes first.
class Hooks {
 public:
  void operator+=(std::function<void()> hook) { hooks_.push_back(std::move(hook)); }
  void operator()() const {
    for (const auto& hook : std::vector(hooks_)) hook();  // one may add others
  }

 private:
  std::vector<std::function<void()>> hooks_;
};

// What the shell knows of a scene or of a zoom zone: what to call at the turns of its life, and which dropped
// items it takes. Whatever is empty is skipped.
struct Module {
  Hooks load;      // once, after the chapter's records are there
  Hooks pre_open;  // still in the dark; for a close-up: as it begins to grow
  Hooks open;
  Hooks pre_close;
  Hooks close;

  // For a search or a puzzle with a scene of its own: the room in which it lies.
  std::string exit_room;
  // Nobody has found a way out of the scene yet, so the travel map stays shut. In a close-up: whoever leaves
  // it ends the chapter.
  bool is_shut_in = false;

  // For a scene or zone that is a puzzle: begin it anew, and win it without playing.
  std::function<void()> reset, skip;

  // What the player's back key does in this scene when nothing is open; else it opens the options.
  std::function<void()> back;
  // It shows what was collected, and leads back to where the player was.
  bool is_gallery = false;
  // Its first and last pictures are black: a switch need not wait for the dark.
  bool is_dark = false;

  // An item was dropped somewhere on the scene; true when it was taken. By item: "keyg1".
  std::map<std::string, std::vector<std::function<bool()>>> use;

  // Zone -> the events that complete it. A zone that is not listed is never finished.
  std::map<std::string, std::vector<std::string>> room_events;
};
