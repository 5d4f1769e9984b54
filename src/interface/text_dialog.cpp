/*
 * Shows one message in a frame cut to its text. Init loads the widget and makes a press on the
 * layer around it close it. DialogShow sets the text before it fits the frame, because the frame's
 * size is measured from the drawn text, and reveals the two together.
 */
#include "interface/text_dialog.h"

#include "interface/frame_grid.h"
#include "shell/game.h"

namespace {

constexpr const char* kTextDialog = "int_dialog";
constexpr const char* kDialogText = "txt_int_dialog";
constexpr FrameRules kTextFrame{.corner_w = 71,
                                .corner_h = 68,
                                .mid_w = 4,
                                .mid_h = 4,
                                .border_w = 146,
                                .border_h = 140,
                                .min_w = 200,
                                .min_h = 100,
                                .max_w = 400,
                                .max_h = 500};

}  // namespace

void TextDialog::Init(float depth) {
  game_.interface.LoadWidget("dialog");
  game_.interface.WidgetAdd("dialog", depth);
  reveal_.Init(game_.scene, kTextDialog, {.in = Curve::Decelerating, .out = Curve::Decelerating});
  game_.scene["obj_dialog_transpanent"].OnPress([this] { DialogHide(); });
}

void TextDialog::DialogShow(const std::string& text_id, Point at) {
  Scene& scene = game_.scene;
  reveal_.HideAtOnce();  // a second message begins anew, in its own size
  Ref text = scene[kDialogText].TextId(text_id);
  FitFrame(scene, "int_dialog", kTextFrame, scene.DrawnSize(*text));
  scene[kTextDialog].Position(at);
  reveal_.Show();
}

// The text object keeps its last id after hiding, so the state has to be asked first, or a message
// long gone would be reported.
std::string TextDialog::dialog_id() const {
  return reveal_.state() == Reveal::State::Hidden ? "" : game_.scene[kDialogText]->text.id;
}
