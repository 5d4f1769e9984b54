/*
 * Builds a line of input and a keyboard out of plates, and passes what is pressed to a text field.
 * Two flags, for digits and for shift, choose the character behind a key. Character works it out
 * both for the words on the key and for what is typed, so the two agree. Whatever changes a flag
 * must call Update afterwards, or the keys show the old words.
 */
#include "bot/panel/console.h"

#include <cctype>
#include <utility>

#include "bot/panel/plates.h"
#include "runtime/log.h"
#include "shell/game.h"

namespace {

constexpr const char* kList = "cheater_execute_list";
constexpr const char* kKeys = "cheater_console_keyboard_keys";
constexpr float kHeight = 26, kWidth = 480, kKey = 44, kKeyGap = 2;

const std::string kLetters[] = {"qwertyuiop", "asdfghjkl", "zxcvbnm"};
// The rows must be as long as those of kLetters (10, 9 and 7), because the loops count the letters
// and use the same index here.
const std::string kDigits[] = {"1234567890", "#/{}()*:\"", "[]+=-_;"};
// A blank means no change. Place 1 turns / into a backslash and place 8 turns the double quote
// into a single one.
const std::string kShifted = " \\      '";  // of the digits' second row; the others stay

constexpr std::pair<std::size_t, std::size_t> kShift{2, 0}, kSwitch{3, 0};

// Names count from 1, places from 0: {2, 0} becomes "console_keyboard_keys_3_1".
std::string KeyName(std::pair<std::size_t, std::size_t> key) {
  return "console_keyboard_keys_" + std::to_string(key.first + 1) + "_" + std::to_string(key.second + 1);
}

}  // namespace

Console::Console(Game& game) : game_(game) {
  Scene& scene = game.scene;
  // The line, two buttons and two gaps make 480 + 2 + 60 + 2 + 96 = 640; a margin of 4 on both
  // sides gives 648.
  AddPlate(scene, kList,
           {.name = "execute_ground", .area = {-4, -4, 648, kHeight + 8}, .colour = Plate::kGround});
  AddPlate(scene, kList,
           {.name = "execute", .area = {0, 0, kWidth, kHeight}, .colour = {1, 1, 1}, .centred = false});
  AddPlate(scene, kList,
           {.name = "console_clear",
            .area = {kWidth + kKeyGap, 0, 60, kHeight},
            .words = "Clear",
            .press = [this] { field_->Clear(); }});
  AddPlate(scene, kList,
           {.name = "console_keyboard",
            .area = {kWidth + 60 + 2 * kKeyGap, 0, 96, kHeight},
            .words = "Keyboard",
            .press = [this] { ShowKeys(!has_keys_); }});
  // The plates and this field call back through `this`, so the console must stay at its address
  // while they can be pressed.
  field_ = &game.interface.keyboard.AddField(
      {.text = "txt_cheater_execute", .longest = 200, .width = kWidth - 16, .enter = [this] {
         ConsoleDown();
       }});
  scene.Make(kKeys, Kind::Plain, kList).Position({0, kHeight + 8});
  AddKeys();
  // Must follow AddKeys, since it ends in Update, which looks up the keys by name.
  ShowKeys(false);
}

void Console::Open(bool on) {
  on ? game_.interface.keyboard.Open(*field_) : game_.interface.keyboard.Close(*field_);
}

void Console::ConsoleDown() { Log("Code executed: " + field_->text()); }

// --- The keyboard

void Console::AddKeys() {
  AddPlate(game_.scene, kKeys,
           {.name = "keys_ground", .area = {-4, -4, 11 * kKey + 6, 4 * kKey + 6}, .colour = Plate::kGround});
  const float starts[] = {0, 0.5f, 1};  // of the letters, in keys
  for (std::size_t row = 0; row < std::size(starts); ++row) {
    // Shift has place 0 in the third row, so its letters begin at place 1. Update has to count the
    // same way.
    const std::size_t before = row == 2 ? 1 : 0;  // the shift key
    for (std::size_t i = 0; i < kLetters[row].size(); ++i) {
      // The key remembers its place, not its character, which depends on the flags when it is
      // pressed.
      AddKey({row, i + before}, starts[row] + float(i), 1, [this, row, i] { Type(Character(row, i)); });
    }
  }
  AddKey(
      {0, 10}, 10, 1, [this] { field_->Erase(); }, "←");
  AddKey(
      kShift, 0, 1, [this] { has_shift_ = !has_shift_, Update(); }, "Shift");
  AddKey(
      {2, 8}, 8, 3, [this] { ConsoleDown(), ShowKeys(false); }, "Execute");
  AddKey(kSwitch, 0, 2, [this] { has_digits_ = !has_digits_, has_shift_ = false, Update(); });
  AddKey(
      {3, 1}, 2, 1, [this] { Type(","); }, ",");
  AddKey({3, 2}, 3, 5, [this] { Type(" "); });
  AddKey(
      {3, 3}, 8, 1, [this] { Type("."); }, ".");
}

void Console::AddKey(Place place, float start, float width, Action press, const std::string& words) {
  // Start and width are in keys, less a gap: Execute starts at 8 * 44 = 352 and is 3 * 44 - 2 =
  // 130 wide.
  AddPlate(game_.scene, kKeys,
           {.name = KeyName(place),
            .area = {start * kKey, float(place.first) * kKey, width * kKey - kKeyGap, kKey - kKeyGap},
            .words = words,
            .press = std::move(press)});
}

std::string Console::Character(std::size_t row, std::size_t i) const {
  if (has_digits_ && has_shift_ && row == 1 && kShifted[i] != ' ') return {kShifted[i]};
  const char key = (has_digits_ ? kDigits : kLetters)[row][i];
  // toupper leaves digits and signs as they are, so shift matters among them just where kShifted
  // has an entry.
  return {has_shift_ ? char(std::toupper(key)) : key};
}

// Shift holds for one character.
void Console::Type(const std::string& character) {
  field_->Type(character);
  has_shift_ = false;
  Update();
}

void Console::ShowKeys(bool on) {
  has_keys_ = on;
  // The keyboard comes up with small letters, however it was left.
  has_digits_ = has_shift_ = false;
  game_.scene[kKeys].Visible(on).Input(on);
  Update();
}

void Console::Update() {
  Scene& scene = game_.scene;
  for (std::size_t row = 0; row < std::size(kLetters); ++row) {
    const std::size_t before = row == 2 ? 1 : 0;
    for (std::size_t i = 0; i < kLetters[row].size(); ++i) {
      scene["txt_cheater_" + KeyName({row, i + before})].Words(Character(row, i));
    }
  }
  scene["txt_cheater_" + KeyName(kSwitch)].Words(has_digits_ ? "abc" : "123");
  ColourPlate(scene, KeyName(kShift), has_shift_ ? Plate::kLit : Plate::kFace);
}
