/*
 * Shows one question or piece of news at a time, chosen by kind from a table. Ask stores the two
 * actions and shows the kind, which becomes mode_; Open, Fill, Close and Accept look the table up
 * again by that mode. An answer hides the box and then runs the action that belongs to it.
 */
#include "interface/dialogs/message_box.h"

#include <algorithm>
#include <utility>

#include "runtime/log.h"
#include "shell/game.h"

namespace {

// The captions are str_common_<text>; an empty one is no button. Left and centre agree, right refuses. A yes
// about a loss can't be taken back, so that it has to be pressed.
const struct Message {
  // The name is also the mode of the box and the end of its text's id: "quit" shows
  // str_dialog_common_quit.
  std::string name, left, center, right;
  enum Care { None, IsAboutLoss, IsToldOnce } care = None;
} kMessages[] = {
    {"finishstd", "yes", "", "no"},
    {"finishext", "yes", "", "no"},
    {"noaudio", "", "ok", ""},
    {"corrupt", "", "ok", "", Message::IsToldOnce},
    {"alreadyopen", "", "ok", ""},
    {"quit", "yes", "", "no"},
    {"quitunsaved", "yes", "", "no", Message::IsAboutLoss},
    {"emptyfield", "", "ok", ""},
    {"existprofile", "", "ok", ""},
    {"delprofile", "yes", "", "no", Message::IsAboutLoss},
    {"loseguest", "yes", "", "no", Message::IsAboutLoss},
    {"reset", "yes", "", "no", Message::IsAboutLoss},
    {"savemusic", "yes", "", "no"},
    {"unlockextra", "", "ok", ""},
    {"setwallpaper", "yes", "", "no"},
    {"saveart", "yes", "", "no"},
    {"setscreen", "yes", "", "no"},
    {"setscreenmac", "yes", "", "no"},
    {"copied", "", "ok", ""},
    {"installed", "", "ok", ""},
    {"notcopied", "", "ok", ""},
    {"secretunlock", "", "ok", "", Message::IsToldOnce},
    {"finishsecretroom", "yes", "", "no"},
    {"continuesecret", "continue", "", "restart"},
    {"unlocksecret", "", "ok", ""},
    {"unlockreplay", "", "ok", ""},
    {"unlockexpedition", "", "ok", ""},
    {"bonusunlock", "", "ok", "", Message::IsToldOnce},
    {"emptyroom", "ok", "", "no"},
    {"deletedata", "yes", "", "no", Message::IsAboutLoss},
    {"connectfail", "", "ok", ""},
    {"nogames", "", "ok", ""},
    {"norating", "", "ok", ""},
    {"nosupport", "", "ok", ""},
    {"nextchapter", "", "ok", ""},
};

// Null for a kind that the table lacks. Callers other than HasMode use the result unchecked, so
// they count on mode_ being a kind from the table.
const Message* Find(const std::string& name) {
  const auto found = std::find_if(std::begin(kMessages), std::end(kMessages),
                                  [&](const Message& message) { return message.name == name; });
  return found == std::end(kMessages) ? nullptr : &*found;
}

constexpr float kBoxWidth = 400, kBorder = 110, kLeast = 150, kMost = 500;
constexpr const char* kButtons = "dialog_common_buttons";
constexpr float kButtonsY = 59;  // in the smallest box; they stay as far from its foot in larger ones

}  // namespace

void MessageBox::Ask(const std::string& kind, Action yes, Action no, const std::string& param0,
                     const std::string& param1) {
  // Checked before the actions are replaced, so that an unknown kind leaves the question already
  // shown with its own answers.
  if (!HasMode(kind)) return Log("there is no message " + kind);
  yes_ = std::move(yes);
  no_ = std::move(no);
  Show(kind);
  game_.scene["txt_dialog_common"].TextParam(0, param0).TextParam(1, param1);
  // The height of the box follows its text, which the parameters may have lengthened, so it has to
  // be measured again.
  Refresh();
}

bool MessageBox::HasMode(const std::string& kind) const { return Find(kind); }

void MessageBox::Init() {
  Add(std::vector<Button>{{"left", [this] { Answer(true); }},
                          {"center", [this] { Answer(true); }},
                          {"right", [this] { Answer(false); }}});
}

void MessageBox::Open() { WaitForReader(Find(mode_)->care == Message::IsToldOnce); }

void MessageBox::Fill() {
  const Message& message = *Find(mode_);
  SetAnswers(message.left, message.center, message.right);
  const Ref text = game_.scene["txt_dialog_common"].TextId("str_dialog_common_" + mode_);
  // A text 100 high gives a box of 210. One of 30 would give 140 and is raised to 150; one of 450
  // would give 560 and is cut to 500.
  const float height = std::clamp(game_.scene.DrawnSize(*text).y + kBorder, kLeast, kMost);
  SetSize({kBoxWidth, height});
  // The frame grows from its middle, so half of the growth lies below: at a height of 350 the
  // buttons move down by 100, to 159.
  game_.scene[kButtons].Y(kButtonsY + (height - kLeast) / 2);
}

void MessageBox::Answer(bool yes) {
  Hide();
  // The action is taken out and both members are emptied before it runs, because it may call Ask
  // itself. Clearing or hiding afterwards would undo the new question.
  const Action answer = yes ? std::move(yes_) : std::move(no_);
  yes_ = no_ = {};
  if (answer) answer();
}

void MessageBox::Close() {
  if (!IsReady()) return;
  if (!Find(mode_)->center.empty()) return Answer(true);
  if (mode_ == "finishsecretroom") return Answer(false);  // behind it there is nothing to go back to
  // Neither action runs here, and both are dropped so that what they captured is not kept.
  yes_ = no_ = {};
  Hide();
}

void MessageBox::Accept() {
  if (Find(mode_)->care != Message::IsAboutLoss && IsReady()) Answer(true);
}
