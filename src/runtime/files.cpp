/*
 * Reads, replaces, locks and sets aside files. ReplaceFile writes the new text beside the old
 * file, waits for the disk, keeps a copy of the old one and then renames, so that the path never
 * names a half-written file. The order of these steps is what that rests on.
 */
#include "runtime/files.h"

#include <fcntl.h>
#include <pwd.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>
#include <chrono>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <sstream>
#include <thread>
#include <utility>

#include "runtime/log.h"

namespace {

bool Complain(const std::string& path, bool tells) {
  if (tells) Log("can't write " + path + ": " + std::strerror(errno));
  return false;
}

// Write and wait until the disk has it.
bool WriteThrough(const std::string& path, const std::string& text, bool tells) {
  const int file = open(path.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);
  if (file < 0) return Complain(path, tells);
  std::size_t written = 0;
  while (written < text.size()) {
    // A write may take only a part of the text, so the loop goes on from there; one interrupted by
    // a signal is tried again.
    const ssize_t now = write(file, text.data() + written, text.size() - written);
    if (now < 0 && errno == EINTR) continue;
    if (now < 0) break;
    written += std::size_t(now);
  }
  const bool is_whole = written == text.size() && fsync(file) == 0;
  if (!is_whole) Complain(path, tells);
  // close comes first, so that it also runs after a failed write.
  return close(file) == 0 && is_whole;
}

void SyncFolder(const std::string& path) {
  const int folder = open(path.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
  if (folder < 0) return;
  fsync(folder);
  close(folder);
}

}  // namespace

std::string HomeFolder() {
  if (const char* const home = std::getenv("HOME"); home && *home) return home;
  const passwd* const user = getpwuid(getuid());
  return user && *user->pw_dir ? user->pw_dir : ".";
}

// A missing file gives a text too, as the errors are not looked at.
std::string VersionOf(const std::string& path) {
  std::error_code error;
  const auto size = std::filesystem::file_size(path, error);
  const auto age = std::filesystem::last_write_time(path, error).time_since_epoch().count();
  return path + ' ' + std::to_string(size) + ' ' + std::to_string(age) + '\n';
}

std::optional<std::string> ReadWholeFile(const std::string& path) {
  std::ifstream file(path, std::ios::binary);
  if (!file) return std::nullopt;
  std::ostringstream text;
  // An empty file gives an empty string; nullopt means that it could not be opened.
  text << file.rdbuf();
  return std::move(text).str();
}

bool IsDiskFull(const std::string& folder) {
  constexpr std::uintmax_t kTooLittle = 1 << 16;
  std::error_code error;
  std::filesystem::path there = std::filesystem::absolute(folder, error);
  while (there.has_relative_path() && !std::filesystem::exists(there, error)) there = there.parent_path();
  // Asks at the nearest folder that exists, as the given one may not be there yet. If the question
  // fails, the disk does not count as full.
  const std::filesystem::space_info space = std::filesystem::space(there, error);
  return !error && space.available < kTooLittle;
}

bool ReplaceFile(const std::string& path, const std::string& text, bool tells) {
  const std::string fresh = path + ".new", old = path + ".old";
  if (!WriteThrough(fresh, text, tells)) return false;
  // Copied and not moved, so that the path stays in place until the rename. A failed copy is only
  // logged.
  if (access(path.c_str(), F_OK) == 0) {
    std::error_code error;
    std::filesystem::copy_file(path, old, std::filesystem::copy_options::overwrite_existing, error);
    if (error) Log("no copy of the old " + path + ": " + error.message());
  }
  if (rename(fresh.c_str(), path.c_str()) != 0) return Complain(path, tells);
  SyncFolder(std::filesystem::path(path).parent_path().string());
  return true;
}

FileLock::FileLock(const std::string& path, double patience)
    : file_(open(path.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600)) {
  constexpr auto kAgain = std::chrono::milliseconds(20);
  const auto is_held = [this] { return flock(file_, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK; };
  const auto end = std::chrono::steady_clock::now() + std::chrono::duration<double>(patience);
  // Tries at least once, even without patience. A file that could not be opened does not count as
  // held elsewhere.
  while ((is_held_elsewhere_ = file_ >= 0 && is_held()) && std::chrono::steady_clock::now() < end) {
    std::this_thread::sleep_for(kAgain);
  }
}

void FileLock::LetGo() {
  // Closing gives up the lock; the -1 makes a second call do nothing.
  if (file_ >= 0) close(std::exchange(file_, -1));
}

void SetAside(const std::string& path) {
  // Takes the first free number from 1 to 999 and tries to rename once.
  for (int number = 1; number < 1000; ++number) {
    const std::string aside = path + ".broken-" + std::to_string(number);
    if (access(aside.c_str(), F_OK) == 0) continue;
    if (rename(path.c_str(), aside.c_str()) == 0) Log(path + " can't be read; it is kept as " + aside);
    return;
  }
}
