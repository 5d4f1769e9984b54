/*
 * Plays a spoken conversation inside a CutScene frame. Open must come first: it sets speakers_ and
 * speaker_, from which the names of faces, clips and hands are built. Say and Ask put the rest of
 * the caller's sequence into on_continue_, and a press, an answer or the skip takes it out again
 * and runs it. Speak starts the mouth clip with a timer as long as the line, and FallSilent ends
 * both. Close fades the frame out and only then detaches the figures.
 */
#include "interface/character_dialog.h"

#include <algorithm>
#include <utility>

#include "runtime/scene_file.h"
#include "runtime/utf8.h"
#include "shell/app.h"
#include "shell/game.h"

namespace {

constexpr const char* kSpeakerPlace = "obj_int_dialog_character_speaker";
constexpr const char* kBox = "obj_int_dialog_character";
constexpr const char* kTalkText = "txt_int_dialog_character";
constexpr const char* kTalkInput = "obj_int_dialog_character_input";
constexpr const char* kLeft = "spr_int_dialog_character_left";
constexpr const char* kRight = "spr_int_dialog_character_right";
constexpr const char* kSilence = "tmr_int_dialog_character_speech";

constexpr const char* kGoOn = "txt_int_dialog_character_continue";
constexpr const char* kChoice = "obj_int_dialog_character_choise";

constexpr float kSkipX = 977;
constexpr std::size_t kQuestions = 3;
constexpr float kChoiceHeight = 92, kAway = 1400;
constexpr float kSpeakerGap = 250;
constexpr Tint kInShadow{0.4f, 0.4f, 0.4f};
constexpr double kLineSeconds = 0.4, kHandSeconds = 0.3, kStepSeconds = 0.3, kTalkSlideSeconds = 0.5;
constexpr double kLetterSeconds = 0.055;  // of speech

}  // namespace

void CharacterDialog::Init(float depth) {
  frame_.Init(depth, kSkipX);
  game_.interface.KeepAtEdge(kLeft, -1, 0);
  game_.interface.KeepAtEdge(kRight, 1, kDesignSize.x);
  game_.scene[kTalkInput].Input(false).OnPress([this] { ContinueClick(); });
  for (std::size_t i = 1; i <= kQuestions; ++i) {
    const std::string row = "spr_int_dialog_character_choise_" + std::to_string(i);
    game_.interface.BindGlow(row, row + "_focus");
    // Rows are named from 1, but chosen() counts from 0.
    game_.scene[row].OnPress([this, i] { Choose(i - 1); });
  }
}

void CharacterDialog::Open(const std::string& conversation, const std::vector<std::string>& speakers) {
  // Finishes an earlier Close now, while speakers_ still names the figures that its callback has
  // to detach.
  if (frame_.IsHiding()) frame_.HideAtOnce();
  Scene& scene = game_.scene;
  speakers_ = speakers;
  speaker_ = speakers.front();
  was_skipped_ = false;
  // Centres the row: one speaker stands at 0, two at -125 and 125, three at -250, 0 and 250.
  float x = -kSpeakerGap * float(speakers.size() - 1) / 2;
  for (const std::string& speaker : speakers) {
    const std::string figure = "obj_" + speaker;
    if (!scene.HasObject(figure)) {
      LoadSceneFile(scene, game_.app.pictures, game_.app.assets + "/characters/" + speaker + ".xml");
    }
    scene[figure].Attach(kSpeakerPlace).X(x);
    // HoldOut may have swapped hand and resting arm in an earlier conversation.
    scene["obj_" + speaker + "_hand"].Opacity(0);
    scene["obj_" + speaker + "_rest"].Opacity(1);
    scene.Play("anm_" + speaker + "_blink", {}, true);
    x += kSpeakerGap;
  }
  scene[kChoice].Visible(false).Input(false);
  // The empty id tells Say that there is no earlier line to fade out.
  scene[kTalkText].TextId("");
  scene[kTalkInput].Input(false);
  const auto skip = [this] {
    was_skipped_ = true;
    // Emptied before the call, because the continuation may reach the next Say or Ask, which
    // stores a new action here.
    if (const Action go_on = std::exchange(on_continue_, {})) go_on();
  };
  frame_.Show(conversation, skip, 0, [&scene] { scene[kTalkInput].Input(true); });
}

Scene::Awaiter CharacterDialog::Say(const std::string& face, const std::string& text_id) {
  return {[this, face, text_id](Action then) {
    on_continue_ = std::move(then);
    Scene& scene = game_.scene;
    // The first line comes in with the frame itself, whose callback in Open turns the input on.
    if (scene[kTalkText]->text.id.empty()) return Speak(face, text_id);
    // A press during the change would run the new continuation before its line has been seen.
    scene[kTalkInput].Input(false);
    scene.Fade(kBox, 0, kLineSeconds, Curve::Accelerating, [this, &scene, face, text_id] {
      Speak(face, text_id);
      scene.Fade(kBox, 1, kLineSeconds, Curve::Decelerating, [&scene] { scene[kTalkInput].Input(true); });
    });
  }};
}

// The mouth moves about as long as the line takes to say.
void CharacterDialog::Speak(const std::string& face, const std::string& text_id) {
  Scene& scene = game_.scene;
  const std::size_t colon = face.find(':');
  // Has to precede the calls of Of below, which read speaker_. With a single speaker it stays as
  // Open set it.
  if (speakers_.size() > 1)
    StepForward(colon == std::string::npos ? speakers_.front() : face.substr(0, colon));
  // Without a colon, npos + 1 wraps to 0 and the whole string is the face. "alice:kind" gives
  // spr_alice_kind.
  const std::string look = Of("spr", face.substr(colon + 1)), mouth = Of("anm", "mouth");
  scene[kTalkText].TextId(text_id);
  scene[kGoOn].TextId("str_int_dialog_character_continue");
  for (const std::string& part : scene.ChildrenOf("obj_" + speaker_)) {
    // Other kinds of children, such as clips and the hand, keep their opacity.
    if (part.starts_with("spr_")) scene[part].Opacity(part == look ? 1 : 0);
  }
  OpenMouth(true);
  scene.Play(mouth, {}, true);
  // Counted in characters, not bytes: 40 of them keep the mouth moving for 2.2 seconds.
  const double letters = double(CountCharacters(game_.app.strings[text_id]));
  scene.SetTimer(
      kSilence, letters * kLetterSeconds, [this] { FallSilent(); }, kBox);
}

void CharacterDialog::StepForward(const std::string& speaker) {
  Scene& scene = game_.scene;
  speaker_ = speaker;
  for (const std::string& each : speakers_) {
    const std::string figure = "obj_" + each;
    const bool speaks = each == speaker;
    // The default tint takes the shadow off again, and the greater depth goes to the one who
    // speaks.
    scene[figure].Colour(speaks ? Tint{} : kInShadow).Depth(speaks ? 10 : 1);
    scene.Animate(figure, Property::Scale,
                  {{0, linear, scene[figure]->scale}, {kStepSeconds, linear, speaks ? 1.05 : 1}});
  }
}

// The questions slide in from the side, and leave there with the answer.
Scene::Awaiter CharacterDialog::Ask(const std::vector<std::string>& text_ids) {
  return {[this, text_ids](Action then) {
    on_continue_ = std::move(then);
    Scene& scene = game_.scene;
    // Ids beyond the third are dropped, as there are only three rows.
    const std::size_t count = std::min(text_ids.size(), kQuestions);
    for (std::size_t i = 0; i < kQuestions; ++i) {
      const std::string number = "_int_dialog_character_choise_" + std::to_string(i + 1);
      const bool is_there = i < count;
      // Centres the rows in use: three lie at -92, 0 and 92, two at -46 and 46.
      scene["spr" + number].Visible(is_there).Input(is_there).Y((float(i) - float(count - 1) / 2) *
                                                                kChoiceHeight);
      if (is_there) scene["txt" + number].TextId(text_ids[i]);
    }
    // on_continue_ now waits for an answer; a press on the talk area must not run it.
    scene[kTalkInput].Input(false);
    scene[kGoOn].TextId("str_int_dialog_character_choise_question");
    const float x = scene[kBox]->position->x;
    scene[kChoice].Visible(true);
    scene.Animate(kChoice, Property::X, {{0, smooth, kAway}, {kTalkSlideSeconds, smooth, x}},
                  [&scene] { scene[kChoice].Input(true); });
  }};
}

void CharacterDialog::Choose(std::size_t question) {
  Scene& scene = game_.scene;
  chosen_ = question;
  // The last line may still be spoken when the answer comes.
  FallSilent();
  // Off before the slide, so that a second press cannot change chosen_ or start the slide anew.
  scene[kChoice].Input(false);
  scene.Animate(kChoice, Property::X,
                {{0, smooth, scene[kChoice]->position->x}, {kTalkSlideSeconds, smooth, kAway}}, [this] {
                  game_.scene[kChoice].Visible(false);
                  if (const Action go_on = std::exchange(on_continue_, {})) go_on();
                });
}

void CharacterDialog::FallSilent() {
  // When a press ends the line early, the timer is still running and would later shut the mouth in
  // the middle of the next line.
  game_.scene.StopTimer(kSilence);
  game_.scene.StopClip(Of("anm", "mouth"));
  OpenMouth(false);
}

// One mouth at a time: the lips of a face are shut.
void CharacterDialog::OpenMouth(bool is_open) {
  Scene& scene = game_.scene;
  scene[Of("anm", "mouth")].Opacity(is_open);
  for (const std::string& part : scene.ChildrenOf("obj_" + speaker_)) {
    // Every face has its own lips, so all are switched, whichever face is on show.
    if (part.starts_with("spr_")) scene[part + "_lips"].Visible(!is_open);
  }
}

// Things lie side by side in the hand, under its thumb.
void CharacterDialog::HoldOut(const std::string& thing) {
  constexpr Point kNext{92, -12};
  game_.scene[thing].Attach(Of("obj", "held"));
  const std::vector<std::string> held = game_.scene.ChildrenOf(Of("obj", "held"));
  // Steps are counted from the middle: three things get -1, 0 and 1, so x is -92, 0 and 92, and y
  // is 12, 0 and -12. Things already held move up to make room.
  float place = (1 - float(held.size())) / 2;
  for (const std::string& each : held) {
    game_.scene[each].Position({kNext.x * place, kNext.y * place});
    ++place;
  }
  game_.scene.Fade(Of("obj", "hand"), 1, kHandSeconds);
  game_.scene.Fade(Of("obj", "rest"), 0, kHandSeconds);
}

void CharacterDialog::ContinueClick() {
  // The method is public, so a call need not come from a press on the object; while its input is
  // off, the line must stay.
  if (!game_.scene[kTalkInput]->input) return;
  FallSilent();
  if (const Action go_on = std::exchange(on_continue_, {})) go_on();
}

Scene::Awaiter CharacterDialog::Close() {
  return {[this](Action then) {
    FallSilent();
    // A change of lines may be halfway through its fade, whose end would start Speak in a closing
    // frame.
    game_.scene.StopTrack(kBox, Property::Opacity);
    game_.scene[kTalkInput].Input(false);
    game_.scene[kChoice].Input(false);
    frame_.Hide([this, then = std::move(then)] {
      for (const std::string& speaker : speakers_) game_.scene["obj_" + speaker].Detach();
      // The stopped fade may have left the box half transparent, and the next Open does not set
      // its opacity.
      game_.scene[kBox].Opacity(1);
      then();
    });
  }};
}
