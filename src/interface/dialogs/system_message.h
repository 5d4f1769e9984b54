#pragma once
#include <deque>

#include "interface/dialogs/dialog.h"
#include "interface/reveal.h"
#include "runtime/messages.h"

// What the platform has to tell the player: that the connection is lost, that there is a newer version, what
// it knows of him. One message at a time; the others wait for their turn.
class SystemMessage : public Dialog {
 public:
  explicit SystemMessage(Game& game);

  static bool Has(const std::string& message) { return Find(message); }
  // The text is str_dialog_system_<message>, its title str_dialog_system_<message>_title.
  void Tell(const std::string& message);
  void Close() override;
  void Accept() override;  // presses the button in the middle
  // The network is looked for under a wheel that covers everything.
  bool IsConnecting() const { return wheel_.IsOpen(); }

 private:
  using Step = void (SystemMessage::*)();
  struct Answer {
    std::string caption;  // str_common_<caption>; empty: no such button
    Step step = nullptr;
  };
  struct Message {
    std::string name;
    Answer left, center, right;
    bool is_told_once = false;
  };
  static const std::vector<Message>& Messages();
  static const Message* Find(const std::string& name);

  bool HasMode(const std::string& message) const override { return Find(message); }
  void Init() override;
  void Open() override { WaitForReader(Find(mode_)->is_told_once); }
  void Fill() override;
  void Press(Answer Message::*side);

  void Update();
  void AnotherUser_Retry();
  void TryChangeMailAgain();
  void TrySignErrorOk();
  void ResumeSaveContent();
  void ReConnect();
  void EndReConnect(bool is_back);
  void ShowWheel(bool on);
  void LoadData();
  void DeleteData();

  std::deque<std::string> waiting_;
  bool is_telling_ = false;
  Messages::Subscription network_;  // while it is looked for
  Reveal wheel_;                    // turns while the network is looked for
};
