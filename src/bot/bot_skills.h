#pragma once

class Bot;
class Game;
struct BotReport;

// What the automatic player has to be taught, as no hint says it: puzzles that want a hand's skill.
void TeachSkills(Bot& bot, Game& game, BotReport& report);
// The same for the modes after the story, which have no walkthrough.
void TeachModes(Bot& bot, Game& game, BotReport& report);
void TeachSearch(Bot& bot, Game& game);
