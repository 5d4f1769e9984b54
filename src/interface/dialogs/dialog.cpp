/*
 * Holds what the dialogs have in common: the window, the modes, and the buttons, fields, check
 * boxes and sliders that Init adds. The first Show loads the widget and calls Init; a Show that
 * finds its mode then runs Open and Refresh and puts the window on the stack. Refresh brings the
 * controls in line with the mode and the values they read. The objects' names are built from the
 * dialog's name, so widget, strings and code must agree on them. Handlers and registry hold the
 * dialog's address, so it must stay in place while they are used.
 */
#include "interface/dialogs/dialog.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "interface/cursors.h"
#include "interface/frame_grid.h"
#include "runtime/log.h"
#include "shell/app.h"
#include "shell/game.h"

namespace {

constexpr double kFadeSeconds = 0.3;
constexpr float kFrameCorner = 40;
constexpr float kTrack = 234;  // from one end of a slider to the other
constexpr float kLabelX = 30;  // of a check box's text, from its middle
constexpr unsigned kNormal = 0xE1C291, kHovered = 0xFFFFFF, kCaption = 0xFFF0D0;
constexpr float kLetters = 24;
constexpr float kButtonMargin = 40;  // around a caption
constexpr Point kField{320, 40};
constexpr float kFieldHeaderY = -34;
constexpr unsigned kInk = 0x3A2416;

std::string PictureOf(const std::string& name) { return "interface/dialogs/spr_dialog_" + name; }
std::string Sample(const std::string& slider) { return "levels/common/ad_temp_" + slider; }

}  // namespace

Dialog::Dialog(Game& game, std::string name, std::string frame)
    : game_(game), name_(std::move(name)), frame_(std::move(frame)) {
  game.interface.dialogs.by_name[name_] = this;
}

bool Dialog::IsShown() const { return game_.interface.window_stack.IsShown("wnd_" + Name("")); }
bool Dialog::IsTop() const { return game_.interface.window_stack.IsTop("wnd_" + Name("")); }

void Dialog::Show(const std::string& mode) {
  if (!std::exchange(is_loaded_, true)) Load();
  // Asked for no mode, it takes that of the first button, so the order in which buttons are added
  // matters.
  const std::string asked = mode.empty() && !buttons_.empty() ? buttons_.front().mode : mode;
  if (!HasMode(asked)) return Log("dialog " + name_ + " has no mode " + asked);
  mode_ = asked;
  // Changing the mode of a dialog that is up keeps what was typed; a new showing starts with empty
  // fields.
  if (!IsShown()) BeginTyping();
  // Open may still change the mode, so Refresh follows it. The window goes up last, and until then
  // IsShown tells Open whether this is a new showing.
  Open();
  Refresh();
  game_.interface.window_stack.Show("wnd_" + Name(""), {[this] { Close(); }, [this] { Accept(); }});
}

void Dialog::Hide() {
  StopSample();
  // If something of this window is still being dragged, the drag would otherwise go on after it is
  // gone.
  if (const Object* const held = game_.scene.dragged();
      held && game_.scene.IsBelow(*held, "wnd_" + Name(""))) {
    game_.scene.StopDrag();
  }
  game_.interface.window_stack.Hide("wnd_" + Name(""));
  BeginTyping();  // nothing of it stays
}

void Dialog::After(double seconds, Action then) {
  game_.scene.SetTimer("tmr_" + Name(""), seconds, std::move(then), kAlways);
}

void Dialog::Load() {
  // The shapes are shared: whichever dialog is loaded first brings them for the others.
  if (!game_.scene.HasObject("spr_dialog_button")) game_.interface.LoadWidget("dialogs/shapes");
  game_.interface.LoadWidget("dialogs/" + name_);
  Ref frame = game_.scene["grd_" + Name("")];
  const Point size = frame->size;
  frame.Picture("interface/dialogs/grd_dialog_" + frame_);
  SetSize(size);
  Init();
}

void Dialog::SetSize(Point size) {
  FrameGridSet(game_.scene, Name(""),
               {.grid_w = size.x, .grid_h = size.y, .corner_w = kFrameCorner, .corner_h = kFrameCorner});
}

// A button is as wide as its caption needs, in every language.
static void FitButton(Scene& scene, const std::string& button) {
  const Ref caption = scene["txt_" + button];
  const Object* const plate = scene.Find(button);
  if (!caption || !plate) return;
  const float needed = scene.DrawnSize(*caption).x + kButtonMargin;
  // A caption of 200 needs 240; on a plate of 160 that is a stretch of 1.5, and the caption is
  // scaled by 1 / 1.5 so that its letters keep their width. A button is never made narrower.
  const float stretch = std::max(1.0f, needed / std::max(scene.HitArea(*plate).w, 1.0f));
  scene[button].Scale({stretch, 1});
  scene["txt_" + button].Scale({1 / stretch, 1});
}

void Dialog::Refresh() {
  // An account's answer can refresh a page that was never opened and has no objects yet.
  if (!is_loaded_) return;
  for (const Button& button : buttons_) SetButton(button.name, button.mode.empty() || button.mode == mode_);
  for (const Check& check : checks_) {
    game_.scene["spr_" + Name("_" + check.name + "_check_light")].Opacity(check.is_lit() ? 1 : 0);
  }
  for (const Slider& slider : sliders_) PutHandle(slider);
  // After the buttons, so that Fill can overrule what the mode says, and before the fitting, as it
  // may change captions.
  Fill();
  for (const Button& button : buttons_) {
    if (button.shape == "button") FitButton(game_.scene, Name("_button_" + button.name));
  }
}

// What lights up while the pointer is over an object, and the texts that turn white.
void Dialog::AddGlow(const std::string& object, const std::string& shape,
                     const std::vector<std::string>& texts) {
  Scene& scene = game_.scene;
  const std::string focus = "spr_" + object + "_focus";
  // It takes no input, so the pointer stays over the object beneath.
  scene.Make(focus, Kind::Plain, object).Picture(PictureOf(shape) + "_focus").Input(false).Opacity(0);
  const auto light = [&scene, focus, texts](bool on) {
    scene.SetCursor(on ? CURSOR_HAND : CURSOR_DEFAULT);
    scene.Fade(focus, on ? 1 : 0, kFadeSeconds);
    for (const std::string& text : texts) scene[text].Get()->text.colour = on ? kHovered : kNormal;
  };
  scene[object].OnHover([light] { light(true); }, [light] { light(false); });
}

static Ref MakeText(Scene& scene, const std::string& name, const std::string& parent, const std::string& id) {
  Ref text = scene.Make(name, Kind::Text, parent).TextId(id).Input(false).Depth(1);
  text.Get()->text.size = kLetters;
  text.Get()->text.colour = kNormal;
  return text;
}

// --- Buttons

void Dialog::Add(const std::vector<Button>& buttons) {
  for (const Button& button : buttons) {
    buttons_.push_back(button);
    const std::string object = Name("_button_" + button.name);
    game_.scene[object].Picture(PictureOf(button.shape));
    AddGlow(object, button.shape, {});
    // Other shapes get an empty text, which their dialog may fill, as the letter keys do.
    const std::string caption = button.shape == "button" ? "str_" + object : "";
    MakeText(game_.scene, "txt_" + object, object, caption).Get()->text.colour = kCaption;
    // Copies, because the list that was passed in may be gone by the time of the press.
    game_.scene[object].OnPress([this, press = button.press, sound = button.sound] {
      if (!sound.empty()) game_.story.sound.PlayAudio("sfx", sound);
      press ? press() : Close();
    });
  }
}

void Dialog::SetButton(const std::string& name, bool is_there) {
  game_.scene[Name("_button_" + name)].Active(is_there).Visible(is_there).Input(is_there);
}

void Dialog::SetButtonColor(const std::string& name, const std::string& color) {
  game_.scene[Name("_button_" + name)].Picture(PictureOf("button_" + color));
}

void Dialog::SetAnswers(const std::string& left, const std::string& center, const std::string& right) {
  for (const auto& [side, caption] : {std::pair{"left", left}, {"center", center}, {"right", right}}) {
    // No caption, no button. Refresh sets the buttons by mode, so call this from Fill or later, or
    // it is undone.
    SetButton(side, !caption.empty());
    game_.scene["txt_" + Name("_button_") + side].TextId("str_common_" + caption);
  }
}

void Dialog::WaitForReader(bool is_told_once) {
  constexpr double kMoment = 1;
  const std::string buttons = Name("_buttons");
  // The whole group is deaf for a second, and IsReady reads the same switch.
  game_.scene[buttons].Input(!is_told_once);
  if (is_told_once) After(kMoment, [this, buttons] { game_.scene[buttons].Input(true); });
}

bool Dialog::IsReady() const { return game_.scene[Name("_buttons")]->input; }

// --- Fields

void Dialog::Add(const std::vector<Field>& fields) {
  Scene& scene = game_.scene;
  Keyboard& keyboard = game_.interface.keyboard;
  for (const Field& field : fields) {
    const std::string object = Name("_" + field.name + "_field"), text = "txt_" + object;
    scene[object].Picture(PictureOf("field"));
    AddGlow(object, "field", {});
    const std::string header = "txt_" + Name("_" + field.name);
    MakeText(scene, header, object, "str_" + Name("_" + field.name)).Y(kFieldHeaderY);
    if (frame_ == "paper") scene[header].Get()->text.colour = kInk;
    const float width = kField.x - 30;
    const std::string view = object + "_view";
    scene.Make(view, Kind::Plain, object)
        .Input(false)
        .Depth(1)
        .Clip(Rect{-width / 2 - 8, -kField.y / 2, width + 16, kField.y});
    MakeText(scene, text, view, "").Get()->text.colour = kInk;
    TextField& made = keyboard.AddField({.text = text,
                                         .window = "wnd_" + Name(""),
                                         .longest = field.longest,
                                         .is_hidden = field.kind == Field::Hidden,
                                         .width = width});
    // The field that the keyboard made is kept, not a copy, so typing and reading meet in one
    // place.
    fields_.push_back({field.name, &made});
    scene[object].OnPress([&keyboard, &made] { keyboard.Open(made); });
  }
}

// The first of them waits for the player, and all are empty.
void Dialog::BeginTyping() {
  for (const auto& [name, field] : fields_) field->Clear();
  if (!fields_.empty()) game_.interface.keyboard.Open(*fields_.front().second);
}

TextField& Dialog::field(const std::string& name) const {
  // The name must be one that was added; there is no answer for another.
  return *std::find_if(fields_.begin(), fields_.end(), [&](const auto& row) {
            return row.first == name;
          })->second;
}

// --- Check boxes

void Dialog::Add(const std::vector<Check>& checks) {
  Scene& scene = game_.scene;
  for (const Check& check : checks) {
    checks_.push_back(check);
    const std::string object = Name("_" + check.name + "_check"), label = "txt_" + Name("_" + check.name);
    scene[object].Picture(PictureOf("check"));
    const Ref text = MakeText(scene, label, object, "str_" + Name("_" + check.name)).X(kLabelX);
    text.Get()->text.centred = false;
    AddGlow(object, "check", {label});
    scene.Make("spr_" + object + "_light", Kind::Plain, object)
        .Picture(PictureOf("check_light"))
        .Input(false);
    const float width = scene.DrawnSize(*text).x;
    // The label can be pressed too: one of 100 gives an area from -22 to 140, 10 past its end.
    scene[object].Hit(Rect{-22, -22, 22 + kLabelX + width + 10, 44}).OnPress([this, press = check.press] {
      game_.story.sound.PlayAudio("sfx", "audio/aud_click_menu");
      press();
      // One press may change other boxes, so all lights are read again.
      Refresh();
    });
  }
}

// --- Sliders. A press on the track takes the handle there, and it follows the pointer until it is let go.
// What it makes louder is heard meanwhile.

void Dialog::Add(const std::vector<Slider>& sliders) {
  Scene& scene = game_.scene;
  for (const Slider& slider : sliders) {
    sliders_.push_back(slider);
    const std::string track = Name("_" + slider.name + "_scroll"), handle = "spr_" + track + "_slider",
                      header = "txt_" + Name("_" + slider.name + "_header");
    MakeText(scene, header, track, "str_" + Name("_" + slider.name + "_header")).Y(-28);
    // Reaches 15 beyond both ends, so that the least and the most are easy to hit.
    scene[track].Picture(PictureOf("slider")).Hit(Rect{-kTrack / 2 - 15, -17, kTrack + 30, 34});
    scene.Make(handle, Kind::Plain, track).Picture(PictureOf("slider_handle")).Depth(2);
    AddGlow(track, "slider", {header});
    // The glow was made on the track, which takes the pointer, but belongs on the handle that
    // moves.
    scene["spr_" + track + "_focus"].Attach(handle);

    scene[track].OnPress([this, slider, handle] {
      if (slider.output) game_.app.audio->Play(*slider.output, Sample(slider.name) + "_clk", false, 0);
      game_.scene.StartDrag(handle);
      Drag(slider);
    });
    scene[track].Get()->on.release = [this, slider] {
      game_.scene.StopDrag();
      StopSample();
    };
    scene[handle].Get()->on.drag_move = [this, slider] {
      // The loop starts at the first move; later ones find the name already there and let it play.
      const bool is_first = std::exchange(sounding_, slider.name) != slider.name;
      if (slider.output && is_first) game_.app.audio->Play(*slider.output, Sample(slider.name), true, 0);
      Drag(slider);
    };
  }
}

void Dialog::StopSample() { game_.app.audio->Stop(Sample(std::exchange(sounding_, "")), 0); }

void Dialog::Drag(const Slider& slider) {
  const Scene& scene = game_.scene;
  if (scene.pointer() == Scene::kNoPointer) return;  // out of the window: it waits there
  // Measured from the left end: a press in the middle is 117 of 234, half, which for 0 to 100 sets
  // 50.
  const float x = scene.PointerIn(Name("_" + slider.name + "_scroll")).x + kTrack / 2;
  const double part = double(std::clamp(x / kTrack, 0.0f, 1.0f));
  slider.set(slider.least + part * (slider.most - slider.least));
  PutHandle(slider);
}

void Dialog::PutHandle(const Slider& slider) {
  // Read back rather than taken from the pointer, so the handle shows the value that is in force.
  // 75 of 0 to 100 stands at 0.25 * 234 = 58.5. Least and most must differ.
  const double value = slider.get(), part = (value - slider.least) / (slider.most - slider.least);
  game_.scene["spr_" + Name("_" + slider.name + "_scroll_slider")].X(float(part - 0.5) * kTrack);
  game_.scene["txt_" + Name("_" + slider.name + "_header")].TextParam(0, std::to_string(std::lround(value)));
}
