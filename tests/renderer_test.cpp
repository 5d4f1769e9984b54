/*
 * Draws small scenes into memory and reads pixels back to see that the renderer does what the tree
 * of objects says. RendererTest owns the scene and the pictures; NewCanvas lends them to a canvas
 * with a renderer of its own, so one scene can be drawn by several. Tests change the scene, draw,
 * and compare a place with a known colour or one canvas with another. The fixture's pictures are
 * flat boxes of 100 around their middle, so expected edges can be reckoned by hand.
 */
#include "runtime/renderer.h"

#include <SDL_image.h>
#include <gtest/gtest.h>

#include <functional>
#include <map>
#include <memory>

#include "box.h"
#include "game_fixture.h"
#include "runtime/json.h"
#include "runtime/rasters.h"

namespace {

constexpr Uint32 kBlack = 0x000000, kRed = 0xFF0000, kGreen = 0x00FF00, kBlue = 0x0000FF, kWhite = 0xFFFFFF;

// A picture in memory that scenes are drawn into.
struct Canvas {
  Canvas(int width, int height, const Pictures& pictures, const Fonts& fonts, const Strings& strings)
      : surface(SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, SDL_PIXELFORMAT_RGB888)),
        target(SDL_CreateSoftwareRenderer(surface.get()), SDL_DestroyRenderer),
        renderer(target.get(), pictures, fonts, strings) {}

  // SDL may hold back its drawing commands; presenting carries them out, and only then are the
  // pixels in the surface.
  void Draw(const Scene& scene) {
    renderer.Draw(scene);
    SDL_RenderPresent(target.get());
  }
  // Rows are pitch bytes apart, which may be more than four times the width, so the row is found
  // in bytes and the column in whole pixels. The mask drops the byte that RGB888 leaves unused.
  // Both x and y must lie on the surface.
  Uint32 Pixel(int x, int y) const {
    const auto* const row = static_cast<const Uint8*>(surface->pixels) + y * surface->pitch;
    return reinterpret_cast<const Uint32*>(row)[x] & 0xFFFFFF;
  }
  // The colour at a place of the design screen.
  Uint32 At(Point place) const {
    // On the usual 1366 by 768 canvas the design screen of 1024 begins at pixel 171, so place 300
    // 300 is pixel 471 300, and an x of -100 is still visible at 71.
    const View view(surface->w, surface->h);
    return Pixel(int(view.origin.x + place.x * view.density), int(view.origin.y + place.y * view.density));
  }
  // In how many pixels two pictures differ by more than a rounding.
  int Differences(const Canvas& other) const {
    int count = 0;
    for (int y = 0; y < surface->h; ++y) {
      for (int x = 0; x < surface->w; ++x) {
        for (const int shift : {0, 8, 16}) {
          const int a = int(Pixel(x, y) >> shift & 0xFF), b = int(other.Pixel(x, y) >> shift & 0xFF);
          if (std::abs(a - b) > 2) {
            ++count;
            break;
          }
        }
      }
    }
    return count;
  }

  // The order of these three matters. The target draws into the surface and the renderer into the
  // target, so they are made from top to bottom and destroyed the other way round.
  Raster surface;
  std::unique_ptr<SDL_Renderer, void (*)(SDL_Renderer*)> target;
  Renderer renderer;
};

class RendererTest : public testing::Test {
 protected:
  RendererTest() {
    const std::map<std::string, Colour> colours{
        {"red", {1, 0, 0, 1}}, {"green", {0, 1, 0, 1}}, {"blue", {0, 0, 1, 1}}, {"white", {1, 1, 1, 1}}};
    for (const auto& [name, colour] : colours)
      pictures.Define(name, {{Box({-50, -50, 100, 100}, colour)}, {-50, -50, 100, 100}});
    // White with a red corner at the top left.
    pictures.Define("corner",
                    {{Box({-50, -50, 100, 100}, {1, 1, 1, 1}), Box({-50, -50, 20, 20}, {1, 0, 0, 1})},
                     {-50, -50, 100, 100}});
  }

  // The place is that of the middle, measured from the parent: a box at 300 300 under the root
  // covers 250 to 350 both ways.
  Ref Make(const std::string& name, const std::string& picture, Point place,
           const std::string& parent = "root", Kind kind = Kind::Plain) {
    return scene.Make(name, kind, parent).Picture(picture).Size({100, 100}).Position(place);
  }
  std::unique_ptr<Canvas> NewCanvas(int width = 1366, int height = 768) {
    return std::make_unique<Canvas>(width, height, pictures, fonts, strings);
  }

  Scene scene{1};
  Strings strings;
  Fonts fonts;
  Pictures pictures{OSSMERE_ASSETS, fonts};
};

// The child covers 280 to 380 and its parent 250 to 350, so 310 lies on both. At scale 2 the
// child's middle is at 300 + 2 * 30 = 360 and it reaches 460: 450 is green and beyond the parent.
// Turned by half a circle it covers 220 to 320, so 230 is green.
TEST_F(RendererTest, DrawsWhatTheTreeSays) {
  // A red box at 300 300 with a green one on it, moved 30 to the right and down.
  const struct {
    const char* what;
    std::function<void()> change;
    Point place;
    Uint32 colour;
  } cases[] = {
      {"the child lies over its parent", [] {}, {310, 310}, kGreen},
      {"and moves with it", [&] { scene["parent"].X(500); }, {510, 310}, kGreen},
      {"in its scale", [&] { scene["parent"].Scale(2); }, {450, 450}, kGreen},
      {"and its turn", [&] { scene["parent"].Rotation(float(M_PI)); }, {230, 230}, kGreen},
      {"deeper is nearer",
       [&] {
         // Made after the child, yet under it: depth goes before the order of making.
         Make("other", "blue", {30, 30}, "parent").Depth(-1);
       },
       {310, 310},
       kGreen},
      {"whoever came first",
       [&] {
         Make("other", "blue", {30, 30}, "parent").Depth(1);
       },
       {310, 310},
       kBlue},
      {"hidden with its parent", [&] { scene["parent"].Visible(false); }, {310, 310}, kBlack},
      {"opacity multiplies",
       [&] { scene["parent"].Opacity(0.5f), scene["child"].Opacity(0); },
       {310, 310},
       0x800000},
      {"what a part hides stays hidden while the whole fades",
       [&] { scene["parent"].FadesAsOne().Opacity(0.5f); },
       {310, 310},
       0x008000},
      {"tint multiplies",
       [&] {
         scene["parent"].Colour({1, 0.5f, 1}), scene["child"].Colour({1, 0.5f, 1});
       },
       {310, 310},
       0x004000},
      {"clipped",
       [&] {
         // The rectangle is in the parent's own measure and cuts its children too. It leaves 250
         // to 300, so 310 is black and 290 in the next case is green.
         scene["parent"].Clip(Rect{-50, -50, 50, 100});
       },
       {310, 310},
       kBlack},
      {"not clipped",
       [&] {
         scene["parent"].Clip(Rect{-50, -50, 50, 100});
       },
       {290, 310},
       kGreen},
      {"a wall hides all",
       [&] { Make("other", "white", {}, "parent").Depth(1).Scale(30); },
       {310, 310},
       kWhite},
      {"but not when it is cut",
       [&] {
         // The cut wall ends at its middle, at 300, and 310 shows what is below it. A wall that
         // covers only a part, or is half clear, must not keep the things beneath from being
         // drawn.
         Make("other", "white", {}, "parent").Depth(1).Scale(30).Clip(Rect{-50, -50, 50, 50});
       },
       {310, 310},
       kGreen},
      {"or half clear",
       [&] { Make("other", "corner", {}, "parent").Depth(1).Scale(30).Opacity(0.5f); },
       {310, 310},
       0x80FF80},
      {"a sleeping one still shows", [&] { scene["parent"].Active(false).Input(false); }, {310, 310}, kGreen},
      {"off the screen", [&] { scene["child"].Detach(); }, {310, 310}, kRed},
  };
  for (const auto& [what, change, place, colour] : cases) {
    scene["parent"].Delete();
    Make("parent", "red", {300, 300});
    Make("child", "green", {30, 30}, "parent");
    change();
    const auto canvas = NewCanvas();
    canvas->Draw(scene);
    const Uint32 seen = canvas->At(place);
    for (const int shift : {0, 8, 16}) {
      EXPECT_NEAR(int(seen >> shift & 0xFF), int(colour >> shift & 0xFF), 2) << what;
    }
  }
}

// What stood still is kept from frame to frame. Whatever changes, the picture must be the one that a renderer
// without a memory draws.
TEST_F(RendererTest, NeverShowsAnOldPicture) {
  // Neighbours are 60 and 30 apart but 100 wide, so they overlap: a change to one must also redraw
  // parts of others.
  for (int i = 0; i < 12; ++i) {
    Make("box" + std::to_string(i), i % 2 ? "corner" : "blue", {float(100 + i * 60), float(200 + i * 30)});
  }
  // The changes add up from step to step, and their order counts: box4 is hidden before it is
  // shown again, and txt must exist before its words change.
  const std::function<void()> changes[] = {
      [] {},
      [&] { scene["box3"].X(700); },
      [&] { scene["box0"].Opacity(0.4f); },
      [&] { scene["box11"].Delete(); },
      [&] { scene["box5"].Picture("red"); },
      [&] { scene["box1"].Depth(5); },
      [&] { scene["box4"].Visible(false); },
      [&] {
        scene["box6"].Clip(Rect{0, 0, 50, 50});
      },
      [&] { scene["box4"].Visible(true); },
      [&] {
        Make("label", "", {400, 100});
        scene.Make("txt", Kind::Text, "label").Words("Attic");
      },
      [&] { scene["txt"].Words("Cellar"); },
      [&] {
        scene["box2"].Colour({1, 0, 0});
      },
  };
  const auto canvas = NewCanvas(1024, 768);
  int step = 0;
  for (const auto& change : changes) {
    change();
    // The first frame after a change shows whether the old picture was dropped, the next two
    // whether what is then kept is right.
    for (int frame = 0; frame < 3; ++frame) {
      canvas->Draw(scene);
      const auto fresh = NewCanvas(1024, 768);
      fresh->Draw(scene);
      EXPECT_EQ(canvas->Differences(*fresh), 0) << "step " << step << ", frame " << frame;
    }
    ++step;
  }
}

TEST_F(RendererTest, FillsEveryOutput) {
  const struct {
    // The output and the shown part are in pixels, the layout width in units of the design. 2048
    // by 1536 is 1024 by 768 at twice the density. 1536 by 768 is wider than the widest layout,
    // 1366, so 85 pixels are left on either side.
    int width, height;
    float layout_width;
    Rect shown;
  } cases[] = {
      {1024, 768, 1024, {0, 0, 1024, 768}},
      {1366, 768, 1366, {0, 0, 1366, 768}},
      {2048, 1536, 1024, {0, 0, 2048, 1536}},
      {1536, 768, 1366, {85, 0, 1366, 768}},    // too wide: bars at the sides
      {1024, 1000, 1024, {0, 116, 1024, 768}},  // too high: bars above and below
  };
  Make("wall", "white", kDesignCentre).Scale({20, 20});
  for (const auto& [width, height, layout_width, shown] : cases) {
    const View view(width, height);
    EXPECT_NEAR(view.layout_width, layout_width, 0.5f) << width;
    const Point centre = view.ToLayout({float(width) / 2, float(height) / 2});
    EXPECT_NEAR(centre.x, kDesignCentre.x, 0.01f);
    EXPECT_NEAR(centre.y, kDesignCentre.y, 0.01f);

    const auto canvas = NewCanvas(width, height);
    for (int frame = 0; frame < 2; ++frame) canvas->Draw(scene);
    const int left = int(shown.x), top = int(shown.y);
    EXPECT_EQ(canvas->Pixel(left, top), kWhite) << width;
    EXPECT_EQ(canvas->Pixel(int(shown.x + shown.w) - 1, int(shown.y + shown.h) - 1), kWhite) << width;
    if (left > 0) {
      EXPECT_EQ(canvas->Pixel(left - 1, top), kBlack) << width;
    }
    if (top > 0) {
      EXPECT_EQ(canvas->Pixel(left, top - 1), kBlack) << width;
    }
  }
}

TEST_F(RendererTest, ClipsPoseAndSparklesSleep) {
  Make("anm", "red", {300, 300}, "root", Kind::Clip).Get()->play.motion = "vanish";
  scene.Make("room", Kind::Plain, "root");
  scene.Make("gfx", Kind::Sparkle, "room").Position({600, 300});
  const auto canvas = NewCanvas();
  canvas->Draw(scene);
  EXPECT_EQ(canvas->At({300, 300}), kRed);
  EXPECT_NE(canvas->At({600, 300}), kBlack);

  scene["anm"].Frame(100);  // it rests unseen
  // A plain object still shows while its parent sleeps, as tested above, but a sparkle doesn't.
  scene["room"].Active(false);
  canvas->Draw(scene);
  EXPECT_EQ(canvas->At({300, 300}), kBlack);
  EXPECT_EQ(canvas->At({600, 300}), kBlack);
}

// A film shows one picture after the other, and what happens in each counts from its coming.
TEST_F(RendererTest, FilmsShowOnePictureAfterTheOther) {
  Object& film = *scene.Make("vid", Kind::Clip, "root").Get();
  // Gives the clip its time in the film, in seconds from the film's beginning, and returns its
  // state so that a motion can be added.
  const auto add = [&](const std::string& name, const std::string& picture, double from, double seconds) {
    ClipState& play = Make(name, picture, {300, 300}, "vid", Kind::Clip).FadesAsOne().Get()->play;
    play.from = from;
    play.seconds = seconds;
    return &play;
  };
  add("first", "red", 0, 11);
  // The motion counts from the clip's own start at 10, so the move by 200 is reached at 15 and the
  // picture is seen at 500. Between 10 and 11 both clips are on.
  add("second", "green", 10, 10)->motion = "0: ; 5: x 200";
  const auto canvas = NewCanvas();
  const struct {
    double at;
    Uint32 here, beside;
  } moments[] = {{5, kRed, kBlack}, {11, kGreen, kBlack}, {15, kBlack, kGreen}, {21, kBlack, kBlack}};
  for (const auto& [at, here, beside] : moments) {
    film.play.position = at;
    canvas->Draw(scene);
    EXPECT_EQ(canvas->At({300, 300}), here) << at;
    EXPECT_EQ(canvas->At({500, 300}), beside) << at;
  }
  film.play.position = 10.5;
  canvas->Draw(scene);
  const Uint32 both = canvas->At({300, 300});
  EXPECT_GT(both >> 16, 100u) << "the one shows through the other";
  EXPECT_GT(both >> 8 & 0xFF, 100u);
}

// What was behind a door or under a lid can be seen, and so can the door.
TEST_F(RendererTest, DoorsAndLidsRestBesideWhatTheyCovered) {
  const struct {
    // The shut door covers 250 to 350, so both places lie outside it; the leaf must come to rest
    // over there and leave not_there free. Two leaves swing apart, so that motion is tried once
    // for each side.
    const char* motion;
    Point there, not_there;
  } cases[] = {{"swing", {235, 300}, {365, 300}},       {"swing right", {365, 300}, {235, 300}},
               {"swing apart", {243, 300}, {300, 243}}, {"swing apart", {357, 300}, {300, 357}},
               {"lift", {300, 235}, {300, 365}},        {"drawer", {300, 380}, {300, 220}},
               {"slide", {380, 300}, {220, 300}},       {"tip", {230, 280}, {380, 300}}};
  for (const auto& [motion, there, not_there] : cases) {
    Make("anm", "white", {300, 300}, "root", Kind::Clip).Get()->play.motion = motion;
    const auto canvas = NewCanvas();
    canvas->Draw(scene);
    EXPECT_EQ(canvas->At({300, 300}), kWhite) << motion;
    EXPECT_EQ(canvas->At(there), kBlack) << motion;
    scene["anm"].Frame(100);
    canvas->Draw(scene);
    EXPECT_EQ(canvas->At({320, 320}), kBlack) << motion;
    EXPECT_NE(canvas->At(there), kBlack) << motion;
    EXPECT_EQ(canvas->At(not_there), kBlack) << motion;
    scene["anm"].Delete();
  }
}

// The white door with a red corner: from behind, its middle is as plain as its sides are.
TEST_F(RendererTest, SignsAreOnTheFrontOnly) {
  pictures.Define("signed", {{Box({-50, -50, 100, 100}, {1, 1, 1, 1}), Box({-30, -30, 60, 60}, {1, 0, 0, 1})},
                             {-50, -50, 100, 100}});
  for (const auto& [motion, back] : {std::pair{"swing", Point{235, 300}}, {"lift", {300, 235}}}) {
    Make("anm", "signed", {300, 300}, "root", Kind::Clip).Get()->play.motion = motion;
    scene["anm"].Frame(100);
    const auto canvas = NewCanvas();
    canvas->Draw(scene);
    const Uint32 colour = canvas->At(back);
    // Grey has as much red as blue, whatever its brightness; a sign that showed through would
    // bring more red. The first check makes sure that the leaf is there at all.
    EXPECT_GT(colour & 0xFF, 0x80u) << motion;
    EXPECT_EQ(colour >> 16, colour & 0xFF) << motion << ": no trace of the red sign";
    scene["anm"].Delete();
  }
}

// A coin throws a shadow that is larger than the door before it.
TEST_F(RendererTest, WhatLiesBehindAShutDoorThrowsNoShadow) {
  // The half-clear rim reaches 52 from the middle and the door only 50, so a shadow would show at
  // 351. The solid part ends at 340, well behind the door.
  pictures.Define("coin",
                  {{Box({-52, -52, 104, 104}, {0, 0, 1, 0.4f}), Box({-40, -40, 80, 80}, {0, 0, 1, 1})},
                   {-52, -52, 104, 104}});
  pictures.Define("glass", {{Box({-50, -50, 100, 100}, {1, 1, 1, 0.5f})}, {-50, -50, 100, 100}});
  const struct {
    const char* what;
    std::function<void()> change;
    bool is_seen;
  } cases[] = {{"shut", [] {}, false},
               {"it begins to open", [&] { scene["door"].Frame(4); }, true},
               {"it is half clear", [&] { scene["door"].Opacity(0.5f); }, true},
               {"it is of glass", [&] { scene["door"].Picture("glass"); }, true},
               {"the coin sticks out", [&] { scene["coin"].X(315); }, true}};
  for (const auto& [what, change, is_seen] : cases) {
    Make("coin", "coin", {300, 300});
    Make("door", "white", {300, 300}, "root", Kind::Clip).Get()->play.motion = "swing right";
    change();
    const auto canvas = NewCanvas();
    canvas->Draw(scene);
    // The place follows the coin, which one case moves to 315. Its solid part then reaches 355,
    // past the edge of the door at 350, so the shadow has to be drawn.
    EXPECT_EQ(canvas->At({scene["coin"]->position->x, 351}) != kBlack, is_seen) << what;
    scene["door"].Delete();
    scene["coin"].Delete();
  }
}

// A box in a close-up that isn't on the screen: red, with a green lid and a blue coin on it. The room shows
// it at 600 300, half as large.
TEST_F(RendererTest, ShowsThingsOfAnotherPlaceAsTheyAreThere) {
  const struct {
    const char* what;
    std::function<void()> change;
    Uint32 lid, coin, beside;
  } cases[] = {
      {"as it is there, without what only guides the player", [] {}, kGreen, kBlue, kBlack},
      {"in its order", [&] { scene["lid"].Depth(3); }, kGreen, kGreen, kBlack},
      {"opened", [&] { scene["lid"].Opacity(0); }, kRed, kBlue, kBlack},
      {"taken out",
       [&] {
         scene["coin"].Attach("root").Position({100, 600});
       },
       kGreen, kGreen, kBlack},
      {"put in",
       [&] {
         Make("more", "white", {200, 0}, "closeup");
       },
       kGreen, kBlue, kWhite},
      {"only what is asked for", [&] { scene["copy"].Get()->shown->things = {"lid"}; }, kGreen, kGreen,
       kBlack},
      {"the close-up moves and fades as it opens",
       [&] {
         // The copy must ignore how the close-up itself stands on the screen, or it would shrink
         // and vanish along with it.
         scene["closeup"].Attach("root").Scale(0.1f).Opacity(0).Position({50, 700});
       },
       kGreen, kBlue, kBlack},
      {"it is gone", [&] { scene["closeup"].Delete(); }, kBlack, kBlack, kBlack},
  };
  for (const auto& [what, change, lid, coin, beside] : cases) {
    // Stored and not under the root, so it is not drawn itself. The copy puts the close-up's 40 0
    // at 600 300 and halves it: 585 285 is 10 -30 there, on the lid; 615 315 is 70 30, on the
    // coin; 680 300 is 200 0, where the mark and the light are.
    scene.MakeStored("closeup", Kind::Plain).Picture("white").Size({100, 100});
    Make("box", "red", {40, 0}, "closeup");
    Make("lid", "green", {40, 0}, "closeup").Depth(1);
    Make("coin", "blue", {65, 25}, "closeup").Depth(2).Scale(0.5f);
    Make("mark", "white", {200, 0}, "closeup").Get()->is_mark = true;
    Make("writing", "white", {0, 0}, "mark");
    Make("light", "", {200, 0}, "closeup", Kind::Sparkle);
    scene.Make("copy", Kind::Plain, "root").Position({600, 300}).Scale(0.5f).Get()->shown =
        Shown{.place = "closeup", .things = {"closeup"}, .middle = {40, 0}};
    change();
    const auto canvas = NewCanvas();
    canvas->Draw(scene);
    EXPECT_EQ(canvas->At({585, 285}), lid) << what;
    EXPECT_EQ(canvas->At({615, 315}), coin) << what;
    EXPECT_EQ(canvas->At({680, 300}), beside) << what;
    EXPECT_EQ(canvas->At({640, 300}), kBlack) << what;
    // The coin is named as well, since in one case it has left the close-up and would not go with
    // it.
    for (const char* name : {"copy", "coin", "closeup"}) scene[name].Delete();
  }
}

// A white room with a red thing in its middle, through an arch of 100 by 100 at 600 300. In it hangs a view
// of this place: that would have no end.
TEST_F(RendererTest, ShowsTheNextRoomThroughAnArch) {
  const auto room = std::make_shared<Scene>();
  room->MakeStored("rm_next", Kind::Plain).Picture("white").Scale(8);
  // Red at 8 * 0.05 * 0.5 = 0.2 of its size, so it covers 590 to 610 on the screen. Its view of
  // rm_here isn't followed: the thing shows just its own picture.
  room->Make("thing", Kind::Plain, "rm_next").Picture("red").Scale(0.05f).Get()->shown =
      Shown{.things = {"rm_here"}};
  // The clip of 200 at half scale gives 550 to 650. The corner of 100 becomes 50 and rounds the
  // top only: 555 255 is black, 555 345 is white.
  Make("door", "", {600, 300}, "root").Scale(0.5f).Clip(Rect{-100, -100, 200, 200}).Get()->shown =
      Shown{.place = "rm_next", .things = {"rm_next"}, .scene = room, .corner = 100};
  const auto canvas = NewCanvas();
  canvas->Draw(scene);
  const std::pair<Point, Uint32> points[] = {{{600, 300}, kRed},   {{600, 320}, kWhite}, {{555, 345}, kWhite},
                                             {{645, 345}, kWhite}, {{600, 255}, kWhite}, {{555, 255}, kBlack},
                                             {{645, 255}, kBlack}, {{600, 355}, kBlack}};
  for (const auto& [at, colour] : points) EXPECT_EQ(canvas->At(at), colour) << at.x << ' ' << at.y;
}

// The room is out of sight meanwhile.
TEST_F(RendererTest, AFilmShowsTheRoomItPlaysIn) {
  // Position, scale and visibility of the room itself must not count. The thing is then 30 wide
  // and ends at 315, so 330 is white; at the room's scale of 3 it would reach 345 and be red.
  Make("rm_here", "white", {900, 700}).Scale(3).Visible(false);
  Make("thing", "red", {0, 0}, "rm_here").Scale(0.3f);
  Make("film", "", {300, 300}, "root").Get()->shown = Shown{.place = "rm_here", .things = {"rm_here"}};
  const auto canvas = NewCanvas();
  canvas->Draw(scene);
  EXPECT_EQ(canvas->At({300, 300}), kRed);
  EXPECT_EQ(canvas->At({330, 300}), kWhite);
}

TEST_F(RendererTest, FramesKeepTheirCorners) {
  Object& frame = *Make("grd", "corner", {500, 400}, "root", Kind::Grid).Get();
  // The outer strips are 30 wide and only the middle stretches, so the red corner keeps its 20 and
  // ends at 320. Stretched as a whole, it would reach 380 across and 340 down.
  const float columns[] = {-200, -170, 170, 200}, rows[] = {-100, -70, 70, 100};
  for (std::size_t i = 0; i < frame.grid.size(); ++i) frame.grid[i] = {columns[i % 4], rows[i / 4]};
  const auto canvas = NewCanvas();
  canvas->Draw(scene);
  EXPECT_EQ(canvas->At({302, 302}), kRed);
  EXPECT_EQ(canvas->At({317, 317}), kRed);
  EXPECT_EQ(canvas->At({323, 323}), kWhite);
  EXPECT_EQ(canvas->At({697, 497}), kWhite);
  EXPECT_EQ(canvas->At({703, 450}), kBlack);
}

// An artist's file may have any number of pixels; it lies there as large as its object.
TEST_F(RendererTest, FitsPicturesFromFiles) {
  const TemporaryFolder folder;
  std::filesystem::copy(OSSMERE_ASSETS "/things.tsv", folder.path() + "/things.tsv");
  // Three times as many pixels each way as the object is large; it must still cover just 250 to
  // 350.
  const Raster drawn(SDL_CreateRGBSurfaceWithFormat(0, 300, 300, 24, SDL_PIXELFORMAT_RGB24));
  SDL_FillRect(drawn.get(), nullptr, SDL_MapRGB(drawn->format, 0, 0, 255));
  ASSERT_EQ(IMG_SavePNG(drawn.get(), (folder.path() + "/painted.png").c_str()), 0);
  const Pictures painted(folder.path(), fonts);
  Make("box", "painted", {300, 300});
  Canvas canvas(1366, 768, painted, fonts, strings);
  canvas.Draw(scene);
  EXPECT_EQ(canvas.At({252, 252}), kBlue);
  EXPECT_EQ(canvas.At({347, 347}), kBlue);
  EXPECT_EQ(canvas.At({353, 300}), kBlack);
}

TEST_F(RendererTest, ShowsWhatThePlayerWishes) {
  pictures.Define("grey", {{Box({-50, -50, 100, 100}, {0.4f, 0.4f, 0.4f, 1})}, {-50, -50, 100, 100}});
  Make("middle", "grey", {300, 300});
  Make("side", "grey", {-100, 300});
  const auto canvas = NewCanvas();
  const struct {
    float brightness;
    bool is_wide;
    Uint32 middle, side;
  } cases[] = {
      {1, true, 0x66, 0x66}, {0.5f, true, 0x33, 0x33}, {1.5f, true, 0x99, 0x99}, {1, false, 0x66, 0}};
  for (const auto& test : cases) {
    canvas->renderer.wishes = {.brightness = test.brightness, .is_wide = test.is_wide};
    for (int frame = 0; frame < 3; ++frame) canvas->Draw(scene);  // it does not add up
    EXPECT_NEAR(canvas->At({300, 300}) & 0xFF, test.middle, 2) << test.brightness;
    EXPECT_NEAR(canvas->At({-100, 300}) & 0xFF, test.side, 2) << test.brightness;
  }
}

// The drawn picture stands there until the painted one is dry; that one stays, wherever its object goes.
TEST_F(RendererTest, PaintingsComeThroughByThemselves) {
  Shape wall = Box({-200, -150, 400, 300}, {});
  wall.colours = {{0.8f, 0.6f, 0.4f}, {0.8f, 0.6f, 0.4f}, {0.3f, 0.2f, 0.3f}, {0.3f, 0.2f, 0.3f}};
  pictures.Define("wall", {.shapes = {wall}, .bounds = {-200, -150, 400, 300}, .is_painted = true});
  pictures.Define("plate", {.shapes = {wall}, .bounds = {-200, -150, 400, 300}});
  Make("world", "wall", {300, 300});
  Make("interface", "plate", {800, 300});
  const auto canvas = NewCanvas(), drawn = NewCanvas(), painted = NewCanvas();
  canvas->renderer.wishes.painting = Painting::Meanwhile;
  painted->renderer.wishes.painting = Painting::First;
  for (const auto& each : {&canvas, &drawn, &painted}) (*each)->Draw(scene);
  EXPECT_EQ(canvas->Differences(*drawn), 0);
  EXPECT_GT(painted->Differences(*drawn), 10000);
  EXPECT_EQ(painted->At({800, 300}), drawn->At({800, 300}));

  // Drawing goes on while the painting is made, and the loop ends with the first frame that has
  // it. The limit of 2000 frames, at least 4 seconds, keeps the test from hanging on a painting
  // that doesn't come.
  for (int frame = 0; frame < 2000 && canvas->Differences(*painted) > 0; ++frame) {
    SDL_Delay(2);
    canvas->Draw(scene);
  }
  // Twice at rest and once moved: a finished painting must neither go back to the drawn picture
  // nor stay behind.
  for (const float x : {300.0f, 300.0f, 340.0f}) {
    scene["world"].X(x);
    canvas->Draw(scene);
    painted->Draw(scene);
    EXPECT_EQ(canvas->Differences(*painted), 0);
  }
}

TEST_F(RendererTest, SavesWhatWasDrawnLast) {
  const TemporaryFolder folder;
  const std::string path = folder.path() + "/screen.png";
  Make("box", "green", {300, 300});
  const auto canvas = NewCanvas();
  canvas->Draw(scene);
  ASSERT_TRUE(canvas->renderer.SaveScreenshot(path));
  const Raster loaded(IMG_Load(path.c_str()));
  ASSERT_TRUE(loaded);
  EXPECT_EQ(loaded->w, 1366);
  const Raster picture(SDL_ConvertSurfaceFormat(loaded.get(), SDL_PIXELFORMAT_RGB888, 0));
  // Pitch is in bytes, so a quarter of it is a row in pixels. Column 471 is the design's 300 plus
  // the 171 at the left.
  EXPECT_EQ(static_cast<const Uint32*>(picture->pixels)[300 * picture->pitch / 4 + 471] & 0xFFFFFF, kGreen);
  EXPECT_FALSE(canvas->renderer.SaveScreenshot(folder.path() + "/missing/screen.png"));
}

}  // namespace
