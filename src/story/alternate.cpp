/*
 * Two looks alternate through a loop of callbacks: Show waits on a timer, Change fades, and the
 * end of the fade calls Show for the other look.
 */
#include "story/alternate.h"

#include "runtime/scene.h"

namespace {

void Show(Scene& scene, const Alternate& thing, std::size_t look);

void Change(Scene& scene, const Alternate& thing, std::size_t to) {
  const std::string &next = thing.looks[to], &last = thing.looks[1 - to];
  for (const std::string& look : thing.looks) scene[look].Input(false);
  scene.Fade(last, 0, thing.fade);
  // The callback holds its own copy of the thing, since it runs after this call has returned; the
  // scene must still exist then.
  scene.Fade(next, 1, thing.fade, linear, [&scene, thing, to] { Show(scene, thing, to); });
}

void Show(Scene& scene, const Alternate& thing, std::size_t look) {
  scene[thing.looks[look]].Input(look == 1 || thing.is_plain);
  // With least 25 and most 40, a look stays 2.5 to 4 seconds.
  const double stay = scene.Random(thing.least, thing.most) / 10.0;
  const std::string& holder = thing.looks[0];
  scene.SetTimer(
      "tmr_" + holder, stay, [&scene, thing, look] { Change(scene, thing, 1 - look); }, holder);
}

}  // namespace

void TakeTurns(Scene& scene, const Alternate& thing, int first) {
  StandStill(scene, thing, first);
  Show(scene, thing, std::size_t(first));
}

void StandStill(Scene& scene, const Alternate& thing, int look) {
  scene.StopTimer("tmr_" + thing.looks[0]);
  for (int each : {0, 1}) {
    const std::string& name = thing.looks[std::size_t(each)];
    scene.StopTrack(name, Property::Opacity);
    scene[name].Opacity(each == look ? 1 : 0).Input(false);
  }
}
