/*
 * Sets one thing in each listed room changing between its looks, and turns a press on it into a
 * saved count, an event and a plaque. AddMorphing reads the looks from the room's holder, takes
 * the event's name from the first one and hooks up the presses. Catch stops the changes, records
 * the catch, fades the look out and rolls the counter before it calls the event, whose subscriber
 * deletes the holder. The rooms share one Morphing, and so one plaque.
 */
#include "story/widgets/morphing.h"

#include <algorithm>
#include <memory>

#include "interface/cursors.h"
#include "interface/plaque.h"
#include "runtime/json.h"
#include "runtime/log.h"
#include "shell/game.h"
#include "story/alternate.h"

namespace {

constexpr float kPanelDepth = 24, kIconSize = 66;
constexpr double kCatchSeconds = 1.4;
constexpr double kSlideSeconds = 0.6, kRollSeconds = 0.5, kStaySeconds = 3;  // of the plaque

constexpr float kPitch = 62;  // between two figures of a wheel
// As high as kPitch, so that one figure of a wheel shows at rest and its neighbour lies outside.
constexpr Rect kWindow{-49, -31, 98, 62};

struct MorphingThing {
  std::string room, name;  // "street1", "morphobject_1_2"

  std::string Event() const { return "get_" + name; }
  std::string Holder() const { return "obj_" + room + "_morphobject"; }
  Alternate Looks() const {
    const std::string look = "spr_" + room + "_" + name;
    return {.looks = {look + "_beg", look + "_end"}, .least = 30, .most = 150, .fade = 0.6, .is_plain = true};
  }
};

class Morphing {
 public:
  explicit Morphing(Game& game) : game_(game), plaque_(game, "morphing", kPanelDepth) {
    game.interface.LoadWidget("morphing");
    game.scene["obj_int_morphing_numbers"].Attach("obj_int_morphing");
    game.scene["obj_int_morphing_window"].Clip(kWindow);
  }
  Tasks& tasks() const { return game_.tasks(); }

  void Begin(const MorphingThing& thing) { TakeTurns(game_.scene, thing.Looks(), game_.scene.Random(0, 1)); }

  // It counts from the press on, even if the game is left before it is gone.
  Task Catch(MorphingThing thing, std::string look) {
    // The arguments are copies, because a coroutine that is suspended may outlive what its caller
    // passed.
    Scene& scene = game_.scene;
    game_.Lock(true);
    StandStill(scene, thing.Looks(), look == thing.Looks().looks[1]);
    game_.progress.SetEventDone(thing.Event());
    Json& caught = game_.record.kx_global["morphings"];
    // A fresh record has no count, and the get<int>() below needs a number to read.
    if (!caught.contains("count")) caught["count"] = 0;
    const int count = caught["count"].get<int>() + 1;
    caught["count"] = count;
    caught[thing.Event()] = {{"done", 1}};

    // The sparkle hangs on int_top at the look's place, so the fade of the look doesn't take it
    // along.
    const std::string glitter = "pfx_hide_" + look;
    scene.Make(glitter, Kind::Sparkle, Interface::int_top)
        .Position(scene.PlaceIn(Interface::int_top, look))
        .Scale(2)
        .Input(false);
    game_.story.sound.PlayAudio("sfx", "audio/aud_morphing");
    const std::vector<Key> fade{{0, linear, 1}, {kCatchSeconds, linear, 0}};
    co_await scene.Animated(look, Property::Opacity, fade);
    scene[glitter].Delete();
    // Must come before the event: Show reads the look's picture and size, and the event's
    // subscriber deletes the holder.
    Show(*scene[look].Get(), count);
    game_.Lock(false);
    game_.events.CallEventHandler(thing.Event());
    game_.story.tutorials.TutorialShow("tutorial_morphing_popup");
  }

 private:
  // The plaque comes with the old count, and turns to the new one when it is there.
  void Show(const Object& caught, int count) {
    // The longer side is brought to 66: a picture of 132 by 99 gets the scale 0.5. The 1.0 below
    // keeps a size of zero from being a divisor.
    const Point size = caught.size;
    plaque_.Show("", "");
    game_.scene["spr_int_morphing_icon"]
        .Picture(caught.picture)
        .Size(size)
        .Scale(kIconSize / std::max({1.0f, size.x, size.y}));
    game_.story.sound.PlayAudio("sfx", "audio/aud_counter");
    // From 9 to 10 the left wheel goes from 0 to 1 and the right one from 9 to 0; from 10 to 11
    // only the right one rolls.
    Turn("left", (count - 1) / 10, count / 10);
    Turn("right", (count - 1) % 10, count % 10);
    // Time to read it begins with the new count.
    game_.scene.After(kSlideSeconds + kRollSeconds, [this] {
      game_.scene.SetTimer("tmr_int_morphing_hide", kStaySeconds, [this] { plaque_.Hide(); });
    });
  }

  void Turn(const std::string& side, int from, int to) {
    const std::string wheel = "int_morphing_" + side;
    game_.scene["txt_" + wheel + "_first"].Words(std::to_string(from));
    game_.scene["txt_" + wheel + "_second"].Words(std::to_string(to));
    const float way = from == to ? 0 : kPitch;
    // The wheel rests at 0 for the first 0.6 seconds, while the plaque slides in, and rolls during
    // the next 0.5.
    game_.scene.Animate(
        "obj_" + wheel, Property::Y,
        {{0, smooth, 0}, {kSlideSeconds, smooth, 0}, {kSlideSeconds + kRollSeconds, smooth, way}});
  }

  Game& game_;
  Plaque plaque_;
};

// "spr_street1_morphobject_1_2_beg" is a look of "morphobject_1_2".
std::string NameOf(const std::string& look) {
  // Without "morphobject" find gives npos, which substr would throw on; the minimum turns it into
  // the length, and the name comes out empty.
  const std::string name = look.substr(std::min(look.find("morphobject"), look.size()));
  return name.substr(0, name.rfind('_'));
}

}  // namespace

void AddMorphing(Game& game, const std::vector<std::string>& rooms) {
  const auto morphing = std::make_shared<Morphing>(game);
  for (const std::string& room : rooms) {
    MorphingThing thing{room, ""};
    const std::vector<std::string> looks = game.scene.ChildrenOf(thing.Holder());
    if (looks.empty()) {
      Log("nothing changes its looks in " + room);
      continue;
    }
    thing.name = NameOf(looks.front());
    game.progress_names.push_back({thing.Event(), "", {}});
    game.events.AddSubscriber(
        thing.Event(),
        [&game, morphing, thing] {
          // Stops the changing before the looks it works on are deleted.
          StandStill(game.scene, thing.Looks());
          game.scene[thing.Holder()].Delete();
        },
        "rm_" + room);
    // Either look may be the one in sight when the player presses, so both get the handler, and
    // Catch learns which it was.
    for (const std::string& look : looks) {
      game.scene[look]
          .OnPress([morphing, thing, look] { morphing->Catch(thing, look); })
          .OnHover(HoverCursor(game, CURSOR_GET));
    }
    morphing->Begin(thing);
  }
}
