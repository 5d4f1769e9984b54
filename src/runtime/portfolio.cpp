/*
 * Keeps finished paintings as files named by number, packed without loss. Pack and Unpack mirror
 * each other: both start from an all-zero pixel and must change `last` in the same way, or all
 * that follows goes wrong. Find renews the time of a file it could use, and MakeRoom removes the
 * files with the oldest times first. Keep does its disk work under the mutex, and MakeRoom relies
 * on that lock.
 */
#include "runtime/portfolio.h"

#include <algorithm>
#include <array>
#include <cstdio>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <functional>
#include <random>
#include <utility>
#include <vector>

#include "runtime/files.h"
#include "runtime/log.h"

namespace {

namespace fs = std::filesystem;

// What stands before the packed pixels.
struct Head {
  // Written as it lies in memory, so the files suit only machines with the same byte order and
  // layout.
  std::uint32_t width = 0, height = 0;
  std::uint64_t check = 0;  // of the size, and of the pixels as they are packed
};
// Checked before an image of that size is allocated.
constexpr std::uint32_t kLargestSide = 1 << 14;

std::uint64_t CheckOf(const Head& head, std::string_view pixels) {
  // The size goes in as one number, width in the upper half, so that a wrong width or height is
  // noticed even when the pixels are right.
  return std::hash<std::string_view>()(pixels) + (std::uint64_t(head.width) << 32 | head.height);
}

using Pixel = std::array<std::uint8_t, 4>;

}  // namespace

// Each pixel is told by how it differs from the one before. The first bits of a byte say in how many it is
// told:
//   00 up to 64 times the same    01 two bits each for red, green and blue
//   10 six bits for green, and four each for what red and blue differ more than that, in 2 bytes
//   110 seven bits each, in 3 bytes    111 the pixel itself, in the next 4 bytes
std::string Pack(const Image& image) {
  std::string pixels;
  pixels.reserve(image.pixels.size() / 2);
  // Highest byte first, so that the bits which tell the kind come first in the stream.
  const auto put = [&pixels](unsigned value, int bytes) {
    while (bytes-- > 0) pixels += char(value >> 8 * bytes & 255);
  };
  Pixel last{};
  unsigned same = 0;
  const auto end_row = [&] {
    // A row of 1 to 64 is written as 0 to 63, which leaves the two upper bits clear.
    if (same > 0) put(std::exchange(same, 0) - 1, 1);
  };
  for (std::size_t i = 0; i < image.pixels.size(); i += 4) {
    Pixel pixel;
    std::copy_n(&image.pixels[i], 4, pixel.begin());
    if (pixel == last) {
      if (++same == 64) end_row();
      continue;
    }
    end_row();
    // Differences wrap around: from 250 to 5 is +11, and Unpack's addition wraps back to 5.
    const auto change = [&](std::size_t k) { return int(std::int8_t(pixel[k] - last[k])); };
    const int r = change(0), g = change(1), b = change(2);
    // One more below zero than above: a half of 2 allows -2 to 1.
    const auto fits = [](int value, int half) { return value >= -half && value < half; };
    // The short forms have no room for alpha, so any change of it takes the full five bytes.
    if (pixel[3] != last[3] || !fits(r, 64) || !fits(g, 64) || !fits(b, 64)) {
      put(7 << 5, 1);
      for (const std::uint8_t part : pixel) put(part, 1);
    } else if (fits(r, 2) && fits(g, 2) && fits(b, 2)) {
      // Changes of +1, 0 and -1 are stored as 3, 2 and 1, which makes the byte 121.
      put(unsigned(1 << 6 | (r + 2) << 4 | (g + 2) << 2 | (b + 2)), 1);
    } else if (fits(g, 32) && fits(r - g, 8) && fits(b - g, 8)) {
      // Changes of 12, 10 and 7 are stored as 42 for green, then 2 + 8 and -3 + 8: the bytes 170
      // and 165.
      put(unsigned(2 << 14 | (g + 32) << 8 | (r - g + 8) << 4 | (b - g + 8)), 2);
    } else {
      put(unsigned(6 << 21 | (r + 64) << 14 | (g + 64) << 7 | (b + 64)), 3);
    }
    last = pixel;
  }
  // A row that reaches the end of the image has no other pixel to end it.
  end_row();
  Head head{std::uint32_t(image.width), std::uint32_t(image.height)};
  head.check = CheckOf(head, pixels);
  return std::string(reinterpret_cast<const char*>(&head), sizeof head) + pixels;
}

std::optional<Image> Unpack(std::string_view bytes) {
  Head head;
  if (bytes.size() < sizeof head) return std::nullopt;
  std::memcpy(&head, bytes.data(), sizeof head);
  bytes.remove_prefix(sizeof head);
  if (head.width > kLargestSide || head.height > kLargestSide || head.check != CheckOf(head, bytes))
    return std::nullopt;

  Image image(int(head.width), int(head.height));
  std::size_t at = 0;
  // Beyond the end it gives zeros, so it never reads outside the bytes.
  const auto take = [&] { return at < bytes.size() ? std::uint8_t(bytes[at++]) : 0u; };
  Pixel last{};
  const auto change = [&last](int r, int g, int b) {
    last[0] = std::uint8_t(last[0] + r), last[1] = std::uint8_t(last[1] + g),
    last[2] = std::uint8_t(last[2] + b);
  };
  unsigned same = 0;
  for (std::size_t i = 0; i < image.pixels.size(); i += 4) {
    if (same > 0) {
      --same;
    } else if (const unsigned first = take(); first < 1 << 6) {
      // This pixel is the first of its row, so a row of 5, written as 4, leaves 4 to come.
      same = first;
    } else if (first < 2 << 6) {
      change(int(first >> 4 & 3) - 2, int(first >> 2 & 3) - 2, int(first & 3) - 2);
    } else if (first < 3 << 6) {
      const int second = int(take()), g = int(first & 63) - 32;
      change(g + (second >> 4) - 8, g, g + (second & 15) - 8);
    } else if (first < 7 << 5) {
      // The second byte is taken in a declaration of its own, since the operands of | have no
      // fixed order.
      const unsigned second = take(), all = first << 16 | second << 8 | take();
      change(int(all >> 14 & 127) - 64, int(all >> 7 & 127) - 64, int(all & 127) - 64);
    } else {
      for (std::uint8_t& part : last) part = std::uint8_t(take());
    }
    std::copy_n(last.begin(), 4, &image.pixels[i]);
  }
  return image;
}

Portfolio::Portfolio(std::string folder, std::uintmax_t limit) : folder_(std::move(folder)), limit_(limit) {}

std::string Portfolio::FileOf(std::uint64_t number) const {
  // 16 digits and the closing zero.
  char name[17];
  std::snprintf(name, sizeof name, "%016llx", static_cast<unsigned long long>(number));
  return folder_ + "/" + name;
}

std::optional<Image> Portfolio::Find(std::uint64_t number) const {
  const std::string file = FileOf(number);
  const std::optional<std::string> bytes = ReadWholeFile(file);
  if (!bytes) return std::nullopt;
  std::optional<Image> painting = Unpack(*bytes);
  std::error_code ignored;
  if (painting) {
    fs::last_write_time(file, fs::file_time_type::clock::now(), ignored);
  } else {
    // Cut short or damaged, it would only take up room.
    fs::remove(file, ignored);
  }
  return painting;
}

void Portfolio::Keep(std::uint64_t number, const Image& painting) {
  // Another game may be keeping the same painting at this moment.
  const std::string bytes = Pack(painting), file = FileOf(number),
                    fresh = file + ".new-" + std::to_string(std::random_device()());
  // Packing is done by now, so threads wait for each other only at the disk.
  const std::lock_guard lock(mutex_);
  if (has_failed_) return;
  std::error_code error;
  fs::create_directories(folder_, error);
  MakeRoom(bytes.size());
  // Written under another name and then renamed, so that nobody finds half a painting under the
  // real one.
  std::ofstream into(fresh, std::ios::binary);
  into << bytes;
  // Closed before the test, as a full disk may show only when the last bytes are written out.
  into.close();
  if (into) fs::rename(fresh, file, error);
  if (into && !error) return;
  // One failure ends the keeping for good, and the log is told once; Find goes on working.
  has_failed_ = true;
  Log("no paintings can be kept in " + folder_);
  fs::remove(fresh, error);
}

// Somewhat more than is needed, so that it isn't looked for each time.
void Portfolio::MakeRoom(std::uintmax_t bytes) {
  // While the size is unknown it counts as full, so the first call measures the folder; later ones
  // just add up.
  size_ = size_.value_or(limit_) + bytes;
  if (*size_ <= limit_) return;
  struct File {
    fs::file_time_type seen;
    std::uintmax_t size;
    fs::path path;
  };
  std::vector<File> files;
  std::error_code error;
  // The new painting isn't in the folder yet, so it is counted beforehand.
  size_ = bytes;
  for (const fs::directory_entry& entry : fs::directory_iterator(folder_, error)) {
    const File file{entry.last_write_time(error), entry.file_size(error), entry.path()};
    if (error) continue;  // another game has removed it
    files.push_back(file);
    *size_ += file.size;
  }
  if (*size_ <= limit_) return;
  std::sort(files.begin(), files.end(), [](const File& a, const File& b) { return a.seen < b.seen; });
  for (const File& file : files) {
    // Down to three quarters: with a limit of 400, files go until 300 or less is left.
    if (*size_ <= limit_ / 4 * 3) break;
    // Only what was really removed is taken off the sum.
    if (fs::remove(file.path, error)) *size_ -= file.size;
  }
}
