/*
 * Shows a tutorial page or an offer in a balloon, with arrows at what it speaks of, and sends the
 * answer on as a message. TutorialShow puts away what is up and calls Appear when that is done;
 * Appear fills the balloon, sets the arrows and decides whether the scene below is blocked.
 * Buttons, presses on or beside the balloon and GetTutorialActive meet in Answer, which hides
 * nothing itself. arrows_ is both the count of arrows and the number in the last one's name.
 */
#include "interface/tutorial.h"

#include <map>
#include <utility>

#include "runtime/json.h"
#include "shell/game.h"
#include "shell/names.h"

namespace {

constexpr const char* kTutorial = "int_tutorial";
constexpr const char* kBalloon = "int_tutorial_impl";
constexpr const char* kBlocker = "obj_int_tutorial_input";
constexpr const char* kTutorialButtons = "obj_int_tutorial_buttons_";
constexpr const char* kArrow = "spr_int_tutorial_arrow";

constexpr const char* kNewTimer = "tmr_int_tutorial_new";

constexpr double kTutorialFadeSeconds = 0.3, kBobSeconds = 1.4;
constexpr double kNewSeconds = 1;  // in which a quick player's next press was not meant for the page
constexpr float kBob = 20;
constexpr float kArrowAbove = 26;  // from its middle to the upper edge of what it points at

// Which button gives which answer.
constexpr std::pair<const char*, const char*> kAnswers[] = {
    {"left", "yes"}, {"mid", "no"}, {"right", "skipall"}};

}  // namespace

void Tutorial::Init(float depth) {
  Scene& scene = game_.scene;
  game_.interface.LoadWidget("tutorial");
  game_.interface.WidgetAdd("tutorial", depth);
  reveal_.Init(scene, kBalloon,
               {.seconds = kTutorialFadeSeconds, .in = Curve::Decelerating, .out = Curve::Decelerating});
  scene[kBlocker].Input(false).Opacity(0).OnPress([] {});
  scene["spr_int_tutorial"].OnPress([this] {
    // A page takes a press on its balloon as "yes"; an offer wants one of its buttons.
    if (!is_offer_) Answer("yes");
  });
  for (const auto& [side, answer] : kAnswers) {
    const std::string button = std::string(kTutorialButtons) + side;
    game_.interface.BindGlow(button, "spr_int_tutorial_buttons_" + std::string(side) + "_focus");
    scene[button].OnPress([this, answer = std::string(answer)] { Answer(answer); });
  }
}

void Tutorial::TutorialShow(const TutorialPage& page, bool is_offer, bool can_have_fewer) {
  TutorialHide();
  // This second Hide is there for its callback. The page is captured by value, since Appear runs
  // after the caller's reference may have ended.
  reveal_.Hide([this, page, is_offer, can_have_fewer] { Appear(page, is_offer, can_have_fewer); });
}

void Tutorial::Appear(const TutorialPage& page, bool is_offer, bool can_have_fewer) {
  Scene& scene = game_.scene;
  is_offer_ = is_offer;
  scene["txt_int_tutorial"].TextId("str_" + page.name);
  for (const auto& [side, answer] : kAnswers) {
    const std::string kind = is_offer ? "offer_" : "page_";
    // The same button reads "str_int_tutorial_offer_yes" on an offer and
    // "str_int_tutorial_page_yes" on a page.
    scene["txt_int_tutorial_buttons_" + std::string(side)].TextId("str_int_tutorial_" + kind + answer);
  }
  scene[std::string(kTutorialButtons) + "mid"].Visible(can_have_fewer).Input(can_have_fewer);
  for (const std::string& target : page.targets) ArrowShow(target);
  // Other pages leave the scene playable, and a press beside the balloon then reaches PressedAt.
  const bool blocks = is_offer || page.IsOfSearch();
  scene[kBlocker].Input(blocks);
  scene.Fade(kBlocker, blocks ? 1 : 0, kTutorialFadeSeconds);
  scene[kBalloon].Position(page.place);
  // The timer does nothing when it ends; PressedAt reads the time left on it.
  scene.SetTimer(kNewTimer, kNewSeconds, [] {});
  reveal_.Show();
}

// An arrow stands above what it points at, and moves along with a thing of the bag.
void Tutorial::ArrowShow(const std::string& target) {
  Scene& scene = game_.scene;
  if (!scene.HasObject(target)) return;
  const bool is_in_bag = target.starts_with("inv_");
  const bool is_on_scale = ScalePanel::Has(target);
  // The holder becomes the arrow's parent, which is why the arrow moves along with a thing of the
  // bag.
  const std::string holder = is_in_bag     ? "sub_int_inventory_" + GetObjectName(target)
                             : is_on_scale ? "obj_int_scalepanel"
                                           : kTutorial;
  const Object& object = *scene.Find(target);
  const Rect area = scene.HitArea(object);
  const Point top = scene.ToLayout(object, {area.x + area.w / 2, area.y});
  // The target's upper middle goes through the layout into the holder's coordinates. At (300, 200)
  // there, the arrow stands at (300, 174) and bobs up to 154.
  const Point place = scene.FromLayout(*scene.Find(holder), top) - Point{0, kArrowAbove};

  const std::string arrow = kArrow + ("_" + std::to_string(++arrows_));
  scene.Make(arrow, Kind::Plain, holder).Picture(scene[kArrow]->picture).Input(false).Opacity(0);
  scene.Fade(arrow, 1, kTutorialFadeSeconds, smooth);
  scene.Animate(
      arrow, Property::Position,
      {{0, smooth, place}, {kBobSeconds / 2, smooth, place - Point{0, kBob}}, {kBobSeconds, smooth, place}},
      {}, true);
  if (is_in_bag) game_.interface.inventory.Show(true);
  if (is_on_scale) game_.interface.scale_panel.Show();
}

void Tutorial::ArrowsHide() {
  // arrows_ is back at 0 before the fades end, so each callback keeps its arrow's name instead of
  // the number.
  for (; arrows_ > 0; --arrows_) {
    const std::string arrow = kArrow + ("_" + std::to_string(arrows_));
    if (!game_.scene.HasObject(arrow)) continue;  // it went with the thing that it pointed at
    game_.scene.Fade(arrow, 0, kTutorialFadeSeconds, Curve::Decelerating,
                     [this, arrow] { game_.scene[arrow].Delete(); });
  }
}

void Tutorial::TutorialHide() {
  if (!reveal_.IsOpen()) return;
  ArrowsHide();
  game_.scene[kBlocker].Input(false);
  game_.scene.Fade(kBlocker, 0, kTutorialFadeSeconds);
  reveal_.Hide();
}

bool Tutorial::GetTutorialActive() {
  // A balloon still coming or going isn't answered, and false tells the caller that nothing was
  // taken.
  if (reveal_.state() != Reveal::State::Shown) return false;
  Answer("yes");
  return true;
}

void Tutorial::PressedAt(const Object* target) {
  const bool is_new = game_.scene.TimerLeft(kNewTimer) > 0;
  // With the blocker on, a press beside the balloon is no answer; the buttons have to be used.
  if (game_.scene[kBlocker]->input || is_new || reveal_.state() != Reveal::State::Shown) return;
  // A press that hit nothing counts as beside the balloon. One on the balloon is left to its own
  // handlers, or it would be answered twice.
  if (!target || !game_.scene.IsBelow(*target, kBalloon)) Answer("empty");
}

void Tutorial::Answer(const std::string& button) {
  static const std::map<std::string, std::pair<std::string, int>> kReports{
      {"yes", {"interactive_help_yes", 15}},
      {"no", {"interactive_help_sf", 16}},
      {"skipall", {"interactive_help_skip", 17}}};
  // "empty" has no report, yet it is sent as a message like the others.
  if (const auto report = kReports.find(button); report != kReports.end()) {
    game_.port.ReportStep(report->second.first, report->second.second);
  }
  game_.messages.Send("Event_Tutorial_Click", {{"button_id", button}});
}
