#pragma once
#include <cstdint>
#include <mutex>
#include <optional>
#include <string>

#include "runtime/image.h"

// Finished paintings in a folder, so that nobody waits twice for the same one. Each has a number that stands
// for all that it was made from. A folder that is lost, full or damaged costs nothing but time. Thread-safe.
class Portfolio {
 public:
  // When its files are larger than `limit` bytes together, those go that nobody has looked at for longest.
  Portfolio(std::string folder, std::uintmax_t limit);

  std::optional<Image> Find(std::uint64_t number) const;
  void Keep(std::uint64_t number, const Image& painting);

 private:
  std::string FileOf(std::uint64_t number) const;
  void MakeRoom(std::uintmax_t bytes);

  const std::string folder_;
  const std::uintmax_t limit_;
  std::mutex mutex_;
  std::optional<std::uintmax_t> size_;  // of all files, once it has been looked at
  bool has_failed_ = false;             // it can't be written to, so nobody tries again
};

// A picture in fewer bytes, exact to the last bit: 2 for most pixels of a painting. Nothing for bytes that
// are no picture.
std::string Pack(const Image& image);
std::optional<Image> Unpack(std::string_view bytes);
