#pragma once
#include <string>
#include <vector>

#include "interface/book.h"
#include "interface/guide_text.h"
#include "interface/reveal.h"
#include "runtime/messages.h"

class Game;

// The strategy guide: a book over the game that leads a stuck player on, and tells no more than the page he
// opens. It begins where he closed it. Whoever wants to open it sends Event_ButtonGuide_Click.
// While it is open, the game stands still.
class StrategyGuide {
 public:
  static constexpr const char* kWidget = "int_strategy_guide";

  explicit StrategyGuide(Game& game);
  void Init();

  void Show();
  void Hide();
  bool IsOpen() const { return reveal_.IsOpen(); }

 private:
  void Read();
  void Turn(int page, bool on);
  void Step(int by);
  int Last() const { return int(text_.pages.size()); }

  Book::Pages Make(int page);
  std::string MakeSheet(int page, const std::string& side);
  Ref Write(const std::string& name, const std::string& parent, const std::string& words, float letters);
  void MakeContents(const std::string& left, const std::string& right);
  void MakePictures(const std::string& sheet, const std::vector<SceneView>& places);
  void MakeLines(const std::string& sheet, const std::vector<std::string>& lines);
  void Count();

  Game& game_;
  Scene& scene_;
  Book book_;
  Reveal reveal_;
  GuideText text_;
  int page_ = 0;  // the one that lies open; 0: none yet
  Messages::Subscription asked_;
};
