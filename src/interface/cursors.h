#pragma once
#include "runtime/object.h"

class Game;
class Scene;

// The pointer's pictures, in the order in which the runtime knows them.
enum Cursor {
  CURSOR_NULL,
  CURSOR_DEFAULT,
  CURSOR_LOUPE,
  CURSOR_GET,
  CURSOR_HAND,
  CURSOR_USE,
  CURSOR_DOWN,
  CURSOR_UP,
  CURSOR_LEFT,
  CURSOR_RIGHT,
  CURSOR_FINGER,
  CURSOR_DIALOG_CHARACTER,
  CURSOR_BRUSH,
  BRUSH_BEIGE,
  BRUSH_BLUE,
  BRUSH_BROWN,
  BRUSH_RED,
  BRUSH_WHITE,
  SPELL_EXPLOSION,
  SPELL_FLY,
  SPELL_SLEEP,
  SPELL_HEAL,
  CURSOR_COUNT,
};

// How a cursor looks: a picture below assets/, and the stock cursor that may stand in for it.
struct CursorLook {
  const char* picture;
  // 0 none, 2 arrow, 4 hand, 6 text beam, 7 icon, 8 no entry, 9 size, 10 move, 11 to 13 sizes, 14 up.
  int system;
};
extern const CursorLook kCursors[CURSOR_COUNT];

// A scene's cursor for its own objects. The modes without context cursors leave the pointer alone.
void SetCursor(Game& game, Cursor cursor);
// The same for as long as the pointer is over an object: scene[button].OnHover(HoverCursor(game,
// CURSOR_HAND)).
Hover HoverCursor(Game& game, Cursor cursor);
// Widgets have theirs in every mode.
Hover HoverCursor(Scene& scene, Cursor cursor);
