#pragma once
#include <functional>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "runtime/audio.h"
#include "runtime/object.h"

class Game;
class TextField;

// A dialog: a window whose buttons, check boxes and sliders are rows of tables. `dialogs/<name>.xml` says
// where each of them stands; how they look and answer to the pointer is the same everywhere. Their texts are
// found by name: str_dialog_options_button_left, str_dialog_options_fullscreen.
class Dialog {
 public:
  // `frame` is "wood" or "paper".
  Dialog(Game& game, std::string name, std::string frame = "wood");
  virtual ~Dialog() = default;

  // Open it, or change its mode while it is open. What a mode can be, each dialog says; the first button's is
  // the usual one.
  void Show(const std::string& mode = "");
  void Refresh();  // something that it shows may have changed
  const std::string& name() const { return name_; }
  bool IsShown() const;
  bool IsTop() const;
  // Answer a key's wish: to get rid of it, and to agree.
  virtual void Close() { Hide(); }
  virtual void Accept() {}
  // Run something later. Windows stop the game's time, but not this.
  void After(double seconds, Action then);
  TextField& field(const std::string& name) const;
  void SetButton(const std::string& name, bool is_there);

  // dialog_<dialog>_button_<name>
  struct Button {
    std::string name;
    Action press = {};             // without it, the dialog closes
    std::string mode;              // the only one in which it is there; empty: in every one
    std::string shape = "button";  // of shapes.xml
    std::string sound = "audio/aud_click_menu";
  };
  // dialog_<dialog>_<name>_check
  struct Check {
    std::string name;
    std::function<bool()> is_lit;
    Action press;
  };
  // dialog_<dialog>_<name>_scroll. Its header may hold the value as {0}.
  struct Slider {
    std::string name;
    double least, most;
    std::function<double()> get;
    std::function<void(double)> set;
    std::optional<AudioOutput> output;  // what is heard while it is moved
  };
  // dialog_<dialog>_<name>_field: something to be typed, which is forgotten when the dialog closes.
  struct Field {
    enum Kind { Plain, Hidden };
    std::string name;
    std::size_t longest = 60;  // characters
    Kind kind = Plain;         // Hidden: a dot for each of them
  };

 protected:
  // Whether there is anything to show in a mode.
  virtual bool HasMode(const std::string&) const { return true; }
  virtual void Init() = 0;  // declares its rows, before it is shown for the first time
  virtual void Open() {}    // begins anew, at every showing
  virtual void Fill() {}    // shows whatever no row shows

  void Add(const std::vector<Button>& buttons);
  void Add(const std::vector<Check>& checks);
  void Add(const std::vector<Slider>& sliders);
  void Add(const std::vector<Field>& fields);
  void Hide();
  // Which of left, center and right there are: the ends of their captions' ids (str_common_<caption>), or
  // nothing.
  void SetAnswers(const std::string& left, const std::string& center, const std::string& right);
  void SetButtonColor(const std::string& name, const std::string& color);  // "red" or "green"
  void SetSize(Point size);                                                // of the frame
  // What is told only once takes no press in its first moment: that was meant for what stood there before.
  // Its buttons lie in dialog_<dialog>_buttons.
  void WaitForReader(bool is_told_once);
  bool IsReady() const;  // to be pressed away
  std::string Name(const std::string& part) const { return "dialog_" + name_ + part; }

  static constexpr const char* kAlways = "int_window";  // what hangs there goes on while the game waits

  Game& game_;
  std::string mode_;

 private:
  void Load();
  void AddGlow(const std::string& object, const std::string& shape, const std::vector<std::string>& texts);
  void Drag(const Slider& slider);
  void StopSample();
  void BeginTyping();
  void PutHandle(const Slider& slider);

  std::string name_, frame_;
  bool is_loaded_ = false;
  std::vector<Button> buttons_;
  std::vector<Check> checks_;
  std::vector<Slider> sliders_;
  std::vector<std::pair<std::string, TextField*>> fields_;
  std::string sounding_;  // the slider that is heard
};
