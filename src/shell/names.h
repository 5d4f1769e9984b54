#pragma once
#include <string>
#include <vector>

#include "runtime/json_fwd.h"

// Names of scene objects are a kind, "_" and the rest: `spr_attic1_dollhouse1`.

std::string GetObjectPrefix(const std::string& name);  // "spr"; empty without "_"
std::string GetObjectName(const std::string& name);    // "attic1_dollhouse1"; empty without "_"

// The collector's finds: nothing leads to them, and they lead nowhere.
bool IsFind(const std::string& event);

// A table as text for the debug log, a line a key.
std::string TableToString(const Json& table, int depth = 0, const std::string& line_end = "\n",
                          const std::string& indent = "\t");
// Write values to the debug log.
void LogTrace(const std::vector<Json>& values);
