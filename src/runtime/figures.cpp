#include "runtime/figures.h"

#include <unordered_map>

#include "runtime/drawing.h"

namespace {

struct Part {
  const DataFile* file;
  pugi::xml_node node;
  std::vector<Shape> shapes;
  bool is_begun = false;
};

}  // namespace

struct Figures::Impl {
  std::vector<std::unique_ptr<DataFile>> files;
  std::unordered_map<std::string, Part> parts;
};

Figures::Figures(const std::string& folder) : impl_(new Impl) {
  for (const std::string& path : FilesBelow(folder, ".xml")) {
    impl_->files.push_back(std::make_unique<DataFile>(path));
    const DataFile& file = *impl_->files.back();
    for (const pugi::xml_node node : file.root().children()) {
      if (node.type() != pugi::node_element) continue;
      if (!impl_->parts.emplace(node.name(), Part{&file, node, {}}).second) {
        file.Fail(node, std::string("there is a ") + node.name() + " already");
      }
    }
  }
  for (const auto& [name, part] : impl_->parts) Find(name);
}

Figures::~Figures() = default;

// A part is read when somebody first asks, so the order of the files doesn't matter.
const std::vector<Shape>* Figures::Find(const std::string& name) const {
  const auto found = impl_->parts.find(name);
  if (found == impl_->parts.end()) return nullptr;
  Part& part = found->second;
  if (!part.is_begun) {
    part.is_begun = true;
    part.shapes = ReadDrawing(*part.file, part.node, this).shapes;
  }
  if (part.shapes.empty()) part.file->Fail(part.node, "there is nothing to see, or it is a part of itself");
  return &part.shapes;
}
