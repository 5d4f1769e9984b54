#include "runtime/log.h"

#include <iostream>

namespace {

std::function<void(const std::string&)>& Listener() {
  static std::function<void(const std::string&)> listener;
  return listener;
}

}  // namespace

void Log(const std::string& line) {
  std::cerr << line << '\n';
  if (Listener()) Listener()(line);
}

void SetLogListener(std::function<void(const std::string&)> listener) {
  Listener() = std::move(listener);
}
