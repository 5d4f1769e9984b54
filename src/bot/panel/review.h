#pragma once
#include <string>
#include <vector>

#include "interface/text_field.h"

class Game;

// The game stands still, and whoever looks for faults marks them on the picture: a press puts a ring there
// with a note beside it. Leaving saves the picture with all of it, in the folder `review` beside the saved
// games.
class Review {
 public:
  explicit Review(Game& game) : game_(game) {}

  bool IsOn() const { return is_on_; }
  // The game below hears nothing of who wants back or agrees.
  bool Keeps(int key) const;
  void ReviewMode();  // begin, or save the picture and go on playing
  void ReviewMark();  // a press on the picture
  void ReviewTextEditingDone();
  void Resize(float change);  // of the mark that is being dragged
  void Advance();             // after every frame

 private:
  struct Fault {
    int number;
    Point at, note;
    float size = 1;

    std::string Mark() const { return "spr_cheater_review_field_mark_" + std::to_string(number); }
    std::string Back() const { return "review_field_back_" + std::to_string(number); }
    std::string Link() const { return "review_field_link_" + std::to_string(number); }
  };

  void Begin();
  void End();
  void Draw(const Fault& fault);
  void ReviewLinkUpdatePos(const Fault& fault, float note_height);
  void LetDrag(std::size_t fault);
  std::string PicturePath() const;

  Game& game_;
  bool is_on_ = false;
  std::vector<Fault> faults_;  // on this picture
  int review_mark_count_ = 0;  // since the chapter began
  TextField* note_ = nullptr;  // of the last fault, while it is typed
  Fault* dragged_ = nullptr;   // by its mark
};
