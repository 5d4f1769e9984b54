#pragma once
#include <nlohmann/json.hpp>

#include "runtime/json_fwd.h"

extern template class nlohmann::basic_json<>;  // compiled once, in json.cpp
