/*
 * Asks for consent and shows the legal texts. The consent dialog keeps the action it was given
 * until Accept has stored the answer, then runs it. The legal dialog cuts a paper into lines, lays
 * them out as text objects below each other and works out how far they can be scrolled. Wheel,
 * text and thumb all end in ScrollTo, which keeps the text within its range and sets the thumb to
 * match.
 */
#include "interface/dialogs/consent.h"

#include <algorithm>
#include <cmath>
#include <sstream>
#include <utility>

#include "interface/frame_grid.h"
#include "shell/app.h"
#include "shell/game.h"

void ConsentDialog::Ask(Action then) {
  then_ = std::move(then);
  Show();
}

void ConsentDialog::Init() {
  Dialogs& dialogs = game_.interface.dialogs;
  Add(std::vector<Button>{{"left", [&dialogs] { dialogs.privacy.Show("terms"); }},
                          {"center", [&dialogs] { dialogs.privacy.Show("policy"); }},
                          {"right", [this] { Accept(); }}});
}

void ConsentDialog::Fill() {
  const bool has_own_text = game_.app.config.Text("platform") == "ios" && game_.port.ios_lang() == "en";
  // English on iOS comes first, whether or not the game is free to play.
  game_.scene["txt_dialog_gdpr"].TextId(has_own_text                        ? "str_gdpr_text_info_ios"
                                        : game_.app.config.Is("freetoplay") ? "str_dialog_gdpr_freetoplay"
                                                                            : "str_dialog_gdpr");
  SetObjectsCentered(game_.scene, {"spr_dialog_gdpr_ts_icon", "txt_dialog_gdpr_title"});
}

void ConsentDialog::Accept() {
  game_.app.settings.Set("consent", 1);
  game_.app.settings.Save();
  game_.app.platform->Ask("consent", "1", [](bool) {});
  Hide();
  // Taken out before it runs, so that it cannot run twice and may itself call Ask.
  if (const Action then = std::exchange(then_, {})) then();
}

// --- The texts themselves

namespace {

constexpr const char* kText = "obj_dialog_privacy";
constexpr const char* kThumb = "spr_dialog_privacy_scroll_button";
constexpr float kSheetHeight = 530, kSheetWidth = 860;  // of what can be seen of the text
constexpr float kFootMargin = 100, kGap = 9;            // below the last line, and between two
constexpr float kThumbTop = 22, kThumbFoot = 520, kThumbHalf = 15;
constexpr unsigned kSheetInk = 0x3A2416, kRed = 0x8A2A1A;

}  // namespace

void LegalDialog::Init() {
  Add(std::vector<Button>{{"center", [this] { Close(); }}});
  game_.scene["obj_dialog_privacy_view"].Clip(Rect{-kSheetWidth / 2, 0, kSheetWidth, kSheetHeight});
  BindDrag("obj_dialog_privacy_drag", kText, 1);
  BindDrag("obj_dialog_privacy_scroll", kThumb, 0);
  // The wheel can turn while another window is on top, and then this text must not scroll.
  wheel_ = game_.messages.Subscribe("Application_Wheel", [this](const Messages::Fields& fields) {
    constexpr float kNotch = 60;
    if (IsTop()) ScrollTo(game_.scene[kText]->position->y + kNotch * fields["up"].get<float>());
  });
}

void LegalDialog::Open() {
  Scene& scene = game_.scene;
  if (mode_.empty()) mode_ = "policy";
  scene["txt_dialog_privacy_title"].TextId("str_" + mode_ + "_title");
  // The lines of the last paper go first, since the new ones take the same names.
  for (const std::string& line : scene.ChildrenOf(kText)) scene[line].Delete();
  std::istringstream text(Paper());
  float y = 0;
  int count = 0;
  for (std::string line; std::getline(text, line);) {
    // In a line of nothing but blanks no other character is found, so it is erased whole here and
    // then skipped.
    line.erase(0, line.find_first_not_of(' '));
    if (line.empty()) continue;
    const bool is_heading = line.back() != '.';
    const Ref object =
        scene.Make("txt_dialog_privacy_" + std::to_string(++count), Kind::Text, kText).Words(line);
    TextLook& look = object.Get()->text;
    look.size = is_heading ? 27 : 22;
    look.colour = is_heading ? kRed : kSheetInk;
    look.wrap = kSheetWidth - 20;
    look.centred = false;
    // Measured after the look is set, because size and wrapping decide the height.
    const float height = scene.DrawnSize(*object).y;
    if (is_heading && count > 1) y += 2 * kGap;
    // A text lies around the middle of its height.
    scene[object->name].Position({-kSheetWidth / 2 + 8, y + height / 2});
    y += height + kGap;
  }
  // Zero or less: lines that take up 1500 give 530 - 1600 = -1070, while up to 430 they fit and
  // need no bar.
  last_y_ = std::min(0.0f, kSheetHeight - (y + kFootMargin));
  scene["obj_dialog_privacy_bar"].Visible(last_y_ < 0);
  ScrollTo(0);
}

// The service has the newest. Where something is sold, other rules hold.
std::string LegalDialog::Paper() const {
  const std::string text = game_.app.platform->Text(mode_);
  if (!text.empty()) return text;
  return game_.app.strings["str_" + mode_ + (game_.app.config.Is("freetoplay") ? "_freetoplay" : "")];
}

void LegalDialog::ScrollTo(float y) {
  y = std::clamp(y, last_y_, 0.0f);
  // With -1070 as the end, a text at -535 is half read and the thumb stands at 22 + 249 = 271.
  const float part = last_y_ < 0 ? y / last_y_ : 0;
  game_.scene[kText].Y(y);
  game_.scene[kThumb].Y(kThumbTop + part * (kThumbFoot - kThumbTop));
}

// A press on the thumb itself only takes hold of it.
void LegalDialog::TakeThumbTo(float y) {
  if (std::abs(y - game_.scene[kThumb]->position->y) <= kThumbHalf) return;
  // The same sum backwards; ScrollTo catches what lies beyond the ends.
  ScrollTo(last_y_ * (y - kThumbTop) / (kThumbFoot - kThumbTop));
}

// The text follows the pointer; the thumb moves the text the other way, and farther.
void LegalDialog::BindDrag(const std::string& surface, const std::string& handle, float pace_of_text) {
  Scene& scene = game_.scene;
  scene[surface].OnPress([this, &scene, surface, handle] {
    grabbed_ = scene.pointer().y;
    if (handle == kThumb) TakeThumbTo(scene.PointerIn(surface).y);
    scene.StartDrag(handle);
  });
  scene[surface].Get()->on.release = [&scene] { scene.StopDrag(); };
  scene[handle].Get()->on.drag_move = [this, &scene, pace_of_text] {
    if (scene.pointer() == Scene::kNoPointer) return;
    const float moved = scene.pointer().y - std::exchange(grabbed_, scene.pointer().y);
    // With -1070 as the end the thumb's pace is about -2: ten down move the text twenty up.
    const float pace = pace_of_text != 0 ? pace_of_text : last_y_ / kSheetHeight;
    ScrollTo(scene[kText]->position->y + moved * pace);
  };
}
