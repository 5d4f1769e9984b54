#pragma once
#include <string>

#include "runtime/task.h"
#include "story/room.h"

class Game;

// Hold a conversation to its end, which is the same whether the player listens or skips it: its gifts are in
// the bag, and what it leads to begins. A declared room does it by itself when its turn has come.
Task Talk(Game& game, std::string room, story::Conversation talk);

// Make known what is given in a conversation, and where it takes place.
void BindTalk(Game& game, const std::string& room, const story::Conversation& talk);
