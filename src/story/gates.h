#pragma once
#include <string>

#include "interface/cursors.h"

class Game;

// Gates are the places of a room that lead elsewhere: grm_ to a room, gho_ to a hidden-object scene, gmg_ to
// a mini-game, gzz_ to a zoom zone. Under the pointer a gate glows and tells where it leads.

void GotoRm(Game& game, const std::string& room);  // "street1"
void GotoHo(Game& game, const std::string& scene);
void GotoMg(Game& game, const std::string& mini_game);
void GotoZz(Game& game, const std::string& zone);

void GateMouseEnter(Game& game, Cursor cursor, const std::string& popup_key, const std::string& gate);
void GateMouseLeave(Game& game, const std::string& gate);

// Make a gate object work: press, hover and cursor follow from its name.
void BindGate(Game& game, const std::string& gate);

// The arrow that leads out of a puzzle lies where it always does.
void MakeWayBack(Game& game, const std::string& scene, const std::string& gate);
// In a visit, a room only keeps the ways to others that are visited. Where there are none it has one way out,
// at its foot.
void FitGates(Game& game, const std::string& room);
