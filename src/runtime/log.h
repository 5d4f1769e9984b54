#pragma once
#include <exception>
#include <functional>
#include <string>

// The debug log: what went wrong, and what happened. Everything lands on the standard error stream; a
// listener can read along.
void Log(const std::string& line);
void SetLogListener(std::function<void(const std::string&)> listener);

// Do what the game can live without: when it fails, the log has the reason.
template <class Work>
void Attempt(const Work& work) {
  try {
    work();
  } catch (const std::exception& fault) {
    Log(fault.what());
  }
}
