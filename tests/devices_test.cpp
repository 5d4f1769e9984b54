/*
 * Checks the window and the audio through SDL's dummy drivers, so no screen or sound card is
 * needed. Events are pushed into SDL's queue by hand, and Read turns them into pointer moves on
 * the scene, key codes and typed text. The other tests look at the focus notice, the length of a
 * frame and sounds stopped right after their start.
 */
#include <gtest/gtest.h>

#include <cstring>

#include "runtime/audio.h"
#include "runtime/window.h"
#include "sounds/sounds.h"

namespace {

// Windows that nobody sees and sounds that nobody hears.
class DeviceTest : public testing::Test {
 protected:
  void SetUp() override {
    // SDL reads these when it opens a driver, so they must be set before a test makes its Window
    // or Audio.
    SDL_setenv("SDL_VIDEODRIVER", "dummy", 1);
    SDL_setenv("SDL_AUDIODRIVER", "dummy", 1);
  }
};

// SDL_Event is a union, so the point has to go into the member that belongs to the type.
void Push(Uint32 type, int x, int y) {
  SDL_Event event{};
  event.type = type;
  if (type == SDL_MOUSEMOTION) {
    event.motion.x = x, event.motion.y = y;
  } else {
    event.button.button = SDL_BUTTON_LEFT;
    event.button.x = x, event.button.y = y;
  }
  SDL_PushEvent(&event);
}

void PushKey(SDL_Keycode code, Uint16 with = KMOD_NONE) {
  SDL_Event event{};
  event.type = SDL_KEYDOWN;
  event.key.keysym.sym = code;
  event.key.keysym.mod = with;
  SDL_PushEvent(&event);
}

// The window is twice as dense as the layout and wider than the design screen.
TEST_F(DeviceTest, WindowHandsOnWhatThePlayerDoes) {
  Window window("test", 2600, 1536);
  Scene scene;
  int presses = 0;
  std::vector<int> keys;
  std::string typed;
  scene.Make("key", Kind::Plain, "root").Position({100, 700}).Size({20, 20}).OnPress([&] { ++presses; });
  window.on_key = [&](int key) { keys.push_back(key); };
  window.on_text = [&](const std::string& text) { typed += text; };

  // Two pixels make one layout unit, and layout x 512 lies in the middle of the window: x = 1300 -
  // 824 = 476, y = 1400.
  const int x = 2600 / 2 + (100 - 512) * 2, y = 700 * 2;
  Push(SDL_MOUSEMOTION, x, y);
  ASSERT_TRUE(window.Read(scene));
  EXPECT_NEAR(scene.pointer().x, 100, 0.5);
  EXPECT_NEAR(scene.layout_width(), 1300, 0.5);
  Push(SDL_MOUSEBUTTONDOWN, x, y);
  Push(SDL_MOUSEBUTTONUP, x, y);
  // 30 pixels are 15 layout units, which misses the object, so presses stays at 1.
  Push(SDL_MOUSEBUTTONDOWN, x + 30, y);
  Push(SDL_MOUSEBUTTONUP, x + 30, y);
  PushKey(SDLK_ESCAPE);
  // Shift alone gives no code, so fourteen keys go in and thirteen come out. Alt with Enter
  // arrives as 122, without kWithAlt.
  for (const SDL_Keycode code : {SDLK_AC_BACK, SDLK_BACKSPACE, SDLK_KP_ENTER, SDLK_h, SDLK_F1, SDLK_LSHIFT,
                                 SDLK_PAUSE, SDLK_KP_PLUS, SDLK_EQUALS, SDLK_KP_MINUS, SDLK_MINUS})
    PushKey(code);
  PushKey(SDLK_F1, KMOD_LALT);
  PushKey(SDLK_RETURN, KMOD_LALT);
  SDL_Event text{};
  text.type = SDL_TEXTINPUT;
  std::strcpy(text.text.text, "Ж");
  SDL_PushEvent(&text);
  ASSERT_TRUE(window.Read(scene));
  EXPECT_EQ(presses, 1);
  EXPECT_EQ(keys,
            (std::vector<int>{27, 27, 8, 13, 'H', 112, 19, 107, 187, 109, 189, 112 + Window::kWithAlt, 122}));
  EXPECT_EQ(typed, "Ж");

  SDL_Event quit{};
  quit.type = SDL_QUIT;
  SDL_PushEvent(&quit);
  EXPECT_FALSE(window.Read(scene));
}

// A phone that puts the game away may end it there, so that this can't wait to be read.
TEST_F(DeviceTest, WindowTellsAtOnceThatThePhoneIsPutAway) {
  Window window("test", 640, 480);
  std::vector<bool> told;
  window.on_focus = [&](bool here) { told.push_back(here); };
  // There is no Read in this test: on_focus has to run while the event is being pushed.
  Push(SDL_APP_WILLENTERBACKGROUND, 0, 0);
  EXPECT_EQ(told, std::vector<bool>{false});
  Push(SDL_APP_DIDENTERFOREGROUND, 0, 0);
  EXPECT_EQ(told, (std::vector<bool>{false, true}));
}

TEST_F(DeviceTest, WindowKeepsTimeWithoutAScreen) {
  Window window("test", 640, 480);
  window.Present();
  double seconds = 0;
  for (int frame = 0; frame < 6; ++frame) {
    SDL_Delay(6);  // some work
    // The delays add up to only 0.036 seconds, so Present must wait out the rest of six frames,
    // about 0.1.
    seconds += window.Present();
  }
  EXPECT_GT(seconds, 0.08);  // 60 frames a second, not as many as it can
  SDL_Delay(300);
  // The halt took 0.3 seconds, but the game is told of 0.1 at most.
  EXPECT_LE(window.Present(), 0.1);
}

TEST_F(DeviceTest, AudioStopsWhatHasNotBegun) {
  const std::unique_ptr<Audio> audio = OpenAudio(OSSMERE_ASSETS, MakeSounds());
  ASSERT_TRUE(audio->HasDevice());
  audio->SetVolume(AudioOutput::Effects, 7);
  EXPECT_EQ(audio->Volume(AudioOutput::Effects), 1);
  for (int i = 0; i < 100; ++i) {
    audio->Play(AudioOutput::Effects, "audio/aud_take_inventory", i % 2, 0);
    audio->Play(AudioOutput::Soundtrack, "audio/missing_mus", true, 1);
    audio->Stop("audio/aud_take_inventory", 0);
  }
  audio->Stop("audio/never_played", 1);
}

}  // namespace
