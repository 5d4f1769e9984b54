/*
 * Finds the parts of figures by element name across all files of a folder, and gives out their
 * shapes. The index and the shapes of each part are both handed to a Late as functions that make
 * them. Reading a part passes these same Figures to ReadDrawing, so a part made of others comes
 * back to Find.
 */
#include "runtime/figures.h"

#include <unordered_map>

#include "runtime/drawing.h"

struct Figures::Parts {
  struct Part {
    const DataFile* file;
    pugi::xml_node node;
    Late<std::vector<Shape>> shapes;
  };
  // Owns the documents that the nodes, pointers and functions in `by_name` refer to. Each is held
  // by pointer, so its address stays the same while the list grows.
  std::vector<std::unique_ptr<DataFile>> files;
  std::unordered_map<std::string, Part> by_name;
};

Figures::Figures(const std::string& folder)
    : parts_([this, folder] {
        const auto parts = std::make_shared<Parts>();
        for (const std::string& path : FilesBelow(folder, ".xml")) {
          Attempt([&] { parts->files.push_back(std::make_unique<DataFile>(path)); });
        }
        for (const std::unique_ptr<DataFile>& file : parts->files) {
          for (const pugi::xml_node node : file->root().children()) {
            if (node.type() != pugi::node_element) continue;
            const Late<std::vector<Shape>> shapes(
                [this, &file = *file, node] { return ReadDrawing(file, node, this).shapes; });
            // The element met first keeps the name.
            if (!parts->by_name.emplace(node.name(), Parts::Part{file.get(), node, shapes}).second) {
              file->Tell(node, std::string("there is a ") + node.name() + " already");
            }
          }
        }
        return parts;
      }) {}

Figures::~Figures() = default;

const std::vector<Shape>* Figures::Find(const std::string& name) const {
  const auto found = parts_->by_name.find(name);
  if (found == parts_->by_name.end()) return nullptr;
  const auto& [file, node, shapes] = found->second;
  if (shapes->empty()) file->Fail(node, "there is nothing to see, or it is a part of itself");
  return &*shapes;
}

void Figures::ReadAll() const {
  for (const auto& part : parts_->by_name) Attempt([&] { Find(part.first); });
}
