#pragma once
#include <string>

#include "runtime/scene.h"

// What the developers' panel is made of: flat plates with words on them.
struct Plate {
  std::string name;  // "room_back": the plate is spr_cheater_room_back, its words txt_cheater_room_back
  Rect area;         // in its parent
  std::string words = {};
  Tint colour = kFace;
  Action press = {};
  bool centred = true;  // else the words begin at the left

  static constexpr Tint kFace{0.84f, 0.86f, 0.89f};
  static constexpr Tint kLit{1, 0.84f, 0.45f};        // something is open or on
  static constexpr Tint kGround{0.1f, 0.11f, 0.14f};  // behind all others
  static constexpr float kPointedAt = 0.8f;           // as bright is a plate under the pointer
  static constexpr float kLine = 20;                  // the height of a line
};

void AddPlate(Scene& scene, const std::string& parent, const Plate& plate);
void FitPlate(Scene& scene, const std::string& name, const Rect& area);
void WriteOnPlate(Scene& scene, const std::string& name, const std::string& words);
// The plate's own colour; what the pointer does to it comes on top.
void ColourPlate(Scene& scene, const std::string& name, Tint colour);
