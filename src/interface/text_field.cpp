/*
 * Keeps a typed string, writes it into a text object of the scene and sets a caret behind it.
 * Suggest, Type and Erase change text_ and end with Draw, which brings the change to the screen.
 * Open decides on the caret alone and leaves the text as it is.
 */
#include "interface/text_field.h"

#include <algorithm>
#include <utility>

#include "runtime/utf8.h"
#include "shell/game.h"

namespace {

constexpr double kBlinkSeconds = 1.1;
constexpr float kCaretGap = 3;

bool IsControl(const std::string& character) {
  const auto first = static_cast<unsigned char>(character.front());
  return first < 0x20 || first == 0x7F;
}

}  // namespace

TextField::TextField(Game& game, Plan plan)
    : game_(game),
      plan_(std::move(plan)),
      place_(game.scene[plan_.text]->position),
      caret_(plan_.text + "_caret") {
  Scene& scene = game.scene;
  const Object& text = *scene.Find(plan_.text);
  scene.Make(caret_, Kind::Text, text.parent->name)
      .Words("|")
      .Position(place_)
      .Depth(text.depth)
      .Input(false)
      .Visible(false);
  scene[caret_].Get()->text.size = text.text.size;
  scene[caret_].Get()->text.colour = text.text.colour;
  scene.Animate(caret_, Property::Opacity,
                {{0, smooth, 1}, {kBlinkSeconds / 2, smooth, 0}, {kBlinkSeconds, smooth, 1}}, {}, true);
}

bool TextField::IsOpen() const {
  return is_open_ && (plan_.window.empty() || game_.interface.window_stack.IsTop(plan_.window));
}

void TextField::Open(bool on) {
  is_open_ = on;
  const bool has_one_line = game_.scene[plan_.text]->text.wrap == 0;  // else the caret can't tell its place
  game_.scene[caret_].Visible(on && has_one_line);
}

void TextField::Suggest(const std::string& text) {
  text_ = text;
  is_suggestion_ = true;
  Draw();
}

void TextField::ReplaceSuggestion() {
  // The flag falls with the first key, so Erase on a suggestion clears it whole.
  if (std::exchange(is_suggestion_, false)) text_.clear();
}

void TextField::Type(const std::string& text) {
  ReplaceSuggestion();
  for (const std::string& character : Characters(text)) {
    // The limit counts characters, not bytes, and is tested for each one: "abcdef" in an empty
    // field with longest 4 leaves "abcd".
    if (!IsControl(character) && CountCharacters(text_ + character) <= plan_.longest) text_ += character;
  }
  Draw();
}

void TextField::Erase() {
  ReplaceSuggestion();
  const std::size_t count = CountCharacters(text_);
  if (count > 0) text_ = FirstCharacters(text_, count - 1);
  Draw();
}

void TextField::Draw() {
  std::string shown = text_;
  if (plan_.is_hidden) {
    shown.clear();
    for (std::size_t i = CountCharacters(text_); i > 0; --i) shown += "•";
  }
  Scene& scene = game_.scene;
  const Object& text = *scene[plan_.text].Words(shown).Get();
  const float width = shown.empty() ? 0 : scene.DrawnSize(text).x, part = text.text.centred ? 0.5f : 1;
  // With a width of 100, a text 120 wide hides 20. Left-aligned, it moves 20 left and the caret
  // stands at place + 103; centred, it moves 10 left and the caret stands at place + 53. A plan
  // without a width hides nothing.
  const float hidden = plan_.width > 0 ? std::max(0.0f, width - plan_.width) : 0;
  const float x = place_.x - hidden * part;
  scene[plan_.text].X(x);
  scene[caret_].X(x + width * part + kCaretGap);
}
