#include "interface/dialog_ho.h"

#include <utility>

#include "interface/growing_window.h"
#include "shell/app.h"
#include "shell/game.h"

static GrowingWindow Window(Game& game) { return {game, "dialog_ho"}; }

void DialogHo::Init(float depth) {
  game_.interface.LoadWidget("dialog_ho");
  Window(game_).Init(depth, [this] { Take(); });
}

void DialogHo::Show(const std::string& prize, std::function<void()> taken) {
  Scene& scene = game_.scene;
  taken_ = std::move(taken);
  const Thing* thing = game_.app.pictures.FindThing(scene[prize]->picture);
  if (!thing) thing = game_.app.pictures.FindThing(prize);
  scene["txt_int_dialog_ho_name"].Words(thing ? thing->name : "");
  scene[prize].Attach("obj_int_dialog_ho").Position({0, 0}).Active(true).Visible(true).Input(false);
  game_.story.sound.PlayAudio("sfx", "audio/aud_ho_win");
  Window(game_).Open();
}

bool DialogHo::IsOpen() const { return Window(game_).IsOpen(); }

void DialogHo::Take() {
  Hide();
  if (taken_) {
    std::exchange(taken_, {})();
  } else {
    game_.messages.Send("Event_DialogHo_Hide");
  }
}

void DialogHo::Hide() { Window(game_).Close(); }
