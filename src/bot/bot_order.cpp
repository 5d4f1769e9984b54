#include "bot/bot_order.h"

#include <algorithm>
#include <cctype>
#include <functional>
#include <map>
#include <set>
#include <string>

#include "shell/names.h"

namespace {

using Names = std::vector<std::string>;

bool IsScene(const std::string& event) { return event.starts_with("opn_mg") || event.starts_with("opn_ho"); }

// The win of a small search in a zone: "win_dollhouse1ho".
bool IsSmallSearch(const std::string& event) {
  if (!event.starts_with("win_") || !event.ends_with("ho") || event.size() < 8) return false;
  const std::string zone = event.substr(4, event.size() - 6);
  return std::all_of(zone.begin(), zone.end() - 1, [](unsigned char c) { return std::isalpha(c); });
}

// Pick-ups and searches step back behind uses and presses, and uses behind presses.
bool IsSwapped(const std::string& first, const std::string& second) {
  const bool is_click = second.starts_with("clk"), is_use = second.starts_with("use");
  if (first.starts_with("use")) return is_click;
  const bool can_wait = first.starts_with("get") || first.starts_with("win_ho") || IsSmallSearch(first);
  return can_wait && (is_click || is_use);
}

void PutClicksFirst(Names& names) {
  for (std::size_t i = 0; i < names.size(); ++i) {
    for (std::size_t j = i + 1; j < names.size(); ++j) {
      if (IsSwapped(names[i], names[j])) std::swap(names[i], names[j]);
    }
  }
}

}  // namespace

std::vector<ProgressRow> AlternateOrder(const std::vector<ProgressRow>& walkthrough) {
  // The collector's finds come last, and no room needs them.
  const auto end = std::find_if(walkthrough.begin(), walkthrough.end(),
                                [](const ProgressRow& row) { return IsFind(row.event); });
  const std::vector<ProgressRow> rows(walkthrough.begin(), end);
  if (rows.empty()) return {};

  // The chapter falls into stretches, each of which ends with the opening of a room; the first has two.
  std::vector<std::size_t> stretch_ends;
  for (std::size_t i = 0; i < rows.size(); ++i) {
    const bool is_last = i + 1 == rows.size();
    if ((is_last || rows[i].event.starts_with("opn_")) && !IsScene(rows[i].event)) stretch_ends.push_back(i);
  }
  if (stretch_ends.size() > 1) stretch_ends.erase(stretch_ends.begin());
  if (stretch_ends.empty() || stretch_ends.back() + 1 != rows.size()) stretch_ends.push_back(rows.size() - 1);

  Names order;
  std::set<std::string> placed;
  for (const std::size_t last : stretch_ends) {
    std::map<std::string, Names> needs;  // also of earlier stretches, whose offers were not all needed there
    for (std::size_t i = 0; i <= last; ++i) needs[rows[i].event] = rows[i].after;
    const std::function<void(const std::string&)> place_needs_of = [&](const std::string& event) {
      const auto found = needs.find(event);
      if (found == needs.end()) return;
      PutClicksFirst(found->second);
      for (const std::string& need : found->second) {
        if (placed.contains(need)) continue;
        place_needs_of(need);
        placed.insert(need);
        order.push_back(need);
      }
    };
    place_needs_of(rows[last].event);
  }

  std::vector<ProgressRow> alternate;
  for (const std::string& event : order) alternate.push_back({event, "", {}});
  if (!placed.contains(rows.back().event)) alternate.push_back(rows.back());
  return alternate;
}
