/*
 * Keeps a queue of notices and shows the front one until its time is up or its button is pressed.
 * Show starts the slide only for a notice that finds the queue empty; later ones are started from
 * Hide, when the one before has slid out. A notice stays at the front until then, so the steps in
 * between can still read it.
 */
#include "interface/panel_notification.h"

#include "runtime/json.h"
#include "shell/game.h"

namespace {

constexpr const char* kNoticeRoot = "int_panel_notification_impl_root";
constexpr const char* kTimer = "tmr_int_panel_notification";
constexpr float kNoticeOutX = -128, kNoticeInX = 128;
constexpr double kNoticeSlideSeconds = 0.6, kNoticeStaySeconds = 4;

// Part("btn", "coin_goto") gives btn_int_panel_notification_coin_goto.
std::string Part(const std::string& type, const std::string& kind) {
  return type + "_int_panel_notification_" + kind;
}

}  // namespace

void PanelNotification::Init() {
  game_.interface.LoadWidget("plaque");  // its button looks the same
  game_.interface.LoadWidget("panel_notification");
  game_.interface.WidgetAdd("panel_notification", 0, -1);
  reveal_.Init(game_.scene, kNoticeRoot,
               {.property = Property::X,
                .hidden = kNoticeOutX,
                .shown = kNoticeInX,
                .seconds = kNoticeSlideSeconds,
                .in = Curve::Decelerating,
                .out = Curve::Accelerating});
  for (const std::string kind : {"achievement", "coin"}) {
    const std::string button = Part("btn", kind + "_goto"), focus = Part("spr", kind + "_goto_focus");
    game_.scene[button].Picture("interface/spr_plaque_button").OnPress([this] { Press(); });
    game_.scene[focus].Picture("interface/spr_plaque_button_focus");
    game_.interface.BindGlow(button, focus);
  }
}

void PanelNotification::Show(const Notice& notice) {
  notices_.push_back(notice);
  if (notices_.size() == 1) SlideIn();
}

void PanelNotification::SlideIn() {
  Scene& scene = game_.scene;
  const Notice& notice = notices_.front();
  scene[Part("obj", notice.kind)].Attach(kNoticeRoot);
  Ref text = scene[Part("txt", notice.kind)].TextId(notice.text_id);
  for (std::size_t i = 0; i < notice.params.size(); ++i) text.TextParam(int(i), notice.params[i]);
  reveal_.Show([this, &scene] {
    // It still runs when the notice before was sent away early.
    if (scene.TimerLeft(kTimer) <= 0) scene.SetTimer(kTimer, kNoticeStaySeconds, [this] { Hide(); });
  });
}

void PanelNotification::Hide() {
  // Turns away a call while a notice is still moving, and one when the queue is empty, so front()
  // below has something to return.
  if (reveal_.state() != Reveal::State::Shown) return;
  reveal_.Hide([this] {
    // Both kinds use the same root, so the old part has to go before the next one is attached.
    game_.scene[Part("obj", notices_.front().kind)].Detach();
    notices_.pop_front();
    if (!notices_.empty()) SlideIn();
  });
}

void PanelNotification::Press() {
  game_.scene.StopTimer(kTimer);
  Hide();
  // The front is still the pressed notice, since Hide drops it only at the end of the slide.
  game_.messages.Send("Event_PanelNotification_Click", {{"notification_type", notices_.front().kind}});
}
