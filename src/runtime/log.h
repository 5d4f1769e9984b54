#pragma once
#include <functional>
#include <string>

// The debug log: what went wrong, and what happened. Everything lands on the standard error stream; a
// listener can read along.
void Log(const std::string& line);
void SetLogListener(std::function<void(const std::string&)> listener);
