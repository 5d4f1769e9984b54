#pragma once
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "runtime/data_file.h"
#include "runtime/figures.h"
#include "runtime/late.h"

struct Drawing;

// A thing that the game names: what players call it, and the emoji it is drawn as until an artist paints it.
struct Thing {
  std::string name;
  std::string emoji;
  std::string tint;       // "RRGGBB" or empty
  bool grey = false;      // take the emoji's own colours away before tinting
  std::string like;       // it is the same thing as that one, in another chapter
  Late<Drawing> drawing;  // where no emoji would do
};

// What heaps are dealt from: kinds of things by the name that they have together.
using Kinds = std::unordered_map<std::string, std::vector<std::string>>;
// "toys 🧣": such a name stands for all that it has, any other word for itself.
std::vector<std::string> KindsOf(const std::string& names, const Kinds& kinds);

// The table of things (things.tsv), by stem: "keyg1".
class Things {
 public:
  // The files in the folder `things` beside the table have the drawings: an element for each, its shapes in
  // any size, or like="lanternshell1" for one that comes back. An element with of="🪀 keyg1" is no thing
  // but a name for those kinds, and may use the names before it. The folder `figures` has the people. Throws
  // DataError.
  explicit Things(const std::string& path);

  // The thing that a name speaks of: `inv_keyg1`, `spr_attic1_dollhouse1_tower1`, or a piece,
  // `spr_boxes1_window1_3`.
  const Thing* Find(const std::string& name) const;
  const Figures& figures() const { return figures_; }
  const Kinds& kinds() const { return kinds_; }
  void ReadAll() const;  // every drawing, whether it is needed or not

 private:
  void ListDrawings(const DataFile& file);
  Drawing Read(const DataFile& file, pugi::xml_node node) const;

  Figures figures_;
  std::vector<std::unique_ptr<const DataFile>> files_;
  std::unordered_map<std::string, Thing> things_;
  Kinds kinds_;
};
