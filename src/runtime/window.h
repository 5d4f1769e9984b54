#pragma once
#include <SDL.h>

#include <functional>
#include <map>
#include <string>

#include "runtime/pictures.h"
#include "runtime/scene.h"

// The game's window: what it shows, and what the player does in it.
class Window {
 public:
  // Throws std::runtime_error when there is no display.
  Window(const std::string& title, int width, int height);
  ~Window();
  Window(const Window&) = delete;
  Window& operator=(const Window&) = delete;

  // Drawn by the graphics card when there is one.
  SDL_Renderer* renderer() const { return renderer_; }

  // Hand on what the player did since the last frame. False when the window is to be closed.
  bool Read(Scene& scene);
  // Show what was drawn and wait for the next frame. The seconds that have passed since the last one; a long
  // pause counts as a short one.
  double Present();

  // A picture that points with its place; without one a stock cursor: 0 is none, 2 the arrow, 4 the hand, 14
  // up.
  void ShowCursor(const Pictures& pictures, const std::string& picture, int system);
  bool SetFullScreen(bool on);  // false when the screen refuses
  void FitToScreen();           // no part of it lies beyond the edges of a small screen
  void SetWide(bool on) { widest_ = on ? kWidestLayout : kDesignSize.x; }  // more than the design screen

  // A key went down, by its number: 8 backspace, 13 enter, 19 pause, 27 escape and the back key of devices,
  // 65 to 90 the letters, 107 and 187 plus, 109 and 189 minus, 112 to 123 the function keys. Only backspace
  // repeats.
  std::function<void(int key)> on_key;
  static constexpr int kWithAlt = 256;                   // added to a function key's number while Alt is held
  std::function<void(const std::string& text)> on_text;  // something was typed
  // Two fingers move on the screen: around which point of the layout, and how much further apart they are.
  std::function<void(Point between, float factor)> on_pinch;
  std::function<void(float up)> on_wheel;  // it was turned by so many notches
  // The player has gone to another window or put the phone away, or he has come back.
  std::function<void(bool here)> on_focus;

 private:
  static int WatchPhone(void* window, SDL_Event* event);
  void ReadWindow(Scene& scene, Uint8 event) const;
  void ReadKey(const SDL_KeyboardEvent& key);
  void ReadPinch(const SDL_MultiGestureEvent& pinch) const;
  void ForgetCursors();
  void MovePointer(Scene& scene, int x, int y) const;

  SDL_Window* window_ = nullptr;
  SDL_Renderer* renderer_ = nullptr;
  float widest_ = kWidestLayout;
  bool waits_for_screen_ = false;  // presenting takes until the screen's next frame
  Uint64 last_present_ = 0;
  std::map<std::pair<std::string, int>, SDL_Cursor*> cursors_;
  float cursor_density_ = 0;  // they grow with the window
};
