/*
 * Turns the bot's decisions into pointer and key input for the scene. A click on a named object
 * tries harder each time the same name is repeated: plain clicks first, then a marker, a scan for
 * a spot that reaches the object, its handlers called directly, and at last refusal. The click log
 * holds that run, so the order of calls matters. Drags and scans finish in a later callback, so
 * the pointer has to outlive them.
 */
#include "bot/bot_pointer.h"

#include <cmath>

#include "runtime/json.h"
#include "shell/app.h"
#include "shell/game.h"
#include "shell/names.h"

namespace {

constexpr double kDropSeconds = 0.65;

// Rotations add up to the root, so opposite turns cancel: a child at -30 under a parent at 30
// counts as unrotated.
float AbsoluteAngle(const Object& object) {
  float angle = 0;
  for (const Object* at = &object; at; at = at->parent) angle += at->rotation;
  return angle;
}

// Every object that takes input, below one that does, with the handlers it had.
void SwapHandlers(Object& object, std::vector<std::pair<Object*, Handlers>>& saved,
                  const std::function<void(const Object&)>& record) {
  if (!object.input) return;
  // Saved before it is replaced. The new press handler refers to record, so the saved ones must be
  // back before record goes.
  saved.emplace_back(&object, object.on);
  if (object.on.press) object.on.press = [&object, &record] { record(object); };
  object.on.release = object.on.enter = object.on.leave = {};
  for (Object* child : object.children) SwapHandlers(*child, saved, record);
}

}  // namespace

BotPointer::BotPointer(Game& game)
    : game_(game),
      clicks_before_fake_(int(game.app.config.Number("bot.clicks_before_fake", 4))),
      clicks_before_stop_(int(game.app.config.Number("bot.clicks_before_stop", 6))) {}

void BotPointer::BotMouseMove(Point to) { game_.scene.PointerMove(to); }

void BotPointer::BotMouseDown(Point at) {
  game_.scene.PointerMove(at);
  game_.scene.PointerPress();
}

void BotPointer::BotMouseUp(Point at) {
  game_.scene.PointerMove(at);
  game_.scene.PointerRelease();
}

void BotPointer::BotMouseLeave() { game_.scene.PointerLeave(); }

void BotPointer::BotMouseClick(Point at) {
  BotMouseDown(at);
  BotMouseUp(at);
}

void BotPointer::BotSendKey(int code) { game_.messages.Send("Application_Key", {{"key", code}}); }

// Returns how many entries at the end of the log already had this name: after a, b, b, another b
// gives 2 and an a gives 0.
int BotPointer::BotClickLogger(const std::string& object) {
  int count = 0;
  for (auto entry = click_log_.rbegin(); entry != click_log_.rend() && *entry == object; ++entry) ++count;
  click_log_.push_back(object);
  return count;
}

// With the defaults 4 and 6, attempts 0 to 2 click the object, 3 its marker if there is one, 4
// scans as well as clicking, 5 calls the handlers and 6 is refused. Refusals are logged too, so
// they go on until another name comes. An object that is out of reach isn't logged.
bool BotPointer::BotTryObjClick(const std::string& name, bool fake) {
  const Object* object = game_.scene.Find(name);
  if (!object || !object->input || !game_.scene.IsOnScreen(*object)) return false;
  const int attempt = BotClickLogger(name);
  if (attempt >= clicks_before_stop_) return false;
  if (attempt == clicks_before_fake_ - 1) {
    const std::string marker = "gfx_" + GetObjectName(name);
    if (game_.scene.HasObject(marker)) object = game_.scene.Find(marker);
  }
  if (attempt == clicks_before_fake_) BotTryObjClick_FindClickablePoint(object->name);

  if (fake || attempt > clicks_before_fake_) {
    const Handlers on = object->on;  // the object may not outlive the first of them
    for (const Action& handler : {on.enter, on.press, on.release, on.leave}) {
      if (handler) handler();
    }
    return true;
  }
  Point at = game_.scene.ToLayout(*object);
  // The anchor is clicked only if it lies strictly inside an unrotated area. With x 10 and w 40 it
  // doesn't, so the click goes 30 to its right.
  if (object->hit) {
    const Rect& area = *object->hit;
    const bool holds_anchor = area.x < 0 && area.x + area.w > 0 && area.y < 0 && area.y + area.h > 0;
    if (!holds_anchor || AbsoluteAngle(*object) != 0) at = at + area.Centre();
  }
  BotMouseMove(at);
  BotMouseClick(at);
  return true;
}

std::vector<Point> BotPointer::ScanPoints(Point size) {
  std::vector<Point> points;
  const int w = int(std::ceil(size.x)), h = int(std::ceil(size.y));
  if (w <= 0 || h <= 0) return {{0, 0}};
  // Rounding up keeps the steps at 1 or more, so the loops end. A size of 100 by 50 gives steps 10
  // and 5, and the grid spans x -50 to 50, y -30 to 20.
  const int step_x = (w + 9) / 10, step_y = (h + 9) / 10;
  const int half_x = (step_x + 1) / 2, half_y = (step_y + 1) / 2;
  const float reach_x = float(w) / float(step_x), reach_y = float(h) / float(step_y);
  for (float y = -reach_y; y <= reach_y; y += float(step_y)) points.push_back({0, y});
  for (float x = -reach_x; x <= reach_x; x += float(step_x)) points.push_back({x, 0});
  for (int j = 1; j <= h / step_y; ++j) {
    for (int i = 1; i <= w / step_x; ++i) {
      for (int a = -half_x; a <= half_x; a += step_x) {
        for (int b = -half_y; b <= half_y; b += step_y) points.push_back({float(i * a), float(j * b)});
      }
    }
  }
  return points;
}

void BotPointer::BotTryObjClick_FindClickablePoint(const std::string& name) {
  Scene& scene = game_.scene;
  const Object* const target = scene.Find(name);
  if (!target) return;
  const Point size = target->hit ? Point{target->hit->w, target->hit->h} : scene.DrawnSize(*target);

  bool found = false;
  Point place;
  const std::function<void(const Object&)> record = [&](const Object& hit) {
    if (&hit != target || found) return;
    found = true;
    place = scene.pointer();
  };
  std::vector<std::pair<Object*, Handlers>> saved;
  SwapHandlers(*scene.Find("root"), saved, record);
  for (const Point point : ScanPoints(size)) BotMouseClick(scene.ToLayout(*target, point));
  for (auto& [object, handlers] : saved) object->on = std::move(handlers);

  if (found) {
    // Left to the scene's timer, because BotTryObjClick still reads the object after the scan and
    // a real press could remove it.
    scene.After(0, [this, place] {
      BotMouseMove(place);
      BotMouseClick(place);
    });
  }
}

void BotPointer::TryObjDragDrop(const std::string& drag, const std::string& place,
                                std::function<void()> then) {
  const Object* const from = game_.scene.Find(drag);
  const Object* const to = game_.scene.Find(place);
  // Here then is not called. UseItem checks both objects first, since it relies on then to set the
  // next wait.
  if (!from || !to) return;
  const Rect area = game_.scene.HitArea(*to);
  const bool holds_anchor = area.Contains({0, 0});
  const Point goal = game_.scene.ToLayout(*to, holds_anchor ? Point{} : area.Centre());
  BotMouseDragDrop(game_.scene.ToLayout(*from), goal, std::move(then));
}

void BotPointer::BotMouseDragDrop(Point take, Point drop, std::function<void()> then) {
  BotMouseDown(take);
  BotMouseMove(drop);
  game_.scene.After(kDropSeconds, [this, drop, then = std::move(then)] {
    BotMouseUp(drop);
    // It was picked up by a click, unless it goes along into a close-up.
    if (game_.scene.dragged() && !game_.zones.subroom_anim()) BotMouseDown(drop), BotMouseUp(drop);
    if (then) then();
  });
}
