/*
 * Shows how far the story of the signs and spells has come, and lets a ready spell be dragged from
 * the panel to where it is cast. Init builds the objects and subscribes Update to the events;
 * Update works out the whole look from the events that are done, so repeating it does no harm.
 * Show, Hide and Take are tasks that lock the game around Slide, which also keeps is_shown_.
 * Dragging goes from PickUp through Follow to Drop or PutBack, with one carried picture shared by
 * all spells.
 */
#include "interface/scale_panel.h"

#include "interface/cursors.h"
#include "shell/game.h"
#include "shell/names.h"
#include "story/drops.h"
#include "story/movements.h"
#include "story/remarks.h"

namespace {

constexpr const char* kScalePanel = "obj_int_scalepanel";
constexpr const char* kScale = "obj_int_scalepanel_scale";
constexpr const char* kFill = "spr_int_scalepanel_scale_magic";
constexpr const char* kScaleButtons = "obj_int_scalepanel_scale_buttons";
constexpr const char* kShowTab = "obj_int_scalepanel_show";
constexpr const char* kHideTab = "obj_int_scalepanel_hide";
constexpr const char* kCarried = "obj_int_scalepanel_spell";
constexpr const char* kCarriedPicture = "spr_int_scalepanel_spell_cursor";

// The events that it follows. It is there between the lightning that shows the signs and the last spell.
constexpr const char* kSign = "get_symbol4_";
constexpr const char* kSpell = "use_spell4_";
constexpr const char* kBegins = "see_yard4_xray4";
// This is also the spell event with number 4, so the loop in Init that subscribes to the spells
// covers it.
constexpr const char* kEnds = "use_spell4_4";
constexpr const char* kNames[] = {"pop_explosion", "pop_fly", "pop_sleep", "pop_heal"};

constexpr float kTab = 44;  // so far it stands out
constexpr float kOut = -160, kSegment = 40, kGlassWidth = 44, kSpellSize = 48;
constexpr double kScaleSlideSeconds = 0.4, kFillSeconds = 2, kRestSeconds = 1;
constexpr double kFlightStep = 0.012;  // of the way, each sixtieth of a second
constexpr float kSwing = 200, kSmall = 0.2f;
constexpr Tint kAsleep{0.16f, 0.12f, 0.12f}, kSpent{0.45f, 0.4f, 0.42f};

std::string Part(const char* kind, int spell, const char* what = "") {
  return std::string(kind) + "_int_scalepanel_scale_spell_" + std::to_string(spell) + what;
}
std::string ButtonOf(int spell) { return "obj_int_scalepanel_scale_button_" + std::to_string(spell); }

}  // namespace

Tasks& ScalePanel::tasks() const { return game_.tasks(); }

// Just the last character counts, so a spell's name must end in its number, of one digit:
// "spell4_3" gives the button that ends in _3.
std::string ScalePanel::Button(const std::string& spell) { return ButtonOf(spell.back() - '0'); }

std::vector<std::string> ScalePanel::SignsFor(const std::string& spell) {
  std::vector<std::string> signs;
  // Two signs to a spell: "spell4_3" gives 3 * 8 / 4 = 6, so signs 1 to 6. StateOf uses the same
  // sum, and the two have to agree.
  const int count = (spell.back() - '0') * kSigns / kSpells;
  for (int sign = 1; sign <= count; ++sign) signs.push_back(kSign + std::to_string(sign));
  return signs;
}

void ScalePanel::Init(float depth) {
  Scene& scene = game_.scene;
  game_.interface.LoadWidget("scalepanel");
  game_.interface.WidgetAdd("scalepanel", depth, -1);
  // The clip reaches from the window's origin upward by 8 segments of 40, y from -320 to 0, which
  // is as far as Update can raise the fill.
  scene["obj_int_scalepanel_scale_window"].Clip(
      Rect{-kGlassWidth / 2, -kSegment * kSigns, kGlassWidth, kSegment * kSigns});
  scene["spr_int_scalepanel_back"].OnPress([] {});  // nothing behind it is meant
  scene[kShowTab].OnPress([this] { Show(); }).OnHover(HoverCursor(game_, CURSOR_HAND));
  scene[kHideTab].OnPress([this] { Hide(); }).OnHover(HoverCursor(game_, CURSOR_HAND));
  // It is attached to the screen only while a spell is carried. It takes no input, so that it does
  // not get between the pointer and what lies below.
  scene.MakeStored(kCarried, Kind::Plain).Input(false);
  scene.Make(kCarriedPicture, Kind::Plain, kCarried);
  for (int spell = 1; spell <= kSpells; ++spell) MakeSpell(spell);

  const auto update = [this] { Update(); };
  for (int sign = 1; sign <= kSigns; ++sign) game_.events.AddSubscriber(kSign + std::to_string(sign), update);
  for (int spell = 1; spell <= kSpells; ++spell) {
    const std::string cast = kSpell + std::to_string(spell);
    game_.events.AddSubscriber(cast, update);
    game_.events.AddSubscriber(cast + "_end", update);
  }
  game_.events.AddSubscriber(kBegins, update);
}

void ScalePanel::MakeSpell(int spell) {
  Scene& scene = game_.scene;
  const std::string button = ButtonOf(spell), light = Part("anm", spell, "_available");
  // Opacity 0 is how Update knows that the light is off, so a new light has to start with it.
  scene.Make(light, Kind::Clip, button).Picture("interface/spr_int_scalepanel_light").Opacity(0);
  scene.Find(light)->play.motion = "glimmer";
  scene.Find(light)->play.seconds = 2.4;
  scene.Make(Part("spr", spell), Kind::Plain, button)
      .Picture("things/spell4_" + std::to_string(spell))
      .Size({kSpellSize, kSpellSize});
  scene[button].OnHover(
      [this, spell] {
        game_.scene.SetCursor(CURSOR_HAND);
        game_.interface.popup.PopupShow(kNames[spell - 1]);
      },
      [this] {
        game_.scene.SetCursor(CURSOR_DEFAULT);
        game_.interface.popup.PopupHide();
      });
  // A drop goes through Drop, which decides what becomes of the spell; let_go only puts the
  // picture away.
  Handlers& on = scene.Find(button)->on;
  on.drag_start = [this, spell] { PickUp(spell); };
  on.drag_move = [this] { Follow(); };
  on.drop = [this, spell] { Drop(spell); };
  on.let_go = [this] { PutBack(); };
}

// --- What the story has come to

int ScalePanel::CountSigns() const {
  // The order in which signs were found makes no difference, just their number does.
  int found = 0;
  for (int sign = 1; sign <= kSigns; ++sign) {
    found += game_.progress.IsEventDone(kSign + std::to_string(sign)) ? 1 : 0;
  }
  return found;
}

ScalePanel::Spell ScalePanel::StateOf(int spell) const {
  // Having been cast comes before the count. With 5 signs found, spells 1 and 2 are ready, as they
  // need 2 and 4, and spell 3 is still asleep, as it needs 6.
  if (game_.progress.IsEventDone(kSpell + std::to_string(spell))) return Spell::Spent;
  return CountSigns() >= spell * kSigns / kSpells ? Spell::Ready : Spell::Asleep;
}

void ScalePanel::Update() {
  Scene& scene = game_.scene;
  const bool is_there = game_.chapter.type == game_.record.current_type() &&
                        game_.progress.IsEventDone(kBegins) && !game_.progress.IsEventDone(kEnds);
  scene["int_scalepanel"].Visible(is_there).Active(is_there).Input(is_there);
  // Upward is negative: 3 signs put the fill at -120. Take moves the same property by one segment.
  scene[kFill].Y(-kSegment * float(CountSigns()));
  for (int spell = 1; spell <= kSpells; ++spell) {
    const Spell state = StateOf(spell);
    const bool is_ready = state == Spell::Ready;
    const std::string light = Part("anm", spell, "_available");
    scene[ButtonOf(spell)].Input(is_ready).Draggable(is_ready);
    scene[Part("spr", spell)].Colour(is_ready ? Tint{} : state == Spell::Spent ? kSpent : kAsleep);
    // The light's opacity tells whether it is on already. Without this check an event that changes
    // nothing for the spell would start its clip again in the middle.
    if (is_ready == (scene[light]->opacity > 0)) continue;
    scene[light].Opacity(is_ready ? 1 : 0);
    if (is_ready) {
      scene.Play(light, {}, true);
    } else {
      scene.StopClip(light);
    }
  }
}

// --- In and out

Rect ScalePanel::Reach() const {
  const Scene& scene = game_.scene;
  const Object& widget = *scene.Find("int_scalepanel");
  if (!widget.visible) return {};
  Rect reach = scene.HitArea(*scene.Find("spr_int_scalepanel_back"));
  reach.w += kTab;
  // The panel's x is left at 0, its place when it is in, so the answer is the same whether it is
  // in or out. Only its y is read from the object.
  const Point in{0, scene.Find(kScalePanel)->position->y};
  return Moved(reach, [&](Point at) { return scene.ToLayout(widget, at + in); });
}

// Does not lock the game itself; its callers do so around it. is_shown_ turns at the start of the
// slide, the tabs turn at its end.
Task ScalePanel::Slide(bool in) {
  Scene& scene = game_.scene;
  const std::vector<Key> way{{0, smooth, scene[kScalePanel]->position->x},
                             {kScaleSlideSeconds, smooth, in ? 0 : kOut}};
  is_shown_ = in;
  // The spells can't be picked up while the panel moves, and stay deaf when it is out.
  scene[kScaleButtons].Input(false);
  game_.story.sound.PlayAudio("sfx", in ? "audio/aud_clue_show" : "audio/aud_clue_hide");
  co_await scene.Animated(kScalePanel, Property::X, way);
  scene[kScaleButtons].Input(in);
  scene[kShowTab].Opacity(in ? 0 : 1).Input(!in);
  scene[kHideTab].Opacity(in ? 1 : 0).Input(in);
}

Task ScalePanel::Show() {
  if (is_shown_) co_return;
  game_.Lock(true);
  co_await Slide(true);
  game_.Lock(false);
}

Task ScalePanel::Hide() {
  if (!is_shown_) co_return;
  game_.Lock(true);
  co_await Slide(false);
  game_.Lock(false);
}

Task ScalePanel::Take(std::string sign) {
  Scene& scene = game_.scene;
  // Read before the lock, so that the time asked about at the end covers the whole task.
  const double began = scene.now();
  game_.Lock(true);
  scene[sign].Input(false);
  if (!is_shown_) co_await Slide(true);

  scene[sign].AttachKeepingPlace(Interface::int_top);
  const Point from = scene[sign]->position, swing{kSwing, -kSwing};
  const Point to = scene.PlaceIn(Interface::int_top, kScale);
  // The two middle points lie 200 right and up of the start, then 200 left and down of it, which
  // makes the sign swing. It is caught by reference, which holds because it is the coroutine's own
  // parameter and outlives the wait. At 0.012 a step the way takes 84 steps, about 1.4 seconds.
  Scene::Awaiter flight{[this, &sign, from, to, swing](Action then) {
    CubicInterpolation(game_, sign, 0, kFlightStep, {from, from + swing, from - swing, to}, std::move(then));
  }};
  co_await flight;

  const float full = scene[kFill]->position->y, size = scene[sign]->scale.x;
  scene.Animate(sign, Property::Opacity, {{0, smooth, 1}, {kFillSeconds, smooth, 0}});
  scene.Animate(sign, Property::Scale, {{0, smooth, size}, {kFillSeconds, smooth, size * kSmall}});
  // Only the fill is awaited. It lasts 2 + 1 = 3 seconds, the last of them at rest, so the sign's
  // fading and shrinking are over before the panel slides out.
  const std::vector<Key> fill{{0, smooth, full},
                              {kFillSeconds, smooth, full - kSegment},
                              {kFillSeconds + kRestSeconds, smooth, full - kSegment}};
  co_await scene.Animated(kFill, Property::Y, fill);
  co_await Slide(false);
  game_.Lock(false);
  game_.interface.AnswerPressSince(began);
}

// --- A spell in the hand

void ScalePanel::PickUp(int spell) {
  game_.interface.popup.PopupHide();
  game_.scene[kCarriedPicture]
      .Picture("things/spell4_" + std::to_string(spell))
      .Size({kSpellSize * 1.4f, kSpellSize * 1.4f});
  game_.scene[kCarried].Attach(Interface::int_top);
  // Comes after the attaching, since the position is given in the coordinates of that parent.
  Follow();
  game_.story.sound.PlayAudio("sfx", "audio/levelext/sfx/aud_panel_click_1");
}

void ScalePanel::Follow() { game_.scene[kCarried].Position(game_.scene.PointerIn(Interface::int_top)); }

// Over another spell that is awake, that one is carried on instead.
void ScalePanel::Drop(int spell) {
  Scene& scene = game_.scene;
  // The loop includes the spell's own button, so letting go over that carries it on too. The
  // return skips PutBack, which leaves the carried object attached for the next drag.
  for (int other = 1; other <= kSpells; ++other) {
    const bool is_there = StateOf(other) == Spell::Ready && scene.IsOver(kCarried, ButtonOf(other));
    if (is_there) return scene.StartDrag(ButtonOf(other));
  }
  if (!DropItem(game_, ButtonOf(spell))) WrongApply(game_);
  PutBack();
}

void ScalePanel::PutBack() {
  game_.scene[kCarried].Detach();
  game_.scene.SetCursor(CURSOR_DEFAULT);
  game_.story.sound.PlayAudio("sfx", "audio/levelext/sfx/aud_panel_click_2");
}
