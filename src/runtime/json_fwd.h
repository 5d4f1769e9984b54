#pragma once
#include <nlohmann/json_fwd.hpp>

// Whoever only hands json on includes this; whoever reads it, json.h, which compiles ten times as long.
using Json = nlohmann::json;
