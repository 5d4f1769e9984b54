/*
 * Derives a button's press area from the drawn size of its caption.
 */
#include "interface/caption_button.h"

#include "runtime/scene.h"

void FitToCaption(Scene& scene, const std::string& button) {
  constexpr float kMargin = 10;
  const Object* const caption = scene.Find("txt_" + button);
  if (!caption) return;
  const Point size = scene.DrawnSize(*caption);
  const float w = size.x + kMargin, h = size.y + kMargin;
  // A caption of 100 by 20 gives x from -110 to 10 and y from -15 to 15.
  scene["obj_" + button].Hit(Rect{-w, -h / 2, w + kMargin, h});
  for (const std::string& text : scene.ChildrenOf("obj_" + button)) scene[text].X(-size.x / 2);
}
