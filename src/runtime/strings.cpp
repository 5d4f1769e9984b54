/*
 * Fills a table of texts from XML files and answers for their ids. An id without a text stands for
 * itself, so a lookup can't fail, and Format, which starts from the same lookup, then works on the
 * id.
 */
#include "runtime/strings.h"

#include "runtime/data_file.h"

void Strings::Load(const std::string& path) {
  const DataFile file(path);
  for (const pugi::xml_node node : file.root().children()) {
    if (node.type() != pugi::node_element) continue;
    const std::string id = file.Word(node, "id");
    if (std::string(node.name()) != "text" || id.empty()) file.Fail(node, "a text needs an id");
    const bool is_new = texts_.insert_or_assign(id, node.text().get()).second;
    if (!is_new) file.Tell(node, "there is a text " + id + " already");
  }
}

const std::string& Strings::operator[](const std::string& id) const {
  const auto found = texts_.find(id);
  return found == texts_.end() ? id : found->second;
}

std::string Strings::Format(const std::string& id, const std::array<std::string, 5>& params) const {
  std::string text = (*this)[id];
  for (std::size_t at = text.find('{'); at != std::string::npos; at = text.find('{', at)) {
    const bool is_parameter =
        at + 2 < text.size() && text[at + 1] >= '0' && text[at + 1] <= '4' && text[at + 2] == '}';
    if (!is_parameter) {
      ++at;
      continue;
    }
    const std::string& value = params[std::size_t(text[at + 1] - '0')];
    text.replace(at, 3, value);
    // Goes on behind the value, so that braces inside it stay as they are: "{0}" filled with "{1}"
    // gives "{1}", not the next parameter.
    at += value.size();
  }
  return text;
}
