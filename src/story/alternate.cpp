#include "story/alternate.h"

#include "runtime/scene.h"

namespace {

void Show(Scene& scene, const Alternate& thing, std::size_t look);

void Change(Scene& scene, const Alternate& thing, std::size_t to) {
  const std::string &next = thing.looks[to], &last = thing.looks[1 - to];
  for (const std::string& look : thing.looks) scene[look].Input(false);
  scene.Fade(last, 0, thing.fade);
  scene.Fade(next, 1, thing.fade, Curve::Linear, [&scene, thing, to] { Show(scene, thing, to); });
}

void Show(Scene& scene, const Alternate& thing, std::size_t look) {
  scene[thing.looks[1]].Input(look == 1);
  const double stay = scene.Random(thing.least, thing.most) / 10.0;
  const std::string& holder = thing.looks[0];
  scene.SetTimer(
      "tmr_" + holder, stay, [&scene, thing, look] { Change(scene, thing, 1 - look); }, holder);
}

}  // namespace

void TakeTurns(Scene& scene, const Alternate& thing) {
  StandStill(scene, thing);
  Show(scene, thing, 0);
}

void StandStill(Scene& scene, const Alternate& thing) {
  scene.StopTimer("tmr_" + thing.looks[0]);
  for (std::size_t look = 0; look < 2; ++look) {
    scene.StopTrack(thing.looks[look], Property::Opacity);
    scene[thing.looks[look]].Opacity(look == 0 ? 1 : 0).Input(false);
  }
}
