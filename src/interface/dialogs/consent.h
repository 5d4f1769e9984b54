#pragma once
#include "interface/dialogs/dialog.h"
#include "runtime/messages.h"

// Asks, before anything else, whether the game may keep what it has to keep of a player. There is no way
// round the answer; what it means can be read from here.
class ConsentDialog : public Dialog {
 public:
  explicit ConsentDialog(Game& game) : Dialog(game, "gdpr", "paper") {}
  // `then` runs once the player has agreed and that is written down.
  void Ask(Action then);
  void Close() override {}
  void Accept() override;

 private:
  void Init() override;
  void Fill() override;
  Action then_;
};

// The terms of use or the privacy policy, to be scrolled by the wheel, the text itself or the thumb beside
// it. Mode "terms" or "policy". Its paragraphs are the lines of the text; one without a full stop is a
// heading.
class LegalDialog : public Dialog {
 public:
  explicit LegalDialog(Game& game) : Dialog(game, "privacy", "paper") {}
  void Accept() override { Close(); }

 private:
  void Init() override;
  void Open() override;
  std::string Paper() const;
  void BindDrag(const std::string& surface, const std::string& handle, float pace_of_text);
  void ScrollTo(float y);
  void TakeThumbTo(float y);

  float last_y_ = 0;   // where the text stands when it is read to the end
  float grabbed_ = 0;  // where the pointer was at the last step
  Messages::Subscription wheel_;
};
