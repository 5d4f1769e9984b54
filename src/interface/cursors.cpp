/*
 * Holds the looks of the pointer and switches it on hover. The functions that take a Game ask its
 * record first; the one that takes a Scene switches directly.
 */
#include "interface/cursors.h"

#include "shell/game.h"

// Indexed by Cursor, so rows and enum must keep the same order. A row missing at the end would
// compile and leave a null picture.
const CursorLook kCursors[CURSOR_COUNT] = {
    {"", 0},
    {"cursors/cursor_default", 2},
    {"cursors/cursor_loupe", 10},
    {"cursors/cursor_get", 4},
    {"cursors/cursor_hand", 4},
    {"cursors/cursor_use", 4},
    {"cursors/cursor_down", 14},
    {"cursors/cursor_up", 14},
    {"cursors/cursor_left", 14},
    {"cursors/cursor_right", 14},
    {"cursors/cursor_finger", 4},
    {"cursors/cursor_dialog_character", 10},
    {"cursors/cursor_brush/cursor_brush", 6},
    {"cursors/cursor_brush/cursor_brush_beige", 7},
    {"cursors/cursor_brush/cursor_brush_blue", 8},
    {"cursors/cursor_brush/cursor_brush_brown", 9},
    {"cursors/cursor_brush/cursor_brush_red", 11},
    {"cursors/cursor_brush/cursor_brush_white", 12},
    {"cursors/cursor_spells/anm_cursor1", 2},
    {"cursors/cursor_spells/anm_cursor2", 2},
    {"cursors/cursor_spells/anm_cursor3", 2},
    {"cursors/cursor_spells/anm_cursor4", 2},
};

void SetCursor(Game& game, Cursor cursor) {
  if (game.record.HasHelp("cursor")) game.scene.SetCursor(cursor);
}

Hover HoverCursor(Game& game, Cursor cursor) {
  // The record is asked at each hover, not when the pair is made. Both actions hold a reference,
  // so the game must outlive them.
  return {[&game, cursor] { SetCursor(game, cursor); }, [&game] { SetCursor(game, CURSOR_DEFAULT); }};
}

Hover HoverCursor(Scene& scene, Cursor cursor) {
  return {[&scene, cursor] { scene.SetCursor(cursor); }, [&scene] { scene.SetCursor(CURSOR_DEFAULT); }};
}
