#pragma once
#include <string>

class Scene;

// Let a button's caption end at the button's place, and presses count a little around it. "dialog_skip" is
// the button obj_dialog_skip with the caption txt_dialog_skip.
void FitToCaption(Scene& scene, const std::string& button);
