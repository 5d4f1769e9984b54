#include "runtime/log.h"

#include <iostream>
#include <mutex>

namespace {

// Pictures are drawn on threads of their own, and have faults to tell.
std::recursive_mutex log_mutex;
std::function<void(const std::string&)> log_listener;

}  // namespace

void Log(const std::string& line) {
  const std::lock_guard guard(log_mutex);
  std::cerr << line << '\n';
  if (log_listener) log_listener(line);
}

void SetLogListener(std::function<void(const std::string&)> listener) {
  const std::lock_guard guard(log_mutex);
  log_listener = std::move(listener);
}
