#pragma once

class Game;
struct Dialogs;

// Dialogs that the platform opens by their names.
void AddRating(Game& game, Dialogs& dialogs);   // "like"
void AddAccount(Game& game, Dialogs& dialogs);  // "signin", "myaccount" and what can be done there
void AddPoster(Game& game, Dialogs& dialogs);   // "promovesk"
