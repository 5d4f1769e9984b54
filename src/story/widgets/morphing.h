#pragma once
#include <string>
#include <vector>

class Game;

// Things that can't decide what they are: in each of these rooms ("street1") one of them keeps changing
// between two looks, until the player catches it. A plaque counts the catches of all chapters.
//
// The room's file holds it as obj_street1_morphobject, with the looks spr_street1_morphobject_1_2_beg and
// ..._end for the second one of chapter 1. Catching it is the event get_morphobject_1_2.
void AddMorphing(Game& game, const std::vector<std::string>& rooms);
