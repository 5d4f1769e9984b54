/*
 * Checks the folder of packed paintings: that they come back unchanged, that damaged data is
 * turned down, that the folder keeps to its size limit and that two users can share it. Sample
 * makes a repeatable picture from a seed, so a painting can be compared with a fresh one of the
 * same seed instead of a kept copy.
 */
#include "runtime/portfolio.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <random>
#include <thread>

#include "game_fixture.h"
#include "runtime/files.h"

namespace {

namespace fs = std::filesystem;

// Empty at the left, then calm, then wild: pixels of every sort.
Image Sample(unsigned seed) {
  // This generator gives the same numbers everywhere for one seed. The largest value is 20 + 199 =
  // 219, so each fits its byte.
  std::mt19937 random(seed);
  Image image(90, 40);
  for (int y = 0; y < image.height; ++y) {
    for (int x = 10; x < image.width; ++x) {
      const unsigned play = x < 30 ? 2 : x < 50 ? 12 : x < 70 ? 60 : 200;
      for (int i = 0; i < 3; ++i) image.At(x, y)[i] = std::uint8_t(20 + random() % play);
      image.At(x, y)[3] = x < 80 ? 255 : 230;
    }
  }
  return image;
}

std::uintmax_t SizeOf(const std::string& folder) {
  std::uintmax_t size = 0;
  for (const auto& entry : fs::directory_iterator(folder)) size += entry.file_size();
  return size;
}

TEST(PortfolioTest, KeepsPaintingsToTheLastBit) {
  const TemporaryFolder folder;
  const std::string place = folder.path() + "/not/there/yet";
  // The first portfolio is gone at the end of this line, so the next can only have the painting
  // from the folder, which had to be made first.
  Portfolio(place, 1 << 20).Keep(7, Sample(1));
  Portfolio later(place, 1 << 20);
  ASSERT_TRUE(later.Find(7));
  EXPECT_EQ(later.Find(7)->pixels, Sample(1).pixels);
  EXPECT_FALSE(later.Find(8));
  fs::remove_all(place);  // while the game runs
  EXPECT_FALSE(later.Find(7));
  // Keeping makes the lost folder again.
  later.Keep(7, Sample(2));
  EXPECT_EQ(later.Find(7)->pixels, Sample(2).pixels);
}

TEST(PortfolioTest, TakesNoDamagedPainting) {
  const std::string whole = Pack(Sample(1));
  for (std::size_t length = 0; length < whole.size(); length += 997) {
    EXPECT_FALSE(Unpack(std::string_view(whole).substr(0, length))) << length;
  }
  // Each of the first 16 bytes is spoilt in turn, then every 1009th. The XOR changes four bits, so
  // the byte is sure to differ.
  for (std::size_t at = 0; at < whole.size(); at += at < 16 ? 1 : 1009) {
    std::string damaged = whole;
    damaged[at] = char(damaged[at] ^ 0x55);
    EXPECT_FALSE(Unpack(damaged)) << at;
  }
}

TEST(PortfolioTest, LetsGoOfWhatNobodyLookedAtForLongest) {
  const TemporaryFolder folder;
  const std::uintmax_t one = Pack(Sample(0)).size(), limit = one * 10;
  Portfolio portfolio(folder.path(), limit);
  for (unsigned i = 0; i < 40; ++i) {
    portfolio.Keep(i, Sample(i));
    EXPECT_TRUE(portfolio.Find(0)) << i;  // it is looked at all the time
    EXPECT_TRUE(portfolio.Find(i)) << i;
    // One painting more than the limit is allowed. Painting 0 survives because every round finds
    // it; painting 1 was last looked at in its own round.
    EXPECT_LE(SizeOf(folder.path()), limit + one);
  }
  EXPECT_FALSE(portfolio.Find(1));
}

// Two games with saved games of their own share the folder.
TEST(PortfolioTest, OthersMayKeepTheSamePainting) {
  const TemporaryFolder folder;
  const Image painting = Sample(1);
  Portfolio ours(folder.path(), 1 << 20), theirs(folder.path(), 1 << 20);
  // Both write number 7 at the same time; afterwards ours must also find 9, which only theirs has
  // kept.
  std::thread other([&] {
    for (int i = 0; i < 300; ++i) theirs.Keep(7, painting);
  });
  for (int i = 0; i < 300; ++i) ours.Keep(7, painting);
  other.join();
  ours.Keep(8, painting);
  theirs.Keep(9, painting);
  for (const std::uint64_t number : {7, 8, 9}) EXPECT_TRUE(ours.Find(number)) << number;
}

TEST(PortfolioTest, DoesWithoutAFolder) {
  const TemporaryFolder folder;
  std::ofstream(folder.path() + "/file") << "in the way";
  Portfolio portfolio(folder.path() + "/file", 1 << 20);
  // The place is a file, so nothing can be kept; that must end in an empty Find, not in an
  // exception.
  portfolio.Keep(1, Sample(1));
  EXPECT_FALSE(portfolio.Find(1));
}

}  // namespace
