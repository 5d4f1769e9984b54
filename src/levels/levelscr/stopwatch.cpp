#include "levels/levelscr/stopwatch.h"

#include <array>
#include <string>
#include <utility>

#include "shell/game.h"

namespace {

constexpr const char* kTimer = "tmr_int_timer_scr";
constexpr float kPitch = 46;  // from one digit of a strip to the next
constexpr double kRollSeconds = 0.3;

// The strips, from hours to seconds: how many digits each has. The 0 stands on them twice, before the 1 and
// behind the last, so that every roll goes the same way.
constexpr std::array<int, 5> kDigits{10, 6, 10, 6, 10};
constexpr std::size_t kTenSeconds = 3;

std::string Strip(std::size_t index) { return "spr_int_timer_scr_digit_" + std::to_string(index + 1); }

// Where a strip stands to show its `row`th digit.
float PlaceOf(std::size_t strip, int row) { return kPitch * float(kDigits[strip] / 2 - row); }

// The rows to show at that time. A 0 is the one at the end.
std::array<int, 5> RowsAt(double seconds) {
  const int whole = int(seconds), minutes = whole / 60 % 60;
  std::array<int, 5> rows{whole / 3600 % 10, minutes / 10, minutes % 10, whole % 60 / 10, whole % 10};
  for (std::size_t i = 0; i < rows.size(); ++i) {
    if (rows[i] == 0) rows[i] = kDigits[i];
  }
  return rows;
}

}  // namespace

Stopwatch::Stopwatch(Game& game, std::function<void(double)> passed)
    : game_(game), passed_(std::move(passed)) {
  game.interface.WidgetAdd("timer_scr", 6);
  game.scene["obj_int_timer_scr_window"].Clip(Rect{-73, -20, 146, 40});
  for (std::size_t strip = 0; strip < kDigits.size(); ++strip) {
    for (int row = 0; row <= kDigits[strip]; ++row) {
      const std::string digit = "txt_int_timer_scr_" + std::to_string(strip) + "_" + std::to_string(row);
      TextLook& text = game.scene.Make(digit, Kind::Text, Strip(strip))
                           .Y(-PlaceOf(strip, row))
                           .Words(std::to_string(row % kDigits[strip]))
                           .Get()
                           ->text;
      text.size = 34;
    }
  }
  Set(0);
}

double Stopwatch::Time() const { return started_ < 0 ? before_ : before_ + game_.scene.now() - started_; }

void Stopwatch::Set(double seconds) {
  Pause();
  before_ = seconds;
  const std::array<int, 5> rows = RowsAt(seconds);
  for (std::size_t strip = 0; strip < rows.size(); ++strip) {
    game_.scene.StopTrack(Strip(strip), Property::Y);
    game_.scene[Strip(strip)].Y(PlaceOf(strip, rows[strip]));
  }
}

void Stopwatch::Start(bool rings) {
  if (started_ >= 0) return;
  if (rings) game_.story.sound.PlayAudio("sfx", "audio/aud_bell_timer");
  started_ = game_.scene.now();
  Tick();
}

void Stopwatch::Pause() {
  if (started_ < 0) return;
  before_ = Time();
  started_ = -1;
  game_.scene.StopTimer(kTimer);
  passed_(before_);
}

void Stopwatch::Tick() {
  Scene& scene = game_.scene;
  passed_(Time());
  const std::array<int, 5> rows = RowsAt(Time());
  for (std::size_t i = 0; i < rows.size(); ++i) {
    const float to = PlaceOf(i, rows[i]);
    float from = scene[Strip(i)]->position->y;
    if (from == to) continue;
    if (from == PlaceOf(i, kDigits[i])) from = PlaceOf(i, 0);
    if (i == kTenSeconds) game_.story.sound.PlayAudio("sfx", "audio/aud_timer1");
    scene.Animate(Strip(i), Property::Y, {{0, linear, from}, {kRollSeconds, linear, to}});
  }
  scene.SetTimer(kTimer, 1, [this] { Tick(); });
}
