/*
 * Splits names at their first underscore and turns JSON values into text for the debug log.
 * LogTrace joins its values into one text, and TableToString calls itself to put nested tables
 * below their keys.
 */
#include "shell/names.h"

#include "runtime/json.h"
#include "runtime/log.h"

std::string GetObjectPrefix(const std::string& name) {
  const std::size_t end = name.find('_');
  return end == std::string::npos ? "" : name.substr(0, end);
}

std::string GetObjectName(const std::string& name) {
  // Later underscores stay in the result: `spr_attic1_dollhouse1` gives "attic1_dollhouse1".
  const std::size_t end = name.find('_');
  return end == std::string::npos ? "" : name.substr(end + 1);
}

bool IsFind(const std::string& event) {
  return event.starts_with("get_collect_") || event.starts_with("get_screensaver_");
}

static std::string ValueText(const Json& value) {
  if (value.is_string()) return value.get<std::string>();
  if (value.is_object() || value.is_array()) return "table of " + std::to_string(value.size());
  return value.dump();
}

std::string TableToString(const Json& table, int depth, const std::string& line_end,
                          const std::string& indent) {
  if (!table.is_object() && !table.is_array()) return "";
  // Only the outermost call begins with a line end. A nested one follows its parent's line, which
  // has just ended.
  std::string margin, text = depth == 0 ? line_end : "";
  for (int i = 0; i < depth; ++i) margin += indent;
  std::size_t position = 1;
  for (const auto& [key, value] : table.items()) {
    const std::string shown = value.is_string() ? "'" + ValueText(value) + "'" : ValueText(value);
    // Array items are numbered from 1, not by the iterator's own key, which begins at 0.
    text += margin + (table.is_array() ? std::to_string(position++) : key) + " = " + shown + line_end;
    text += TableToString(value, depth + 1, line_end, indent);
  }
  return text;
}

void LogTrace(const std::vector<Json>& values) {
  std::string text;
  for (const Json& value : values) {
    // Depth 1 indents the whole table and leaves out the leading line end.
    const std::string table = TableToString(value, 1);
    if (values.size() == 1) {
      text += value.is_structured() ? table : ValueText(value);
    } else {
      text += value.is_structured() ? "\n" + ValueText(value) + "\n" + table : ValueText(value) + "; ";
    }
  }
  Log(text);
}
