#pragma once
#include <string>

class Game;
struct HintRecord;

// What can't be used before something else has been done is not refused in silence: Anna speaks of what comes
// first. That is the remark of its place, `bbt_<place>_<event>`.

// Her remark about an object that is still closed ("obj_well2_use_onyx2", "gzz_hut3_hatch3"); empty when the
// story opens it by itself.
std::string WhatComesFirst(Game& game, const std::string& object);

// An item was let go before its place is open. False when it was let go elsewhere.
bool RefuseEarly(Game& game, const std::string& item, const std::string& place, const HintRecord& step);

// Anna speaks of what is closed, or waits for something, where the player points. False when nothing is.
bool SayWhatIsHere(Game& game);

// The player presses where nothing answers. Something closed may lie there; else one only hears the tap.
void AnswerPress(Game& game);
