/*
 * Lets a window grow from nothing to full size and shrink back, with the game locked while it
 * moves. Init hides the widget and binds one action to its three press areas; Open and Close then
 * animate the root's scale and the skin's opacity side by side. The skin's input doubles as the
 * sign that the window has fully grown.
 */
#include "interface/growing_window.h"

#include "interface/cursors.h"
#include "shell/game.h"

static constexpr double kGrowSeconds = 0.6;

void GrowingWindow::Init(float depth, const Action& pressed) const {
  Scene& scene = game_.scene;
  game_.interface.WidgetAdd(name_, depth);
  scene[Widget()].Visible(false).Active(false).Input(false);
  const std::string button = Part("obj", "_button"), picture = Part("obj"), exit = Part("obj", "_exit");
  for (const std::string& way : {button, picture, exit}) scene[way].OnPress(pressed);

  scene[picture].OnHover(HoverCursor(scene, CURSOR_GET));
  scene[exit].OnHover(HoverCursor(scene, CURSOR_DOWN));
  game_.interface.BindGlow(button, Part("spr", "_button_focus"));
}

bool GrowingWindow::IsOpen() const { return game_.scene[Skin()]->input && game_.scene[Widget()]->visible; }

void GrowingWindow::Open() const {
  constexpr Curve curve = Curve::Decelerating;
  Scene& scene = game_.scene;
  scene[Widget()].Active(true).Visible(true).Input(true);
  scene[Skin()].Input(false);
  game_.Lock(true);
  // The handler holds a copy of the window, so the name is still there at the end.
  scene.Animate(Part("obj", "_root"), Property::Scale, {{0, curve, 0}, {kGrowSeconds, curve, 1}}, [*this] {
    game_.scene[Skin()].Input(true);
    game_.Lock(false);
  });
  // The skin stays clear for 0.3 seconds and fades in over the next 0.3; Close mirrors this.
  scene.Animate(Skin(), Property::Opacity,
                {{0, curve, 0}, {kGrowSeconds / 2, curve, 0}, {kGrowSeconds, curve, 1}});
}

void GrowingWindow::Close(Action then) const {
  constexpr Curve curve = Curve::Accelerating;
  Scene& scene = game_.scene;
  scene[Skin()].Input(false);
  game_.Lock(true);
  scene.Animate(Part("obj", "_root"), Property::Scale, {{0, curve, 1}, {kGrowSeconds, curve, 0}},
                [*this, then = std::move(then)] {
                  game_.scene[Widget()].Active(false).Visible(false).Input(false);
                  game_.Lock(false);
                  // Runs after the lock is off, so that `then` may set it again, say by opening
                  // another window.
                  if (then) then();
                });
  scene.Animate(Skin(), Property::Opacity,
                {{0, curve, 1}, {kGrowSeconds / 2, curve, 0}, {kGrowSeconds, curve, 0}});
}
