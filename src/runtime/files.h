#pragma once
#include <optional>
#include <string>

// Files that must not be lost.

// The user's own folder, also where nothing tells it.
std::string HomeFolder();

// Its name, size and age: it is another file when they differ.
std::string VersionOf(const std::string& path);

std::optional<std::string> ReadWholeFile(const std::string& path);

// Why nothing can be written there: is there no room left, or is it forbidden?
bool IsDiskFull(const std::string& folder);

// Replace a file so that at every moment either the old text or the new one is there, whole. The old one
// stays beside it as `<path>.old`. False when it could not be done; then nothing has changed, and the log
// has the reason, unless the caller knows it.
bool ReplaceFile(const std::string& path, const std::string& text, bool tells = true);

// A file that one program holds until it lets go or ends, in whatever way. Where files can't be locked,
// everybody may go on.
class FileLock {
 public:
  explicit FileLock(const std::string& path, double patience = 0);  // in seconds
  ~FileLock() { LetGo(); }
  FileLock(const FileLock&) = delete;
  FileLock& operator=(const FileLock&) = delete;

  void LetGo();
  bool IsHeldElsewhere() const { return is_held_elsewhere_; }

 private:
  int file_;
  bool is_held_elsewhere_ = false;
};

// Give an unreadable file another name, so that nothing overwrites it.
void SetAside(const std::string& path);
