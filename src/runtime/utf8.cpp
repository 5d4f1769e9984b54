/*
 * Cuts UTF-8 text into the characters a reader sees. NextCodePoint decodes one code point and
 * moves the position on; Characters calls it up to the end of the text and decides whether what it
 * got opens a new piece or joins the last one. Counting and shortening work on that list.
 */
#include "runtime/utf8.h"

char32_t NextCodePoint(const std::string& text, std::size_t& at) {
  const auto byte = [&](std::size_t index) { return static_cast<unsigned char>(text[index]); };
  const unsigned char first = byte(at++);
  const int more = first >= 0xF0 && first < 0xF8   ? 3
                   : first >= 0xE0                 ? 2
                   : first >= 0xC2 && first < 0xE0 ? 1
                                                   : 0;
  if (first < 0x80 || more == 0 || first >= 0xF8) return first;
  // The mask keeps the lead byte's own bits: for C3 A9 more is 1, 0xC3 & 0x1F is 3, and 3 << 6 |
  // 0x29 gives 0xE9.
  char32_t point = first & (0x3F >> more);
  for (int i = 0; i < more; ++i) {
    // The position passes these bytes only once all of them fit, so a broken sequence gives up its
    // first byte alone and the next call begins at the second.
    if (at + std::size_t(i) >= text.size() || (byte(at + std::size_t(i)) & 0xC0) != 0x80) return first;
    point = point << 6 | (byte(at + std::size_t(i)) & 0x3F);
  }
  at += std::size_t(more);
  return point;
}

// Marks that change the character before them instead of being one.
static bool IsMark(char32_t point) {
  struct Range {
    char32_t first, last;
  };
  for (const Range range :
       {Range{0x0300, 0x036F}, Range{0x0483, 0x0489}, Range{0x0591, 0x05BD}, Range{0x0610, 0x061A},
        Range{0x064B, 0x065F}, Range{0x0900, 0x0903}, Range{0x093A, 0x094F}, Range{0x0E31, 0x0E31},
        Range{0x0E34, 0x0E3A}, Range{0x0E47, 0x0E4E}, Range{0x1AB0, 0x1AFF}, Range{0x1DC0, 0x1DFF},
        Range{0x200D, 0x200D}, Range{0x20D0, 0x20FF}, Range{0xFE00, 0xFE0F}, Range{0xFE20, 0xFE2F},
        Range{0x1F3FB, 0x1F3FF}, Range{0xE0020, 0xE007F}}) {
    if (point >= range.first && point <= range.last) return true;
  }
  return false;
}

std::vector<std::string> Characters(const std::string& text) {
  constexpr char32_t kJoiner = 0x200D;
  const auto is_flag_letter = [](char32_t point) { return point >= 0x1F1E6 && point <= 0x1F1FF; };
  std::vector<std::string> characters;
  char32_t before = 0;
  bool half_flag = false;
  for (std::size_t at = 0; at < text.size();) {
    const std::size_t start = at;
    const char32_t point = NextCodePoint(text, at);
    const bool ends_flag = half_flag && is_flag_letter(point);
    // The joiner is a mark too: it sticks to what stands before it and draws in what follows. A
    // mark at the very start opens a character.
    const bool belongs = !characters.empty() && (IsMark(point) || before == kJoiner || ends_flag);
    if (belongs) {
      characters.back().append(text, start, at - start);
    } else {
      characters.push_back(text.substr(start, at - start));
    }
    // Flag letters go in pairs: four in a row give true, false, true, false here, hence two flags.
    half_flag = is_flag_letter(point) && !ends_flag;
    before = point;
  }
  return characters;
}

std::size_t CountCharacters(const std::string& text) { return Characters(text).size(); }

std::string FirstCharacters(const std::string& text, std::size_t count) {
  std::string first;
  for (const std::string& character : Characters(text)) {
    if (count-- == 0) break;
    first += character;
  }
  return first;
}
