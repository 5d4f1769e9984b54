#pragma once
#include <string>
#include <vector>

#include "runtime/late.h"

struct Shape;

// The people of the game, each drawn once: a head, an arm that hangs or pours tea, a whole figure made of
// them; and what they wear or hold in more than one picture. The files in assets/figures have an element for
// each part. Any drawing can have a part again, as <part name="mother_head"/>, and so can another part.
class Figures {
 public:
  explicit Figures(const std::string& folder);
  ~Figures();

  const std::vector<Shape>* Find(const std::string& part) const;  // null for nobody. Throws DataError
  void ReadAll() const;

 private:
  struct Parts;
  Late<Parts> parts_;
};
