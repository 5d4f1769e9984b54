/*
 * Reads an XML file into memory, parses it where it lies and turns attributes into numbers,
 * points, rectangles and flags. Numbers does the parsing for Number, Pair and Area, and Require
 * then checks how many it found before they are indexed. What can't be read ends in Fail, which
 * throws a DataError, while Tell logs the same kind of message and returns. Both use Place, which
 * turns an offset in the document into a line number.
 */
#include "runtime/data_file.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <filesystem>
#include <fstream>
#include <string_view>

#include "runtime/files.h"
#include "runtime/log.h"

DataFile::DataFile(const std::string& path) : path_(path) {
  std::ifstream file(path, std::ios::binary);
  std::error_code fault;
  const auto size = std::filesystem::file_size(path, fault);
  if (!file || fault) throw DataError(path + ":0: can't be opened");
  source_.resize(size);
  file.read(source_.data(), std::streamsize(size));
  // Parsing in place writes into source_, and the nodes point into it from then on, so source_
  // must stay unchanged for as long as document_ is used.
  const pugi::xml_parse_result result = document_.load_buffer_inplace(source_.data(), source_.size());
  if (!result) throw DataError(Place(result.offset) + result.description());
  if (!root()) throw DataError(Place(0) + "there is nothing in it");
}

std::string DataFile::Place(std::ptrdiff_t offset) const {
  const std::string text = ReadWholeFile(path_).value_or("");  // what is in memory was cut into words
  const auto end = text.begin() + std::clamp<std::ptrdiff_t>(offset, 0, std::ptrdiff_t(text.size()));
  return path_ + ":" + std::to_string(1 + std::count(text.begin(), end, '\n')) + ": ";
}

void DataFile::Fail(pugi::xml_node where, const std::string& fault) const {
  throw DataError(Place(where.offset_debug()) + fault);
}

void DataFile::Tell(pugi::xml_node where, const std::string& fault) const {
  Log(Place(where.offset_debug()) + fault);
}

std::vector<float> DataFile::Numbers(pugi::xml_node node, const char* attribute) const {
  std::vector<float> numbers;
  const std::string_view text = node.attribute(attribute).value();
  const char* at = text.data();
  const char* const end = at + text.size();
  while (true) {
    while (at != end && (*at == ' ' || *at == ',' || *at == '\n' || *at == '\t')) ++at;
    if (at == end) return numbers;
    float number = 0;
    const auto [after, fault] = std::from_chars(at, end, number);
    // from_chars takes "inf" and "nan" as numbers, hence the second test. It stops at the first
    // character that doesn't fit: "12px" gives 12, and the next round fails at "px".
    if (fault != std::errc() || !std::isfinite(number)) {
      Fail(node, std::string(attribute) + "=\"" + std::string(text) + "\" holds something that is no number");
    }
    numbers.push_back(number);
    at = after;
  }
}

static void Require(const DataFile& file, pugi::xml_node node, const char* attribute, std::size_t count,
                    std::size_t wanted) {
  if (count == wanted) return;
  file.Fail(node, std::string(attribute) + " wants " + std::to_string(wanted) + " numbers and has " +
                      std::to_string(count));
}

float DataFile::Number(pugi::xml_node node, const char* attribute, float otherwise) const {
  if (!node.attribute(attribute)) return otherwise;
  const std::vector<float> numbers = Numbers(node, attribute);
  // An attribute that is present but empty gives no numbers and fails here, so numbers[0] exists
  // below.
  Require(*this, node, attribute, numbers.size(), 1);
  return numbers[0];
}

std::optional<Point> DataFile::Pair(pugi::xml_node node, const char* attribute) const {
  if (!node.attribute(attribute)) return {};
  const std::vector<float> numbers = Numbers(node, attribute);
  Require(*this, node, attribute, numbers.size(), 2);
  return Point{numbers[0], numbers[1]};
}

std::optional<Rect> DataFile::Area(pugi::xml_node node, const char* attribute) const {
  if (!node.attribute(attribute)) return {};
  const std::vector<float> numbers = Numbers(node, attribute);
  Require(*this, node, attribute, numbers.size(), 4);
  return Rect{numbers[0], numbers[1], numbers[2], numbers[3]};
}

bool DataFile::Flag(pugi::xml_node node, const char* attribute, bool otherwise) const {
  const std::string text = node.attribute(attribute).value();
  if (!node.attribute(attribute)) return otherwise;
  if (text != "yes" && text != "no") Fail(node, std::string(attribute) + " is neither yes nor no: " + text);
  return text == "yes";
}

std::string DataFile::Word(pugi::xml_node node, const char* attribute, const std::string& otherwise) const {
  return node.attribute(attribute) ? node.attribute(attribute).value() : otherwise;
}

static bool HasWord(std::string_view list, std::string_view word) {
  for (std::size_t at = list.find(word); at != std::string_view::npos; at = list.find(word, at + 1)) {
    // A hit counts only as a whole word: "to" is found twice within "top bottom", at 0 and at 7,
    // and refused both times since other letters touch it.
    const std::size_t end = at + word.size();
    if ((at == 0 || list[at - 1] == ' ') && (end == list.size() || list[end] == ' ')) return true;
  }
  return false;
}

void DataFile::AllowOnly(pugi::xml_node node, std::string_view attributes) const {
  for (const pugi::xml_attribute attribute : node.attributes()) {
    if (HasWord(attributes, attribute.name())) continue;
    Fail(node, std::string("<") + node.name() + "> has no " + attribute.name());
  }
}

std::vector<std::string> FilesBelow(const std::string& folder, const std::string& ending) {
  std::vector<std::string> paths;
  std::error_code missing;
  // With the error code, a folder that can't be opened gives an empty list instead of an
  // exception.
  for (const auto& entry : std::filesystem::recursive_directory_iterator(folder, missing)) {
    if (entry.path().string().ends_with(ending)) paths.push_back(entry.path().string());
  }
  // Directories are listed in no fixed order; sorting makes the result the same from run to run.
  std::sort(paths.begin(), paths.end());
  return paths;
}
