#pragma once
#include "interface/dialogs/add_profile.h"
#include "interface/dialogs/game_mode.h"
#include "interface/dialogs/message_box.h"
#include "interface/dialogs/options.h"
#include "interface/dialogs/profile.h"

// Every dialog of the game.
struct Dialogs {
  explicit Dialogs(Game& game)
      : common(game),
        addprofile(game),
        profile(game),
        gamemode(game),
        gamemode_custom(game),
        options(game),
        togglescreen(game) {}

  MessageBox common;
  AddProfileDialog addprofile;
  ProfileDialog profile;
  GameModeDialog gamemode;
  CustomModeDialog gamemode_custom;
  OptionsDialog options;
  ToggleScreenDialog togglescreen;
};
