#pragma once
#include <string>

#include "story/room.h"

class Game;

// What is meant where the player presses, or lets something go, and what does it want? The top thing that is
// drawn there speaks for itself, or for what its scene file says it is `about`.
struct Meant {
  story::Names events;  // that open it, free it or take it away, and are still to be done
  std::string remark;   // what Anna says of it; empty for nothing
};
Meant WhatIsMeant(Game& game);

// Is something of its picture there?
bool IsDrawnAt(const Game& game, const Object& object, Point at);

// What a scene file says that something is `about` must be a step, a thing that waits for one, or a remark.
bool HasMeaning(const Game& game, const story::Place& place, const std::string& name);

// What Anna says of an item that is let go on a thing without any use for it: `bbt_<place>_<thing>_<item>`.
std::string RemarkOnItem(const Game& game, const std::string& item);

// What a step waits for, in Anna's words: `bbt_<place>_<event>`. With an item, only what she says of that one
// there: `bbt_<place>_<event>_<item>`. Empty for nothing.
std::string RemarkOnStep(const Game& game, const std::string& event, const std::string& item = "");

// What can't be used before something else has been done is not refused in silence: her remark about what
// comes before that object is in reach ("obj_well2_use_onyx2"), best one about the item. Empty when the story
// opens it by itself.
std::string WhatComesFirst(Game& game, const std::string& object, const std::string& item = "");

// Anna speaks of what is closed, or waits for something, where the player points. False when nothing is, or
// when the game's mode has no remarks.
bool SayWhatIsHere(Game& game);

// One only hears the tap.
void Tap(Game& game);

// What waits for something is pressed. Where she has no remarks, silence would give away that it matters.
void SayOrTap(Game& game, const std::string& remark);

// The player presses where nothing answers. Something closed may lie there; else one only hears the tap.
void AnswerPress(Game& game);
