#pragma once
#include <optional>
#include <string>

// Files that must not be lost.

// Its name, size and age: it is another file when they differ.
std::string VersionOf(const std::string& path);

std::optional<std::string> ReadWholeFile(const std::string& path);

// Replace a file so that at every moment either the old text or the new one is there, whole. The old one
// stays beside it as `<path>.old`. False when it could not be done; then nothing has changed.
bool ReplaceFile(const std::string& path, const std::string& text);

// Give an unreadable file another name, so that nothing overwrites it.
void SetAside(const std::string& path);
