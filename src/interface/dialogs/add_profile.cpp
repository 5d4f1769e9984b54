#include "interface/dialogs/add_profile.h"

#include <algorithm>
#include <cctype>
#include <utility>

#include "runtime/json.h"
#include "runtime/utf8.h"
#include "shell/app.h"
#include "shell/game.h"

namespace {

constexpr std::size_t kLongest = 10;  // characters
const std::string kRows[] = {"qwertyuiop", "asdfghjkl", "zxcvbnm"};
constexpr float kKeyStep = 46;
constexpr double kBlinkSeconds = 1.1, kFlashSeconds = 0.3;

std::string Lower(std::string name) {
  for (char& letter : name) letter = char(std::tolower(static_cast<unsigned char>(letter)));
  return name;
}

bool IsControl(const std::string& character) {
  const auto first = static_cast<unsigned char>(character.front());
  return first < 0x20 || first == 0x7F;
}

}  // namespace

void AddProfileDialog::Init() {
  Scene& scene = game_.scene;
  const auto create = [this] { Create(); };
  Add(std::vector<Button>{
      {"left", create, "add"}, {"center", create, "new"}, {"right", [this] { Close(); }, "add"}});

  std::vector<Button> keys;
  const auto add = [&](const std::string& key, const std::string& caption, Point place, Action press) {
    const std::string object = Name("_button_" + key);
    scene.Make(object, Kind::Plain, "wnd_dialog_addprofile_keyboard").Position(place);
    const auto pressed = [&scene, object, press = std::move(press)] {
      constexpr Curve linear = Curve::Linear;
      scene.Animate(object, Property::Tint,
                    {{0, linear, Tint{}},
                     {kFlashSeconds / 2, linear, Tint{0.6f, 0.6f, 0.6f}},
                     {kFlashSeconds, linear, Tint{}}});
      press();
    };
    Add(std::vector<Button>{{key, pressed, "", "key"}});
    scene["txt_" + object].Words(caption);
  };
  float y = 0;
  for (const std::string& row : kRows) {
    float x = -kKeyStep * float(row.size() - 1) / 2;
    for (const char letter : row) {
      const std::string key(1, letter), large(1, char(std::toupper(letter)));
      add(key, large, {x, y}, [this, key, large] {
        ReplaceSuggestion();
        Type(typed_.empty() ? large : key);
      });
      x += kKeyStep;
    }
    if (&row == std::end(kRows) - 1) add("backspace", "←", {x, y}, [this] { Erase(); });
    y += kKeyStep;
  }
  scene.Animate(
      "spr_dialog_addprofile_caret", Property::Opacity,
      {{0, Curve::Smooth, 1}, {kBlinkSeconds / 2, Curve::Smooth, 0}, {kBlinkSeconds, Curve::Smooth, 1}}, {},
      true);
}

void AddProfileDialog::Open() {
  typed_ = game_.app.strings["str_default_profile"];
  is_suggestion_ = true;
  game_.port.Report("ShowWindowName");
  ShowName();
}

void AddProfileDialog::ShowName() {
  Scene& scene = game_.scene;
  const Ref field = scene["txt_dialog_addprofile_name"].Words(typed_);
  const float width = typed_.empty() ? 0 : scene.DrawnSize(*field.Get()).x;
  scene["spr_dialog_addprofile_caret"].X(field->position.x + width / 2 + 4);
}

// The first thing that is typed takes its place.
void AddProfileDialog::ReplaceSuggestion() {
  if (std::exchange(is_suggestion_, false)) typed_.clear();
}

void AddProfileDialog::Type(const std::string& text) {
  ReplaceSuggestion();
  for (const std::string& character : Characters(text)) {
    if (!IsControl(character) && CountCharacters(typed_ + character) <= kLongest) typed_ += character;
  }
  ShowName();
}

void AddProfileDialog::Erase() {
  ReplaceSuggestion();
  const std::size_t count = CountCharacters(typed_);
  if (count > 0) typed_ = FirstCharacters(typed_, count - 1);
  ShowName();
}

void AddProfileDialog::Create() {
  MessageBox& box = game_.interface.dialogs.common;
  typed_ = ProfileNameTrim(typed_);
  ShowName();
  if (typed_.empty()) return box.Ask("emptyfield");
  const std::vector<std::string> names = game_.app.profiles.Names();
  const bool is_taken = std::any_of(names.begin(), names.end(),
                                    [this](const std::string& name) { return Lower(name) == Lower(typed_); });
  if (is_taken || !game_.app.ProfileCreate(typed_)) return box.Ask("existprofile");
  game_.port.Report("EnterName", {{"user_name", typed_}});

  Hide();
  ProfileDialog& profiles = game_.interface.dialogs.profile;
  if (profiles.IsShown()) {
    profiles.Created();
  } else if (!game_.IsMenu()) {
    game_.interface.dialogs.gamemode.Show("newgame");  // a chapter is waiting for him
  }
}

void AddProfileDialog::Close() {
  if (mode_ != "new") Hide();
}
