#include "runtime/log.h"

#include <ctime>
#include <iostream>
#include <mutex>

namespace {

// Pictures are drawn on threads of their own, and have faults to tell.
std::recursive_mutex log_mutex;
std::function<void(const std::string&)> log_listener;

}  // namespace

void Log(const std::string& line) {
  const std::lock_guard guard(log_mutex);
  char stamp[32];
  const std::time_t now = std::time(nullptr);
  std::strftime(stamp, sizeof stamp, "%Y-%m-%d %H:%M:%S ", std::localtime(&now));
  std::cerr << stamp << line << '\n';
  if (log_listener) log_listener(line);
}

void SetLogListener(std::function<void(const std::string&)> listener) {
  const std::lock_guard guard(log_mutex);
  log_listener = std::move(listener);
}
