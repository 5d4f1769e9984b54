#include "runtime/fonts.h"

#include <SDL_ttf.h>
#include <fontconfig/fontconfig.h>

#include <algorithm>
#include <cmath>
#include <map>
#include <mutex>
#include <stdexcept>
#include <unordered_map>
#include <utility>
#include <vector>

#include "runtime/brush.h"
#include "runtime/files.h"
#include "runtime/utf8.h"

namespace {

constexpr int kEmojiPixels = 109;    // the size that the emoji font's pictures have
constexpr float kLineHeight = 1.2f;  // of the letters' size: the face's own lines cut tails and accents off
constexpr char32_t kAsPicture = 0xFE0F;

// The installed font that comes nearest to a pattern; one that has the character, if one is given.
std::string FontFile(const char* pattern, char32_t character = 0) {
  FcPattern* const wanted = FcNameParse(reinterpret_cast<const FcChar8*>(pattern));
  if (character) {
    FcCharSet* const characters = FcCharSetCreate();
    FcCharSetAddChar(characters, character);
    FcPatternAddCharSet(wanted, FC_CHARSET, characters);
    FcCharSetDestroy(characters);
  }
  FcConfigSubstitute(nullptr, wanted, FcMatchPattern);
  FcDefaultSubstitute(wanted);
  FcResult result;
  FcPattern* const found = FcFontMatch(nullptr, wanted, &result);
  FcChar8* file = nullptr;
  std::string path;
  if (found && FcPatternGetString(found, FC_FILE, 0, &file) == FcResultMatch) {
    path = reinterpret_cast<const char*>(file);
  }
  if (found) FcPatternDestroy(found);
  FcPatternDestroy(wanted);
  return path;
}

// Put a picture down beside others, whose empty edges may overlap; what reaches beyond the ground is cut off.
void Lay(const Image& picture, Image& onto, int left, int top) {
  const int from = std::max(0, -left), count = std::min(picture.width, onto.width - left) - from;
  if (count <= 0) return;
  for (int y = std::max(0, -top); y < std::min(picture.height, onto.height - top); ++y) {
    for (int x = from; x < from + count; ++x) {
      const std::uint8_t* const pixel = picture.At(x, y);
      if (pixel[3] > 0) std::copy_n(pixel, 4, onto.At(left + x, top + y));
    }
  }
}

// Some faces name a character and have nothing to show for it.
bool Has(TTF_Font* face, char32_t character) {
  if (!TTF_GlyphIsProvided32(face, character)) return false;
  int left = 0, right = 0;
  TTF_GlyphMetrics32(face, character, &left, &right, nullptr, nullptr, nullptr);
  return right > left || character <= ' ' || (character >= 0x2000 && character < 0x2010);
}

Image DrawLetters(TTF_Font* face, const std::string& text, bool is_emoji = false) {
  SDL_Surface* const surface = TTF_RenderUTF8_Blended(face, text.c_str(), {255, 255, 255, 255});
  const Image letters = ImageFrom(surface, is_emoji);  // colour fonts hold multiplied colours
  SDL_FreeSurface(surface);
  return letters;
}

// Where the letters stand in their picture. It grows upwards when an accent is higher than the face is.
int BaselineOf(TTF_Font* face, const std::string& text) {
  int highest = TTF_FontAscent(face);
  for (std::size_t at = 0; at < text.size();) {
    int top = 0;
    TTF_GlyphMetrics32(face, NextCodePoint(text, at), nullptr, nullptr, nullptr, &top, nullptr);
    highest = std::max(highest, top);
  }
  return highest;
}

int LineHeight(float pixels) { return std::max(1, int(std::lround(pixels * kLineHeight))); }

}  // namespace

struct Fonts::Impl {
  std::recursive_mutex mutex;
  std::string roman, italic, files;
  std::map<std::pair<std::string, int>, TTF_Font*> faces;        // by file and size; null where it has none
  std::map<std::pair<char32_t, bool>, std::string> substitutes;  // fonts for what the text faces lack
  TTF_Font* emoji_face = nullptr;
  std::unordered_map<std::string, Image> emoji;

  TTF_Font* Face(const std::string& file, float pixels) {
    const int size = std::max(1, int(std::lround(pixels)));
    const auto [found, is_new] = faces.try_emplace({file, size});
    if (is_new) found->second = TTF_OpenFont(file.c_str(), size);
    return found->second;
  }
  TTF_Font* TextFace(float pixels, bool is_italic) {
    TTF_Font* const face = Face(is_italic ? italic : roman, pixels);
    if (!face) throw std::runtime_error(std::string("no text face: ") + TTF_GetError());
    return face;
  }

  bool IsEmoji(const std::string& character) const {
    std::size_t at = 0;
    const char32_t first = NextCodePoint(character, at);
    bool as_picture = first >= 0x80;  // the emoji font has digits of its own
    while (at < character.size()) as_picture |= NextCodePoint(character, at) == kAsPicture;
    return as_picture && emoji_face && TTF_GlyphIsProvided32(emoji_face, first);
  }

  // A line in pieces: letters of one face, and the pictures between them.
  struct Piece {
    std::string text;
    TTF_Font* face;  // null: a picture
    int width;
    int right = 0, up = 0;  // from where it would stand
  };
  // The text face's figure 1 is a small capital I. The raised one has a flag, so it is enlarged and put down.
  Piece One(float pixels, bool is_italic) {
    constexpr char32_t kOne = '1', kRaised = 0xB9;
    constexpr float kExact = 200;
    TTF_Font* const usual = TextFace(kExact, is_italic);
    TTF_Font* const raised = FaceFor("¹", kExact, is_italic);
    if (!raised || !Has(raised, kRaised)) return {"1", TextFace(pixels, is_italic), 0};
    int height = 0, left = 0, foot = 0, head = 0;
    TTF_GlyphMetrics32(usual, kOne, nullptr, nullptr, nullptr, &height, nullptr);
    TTF_GlyphMetrics32(raised, kRaised, &left, nullptr, &foot, &head, nullptr);
    const float size = std::ceil(pixels * float(height) / float(std::max(head - foot, 1)));
    const auto scaled = [&](float exact) { return int(std::lround(exact * size / kExact)); };
    const float slant = is_italic ? float(left) * 0.8f : 0;  // it leans to the right, the higher the more
    return {"¹", FaceFor("¹", size, is_italic), 0, -scaled(slant), -scaled(float(foot))};
  }
  TTF_Font* FaceFor(const std::string& character, float pixels, bool is_italic) {
    TTF_Font* const usual = TextFace(pixels, is_italic);
    std::size_t at = 0;
    const char32_t point = NextCodePoint(character, at);
    const bool is_usual = Has(usual, point);
    if (IsEmoji(character) && (!is_usual || character.size() > at)) return nullptr;
    if (is_usual) return usual;
    const auto [found, is_new] = substitutes.try_emplace({point, is_italic});
    if (is_new) found->second = FontFile(is_italic ? "EB Garamond 12:italic" : "EB Garamond 12", point);
    TTF_Font* const other = Face(found->second, pixels);
    return other && Has(other, point) ? other : usual;
  }
  std::vector<Piece> Pieces(const std::string& line, float pixels, bool is_italic) {
    std::vector<Piece> pieces;
    for (std::string character : Characters(line)) {
      if (character == "\u00A0") character = " ";  // the text face has its own only half as wide
      TTF_Font* const face = FaceFor(character, pixels, is_italic);
      if (character == "1") {
        pieces.push_back(One(pixels, is_italic));
      } else if (face && !pieces.empty() && pieces.back().face == face && pieces.back().up == 0) {
        pieces.back().text += character;
      } else {
        pieces.push_back({character, face, int(pixels * 1.1f)});
      }
    }
    for (Piece& piece : pieces) {
      if (piece.face) TTF_SizeUTF8(piece.face, piece.text.c_str(), &piece.width, nullptr);
      piece.width += piece.right;
    }
    return pieces;
  }
  float Width(const std::string& line, float pixels, bool is_italic) {
    int width = 0;
    for (const Piece& piece : Pieces(line, pixels, is_italic)) width += piece.width;
    return float(width);
  }

  // What stands in the middle has lines of about one length: no word is left alone in the last.
  std::vector<std::string> Lines(const std::string& text, TextLook look) {
    std::vector<std::string> lines = Broken(text, look);
    if (!look.centred || look.wrap <= 0 || lines.size() < 2) return lines;
    const float most = look.wrap;
    for (float step = most / 4; step > most / 50; step /= 2) {
      look.wrap -= step;
      if (std::vector<std::string> narrower = Broken(text, look); narrower.size() == lines.size()) {
        lines = std::move(narrower);
      } else {
        look.wrap += step;
      }
    }
    return lines;
  }

  // Lines break between words; a word that is wider than a line breaks where the line ends.
  std::vector<std::string> Broken(const std::string& text, const TextLook& look) {
    const auto fits = [&](const std::string& line) {
      return look.wrap <= 0 || Width(line, look.size, look.italic) <= look.wrap;
    };
    std::vector<std::string> lines;
    std::string line, word;
    const auto end_word = [&] {
      const std::string longer = line.empty() ? word : line + " " + word;
      if (fits(longer)) {
        line = longer;
      } else {
        if (!line.empty()) lines.push_back(std::exchange(line, ""));
        for (const std::string& character : fits(word) ? std::vector{word} : Characters(word)) {
          if (!line.empty() && !fits(line + character)) lines.push_back(std::exchange(line, ""));
          line += character;
        }
      }
      word.clear();
    };
    for (const char c : text + "\n") {
      if (c != ' ' && c != '\n') {
        word += c;
        continue;
      }
      end_word();
      if (c == '\n') lines.push_back(std::exchange(line, ""));
    }
    return lines;
  }
};

Fonts::Fonts() : impl_(std::make_unique<Impl>()) {
  if (TTF_Init() != 0) throw std::runtime_error(std::string("no fonts: ") + TTF_GetError());
  impl_->roman = FontFile("EB Garamond:regular");
  impl_->italic = FontFile("EB Garamond:italic");
  for (const bool is_italic : {false, true}) impl_->TextFace(20, is_italic);  // who lacks one is told now
  const std::string emoji = FontFile("Noto Color Emoji");
  impl_->emoji_face = TTF_OpenFont(emoji.c_str(), kEmojiPixels);
  for (const std::string& file : {impl_->roman, impl_->italic, emoji}) impl_->files += VersionOf(file);
}

Fonts::~Fonts() {
  for (const auto& [key, face] : impl_->faces) {
    if (face) TTF_CloseFont(face);
  }
  if (impl_->emoji_face) TTF_CloseFont(impl_->emoji_face);
  TTF_Quit();
  FcFini();  // else what it remembers counts as lost memory
}

const std::string& Fonts::files() const { return impl_->files; }

const Image& Fonts::Emoji(const std::string& emoji) const {
  std::unique_lock lock(impl_->mutex);
  if (const auto found = impl_->emoji.find(emoji); found != impl_->emoji.end()) return found->second;
  Image picture;
  if (CountCharacters(emoji) == 1 && impl_->IsEmoji(emoji)) {
    picture = Trim(DrawLetters(impl_->emoji_face, emoji, true));
    lock.unlock();  // others can paint theirs meanwhile
    picture = PaintOver(picture);
    lock.lock();
  }
  return impl_->emoji.try_emplace(emoji, std::move(picture)).first->second;
}

Image Fonts::Line(const std::string& words, float pixels, bool italic) const {
  const std::lock_guard guard(impl_->mutex);
  TTF_Font* const usual = impl_->TextFace(pixels, italic);
  const std::vector<Impl::Piece> pieces = impl_->Pieces(words, pixels, italic);
  int width = 0;
  for (const Impl::Piece& piece : pieces) width += piece.width;
  Image line(std::max(1, width), LineHeight(pixels));
  const int baseline = (line.height - TTF_FontHeight(usual)) / 2 + TTF_FontAscent(usual);
  int x = 0;
  for (const Impl::Piece& piece : pieces) {
    if (piece.face) {
      const int top = baseline - piece.up - BaselineOf(piece.face, piece.text);
      Lay(DrawLetters(piece.face, piece.text), line, x + piece.right, top);
    } else if (const Image& picture = Emoji(piece.text); picture.width > 0) {
      const float share = pixels * 0.95f / float(std::max(picture.width, picture.height));
      const Image small = Scale(picture, std::max(1, int(float(picture.width) * share)),
                                std::max(1, int(float(picture.height) * share)));
      Lay(small, line, x + (piece.width - small.width) / 2, (line.height - small.height) / 2);
    }
    x += piece.width;
  }
  return line;
}

// Texts are laid out at their size in layout units and drawn at the screen's; the two agree to a pixel.
Point Fonts::Measure(const TextLook& text, const Strings& strings) const {
  const std::lock_guard guard(impl_->mutex);
  const std::string words = text.id.empty() ? text.words : strings.Format(text.id, text.params);
  float width = 0;
  const std::vector<std::string> lines = impl_->Lines(words, text);
  for (const std::string& line : lines) width = std::max(width, impl_->Width(line, text.size, text.italic));
  return {width, text.size * kLineHeight * float(lines.size())};
}

SDL_Surface* Fonts::Rasterise(const TextLook& text, const Strings& strings, float density) const {
  const std::lock_guard guard(impl_->mutex);
  const std::string words = text.id.empty() ? text.words : strings.Format(text.id, text.params);
  const float pixels = text.size * density;
  const int skip = LineHeight(pixels);
  std::vector<Image> lines;
  int width = 1;
  for (const std::string& line : impl_->Lines(words, text)) {
    lines.push_back(Line(line, pixels, text.italic));
    width = std::max(width, lines.back().width);
  }
  Image all(width, std::max(1, skip * int(lines.size())));
  for (std::size_t i = 0; i < lines.size(); ++i) {
    Lay(lines[i], all, text.centred ? (width - lines[i].width) / 2 : 0, int(i) * skip);
  }
  return ToSurface(all);
}
