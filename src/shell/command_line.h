#pragma once
#include <string>
#include <vector>

#include "shell/app.h"

struct CommandLine {
  Options options;
  std::vector<std::string> settings;  // the keys that were set
  std::string screenshot;             // file to save the first room's picture to; empty: play
};

// What the player typed behind the program's name:
//
//   [START] [--headless] [--seed N] [--set KEY=VALUE]... [--profiles DIR] [--screenshot FILE]
//
// Throws std::invalid_argument; its what() is the line to tell the player.
CommandLine ReadCommandLine(const std::vector<std::string>& words);
