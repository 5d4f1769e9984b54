#pragma once
#include <array>
#include <string>
#include <unordered_map>

// The localised texts, by id.
class Strings {
 public:
  // Add a table: <strings><text id="...">...</text></strings>. An id that was there already is told in
  // the log, and the later text wins. Throws DataError.
  void Load(const std::string& path);

  bool Has(const std::string& id) const { return texts_.contains(id); }
  // The text of an id, or the id itself when there is none.
  const std::string& operator[](const std::string& id) const;
  // The same with {0} to {4} replaced.
  std::string Format(const std::string& id, const std::array<std::string, 5>& params) const;

 private:
  std::unordered_map<std::string, std::string> texts_;
};
