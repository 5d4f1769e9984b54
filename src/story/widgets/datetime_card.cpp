/*
 * Darkens the current room, fades in a card, types its lines and waits for a press before bringing
 * the room back. The coroutine runs these as steps: Typed and Pressed wrap a callback so that
 * co_await resumes when it is called. The screen is locked while things move, and open while the
 * card waits.
 */
#include "story/widgets/datetime_card.h"

#include "interface/typewriter.h"
#include "shell/game.h"

namespace {

constexpr const char* kDateCard = "int_datetime";
constexpr const char* kCard = "obj_int_datetime";
constexpr float kBelowLock = 1480;  // right below the lock
constexpr double kFadeSeconds = 0.3, kLineSeconds = 1;

Scene::Awaiter Typed(Typewriter& typewriter, const std::string& text_id) {
  return {
      [&typewriter, text_id](Action then) { typewriter.PrintText(text_id, kLineSeconds, std::move(then)); }};
}

Scene::Awaiter Pressed(Scene& scene) {
  return {[&scene](Action then) { scene[kCard].Input(true).OnPress(std::move(then)); }};
}

}  // namespace

Task ShowDatetime(Game& game, std::string date, std::string time) {
  Scene& scene = game.scene;
  scene[kDateCard].Delete();
  game.interface.LoadWidget("datetime");
  game.interface.WidgetAdd("datetime", kBelowLock);

  game.Lock(true);
  const std::string room = game.rooms.GetCurrentRoom();
  const Tint dark{0, 0, 0};
  // A tint animation still running, such as the dawn of an earlier card, would overwrite the black
  // set next.
  scene.StopTrack(room, Property::Tint);
  scene[room].Colour(dark);
  const std::vector<Key> appear{{0, linear, 0}, {kFadeSeconds, linear, 1}},
      vanish{{0, linear, 1}, {kFadeSeconds, linear, 0}},
      dawn{{0, linear, dark}, {kFadeSeconds, linear, Tint{}}};
  co_await scene.Animated(kCard, Property::Opacity, appear);

  Typewriter date_line(game, "txt_int_datetime_date"), time_line(game, "txt_int_datetime_time");
  if (!date.empty()) {
    co_await Typed(date_line, "str_datetime_" + date);
    if (!time.empty()) co_await Typed(time_line, "str_datetime_" + time);
  }
  game.Lock(false);
  co_await Pressed(scene);

  game.Lock(true);
  scene[kCard].Input(false);
  // Not awaited, so the room brightens alongside the card's fade, which also takes 0.3 seconds.
  scene.Animate(room, Property::Tint, dawn);
  co_await scene.Animated(kCard, Property::Opacity, vanish);
  scene[kDateCard].Delete();
  game.Lock(false);
}
