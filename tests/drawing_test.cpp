#include "runtime/drawing.h"

#include <SDL.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <functional>
#include <set>

#include "box.h"
#include "runtime/shapes.h"
#include "runtime/strings.h"

namespace {

class DrawingTest : public testing::Test {
 protected:
  static Shape Glow(Colour colour, bool light) {
    Shape glow;
    glow.sort = Shape::Sort::Glow;
    glow.points = {{0, 0}, {40, 40}};
    glow.colours = {colour};
    glow.add = light;
    return glow;
  }
  Image Draw(const std::vector<Shape>& shapes, float density = 1) {
    return Rasterise({shapes, BoundsOf(shapes)}, things, fonts, density);
  }

  const Things things{OSSMERE_ASSETS "/things.tsv"};
  const Fonts fonts;
};

std::uint32_t PixelOf(SDL_Surface* surface, int x, int y) {
  const auto* const row = static_cast<const std::uint8_t*>(surface->pixels) + y * surface->pitch;
  return reinterpret_cast<const std::uint32_t*>(row)[x];
}

// A wall that gets darker towards its foot, with a thin string before it.
std::vector<Shape> Wall() {
  Shape wall = Box({0, 0, 200, 150}, {});
  wall.colours = {{0.7f, 0.5f, 0.4f}, {0.7f, 0.5f, 0.4f}, {0.4f, 0.2f, 0.2f}, {0.4f, 0.2f, 0.2f}};
  return {wall, Box({99, 0, 1.5f, 150}, {0, 0, 0, 1})};
}

// How much of a picture is covered, in whole pixels.
double InkOf(const Image& image) {
  double ink = 0;
  for (std::size_t i = 3; i < image.pixels.size(); i += 4) ink += image.pixels[i] / 255.0;
  return ink;
}

// Soft edges on empty ground keep their colour, whatever they are later laid over.
TEST_F(DrawingTest, SoftEdgesKeepTheirColour) {
  Shape cloud;  // white
  cloud.sort = Shape::Sort::Thing;
  cloud.name = "⚪";
  cloud.points = {{0, 0}};
  cloud.size = 50;
  cloud.shadow = false;
  const struct {
    const char* name;
    Shape shape;
    int least;  // of each colour channel
  } cases[] = {
      {"glow", Glow({1, 1, 1, 0.8f}, true), 250},
      {"mist", Glow({1, 1, 1, 0.8f}, false), 250},
      {"slanted edge", Box({0, 0, 30, 30}, {1, 1, 1, 1}), 250},
      {"emoji", cloud, 15},  // it ends in a dark brown line
  };
  for (const auto& [name, shape, least] : cases) {
    Shape turned = shape;
    if (shape.sort == Shape::Sort::Poly) turned.points = {{0, 0}, {31, 7}, {24, 38}, {-7, 31}};
    SDL_Surface* const surface = ToSurface(Draw({turned}, 1.3f));
    int soft = 0;
    for (int y = 0; y < surface->h; ++y) {
      for (int x = 0; x < surface->w; ++x) {
        const std::uint32_t pixel = PixelOf(surface, x, y);
        if (pixel >> 24 < 40 || pixel >> 24 > 215) continue;
        ++soft;
        const int darkest = int(std::min({pixel >> 16 & 255, pixel >> 8 & 255, pixel & 255}));
        ASSERT_GE(darkest, least) << name << " at " << x << ", " << y;
      }
    }
    EXPECT_GT(soft, 50) << name;
    SDL_FreeSurface(surface);
  }
}

TEST_F(DrawingTest, LightBrightensWhatLiesBelow) {
  const Shape ground = Box({-40, -40, 80, 80}, {0.2f, 0.4f, 0.2f, 1});
  const Image lit = Draw({ground, Glow({1, 0, 0, 0.5f}, true)});
  const std::uint8_t* const middle = lit.At(40, 40);
  EXPECT_NEAR(middle[0], (0.2 + 0.5) * 255, 8);
  EXPECT_NEAR(middle[1], 0.4 * 255, 2) << "light takes nothing away";
  EXPECT_EQ(middle[3], 255);
}

// Half covered pixels are half there, and where two shapes meet there is neither gap nor seam.
TEST_F(DrawingTest, EdgesAreSmoothAndMeet) {
  const Image half = Draw({Box({0, 0, 10, 10}, {1, 1, 1, 1}), Box({10, 0, 0.5f, 10}, {1, 1, 1, 1})});
  EXPECT_EQ(half.width, 11);
  EXPECT_NEAR(half.At(10, 5)[3], 128, 1);

  Shape fan = Box({0, 0, 0, 0}, {1, 1, 1, 0.5f});
  fan.points = {{20, 17}, {0, 0}, {40, 0}, {40, 30}, {0, 30}, {0, 0}};
  const Image whole = Draw({fan}, 1.7f);
  for (int y = 0; y < 50; ++y) {
    for (int x = 0; x < 67; ++x) ASSERT_NEAR(whole.At(x, y)[3], 128, 1) << x << ", " << y;
  }
}

// Between two mountains there is sky, wherever the outline begins.
TEST_F(DrawingTest, OutlinesCanBendInwards) {
  std::vector<Point> ridge{{0, 0}, {40, 40}, {80, 0}, {80, 60}, {0, 60}};
  for (std::size_t i = 0; i < ridge.size(); ++i) {
    std::rotate(ridge.begin(), ridge.begin() + 1, ridge.end());
    EXPECT_NEAR(InkOf(Draw({Poly(ridge, {{1, 1, 1, 1}})})), 80 * 60 - 80 * 40 / 2, 20) << i;
  }
}

// The fonts leave margins of all widths around their pictures; a thing's size is that of what one sees.
TEST_F(DrawingTest, ThingsAreAsLargeAsAskedFor) {
  for (const char* name : {"keyg1", "tower1", "inv_window1_2", "🕯", "nowhere1"}) {
    for (const float size : {20.0f, 150.0f}) {
      Drawing drawing = DrawThing(name, size);
      drawing.shapes[0].shadow = false;
      const Image seen = Trim(Rasterise(drawing, things, fonts, 2));
      EXPECT_NEAR(std::max(seen.width, seen.height), size * 2, 3) << name;
    }
  }
}

TEST_F(DrawingTest, TurnedThingsAreNotCutOff) {
  Shape window = DrawThing("window1", 100).shapes[0];
  const double upright = InkOf(Draw({window}));
  window.turn = 45;
  EXPECT_NEAR(InkOf(Draw({window})), upright, upright * 0.01);
}

TEST_F(DrawingTest, TonesTellThingsApart) {
  const auto mean = [&](Tone tone) {
    Shape shape = DrawThing("window1", 100).shapes[0];
    shape.tone = tone;
    const Image image = Draw({shape});
    const std::uint8_t* const frame = image.At(int(float(image.width) / 2), int(float(image.height) / 2));
    return (frame[0] + frame[1] + frame[2]) / 3;
  };
  EXPECT_GT(mean(Tone::Bright), mean(Tone::Far) + 40);
  EXPECT_GT(mean(Tone::Far), mean(Tone::Missing) + 20);
}

// --- Texts

class TextTest : public testing::Test {
 protected:
  double Ink(const TextLook& text) {
    SDL_Surface* const surface = fonts.Rasterise(text, strings, 1);
    const double ink = InkOf(ImageFrom(surface));
    SDL_FreeSurface(surface);
    return ink;
  }
  const Fonts fonts;
  Strings strings;
};

TEST_F(TextTest, ShowsWhateverPlayersWrite) {
  for (const char* words : {"Anna", "Zoë", "Жук", "中文", "🗝", "❤️", "1️⃣", "\xFF\xFE"}) {
    for (const bool italic : {false, true}) {
      EXPECT_GT(Ink({.words = words, .size = 30, .italic = italic}), 30) << words << italic;
    }
  }
  EXPECT_EQ(Ink({.words = ""}), 0);
}

TEST_F(TextTest, LinesHaveRoomForTailsAndAccents) {
  for (const char* words : {"Ågjpqy", "Çaf"}) {
    for (const bool italic : {false, true}) {
      SDL_Surface* const surface =
          fonts.Rasterise({.words = words, .size = 40, .italic = italic}, strings, 1);
      for (const int y : {0, surface->h - 1}) {
        for (int x = 0; x < surface->w; ++x) {
          ASSERT_LT(PixelOf(surface, x, y) >> 24, 40u) << words << " is cut off at " << x << ", " << y;
        }
      }
      SDL_FreeSurface(surface);
    }
  }
}

// The text faces draw it as a small capital I, and not each of them has the other figure that takes its
// place.
TEST_F(TextTest, AOneHasAFlagAndLeavesItsNeighboursWhole) {
  for (const bool italic : {false, true}) {
    const auto ink = [&](const std::string& words) {
      return Ink({.words = words, .size = 60, .italic = italic});
    };
    EXPECT_LT(ink("1"), ink("I") * 0.7) << italic;
    EXPECT_NEAR(ink("212"), ink("2") * 2 + ink("1"), ink("1") * 0.1) << italic;
  }
}

TEST_F(TextTest, IsMeasuredAsItIsDrawn) {
  const TextLook remark{
      .words = "Rules of the doll's house. Knock first.\nNobody is sent away.", .size = 20, .wrap = 150};
  const Point size = fonts.Measure(remark, strings);
  EXPECT_LE(size.x, 150);
  EXPECT_NEAR(size.y, 4 * 24, 1);
  for (const float density : {1.0f, 1.5f, 3.0f}) {
    SDL_Surface* const surface = fonts.Rasterise(remark, strings, density);
    EXPECT_NEAR(float(surface->w) / density, size.x, 6);
    EXPECT_NEAR(float(surface->h) / density, size.y, 3);
    SDL_FreeSurface(surface);
  }
  // A blank that holds a signature together is as wide as any other.
  const auto width = [&](const std::string& words) {
    return fonts.Measure({.words = words, .size = 28, .italic = true}, strings).x;
  };
  EXPECT_EQ(width("A.\u00A0and\u00A0A."), width("A. and A."));
  // What has no blanks breaks where the line ends.
  const Point endless = fonts.Measure({.words = std::string(60, 'o'), .size = 20, .wrap = 150}, strings);
  EXPECT_LE(endless.x, 150);
  EXPECT_GT(endless.y, 3 * 24);
}

// A line that is all but full leaves no lonely word behind it.
TEST_F(TextTest, CentredLinesAreOfAboutOneLength) {
  TextLook caption{.words = "Lamps light in the little street, and there are cobbles under my feet",
                   .size = 20};
  const float whole = fonts.Measure(caption, strings).x;
  caption.wrap = whole * 0.95f;
  const Point centred = fonts.Measure(caption, strings);
  EXPECT_NEAR(centred.x, whole / 2, whole / 10);
  caption.centred = false;
  EXPECT_GT(fonts.Measure(caption, strings).x, whole * 0.8f);
  EXPECT_EQ(fonts.Measure(caption, strings).y, centred.y);
}

// Strokes are seen on what is solid, but neither outlines nor thin lines suffer, and light is left alone.
TEST_F(DrawingTest, BrushKeepsWhatCounts) {
  const auto paint = [this](const std::vector<Shape>& shapes) {
    return Paint({shapes, BoundsOf(shapes)}, things, fonts, 1);
  };
  const Image drawn = Draw(Wall()), painted = paint(Wall());
  EXPECT_EQ(paint(Wall()).pixels, painted.pixels);  // another time, the same strokes
  int changed = 0;
  for (int y = 0; y < drawn.height; ++y) {
    EXPECT_LT(painted.At(99, y)[0], 20) << "the string at " << y;
    for (int x = 0; x < drawn.width; ++x) {
      ASSERT_EQ(painted.At(x, y)[3], drawn.At(x, y)[3]);
      const int change = std::abs(painted.At(x, y)[0] - drawn.At(x, y)[0]);
      EXPECT_LT(change, 40) << x << ' ' << y;
      changed += change > 2;
    }
  }
  EXPECT_GT(changed, drawn.width * drawn.height / 4);
  const std::vector<Shape> light{Glow({1, 0.8f, 0.5f, 0.8f}, true)};
  EXPECT_EQ(paint(light).pixels, Draw(light).pixels);
}

// Else a painting from earlier would stand for another picture.
TEST_F(DrawingTest, WhateverIsSeenIsPartOfTheDescription) {
  const Shape plain = Box({0, 0, 40, 40}, {0.5f, 0.5f, 0.5f, 1});
  const std::function<void(Shape&)> changes[] = {
      [](Shape& shape) { shape.points[0].x = 1; },
      [](Shape& shape) { shape.colours[0].a = 0.5f; },
      [](Shape& shape) {
        shape.triangles = {0, 1, 2};
      },
      [&](Shape& shape) { shape.inside = {plain}; },
      [&](Shape& shape) {
        shape.inside = {plain, plain};
      },
      [](Shape& shape) { shape.add = true; },
      [](Shape& shape) { shape.sort = Shape::Sort::Thing, shape.name = "keyg1"; },
      [](Shape& shape) { shape.sort = Shape::Sort::Thing, shape.name = "bar1"; },
  };
  std::set<std::string> descriptions{Describe({{plain}, BoundsOf({plain})}, things)};
  for (const auto& change : changes) {
    Shape shape = plain;
    change(shape);
    EXPECT_TRUE(descriptions.insert(Describe({{shape}, BoundsOf({plain})}, things)).second)
        << descriptions.size();
  }
}

}  // namespace
