/*
 * Compiles the JSON class template here, so that files including the header need only link to it.
 */
#include "runtime/json.h"

template class nlohmann::basic_json<>;
