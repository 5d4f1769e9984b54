#include "runtime/fonts.h"

#include <SDL_ttf.h>
#include <fontconfig/fontconfig.h>

#include <map>
#include <mutex>
#include <stdexcept>
#include <unordered_map>
#include <utility>

#include "runtime/utf8.h"

namespace {

constexpr int kEmojiPixels = 109;  // the size that the emoji font's pictures have

// The installed font that comes nearest to a pattern.
std::string FontFile(const char* pattern) {
  FcPattern* const wanted = FcNameParse(reinterpret_cast<const FcChar8*>(pattern));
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

// Lay one image over another, scaled to a height.
void Stamp(Image& onto, const Image& picture, float left, float top, float height) {
  const float scale = float(picture.height) / height;
  const int width = int(float(picture.width) / scale);
  for (int y = 0; y < int(height); ++y) {
    for (int x = 0; x < width; ++x) {
      const int to_x = int(left) + x, to_y = int(top) + y;
      if (to_x < 0 || to_y < 0 || to_x >= onto.width || to_y >= onto.height) continue;
      const std::uint8_t* const from = picture.At(std::min(int(float(x) * scale), picture.width - 1),
                                                  std::min(int(float(y) * scale), picture.height - 1));
      std::copy_n(from, 4, onto.At(to_x, to_y));
    }
  }
}

}  // namespace

struct Fonts::Impl {
  std::recursive_mutex mutex;
  std::string roman, italic, emoji;
  std::map<std::pair<int, bool>, TTF_Font*> faces;
  TTF_Font* emoji_face = nullptr;
  std::unordered_map<std::string, Image> pictures;

  TTF_Font* Face(float pixels, bool is_italic) {
    const int size = std::max(1, int(std::lround(pixels)));
    TTF_Font*& face = faces[{size, is_italic}];
    if (!face) face = TTF_OpenFont((is_italic ? italic : roman).c_str(), size);
    if (!face) throw std::runtime_error(std::string("no text face: ") + TTF_GetError());
    return face;
  }

  // A line in pieces: letters of the text face, and the pictures between them.
  struct Piece {
    std::string text;
    bool is_picture;
    int width;
  };
  std::vector<Piece> Pieces(const std::string& line, float pixels, bool is_italic) {
    TTF_Font* const face = Face(pixels, is_italic);
    std::vector<Piece> pieces;
    for (const std::string& character : Characters(line)) {
      std::size_t at = 0;
      const bool is_picture = !TTF_GlyphIsProvided32(face, NextCodePoint(character, at));
      if (is_picture || pieces.empty() || pieces.back().is_picture) {
        pieces.push_back({character, is_picture, 0});
      } else {
        pieces.back().text += character;
      }
    }
    for (Piece& piece : pieces) {
      piece.width = int(pixels * 1.1f);
      if (!piece.is_picture) TTF_SizeUTF8(face, piece.text.c_str(), &piece.width, nullptr);
    }
    return pieces;
  }

  float Width(const std::string& line, float pixels, bool is_italic) {
    int width = 0;
    for (const Piece& piece : Pieces(line, pixels, is_italic)) width += piece.width;
    return float(width);
  }

  std::vector<std::string> Lines(const std::string& text, float pixels, bool is_italic, float wrap) {
    std::vector<std::string> lines;
    std::string line, word;
    const auto end_word = [&] {
      const std::string longer = line.empty() ? word : line + " " + word;
      if (wrap > 0 && !line.empty() && Width(longer, pixels, is_italic) > wrap) {
        lines.push_back(line);
        line = word;
      } else {
        line = longer;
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
  impl_->emoji = FontFile("Noto Color Emoji");
  impl_->emoji_face = TTF_OpenFont(impl_->emoji.c_str(), kEmojiPixels);
}

Fonts::~Fonts() {
  for (const auto& [key, face] : impl_->faces) TTF_CloseFont(face);
  if (impl_->emoji_face) TTF_CloseFont(impl_->emoji_face);
  TTF_Quit();
}

const Image& Fonts::Emoji(const std::string& emoji) const {
  const std::lock_guard guard(impl_->mutex);
  const auto found = impl_->pictures.find(emoji);
  if (found != impl_->pictures.end()) return found->second;
  Image image;
  if (impl_->emoji_face && !emoji.empty()) {
    SDL_Surface* const surface =
        TTF_RenderUTF8_Blended(impl_->emoji_face, emoji.c_str(), {255, 255, 255, 255});
    image = Trim(ImageFrom(surface));
    SDL_FreeSurface(surface);
  }
  return impl_->pictures.emplace(emoji, std::move(image)).first->second;
}

Image Fonts::Line(const std::string& words, float pixels, bool italic) const {
  const std::lock_guard guard(impl_->mutex);
  TTF_Font* const face = impl_->Face(pixels, italic);
  const std::vector<Impl::Piece> pieces = impl_->Pieces(words, pixels, italic);
  int width = 0;
  for (const Impl::Piece& piece : pieces) width += piece.width;
  Image line(std::max(1, width), TTF_FontHeight(face));
  int x = 0;
  for (const Impl::Piece& piece : pieces) {
    if (piece.is_picture) {
      const Image& picture = Emoji(piece.text);
      if (picture.height > 0) Stamp(line, picture, float(x), float(line.height) * 0.12f, pixels * 0.95f);
    } else {
      SDL_Surface* const surface = TTF_RenderUTF8_Blended(face, piece.text.c_str(), {255, 255, 255, 255});
      const Image letters = ImageFrom(surface);
      SDL_FreeSurface(surface);
      for (int y = 0; y < std::min(letters.height, line.height); ++y) {
        std::copy_n(letters.At(0, y), std::min(letters.width, line.width - x) * 4, line.At(x, y));
      }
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
  const std::vector<std::string> lines = impl_->Lines(words, text.size, text.italic, text.wrap);
  for (const std::string& line : lines) width = std::max(width, impl_->Width(line, text.size, text.italic));
  return {width, float(TTF_FontLineSkip(impl_->Face(text.size, text.italic)) * int(lines.size()))};
}

SDL_Surface* Fonts::Rasterise(const TextLook& text, const Strings& strings, float density) const {
  const std::lock_guard guard(impl_->mutex);
  const std::string words = text.id.empty() ? text.words : strings.Format(text.id, text.params);
  const float pixels = text.size * density;
  const int skip = TTF_FontLineSkip(impl_->Face(pixels, text.italic));
  std::vector<Image> lines;
  int width = 1;
  for (const std::string& line : impl_->Lines(words, text.size, text.italic, text.wrap)) {
    lines.push_back(Line(line, pixels, text.italic));
    width = std::max(width, lines.back().width);
  }
  Image all(width, std::max(1, skip * int(lines.size())));
  for (std::size_t i = 0; i < lines.size(); ++i) {
    const int left = text.centred ? (width - lines[i].width) / 2 : 0;
    for (int y = 0; y < lines[i].height && int(i) * skip + y < all.height; ++y) {
      std::copy_n(lines[i].At(0, y), lines[i].width * 4, all.At(left, int(i) * skip + y));
    }
  }
  return ToSurface(all);
}
