/*
 * Holds the found prize out in a growing window and hands it on when it is pressed. Show keeps the
 * follow-up, names the prize and moves the scene's own object into the window. The press reaches
 * Take, which closes the window before it runs the follow-up or sends the message.
 */
#include "interface/dialog_ho.h"

#include <utility>

#include "interface/growing_window.h"
#include "shell/app.h"
#include "shell/game.h"

static GrowingWindow Window(Game& game) { return {game, "dialog_ho"}; }

// What is drawn there.
static std::string PrizeName(const Pictures& pictures, const std::string& picture) {
  const Drawing* const drawing = pictures.FindDrawing(picture);
  if (!drawing) return "";
  for (const Shape& shape : drawing->shapes) {
    // The first shape that is a known thing gives the name.
    const Thing* const thing = shape.sort == Shape::Sort::Thing ? pictures.FindThing(shape.name) : nullptr;
    if (thing) return thing->name;
  }
  return "";
}

void DialogHo::Init(float depth) {
  game_.interface.LoadWidget("dialog_ho");
  Window(game_).Init(depth, [this] { Take(); });
}

void DialogHo::Show(const std::string& prize, std::function<void()> taken) {
  Scene& scene = game_.scene;
  taken_ = std::move(taken);
  scene["txt_int_dialog_ho_name"].Words(PrizeName(game_.app.pictures, scene[prize]->picture));
  scene[prize].Attach("obj_int_dialog_ho").Position({0, 0}).Active(true).Visible(true).Input(false);
  game_.story.sound.PlayAudio("sfx", "audio/aud_ho_win");
  Window(game_).Open();
}

bool DialogHo::IsOpen() const { return Window(game_).IsOpen(); }

void DialogHo::Take() {
  Hide();
  if (taken_) {
    // Emptied before it runs, so the follow-up may call Show again and leave a new one behind.
    std::exchange(taken_, {})();
  } else {
    game_.messages.Send("Event_DialogHo_Hide");
  }
}

void DialogHo::Hide() { Window(game_).Close(); }
