/*
 * Runs the game's window through SDL: it turns events into calls on the scene and on the callbacks
 * the owner has set, paces the frames and keeps the cursors. A frame calls Read, draws with the
 * renderer, then calls Present, whose result is the time to advance by. Positions come in as
 * points or as parts of the window and are turned into output pixels and then into layout units
 * through View. Callbacks may be left unset; they are tested before each call.
 */
#include "runtime/window.h"

#ifdef __GLIBC__
#include <malloc.h>
#endif

#include <algorithm>
#include <cctype>
#include <cmath>
#include <cstdlib>
#include <cstring>
#include <stdexcept>
#include <utility>

#include "runtime/rasters.h"
#include "runtime/renderer.h"

namespace {

constexpr double kFrameSeconds = 1.0 / 60;
constexpr double kShortestFrame = 1.0 / 250;  // no screen is quicker
constexpr double kLongestStep = 0.1;

// Without a card some drivers do its work on the processor, and slower than SDL does it by itself.
bool IsCardImitated() {
  using GetString = const char* (*)(unsigned what);
  constexpr unsigned kRendererName = 0x1F01;
  const auto get = reinterpret_cast<GetString>(SDL_GL_GetProcAddress("glGetString"));
  const char* const name = get ? get(kRendererName) : nullptr;
  return name && (std::strstr(name, "llvmpipe") || std::strstr(name, "softpipe"));
}

// SDL's own drawing takes buffers as large as the screen in every frame. Unless the memory is kept, the
// system clears it anew each time, which takes longer than the drawing.
void KeepLargeBuffers() {
#ifdef __GLIBC__
  mallopt(M_MMAP_THRESHOLD, 32 << 20);
  mallopt(M_TRIM_THRESHOLD, 128 << 20);
#endif
}

// The driver's name can be asked for only while a GL context exists, so the card's renderer is
// made first and given up again if it proves to be imitated. The result is null when the software
// renderer fails too.
SDL_Renderer* MakeRenderer(SDL_Window* window) {
  SDL_Renderer* const card =
      SDL_CreateRenderer(window, -1, SDL_RENDERER_ACCELERATED | SDL_RENDERER_PRESENTVSYNC);
  if (card && !IsCardImitated()) return card;
  if (card) SDL_DestroyRenderer(card);
  SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0");  // else every frame takes a way round through a card
  KeepLargeBuffers();
  return SDL_CreateRenderer(window, -1, SDL_RENDERER_SOFTWARE);
}

SDL_SystemCursor StockCursor(int system) {
  switch (system) {
    case 1:
      return SDL_SYSTEM_CURSOR_WAITARROW;
    case 3:
      return SDL_SYSTEM_CURSOR_CROSSHAIR;
    case 4:
    case 14:  // there is no arrow up everywhere
      return SDL_SYSTEM_CURSOR_HAND;
    case 6:
      return SDL_SYSTEM_CURSOR_IBEAM;
    case 8:
      return SDL_SYSTEM_CURSOR_NO;
    case 9:
    case 10:
      return SDL_SYSTEM_CURSOR_SIZEALL;
    case 11:
      return SDL_SYSTEM_CURSOR_SIZENESW;
    case 12:
      return SDL_SYSTEM_CURSOR_SIZENS;
    case 13:
      return SDL_SYSTEM_CURSOR_SIZEWE;
    case 15:
      return SDL_SYSTEM_CURSOR_WAIT;
    default:
      return SDL_SYSTEM_CURSOR_ARROW;
  }
}

// The picture's bounds are relative to the point it is placed by, so the negated corner is the hot
// spot: bounds.x = -4 at density 2 puts it 8 pixels from the left edge. Without a usable picture,
// or when SDL refuses it, the stock cursor takes over.
SDL_Cursor* MakeCursor(const Pictures& pictures, const std::string& picture, int system, float density) {
  if (!picture.empty() && !pictures.IsTile(picture)) {
    const Raster raster(pictures.Rasterise(picture, {}, density));
    const Rect bounds = pictures.Bounds(picture, {});
    const auto pixels = [density](float units) { return int(std::lround(units * density)); };
    SDL_Cursor* const cursor = SDL_CreateColorCursor(raster.get(), pixels(-bounds.x), pixels(-bounds.y));
    if (cursor) return cursor;
  }
  return SDL_CreateSystemCursor(StockCursor(system));
}

// 0 for a key that nobody wants.
int KeyNumber(const SDL_Keysym& key) {
  constexpr int kF1 = 112, kF11 = 122;
  const bool has_alt = (key.mod & KMOD_ALT) != 0;
  switch (key.sym) {
    case SDLK_AC_BACK:
      return SDLK_ESCAPE;
    case SDLK_KP_ENTER:
      return SDLK_RETURN;
    case SDLK_RETURN:
      return has_alt ? kF11 : SDLK_RETURN;  // another way to say it
    case SDLK_PAUSE:
      return 19;
    case SDLK_KP_PLUS:
      return 107;
    case SDLK_KP_MINUS:
      return 109;
    case SDLK_EQUALS:
      return 187;
    case SDLK_MINUS:
      return 189;
    default:
      break;
  }
  // SDL numbers F1 to F12 in a row, so an offset is enough: F5 gives 112 + 4 = 116, and with Alt
  // 116 + 256 = 372.
  if (key.sym >= SDLK_F1 && key.sym <= SDLK_F12) {
    return kF1 + key.sym - SDLK_F1 + (has_alt ? Window::kWithAlt : 0);
  }
  // SDL names letter keys by their small letters, so 'a' (97) becomes 65. Keys without a
  // character, such as the arrows, lie far above 128 and give 0.
  return key.sym < 128 ? std::toupper(key.sym) : 0;
}

}  // namespace

Window::Window(const std::string& title, int width, int height) {
  if (SDL_Init(SDL_INIT_VIDEO) != 0) throw std::runtime_error(std::string("no display: ") + SDL_GetError());
  // Without a display the system falls back on a window that nobody sees.
  if (!std::getenv("SDL_VIDEODRIVER") && SDL_GetCurrentVideoDriver() == std::string("offscreen")) {
    // The destructor does not run for a constructor that throws, so video is closed here.
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    throw std::runtime_error("there is no display to open a window on");
  }
  window_ = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height,
                             SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
  if (window_) renderer_ = MakeRenderer(window_);
  if (!renderer_) throw std::runtime_error(std::string("no window: ") + SDL_GetError());
  SDL_RendererInfo info;
  // Without a card SDL may claim to wait, and doesn't.
  constexpr Uint32 kWaits = SDL_RENDERER_ACCELERATED | SDL_RENDERER_PRESENTVSYNC;
  waits_for_screen_ = SDL_GetRendererInfo(renderer_, &info) == 0 && (info.flags & kWaits) == kWaits;
  last_present_ = SDL_GetPerformanceCounter();
  // A watcher is called when an event arrives, before Read polls it. It holds this window's
  // address, which is why the destructor takes it away first.
  SDL_AddEventWatch(WatchPhone, this);
}

Window::~Window() {
  SDL_DelEventWatch(WatchPhone, this);
  // Cursors, renderer and window go in this order, while the video system they belong to is still
  // running.
  ForgetCursors();
  SDL_DestroyRenderer(renderer_);
  SDL_DestroyWindow(window_);
  SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

void Window::FitToScreen() {
  SDL_Rect room;
  int width = 0, height = 0;
  SDL_GetWindowSize(window_, &width, &height);
  // When the system can't tell the usable room, the window keeps its size.
  if (SDL_GetDisplayUsableBounds(SDL_GetWindowDisplayIndex(window_), &room) != 0) return;
  if (width <= room.w && height <= room.h) return;
  // Each side is cut by itself: 1280 by 960 in a room of 1366 by 728 becomes 1280 by 728, with
  // other proportions than before.
  SDL_SetWindowSize(window_, std::min(width, room.w), std::min(height, room.h));
  SDL_SetWindowPosition(window_, SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED);
}

bool Window::Read(Scene& scene) {
  SDL_Event event;
  while (SDL_PollEvent(&event)) {
    switch (event.type) {
      case SDL_QUIT:
        // Leaves at once: events behind this one stay in the queue, and the layout width is not
        // renewed.
        return false;
      case SDL_KEYDOWN:
        ReadKey(event.key);
        break;
      case SDL_TEXTINPUT:
        if (on_text) on_text(event.text.text);
        break;
      case SDL_MOUSEMOTION:
        MovePointer(scene, event.motion.x, event.motion.y);
        break;
      case SDL_MOUSEBUTTONDOWN:
      case SDL_MOUSEBUTTONUP:
        if (event.button.button != SDL_BUTTON_LEFT) break;
        // The pointer goes to the place of the click first, since the press and the release carry
        // no position of their own.
        MovePointer(scene, event.button.x, event.button.y);
        event.type == SDL_MOUSEBUTTONDOWN ? scene.PointerPress() : scene.PointerRelease();
        break;
      case SDL_MOUSEWHEEL:
        if (on_wheel) on_wheel(event.wheel.preciseY);
        break;
      case SDL_MULTIGESTURE:
        ReadPinch(event.mgesture);
        break;
      case SDL_WINDOWEVENT:
        ReadWindow(scene, event.window.event);
        break;
    }
  }
  // Asked anew in every frame, so that a resized window, a switch to full screen or SetWide takes
  // effect without an event of its own.
  int width = 0, height = 0;
  SDL_GetRendererOutputSize(renderer_, &width, &height);
  scene.SetLayoutWidth(View(width, height, widest_).layout_width);
  return true;
}

// A phone doesn't wait until the next frame: there may be none any more.
int Window::WatchPhone(void* window, SDL_Event* event) {
  const Window& self = *static_cast<const Window*>(window);
  const bool is_back = event->type == SDL_APP_DIDENTERFOREGROUND;
  if (self.on_focus && (is_back || event->type == SDL_APP_WILLENTERBACKGROUND)) self.on_focus(is_back);
  // SDL ignores what a watcher returns; the event still reaches the queue.
  return 0;
}

void Window::ReadWindow(Scene& scene, Uint8 event) const {
  if (event == SDL_WINDOWEVENT_LEAVE) scene.PointerLeave();
  const bool is_back = event == SDL_WINDOWEVENT_FOCUS_GAINED;
  if (on_focus && (is_back || event == SDL_WINDOWEVENT_FOCUS_LOST)) on_focus(is_back);
}

void Window::ReadKey(const SDL_KeyboardEvent& key) {
  const int number = KeyNumber(key.keysym);
  // Held keys send further key-down events marked as repeats. Dropping them keeps one press from
  // acting twice, while backspace may go on deleting.
  if (on_key && number != 0 && (!key.repeat || number == SDLK_BACKSPACE)) on_key(number);
}

// The system tells by which part of the screen the fingers have parted.
void Window::ReadPinch(const SDL_MultiGestureEvent& pinch) const {
  constexpr float kSpeed = 3;
  if (!on_pinch || pinch.numFingers != 2) return;
  int width = 0, height = 0;
  SDL_GetRendererOutputSize(renderer_, &width, &height);
  const Point between{pinch.x * float(width), pinch.y * float(height)};
  // The exponential makes opposite movements cancel out: dDist 0.1 gives a factor of about 1.35,
  // -0.1 gives about 0.74, and their product is 1. It also keeps the factor above zero.
  on_pinch(View(width, height).ToLayout(between), std::exp(pinch.dDist * kSpeed));
}

// The system counts in points; the output may have more pixels than those.
void Window::MovePointer(Scene& scene, int x, int y) const {
  int points = 1, other = 1, width = 0, height = 0;
  SDL_GetWindowSize(window_, &points, &other);
  SDL_GetRendererOutputSize(renderer_, &width, &height);
  // With 800 points and 1600 pixels across, density is 2, and a pointer at x = 100 is at pixel
  // 200. The max keeps a width of zero from dividing.
  const float density = float(width) / float(std::max(points, 1));
  scene.PointerMove(View(width, height).ToLayout(Point{float(x), float(y)} * density));
}

// Time is measured from the end of the last call, so drawing and presenting both count towards the
// frame. If presenting came back without waiting, the rest is slept: after 5 ms about 11 ms are
// left, as the fraction is dropped. The caller gets the time including that sleep, at most 0.1 s,
// so that a long halt does not make the game leap.
double Window::Present() {
  const double ticks = double(SDL_GetPerformanceFrequency());
  const auto passed = [&] { return double(SDL_GetPerformanceCounter() - last_present_) / ticks; };
  SDL_RenderPresent(renderer_);
  // A hidden window does not wait either.
  const bool has_waited = waits_for_screen_ && passed() > kShortestFrame;
  if (const double left = kFrameSeconds - passed(); left > 0 && !has_waited) SDL_Delay(Uint32(left * 1000));
  const double seconds = passed();
  last_present_ = SDL_GetPerformanceCounter();
  return std::min(seconds, kLongestStep);
}

void Window::ShowCursor(const Pictures& pictures, const std::string& picture, int system) {
  SDL_ShowCursor(system == 0 ? SDL_DISABLE : SDL_ENABLE);
  if (system == 0) return;
  int width = 0, height = 0;
  SDL_GetRendererOutputSize(renderer_, &width, &height);
  // The limits keep a cursor usable in a tiny or huge window. They also mean that resizing beyond
  // them changes nothing and throws no cursors away.
  const float density = std::clamp(View(width, height).density, 0.75f, 2.0f);
  if (std::exchange(cursor_density_, density) != density) ForgetCursors();
  // A look is made once for each density. A failure is kept as null as well, so it is not tried
  // again in every frame; the old cursor then stays.
  const auto [found, is_new] = cursors_.try_emplace({picture, system});
  if (is_new) found->second = MakeCursor(pictures, picture, system, density);
  if (found->second && found->second != SDL_GetCursor()) SDL_SetCursor(found->second);
}

void Window::ForgetCursors() {
  for (const auto& [look, cursor] : cursors_) SDL_FreeCursor(cursor);
  cursors_.clear();
}

bool Window::SetFullScreen(bool on) {
  return SDL_SetWindowFullscreen(window_, on ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0) == 0;
}
