#pragma once
#include "interface/reveal.h"
#include "shell/secret_record.h"

class Game;

// What is searched for right now, at the left edge: its picture, and how many were found. The picture is dark
// where nothing of it is left.
class StagePanel {
 public:
  explicit StagePanel(Game& game);

  static constexpr const char* icon = "spr_int_morph_scr_icon";

  void Show(const SearchStage& stage);
  void Hide();
  bool IsOpen() const { return reveal_.IsOpen(); }
  void SetCount(int found, int all);
  void SetLeftHere(bool is_left);

 private:
  Game& game_;
  Reveal reveal_;
};
