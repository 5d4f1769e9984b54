/*
 * Keeps the clues a player has found in a sliding panel and lets him read, replay and finally
 * combine them. Take and Restore both go through Put, whose picture in the slot is the only sign
 * that a clue is there; when the last slot is filled, OfferAnswer brings up the button that leads
 * to Answer. The paper shows one clue at a time, held in read_, and is always folded through
 * PutAway, which also ends the typing and the timer. Longer sequences hold the game's lock until
 * they are through.
 */
#include "story/widgets/clues.h"

#include <utility>

#include "interface/cursors.h"
#include "runtime/json.h"
#include "runtime/utf8.h"
#include "shell/app.h"
#include "shell/game.h"
#include "story/remarks.h"
#include "story/story_video.h"

namespace {

constexpr const char* kPanel = "obj_int_clue";
constexpr const char* kClueButton = "obj_int_button_clue";
constexpr const char* kCount = "txt_int_clue_count";
constexpr const char* kAnswer = "obj_int_clue_button_getout";
constexpr const char* kAnswerLight = "anm_int_clue_button_getout_focus";
constexpr const char* kPaper = "obj_int_clue_paper";
constexpr const char* kTitle = "txt_int_clue_paper_title";
constexpr const char* kDefinition = "txt_int_clue_paper_definition";
constexpr const char* kPutAway = "tmr_int_clue_text_hide";

// Has to match the five things in the plan, which Put indexes by clue.
constexpr int kClues = 5;
constexpr float kIn = 968, kOut = 1100, kThingSize = 58;
constexpr double kLetterSeconds = 0.03, kReadSeconds = 5;

// A clue's way into its slot: it sets out, arrives, and has shrunk into it.
struct Flight {
  double start, arrival, end;
};
// Seconds from the start of the flight. A close-up sets out two seconds later, which leaves time
// to look at it.
constexpr Flight kAtOnce{0.2, 1, 1.3}, kAfterCloseUp{2.2, 3, 3.4};

std::string Slot(int clue, const char* part = "") {
  return "obj_int_clue_hub_object_" + std::to_string(clue) + part;
}
std::string Picture(int clue) { return "spr_int_clue_hub_object_" + std::to_string(clue) + "_main"; }
std::string Label(int clue) { return "txt_int_clue_hub_object_" + std::to_string(clue); }
std::string Name(const char* kind, const CluePlan& plan, int clue) {
  return kind + std::to_string(plan.chapter) + "_" + std::to_string(clue);
}
std::string AnswerEvent(const CluePlan& plan) { return "use_allclue_" + std::to_string(plan.chapter); }

// As long as nobody has read it, a text is a row of stars.
std::string Masked(const std::string& text) {
  std::string masked;
  for (const std::string& letter : Characters(text)) {
    // Spaces and line breaks stay, so "a bc" becomes "* **" and words keep their places. It goes
    // by characters, not bytes, so an accented letter gives one star.
    masked += letter == " " || letter == "\n" ? letter : "*";
  }
  return masked;
}

}  // namespace

Tasks& Clues::tasks() const { return game_.tasks(); }

Clues::Clues(Game& game, const CluePlan& plan) : game_(game), plan_(plan), typewriter_(game, kDefinition) {
  Scene& scene = game.scene;
  game.interface.LoadWidget("clue");
  game.interface.WidgetAdd("clue", 23, 1);
  panel_.Init(scene, kPanel, {.property = Property::X, .hidden = kOut, .shown = kIn, .seconds = 0.4});
  paper_.Init(scene, kPaper, {.property = Property::Scale, .hidden = Point{0, 0}, .shown = Point{1, 1}});
  // The slots' parts are made as children of objects in the widget, so it has to be loaded before.
  for (int clue = 1; clue <= kClues; ++clue) MakeSlot(clue);
  scene[kCount].TextParam(0, "0");
  scene["spr_int_clue_back"].OnPress([] {});  // nothing behind it is meant

  game.interface.BindGlow(kClueButton, "spr_int_button_clue_focus");
  // Unseen and without input until the first Put; a game without clues shows no button.
  scene[kClueButton].Opacity(0).Input(false).OnPress([this] { panel_.IsOpen() ? Hide() : Show(); });
  game.interface.BindGlow(kAnswer, "spr_int_clue_button_getout_focus");
  scene[kAnswer].Opacity(0).Input(false).OnPress([this] { Answer(); });
  scene[kPaper].OnPress([this] { PutAway(); }).OnHover(HoverCursor(game, CURSOR_HAND));
}

void Clues::MakeSlot(int clue) {
  Scene& scene = game_.scene;
  const std::string slot = Slot(clue), film = Slot(clue, "_button_play"), glow = slot + "_focus";
  scene.Make(glow, Kind::Plain, slot).Picture("interface/spr_int_clue_slot_focus").Opacity(0).Input(false);
  scene.Make(film, Kind::Plain, slot)
      .Picture("interface/spr_int_clue_film")
      .Position({32, 18})
      .Depth(3)
      .Visible(false)
      .OnPress([this, clue] { Remember(clue); })
      .OnHover(HoverCursor(game_, CURSOR_HAND));
  scene.Make(Label(clue), Kind::Text, slot)
      .TextId(Name("str_int_clue_object_", plan_, clue))
      .Position({0, 39})
      .Input(false)
      .Get()
      ->text.size = 15;
  game_.interface.BindGlow(slot, glow);
  scene[slot]
      .OnPress([this, clue] { Read(clue); })
      .AddHover(
          [this, clue] {
            if (Has(clue)) game_.interface.popup.PopupShow(Name("pop_clue_", plan_, clue));
          },
          [this] { game_.interface.popup.PopupHide(); });
}

// --- What was found

bool Clues::Has(int clue) const { return game_.scene.HasObject(Picture(clue)); }

// Asks for the pictures that Put makes, so there is no separate count that could disagree with the
// panel.
bool Clues::IsComplete() const {
  for (int clue = 1; clue <= kClues; ++clue) {
    if (!Has(clue)) return false;
  }
  return true;
}

void Clues::Put(int clue) {
  Scene& scene = game_.scene;
  // Clues count from 1 and the plan's things from 0.
  scene.Make(Picture(clue), Kind::Plain, Slot(clue))
      .Picture("things/" + plan_.things[clue - 1])
      .Size({kThingSize, kThingSize})
      .Depth(2)
      .Input(false);
  scene[Slot(clue, "_button_play")].Visible(true);
  int count = 0;
  // Counted anew after the picture is made, so the new clue is included: with 1 and 3 there,
  // adding 4 shows "3".
  for (int other = 1; other <= kClues; ++other) count += Has(other) ? 1 : 0;
  scene[kCount].TextParam(0, std::to_string(count));
  scene[kClueButton].Input(true);
  scene.Fade(kClueButton, 1, 0.3);
}

void Clues::Restore(int clue) {
  // Once the answer has been given the clues are used up, and the button stays hidden.
  if (game_.progress.IsEventDone(AnswerEvent(plan_))) return;
  Put(clue);
  if (IsComplete()) OfferAnswer();
}

Task Clues::Take(std::string object, bool closes_zone) {
  Scene& scene = game_.scene;
  // In "clue1_3" the digit stands six places after the start of "clue". This holds only while
  // chapter and clue have one digit each, and the name must contain "clue".
  const int clue = object[object.find("clue") + 6] - '0';
  game_.Lock(true);
  scene[object].Input(false);
  if (!panel_.IsOpen()) co_await Slide(true, "audio/aud_evidence_add_right_panel");

  const bool has_close_up = scene.HasObject(object + "_big");
  // With a close-up, that is what flies, while the object in the scene fades out beneath it.
  const std::string flyer = has_close_up ? object + "_big" : object;
  const Flight& flight = has_close_up ? kAfterCloseUp : kAtOnce;
  if (has_close_up) scene.Fade(object, 0, 0.3);
  for (int other = 1; other <= kClues; ++other) scene[Slot(other)].Depth(other == clue ? 10 : 1);
  // The flyer becomes a child of the slot without moving on the screen, so its way can end at the
  // slot's origin, Point{}.
  scene[flyer].AttachKeepingPlace(Slot(clue)).Depth(10).Input(false).Opacity(1);
  scene.Make("pfx_int_clue", Kind::Sparkle, flyer).Scale(2);
  Put(clue);

  // Read after attaching, because the keys below are relative to the new parent.
  const float size = scene[flyer]->scale.x;
  // With a close-up of scale 1, the flyer grows from 0 to 1 in half a second, rests until 2.2, is
  // down to 0.6 on arrival at 3 and gone at 3.4. Without one it starts at full size. The picture
  // in the slot grows from 0 to 1 between arrival and end, so one replaces the other.
  const std::vector<Key> way{{flight.start, smooth, scene[flyer]->position},
                             {flight.arrival, smooth, Point{}}},
      shrink{{0, smooth, has_close_up ? 0 : size},
             {has_close_up ? 0.5 : 0, smooth, size},
             {flight.start, smooth, size},
             {flight.arrival, smooth, size * 0.6f},
             {flight.end, smooth, 0}},
      grow{{0, smooth, 0}, {flight.arrival, smooth, 0}, {flight.end, smooth, 1}};
  scene.Animate(flyer, Property::Position, way);
  scene.Animate(flyer, Property::Scale, shrink);
  // Both animations finish at flight.end, so waiting for the picture is enough before the flyer is
  // deleted.
  co_await scene.Animated(Picture(clue), Property::Scale, grow);
  scene[flyer].Delete();

  Json& common = game_.record.Common(game_.record.current_type());
  // Zero tells OfferAnswer that its transition has not been seen yet. It is set only if absent, so
  // a later clue doesn't bring the transition back.
  if (!common.contains("show_clue")) common["show_clue"] = 0;
  if (IsComplete()) {
    OfferAnswer();
  } else if (!has_close_up) {
    // The panel goes away again only after a plain clue. It stays when the set is complete, for
    // the answer button, and after a close-up.
    co_await Slide(false, "audio/aud_clue_hide");
  }
  game_.Lock(false);
  if (closes_zone) game_.zones.CloseSubRoom();
}

// --- In and out

Scene::Awaiter Clues::Slide(bool in, const char* sound) {
  // The sound starts with the call; the returned awaiter resumes when the panel has finished
  // moving.
  game_.story.sound.PlayAudio("sfx", sound);
  return {[this, in](Action then) { in ? panel_.Show(std::move(then)) : panel_.Hide(std::move(then)); }};
}

Task Clues::Show() {
  if (panel_.IsOpen()) co_return;
  game_.Lock(true);
  co_await Slide(true, "audio/aud_clue_show");
  game_.Lock(false);
}

Task Clues::Hide() {
  if (!panel_.IsOpen()) co_return;
  // The paper has to be folded first, or it would stay open with its timer running.
  PutAway();
  game_.Lock(true);
  co_await Slide(false, "audio/aud_clue_hide");
  game_.Lock(false);
}

// --- All five together

// The first time, the player sees the count turn into the button.
void Clues::OfferAnswer() {
  Scene& scene = game_.scene;
  Json& common = game_.record.Common(game_.record.current_type());
  // With 0 stored, the count fades for half a second and the button appears over the next half.
  // With 1, or nothing stored, the wait is 0 and the exchange is immediate. The button takes input
  // only when it is fully visible.
  const double wait = common.value("show_clue", 1) == 0 ? 0.5 : 0;
  common["show_clue"] = 1;
  scene.Fade(kCount, 0, wait);
  scene.Animate(kAnswer, Property::Opacity, {{wait, smooth, 0}, {2 * wait, smooth, 1}},
                [&scene] { scene[kAnswer].Input(true); });
  scene[kAnswerLight].Opacity(1);
  scene.Play(kAnswerLight, {}, true);
}

bool Clues::IsRightPlace() const {
  return (plan_.room.empty() || plan_.room == game_.rooms.logical_room()) &&
         (plan_.zone.empty() || plan_.zone == game_.zones.GetCurrentSubRoom());
}

Task Clues::Answer() {
  Scene& scene = game_.scene;
  // The light goes out at the first press, even in the wrong place, but the button remains for
  // another try.
  scene.StopClip(kAnswerLight);
  scene[kAnswerLight].Opacity(0);
  if (!IsRightPlace()) {
    ShowBbt(game_, "bbt_clue_not_getout");
    co_return;
  }
  game_.Lock(true);
  PutAway();
  game_.story.sound.PlayAudio("sfx", "audio/aud_morphing");
  for (int clue = 1; clue <= kClues; ++clue) {
    scene.Make(Slot(clue, "_fx"), Kind::Sparkle, Slot(clue)).Scale(2).Depth(10);
    scene.Animate(Picture(clue), Property::Opacity, {{0.2, linear, 1}, {0.7, linear, 0}});
  }
  // As long as the pictures take to fade, which ends at 0.7.
  co_await scene.Wait(0.7);
  scene[kClueButton].Input(false);
  scene.Fade(kClueButton, 0, 0.4);
  co_await Slide(false, "audio/aud_clue_hide");
  game_.Lock(false);
  // Comes last, when the panel is away and the lock released, since the story goes on from this
  // event.
  game_.complete(AnswerEvent(plan_));
}

// --- The paper

void Clues::Read(int clue) {
  if (!Has(clue)) return ShowBbt(game_, "bbt_clue_not_available");
  // Has to be worked out before PutAway, which resets read_ to 0. A press on the clue that is
  // being read gives false, so it only folds the paper.
  const bool is_another = clue != read_;
  PutAway([this, clue, is_another] {
    if (is_another) Unfold(clue);
  });
}

void Clues::Unfold(int clue) {
  const std::string text = Name("str_int_clue_object_definition_", plan_, clue);
  const std::string& words = game_.app.strings[text];
  read_ = clue;
  game_.scene[kTitle].TextId(Name("str_int_clue_object_", plan_, clue));
  // The stars are in place before the paper opens; the typewriter then replaces them with the
  // text.
  game_.scene[kDefinition].Words(Masked(words));
  game_.story.sound.PlayAudio("sfx", "audio/aud_evidence_right_panel_click");
  // A text of 100 characters takes 3 seconds to print. The five seconds for reading start only
  // when the printing is done.
  paper_.Show([this, text, seconds = kLetterSeconds * double(CountCharacters(words))] {
    typewriter_.PrintText(text, seconds,
                          [this] { game_.scene.SetTimer(kPutAway, kReadSeconds, [this] { PutAway(); }); });
  });
}

// Also called when no paper is open: then there is no sound, but `then` is still handed on, and
// Read needs it to unfold the first clue.
void Clues::PutAway(Action then) {
  if (read_ != 0) game_.story.sound.PlayAudio("sfx", "audio/aud_evidence_right_panel_unclick");
  read_ = 0;
  typewriter_.ShowText();
  // Otherwise a countdown begun for this paper could fold the next one too early.
  game_.scene.StopTimer(kPutAway);
  paper_.Hide(std::move(then));
}

Task Clues::Remember(int clue) {
  PutAway();
  game_.Lock(true);
  // The film's name holds only the clue's number, not the chapter's.
  co_await StoryVideo(game_, "flashback_" + std::to_string(clue), Voice::Spoken);
  game_.interface.InterfaceSetVisible(true);
  game_.Lock(false);
}
