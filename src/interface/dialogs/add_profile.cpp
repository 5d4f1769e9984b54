/*
 * Lets a player be named with the letters drawn in the dialog or by typing, both into the same
 * field. Create trims the name and turns down an empty or taken one; otherwise the profile dialog
 * makes way, and Welcome creates the player and goes on from where the dialog was opened.
 */
#include "interface/dialogs/add_profile.h"

#include <algorithm>
#include <cctype>
#include <utility>

#include "runtime/json.h"
#include "shell/app.h"
#include "shell/game.h"

namespace {

constexpr std::size_t kLongest = 10;  // characters
const std::string kRows[] = {"qwertyuiop", "asdfghjkl", "zxcvbnm"};
constexpr float kKeyStep = 46;
constexpr double kFlashSeconds = 0.3;

std::string Lower(std::string name) {
  // tolower must not be given negative values, which a plain char can hold.
  for (char& letter : name) letter = char(std::tolower(static_cast<unsigned char>(letter)));
  return name;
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
    // Centres the row: ten letters begin at -46 * 9 / 2 = -207 and end at 207.
    float x = -kKeyStep * float(row.size() - 1) / 2;
    for (const char letter : row) {
      const std::string key(1, letter), large(1, char(std::toupper(letter)));
      add(key, large, {x, y}, [this, key, large] {
        typed_->Type(typed_->IsUntouched() || typed_->text().empty() ? large : key);
      });
      x += kKeyStep;
    }
    // By now x is one step past the last letter: the seven of the last row end at 138, so this key
    // stands at 184.
    if (&row == std::end(kRows) - 1) add("backspace", "←", {x, y}, [this] { typed_->Erase(); });
    y += kKeyStep;
  }
  Keyboard& keyboard = game_.interface.keyboard;
  typed_ = &keyboard.AddField(
      {.text = "txt_dialog_addprofile_name", .window = "wnd_dialog_addprofile", .longest = kLongest});
  keyboard.Open(*typed_);
}

void AddProfileDialog::Open() {
  typed_->Suggest(game_.app.strings["str_default_profile"]);
  game_.port.Report("ShowWindowName");
}

void AddProfileDialog::Create() {
  MessageBox& box = game_.interface.dialogs.common;
  const std::string name = ProfileNameTrim(typed_->text());
  // The trimmed name goes back into the field, so that the player sees the one that is judged.
  typed_->Clear();
  typed_->Type(name);
  if (name.empty()) return box.Ask("emptyfield");
  const std::vector<std::string> names = game_.app.Players();
  // Capitals make no difference: "Anna" is taken where there is an "anna".
  const bool is_taken = std::any_of(
      names.begin(), names.end(), [&name](const std::string& other) { return Lower(other) == Lower(name); });
  if (is_taken) return box.Ask("existprofile");
  game_.interface.dialogs.profile.MakeWay([this, name] { Welcome(name); });
}

void AddProfileDialog::Welcome(const std::string& name) {
  game_.app.ProfileCreate(name);
  game_.port.Report("EnterName", {{"user_name", name}});

  Hide();
  ProfileDialog& profiles = game_.interface.dialogs.profile;
  // An open profile dialog goes on from here. Without it, and outside the menu, the current
  // chapter is taken up and the game mode asked for; in the menu neither is done.
  if (profiles.IsShown()) {
    profiles.Created();
  } else if (!game_.IsMenu()) {
    game_.record.TakeUp(game_.chapter.type, game_.chapter.name);  // it is waiting for him
    game_.interface.dialogs.gamemode.Show("newgame");
  }
  game_.TellNotice();
}

void AddProfileDialog::Close() {
  if (mode_ != "new") Hide();
}
