#pragma once
#include <map>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "interface/dialogs/about.h"
#include "interface/dialogs/add_profile.h"
#include "interface/dialogs/consent.h"
#include "interface/dialogs/game_mode.h"
#include "interface/dialogs/message_box.h"
#include "interface/dialogs/options.h"
#include "interface/dialogs/play_choice.h"
#include "interface/dialogs/profile.h"
#include "interface/dialogs/shop.h"
#include "interface/dialogs/system_message.h"
#include "interface/dialogs/table_dialog.h"

// Every dialog of the game.
struct Dialogs {
  explicit Dialogs(Game& game);

  // What the platform wants the player to see: one of its messages, or a dialog by its name.
  void Show(const std::string& name);

  // One more, which is known by its name alone. Most of those are only tables.
  void Add(std::unique_ptr<Dialog> dialog) { others_.push_back(std::move(dialog)); }
  void Add(const TableDialog::Table& table);

  Dialog& Get(const std::string& name) const { return *by_name.at(name); }
  std::map<std::string, Dialog*> by_name;  // each enters itself

  MessageBox common;
  AddProfileDialog addprofile;
  ProfileDialog profile;
  GameModeDialog gamemode;
  CustomModeDialog gamemode_custom;
  OptionsDialog options;
  ToggleScreenDialog togglescreen;
  PlayChoiceDialog playchoice;
  AboutDialog about;
  ConsentDialog gdpr;
  LegalDialog privacy;
  SystemMessage system;
  ShopDialog shop;
  LessonDialog lesson;

 private:
  Game& game_;
  std::vector<std::unique_ptr<Dialog>> others_;
};
