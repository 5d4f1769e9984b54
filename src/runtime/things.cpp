/*
 * Reads the table of things, then the drawings that belong to them, and finds the thing that a
 * longer name speaks of. The table must come first, because each drawing is matched to a stem in
 * it. Drawings are only noted at the start and read from their files later, so faults inside them
 * show up then, or in ReadAll.
 */
#include "runtime/things.h"

#include <filesystem>
#include <fstream>
#include <sstream>

#include "runtime/drawing.h"

std::vector<std::string> KindsOf(const std::string& names, const Kinds& kinds) {
  std::istringstream words(names);
  std::vector<std::string> all;
  for (std::string word; words >> word;) {
    // One step is enough: the lists in kinds_ were themselves expanded when they were stored.
    const auto several = kinds.find(word);
    if (several == kinds.end()) {
      all.push_back(word);
    } else {
      all.insert(all.end(), several->second.begin(), several->second.end());
    }
  }
  return all;
}

Things::Things(const std::string& path)
    : figures_(std::filesystem::path(path).replace_filename("figures").string()) {
  std::ifstream file(path);
  if (!file) throw DataError(path + ":0: can't be opened");
  constexpr const char* kHexDigits = "0123456789abcdefABCDEF";
  std::string line;
  for (int number = 1; std::getline(file, line); ++number) {
    // The first line holds the headings. Skipped lines still count, so that the number in a
    // message fits the file.
    if (number == 1 || line.empty()) continue;
    std::istringstream fields(line);
    std::string stem, note;
    Thing thing;
    std::getline(fields, stem, '\t');
    std::getline(fields, thing.name, '\t');
    std::getline(fields, thing.emoji, '\t');
    std::getline(fields, thing.tint, '\t');
    // Takes all the rest of the line, further tabs included.
    std::getline(fields, note);
    const auto fail = [&](const std::string& fault) {
      throw DataError(path + ":" + std::to_string(number) + ": " + fault);
    };
    if (stem.empty() || thing.name.empty() || thing.emoji.empty()) {
      fail("a thing needs a stem, a name and an emoji");
    }
    const bool is_colour =
        thing.tint.size() == 6 && thing.tint.find_first_not_of(kHexDigits) == std::string::npos;
    if (!thing.tint.empty() && !is_colour) fail("\"" + thing.tint + "\" is no colour");
    thing.grey = note.starts_with("grey it");
    if (!things_.emplace(stem, thing).second) fail("there is a " + stem + " already");
  }
  // Without its extension the path of the table is that of the folder: things.tsv gives things.
  for (const std::string& drawings : FilesBelow(std::filesystem::path(path).replace_extension(), ".xml")) {
    files_.push_back(std::make_unique<DataFile>(drawings));
    ListDrawings(*files_.back());
  }
  // Waits until all files are listed, since `like` may name a thing whose drawing comes later.
  // ListDrawings has checked that the name exists, so at() finds it.
  for (auto& [stem, thing] : things_) {
    if (!thing.like.empty()) thing.drawing = things_.at(thing.like).drawing;
  }
}

void Things::ListDrawings(const DataFile& file) {
  for (const pugi::xml_node node : file.root().children()) {
    if (node.type() != pugi::node_element) continue;
    if (const auto kinds = node.attribute("of")) {
      if (things_.contains(node.name())) file.Fail(node, std::string(node.name()) + " is a thing");
      // Only names listed before are known here; one that comes later would stay a plain word.
      kinds_[node.name()] = KindsOf(kinds.value(), kinds_);
      continue;
    }
    const auto thing = things_.find(node.name());
    if (thing == things_.end()) file.Fail(node, std::string("there is no thing ") + node.name());
    if (const auto like = node.attribute("like")) {
      if (!things_.contains(like.value())) file.Fail(node, std::string("there is no thing ") + like.value());
      thing->second.like = like.value();
      continue;
    }
    // Keeps this object, the file and the node for later. That is why files_ holds the files by
    // pointer: their addresses stay the same while the list grows.
    thing->second.drawing = Late<Drawing>([this, &file, node] { return Read(file, node); });
  }
}

Drawing Things::Read(const DataFile& file, pugi::xml_node node) const {
  Drawing drawing = ReadDrawing(file, node, &figures_, kinds_);
  if (drawing.shapes.empty()) file.Fail(node, "there is nothing to see");
  for (const Shape& shape : drawing.shapes) {
    // Keeps drawings one level deep, so that none can lead back to itself.
    if (shape.sort == Shape::Sort::Thing && Find(shape.name)) file.Fail(node, "a thing is made of things");
  }
  return drawing;
}

void Things::ReadAll() const {
  figures_.ReadAll();
  for (const auto& [stem, thing] : things_) {
    if (thing.drawing) *thing.drawing;
  }
}

const Thing* Things::Find(const std::string& name) const {
  // Tries the whole name, then drops words from the front; for each rest, numbers are dropped from
  // the back. `spr_boxes1_window1_3` is tried as it is and without `_3`, then likewise from
  // `boxes1` and from `window1`, where `window1` can be found. The longest match from the earliest
  // word wins.
  for (std::string rest = name.substr(name.rfind('/') + 1); !rest.empty();) {
    std::string stem = rest;
    while (true) {
      if (const auto found = things_.find(stem); found != things_.end()) return &found->second;
      const std::size_t piece = stem.rfind('_');
      // Only a piece made of digits may go; any other word at the end belongs to the stem.
      if (piece == std::string::npos || stem.find_first_not_of("0123456789", piece + 1) != std::string::npos)
        break;
      stem.resize(piece);
    }
    const std::size_t next = rest.find('_');
    if (next == std::string::npos) break;
    rest.erase(0, next + 1);
  }
  return nullptr;
}
