/*
 * Looks up configuration values as text or number and notes each key asked for; missing, empty or
 * malformed ones give the caller's default.
 */
#include "port/config.h"

#include <cmath>
#include <cstdlib>

std::string Config::Text(const std::string& key, const std::string& otherwise) const {
  asked_.insert(key);
  const auto found = values_.find(key);
  return found == values_.end() || found->second.empty() ? otherwise : found->second;
}

double Config::Number(const std::string& key, double otherwise) const {
  const std::string text = Text(key);
  char* end = nullptr;
  const double number = std::strtod(text.c_str(), &end);
  // "60s" stops at the s, so the default is taken.
  return text.empty() || *end != 0 || !std::isfinite(number) ? otherwise : number;
}
