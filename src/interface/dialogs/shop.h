#pragma once
#include <string>
#include <vector>

#include "interface/dialogs/dialog.h"
#include "port/platform.h"
#include "runtime/messages.h"

// Where tired hands get their energy back: tea in lots of five sizes, of which the smallest is free every few
// hours. Mode "tutorial": a lesson led here.
class ShopDialog : public Dialog {
 public:
  explicit ShopDialog(Game& game);
  void Close() override;

 private:
  void Init() override;
  void Open() override;
  void Fill() override;
  void FillSlot(std::size_t slot);
  void Leave();

  void Buy(std::size_t slot);
  void Answer(const std::string& lot, bool is_bought);
  void Wait(bool on);

  // Lessons 1 and 4 are about the lot that costs nothing; nothing else can be pressed meanwhile.
  void Teach(int lesson);
  void EndLesson();

  std::vector<Platform::Lot> lots_;  // what lies in the slots
  int lesson_ = 0;
  bool has_gift_ = false;  // the first lot is what lesson 4 gives, until it is taken or the shop closes
  Messages::Subscription energy_;
};

// What somebody is told who has no energy left: mode "2" the first time, "3" later on. From here, and from
// the energy panel meanwhile, one gets to the shop.
class LessonDialog : public Dialog {
 public:
  explicit LessonDialog(Game& game) : Dialog(game, "lesson", "paper") {}
  void Close() override;
  void Accept() override { GoToShop(); }
  void GoToShop();

 private:
  void Init() override;
  void Open() override;
  void Fill() override;
};
