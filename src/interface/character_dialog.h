#pragma once
#include <string>
#include <vector>

#include "interface/cut_scene.h"
#include "runtime/scene.h"

class Game;

// The little stage on which the characters of the story speak. One of them stands in the light between the
// curtains, and what he says stands on a slip of parchment. A press anywhere goes on to the next line.
//
// A character is drawn in `characters/<name>.xml`: `obj_<name>` with its faces `spr_<name>_<face>`, their
// shut lips `spr_<name>_<face>_lips`, the open mouth `anm_<name>_mouth`, the eyelids `anm_<name>_blink`, and
// the hand `obj_<name>_hand` that gives; the arm hangs down as `obj_<name>_rest` until then.
class CharacterDialog {
 public:
  explicit CharacterDialog(Game& game) : game_(game), frame_(game, "dialog_character") {}
  void Init(float depth);

  void Open(const std::string& conversation, const std::vector<std::string>& speakers);
  // Until the player goes on, or skips the whole. Where several stand there, the face of another one than the
  // first is "alice:kind"; who speaks steps into the light.
  Scene::Awaiter Say(const std::string& face, const std::string& text_id);
  // Up to three questions that Anna may ask, until one is chosen.
  Scene::Awaiter Ask(const std::vector<std::string>& text_ids);
  std::size_t chosen() const { return chosen_; }
  // The speaker holds something out.
  void HoldOut(const std::string& thing);
  Scene::Awaiter Close();

  void ContinueClick();
  void SkipClick() { frame_.SkipClick(); }
  bool was_skipped() const { return was_skipped_; }
  // The conversation on show, until it has faded out.
  const std::string& current() const { return frame_.name(); }

 private:
  void Speak(const std::string& face, const std::string& text_id);
  void StepForward(const std::string& speaker);
  void Choose(std::size_t question);
  void FallSilent();
  void OpenMouth(bool is_open);
  std::string Of(const std::string& kind, const std::string& part) const {
    return kind + "_" + speaker_ + "_" + part;
  }

  Game& game_;
  CutScene frame_;
  std::vector<std::string> speakers_;
  std::string speaker_;  // whose turn it is
  std::size_t chosen_ = 0;
  Action on_continue_;
  bool was_skipped_ = false;
};
