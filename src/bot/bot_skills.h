#pragma once

class Bot;
class Game;

// What the automatic player has to be taught, as no hint says it: puzzles that want a hand's skill.
void TeachSkills(Bot& bot, Game& game);
