#include "interface/character_dialog.h"

#include <utility>

#include "runtime/scene_file.h"
#include "runtime/utf8.h"
#include "shell/app.h"
#include "shell/game.h"

namespace {

constexpr const char* kSpeakerPlace = "obj_int_dialog_character_speaker";
constexpr const char* kBox = "obj_int_dialog_character";
constexpr const char* kText = "txt_int_dialog_character";
constexpr const char* kInput = "obj_int_dialog_character_input";
constexpr const char* kLeft = "spr_int_dialog_character_left";
constexpr const char* kRight = "spr_int_dialog_character_right";
constexpr const char* kSilence = "tmr_int_dialog_character_speech";

constexpr float kSkipX = 977;
constexpr double kLineSeconds = 0.4, kHandSeconds = 0.3;
constexpr double kLetterSeconds = 0.055;  // of speech

}  // namespace

void CharacterDialog::Init(float depth) {
  frame_.Init(depth, kSkipX);
  game_.interface.KeepAtEdge(kLeft, -1, 0);
  game_.interface.KeepAtEdge(kRight, 1, kDesignSize.x);
  game_.scene[kInput].Input(false).OnPress([this] { ContinueClick(); });
}

void CharacterDialog::Open(const std::string& conversation, const std::string& speaker) {
  if (frame_.IsHiding()) frame_.HideAtOnce();
  Scene& scene = game_.scene;
  speaker_ = speaker;
  was_skipped_ = false;
  const std::string figure = "obj_" + speaker;
  if (!scene.HasObject(figure)) {
    LoadSceneFile(scene, game_.app.pictures, game_.app.assets + "/characters/" + speaker + ".xml");
  }
  scene[figure].Attach(kSpeakerPlace);
  scene[Of("obj", "hand")].Opacity(0);
  scene.Play(Of("anm", "blink"), {}, true);
  scene[kText].TextId("");
  scene[kInput].Input(false);
  const auto skip = [this] {
    was_skipped_ = true;
    if (const Action go_on = std::exchange(on_continue_, {})) go_on();
  };
  frame_.Show(conversation, skip, 0, [&scene] { scene[kInput].Input(true); });
}

Scene::Awaiter CharacterDialog::Say(const std::string& face, const std::string& text_id) {
  return {[this, face, text_id](Action then) {
    on_continue_ = std::move(then);
    Scene& scene = game_.scene;
    if (scene[kText]->text.id.empty()) return Speak(face, text_id);
    scene[kInput].Input(false);
    scene.Fade(kBox, 0, kLineSeconds, Curve::Accelerating, [this, &scene, face, text_id] {
      Speak(face, text_id);
      scene.Fade(kBox, 1, kLineSeconds, Curve::Decelerating, [&scene] { scene[kInput].Input(true); });
    });
  }};
}

// The mouth moves about as long as the line takes to say.
void CharacterDialog::Speak(const std::string& face, const std::string& text_id) {
  Scene& scene = game_.scene;
  const std::string mouth = Of("anm", "mouth");
  scene[kText].TextId(text_id);
  for (const std::string& part : scene.ChildrenOf("obj_" + speaker_)) {
    if (part.starts_with("spr_")) scene[part].Opacity(part == Of("spr", face) ? 1 : 0);
  }
  scene[mouth].Opacity(1);
  scene.Play(mouth, {}, true);
  const double letters = double(CountCharacters(game_.app.strings[text_id]));
  scene.SetTimer(
      kSilence, letters * kLetterSeconds, [this] { FallSilent(); }, kBox);
}

void CharacterDialog::FallSilent() {
  game_.scene.StopTimer(kSilence);
  game_.scene.StopClip(Of("anm", "mouth"));
  game_.scene[Of("anm", "mouth")].Opacity(0);
}

void CharacterDialog::HoldOut(const std::string& thing) {
  game_.scene[thing].Attach(Of("obj", "hand")).Position({0, 0});
  game_.scene.Fade(Of("obj", "hand"), 1, kHandSeconds);
}

void CharacterDialog::ContinueClick() {
  if (!game_.scene[kInput]->input) return;
  FallSilent();
  if (const Action go_on = std::exchange(on_continue_, {})) go_on();
}

Scene::Awaiter CharacterDialog::Close() {
  return {[this](Action then) {
    FallSilent();
    game_.scene.StopTrack(kBox, Property::Opacity);
    game_.scene[kInput].Input(false);
    frame_.Hide([this, then = std::move(then)] {
      game_.scene["obj_" + speaker_].Detach();
      game_.scene[kBox].Opacity(1);
      then();
    });
  }};
}
