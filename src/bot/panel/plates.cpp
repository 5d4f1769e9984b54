/*
 * Makes each plate from two scene objects, a stretched face and the words on it, and finds them
 * again by the plate's name, which must therefore be unique in the scene. AddPlate makes both and
 * leaves size and colour to FitPlate and ColourPlate, which also serve for later changes.
 */
#include "bot/panel/plates.h"

#include "interface/cursors.h"

namespace {

constexpr float kCorner = 4, kInset = 5, kLetterSize = 14;
constexpr unsigned kDark = 0x16181D, kLight = 0xE8EBF0;

}  // namespace

void AddPlate(Scene& scene, const std::string& parent, const Plate& plate) {
  const std::string face = "spr_cheater_" + plate.name, words = "txt_cheater_" + plate.name;
  scene.Make(face, Kind::Grid, parent).Picture("developer/spr_cheater_plate");
  scene.Make(words, Kind::Text, parent).Words(plate.words).Input(false);
  TextLook& look = scene.Find(words)->text;
  look.size = kLetterSize;
  // Chosen once, by the first colour; ColourPlate leaves the letters as they are.
  look.colour = plate.colour == Plate::kGround ? kLight : kDark;
  look.centred = plate.centred;
  FitPlate(scene, plate.name, plate.area);
  ColourPlate(scene, plate.name, plate.colour);
  if (!plate.press) {
    scene[face].OnPress([] {});  // the game below hears nothing
    return;
  }
  scene[face]
      .OnPress(plate.press)
      .OnHover(
          [&scene, face] {
            scene.SetCursor(CURSOR_HAND);
            scene[face].Opacity(Plate::kPointedAt);
          },
          [&scene, face] {
            scene.SetCursor(CURSOR_DEFAULT);
            scene[face].Opacity(1);
          });
}

void FitPlate(Scene& scene, const std::string& name, const Rect& area) {
  Ref face = scene["spr_cheater_" + name].Position({area.x, area.y}).Hit(Rect{0, 0, area.w, area.h});
  const float columns[] = {0, kCorner, area.w - kCorner, area.w};
  const float rows[] = {0, kCorner, area.h - kCorner, area.h};
  // Sixteen points make nine patches, of which the corners keep their 4 by 4. At a width of 120
  // the columns are 0, 4, 116 and 120; below 8 the inner two would cross.
  for (std::size_t i = 0; i < 16; ++i) face.Get()->grid[i] = {columns[i % 4], rows[i / 4]};

  Ref words = scene["txt_cheater_" + name];
  const float width = scene.DrawnSize(*words).x, room = area.w - 2 * kInset;
  words.Position({words->text.centred ? area.Centre().x : area.x + kInset, area.Centre().y});
  // Long words shrink to fit, short ones don't grow: 84 wide on a plate of 52 gives 42 / 84 = 0.5.
  // Wrapped words break into lines instead.
  if (words->text.wrap == 0) words.Scale(width > room && room > 0 ? room / width : 1);
}

void WriteOnPlate(Scene& scene, const std::string& name, const std::string& words) {
  const Ref face = scene["spr_cheater_" + name], text = scene["txt_cheater_" + name];
  // Labels are written in each frame, and this spares them the new fit while nothing changes.
  if (text->text.words == words) return;
  scene["txt_cheater_" + name].Words(words);
  // FitPlate left the plate's size in the hit area, so it can be fitted again for the new words.
  const Rect area = scene.HitArea(*face);
  FitPlate(scene, name, {face->position->x, face->position->y, area.w, area.h});
}

void ColourPlate(Scene& scene, const std::string& name, Tint colour) {
  scene["spr_cheater_" + name].Colour(colour);
}
