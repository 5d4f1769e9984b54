#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "runtime/geometry.h"
#include "runtime/task.h"

class Game;

// Letters and pictures that can be read: a press lifts a large copy (`<picture>_big`) from where the small
// one lies into the middle of the view; a press anywhere puts it back. A place that closes takes its note
// along, so only one is ever open. One of several pages (`<picture>_big_1` and so on) is leafed through
// first.
class Notes {
 public:
  explicit Notes(Game& game) : game_(game) {}

  struct Manner {
    std::optional<Point> start;  // where it flies from, when not from the small picture
    std::string text;            // remark once it is open
    std::string sound = "audio/aud_paper";
    bool keep_lock = false;
    int pages = 1;
    std::function<void()> unfold;  // the first press on it does this
  };
  // Open the first picture's note, or close the one that is open.
  void NoteScale(const std::vector<std::string>& pictures, const Manner& manner);
  void NoteScale(const std::vector<std::string>& pictures) { NoteScale(pictures, Manner{}); }
  // End of the movement; with `close`, shut the listed notes at once, whatever they do.
  void NoteScaleEnd(const std::vector<std::string>& pictures, bool close, bool keep_lock = false);
  // The player has read enough, or is done with his work on it, whatever is left to unfold or to leaf
  // through. False when no note is open.
  bool PutDown();
  // Shut whatever note is open below that object.
  void ShutBelow(const std::string& place);

  bool IsOpen() const;
  Tasks& tasks() const;
  const std::string& big_pic() const { return big_pic_; }  // of the open note; empty for none
  std::string OnTop() const;                               // also of one that is being worked on

 private:
  void Press(const Manner& back);
  Task TurnPage(int pages);

  Game& game_;
  std::vector<std::string> pictures_;  // of the note that is open or under way
  std::string big_pic_;
  bool is_folded_ = false;
  int page_ = 1;  // on top; beyond the last one when all have been turned
};
