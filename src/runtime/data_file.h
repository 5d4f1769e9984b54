#pragma once
#include <optional>
#include <pugixml.hpp>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "runtime/geometry.h"

// A data file that can't be used. what() names the file, the line and the fault, as "file:line: fault".
struct DataError : std::runtime_error {
  using std::runtime_error::runtime_error;
};

// An XML file of the game's own: scenes, drawings, texts. Everything that reads one goes through here, so
// that every mistake in it is told with its file and line.
class DataFile {
 public:
  explicit DataFile(const std::string& path);

  pugi::xml_node root() const { return document_.document_element(); }
  [[noreturn]] void Fail(pugi::xml_node where, const std::string& fault) const;
  void Tell(pugi::xml_node where, const std::string& fault) const;  // in the log: one can live with it

  // Attributes: the default when absent, an error when present and unreadable.
  float Number(pugi::xml_node node, const char* attribute, float otherwise) const;
  std::optional<Point> Pair(pugi::xml_node node, const char* attribute) const;  // "x y"
  std::optional<Rect> Area(pugi::xml_node node, const char* attribute) const;   // "x y w h"
  bool Flag(pugi::xml_node node, const char* attribute, bool otherwise) const;  // "yes" or "no"
  std::string Word(pugi::xml_node node, const char* attribute, const std::string& otherwise = "") const;
  // Any count of numbers, separated by blanks or commas.
  std::vector<float> Numbers(pugi::xml_node node, const char* attribute) const;
  // Fails for an attribute that is not in the list, "at size colour": a misspelled one would go unnoticed.
  void AllowOnly(pugi::xml_node node, std::string_view attributes) const;

 private:
  std::string Place(std::ptrdiff_t offset) const;  // "file:line: "
  std::string path_;
  std::string source_;  // the document's words lie in it
  pugi::xml_document document_;
};

// The files of that name or ending in a folder and all below it, in alphabetical order.
std::vector<std::string> FilesBelow(const std::string& folder, const std::string& ending);
