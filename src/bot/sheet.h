#pragma once

class App;

// For whoever draws places: is what one sees in a room what is there? Every close-up beside its room's view
// of it, in each state into which the story brings it, as one picture a close-up.
//
//   sheet=FOLDER      writes them there, for the chapter that was begun; from the menu, for all
//   sheet.room=NAME   only those of that room
//
// False when nothing of it is wished.
bool MakeSheets(App& app);
