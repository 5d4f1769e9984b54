/*
 * Checks what the game reads from its files: scenes, figures, things and texts, and how UTF-8 is
 * cut into characters. Many tests write a small file into a temporary folder, load it and compare
 * the result or the first complaint. Others read the real assets, so that a mistake in them is
 * found here and not in play. A complaint comes either as a thrown DataError or as a line for the
 * log listener, and FaultOf catches both.
 */
#include <SDL_image.h>
#include <gtest/gtest.h>

#include <fstream>

#include "game_fixture.h"
#include "runtime/data_file.h"
#include "runtime/json.h"
#include "runtime/log.h"
#include "runtime/scene_file.h"
#include "runtime/strings.h"
#include "runtime/things.h"
#include "runtime/utf8.h"

namespace {

void Write(const std::string& path, const std::string& text) {
  // A stream makes no folders, so they have to be there before it opens the file.
  std::filesystem::create_directories(std::filesystem::path(path).parent_path());
  // Binary keeps "\n" as it is on each platform. The stream is a temporary and closes at the end
  // of this statement, so the text is on disk when the caller goes on to read it.
  std::ofstream(path, std::ios::binary) << text;
}

// What an attempt complains of first, or "nothing".
template <class Attempt>
std::string FaultOf(const Attempt& attempt) {
  std::string fault = "nothing";
  const auto note = [&fault](const std::string& line) {
    // Later complaints are dropped, as they may only follow from the first.
    if (fault == "nothing") fault = line;
  };
  SetLogListener(note);
  try {
    attempt();
  } catch (const DataError& error) {
    // Counts only if nothing was logged before it was thrown.
    note(error.what());
  }
  // The listener refers to `fault`, which ends with this function, so it has to be taken off
  // before the return.
  SetLogListener({});
  return fault;
}

// An assets folder of its own, with one scene file in it.
class SceneFileTest : public testing::Test {
 protected:
  SceneFileTest() {
    // With the real table in the folder, the scenes below can name a thing such as keyg1.
    std::filesystem::copy(OSSMERE_ASSETS "/things.tsv", folder.path());
    pictures = std::make_unique<Pictures>(folder.path(), fonts);
  }
  void Load(const std::string& text) {
    // Scene and pictures are made anew, or a second Load() in the same test would complain of
    // names that the first has left.
    scene = std::make_unique<Scene>();
    pictures = std::make_unique<Pictures>(folder.path(), fonts);
    Write(file, text);
    LoadSceneFile(*scene, *pictures, file);
    // Drawings are otherwise read only when they are needed. Reading them now brings their faults
    // out within Load().
    pictures->ReadAll();
  }
  Rect BoundsOf(const std::string& name) {
    const Object* const object = scene->Find(name);
    return pictures->Bounds(object->picture, object->size);
  }

  // The order matters: `file` is built from the folder's path, and the pictures are given the
  // fonts. Both have to exist first, and they go last.
  TemporaryFolder folder;
  const std::string file = folder.path() + "/rm_cellar/cellar.xml";
  Fonts fonts;
  std::unique_ptr<Pictures> pictures;
  std::unique_ptr<Scene> scene;
};

TEST_F(SceneFileTest, NamesPlaceAndFaultOfEveryMistake) {
  const struct {
    std::string text, fault;
  } cases[] = {
      {"", "1: No document element found"},
      {"<scene>\n<spr_a>\n</scene>", "3: Start-end tags mismatch"},
      {"<scene>\n\n<spr_a><blot/></spr_a></scene>", "3: there is no shape <blot>"},
      {"<scene><spr_a/>\n<spr_a/></scene>", "2: there is a spr_a already"},
      {"<scene><spr_a at='1'/></scene>", "1: at wants 2 numbers and has 1"},
      {"<scene><spr_a at='1 2,5x'/></scene>", "1: at=\"1 2,5x\" holds something that is no number"},
      {"<scene><spr_a depth='inf'/></scene>", "1: depth=\"inf\" holds something that is no number"},
      {"<scene><spr_a scale='1 2 3'/></scene>", "1: scale wants one number or two"},
      {"<scene><spr_a visible='maybe'/></scene>", "1: visible is neither yes nor no: maybe"},
      {"<scene><spr_a visble='no'/></scene>", "1: <spr_a> has no visble"},
      {"<scene><spr_a thing='keyg1'/></scene>", "1: a thing needs a size"},
      {"<scene><spr_a thing='keyg1' size='9' tone='loud'/></scene>", "1: there is no tone loud"},
      {"<scene><spr_a thing='keyg1' size='9' tint='red'/></scene>", "1: \"red\" is no colour"},
      {"<scene><spr_a>\n<fade size='1 1' top='ffffff'/></spr_a></scene>", "2: <fade> needs at"},
      {"<scene><spr_a><fade at='0 0' size='1 1' top='fffff'/></spr_a></scene>", "1: \"fffff\" is no colour"},
      {"<scene><spr_a><oval at='0 0' size='1 1'/></spr_a></scene>", "1: <oval> needs middle"},
      {"<scene><spr_a><glow at='0 0' size='-1 1' colour='ffffff'/></spr_a></scene>",
       "1: size is less than nothing"},
      {"<scene><spr_a><poly points='0 0 1 1' colours='ffffff'/></spr_a></scene>",
       "1: a poly needs three corners or more, each with x and y"},
      {"<scene><spr_a><poly points='0 0 1 1 0 1' colours='ffffff 000000'/></spr_a></scene>",
       "1: a poly needs one colour, or one for each corner"},
      {"<scene><spr_a><limb points='0 0 1 1' light='ffffff'/></spr_a></scene>",
       "1: a limb needs two points or more, each with x, y and its width there"},
      {"<scene><spr_a><part name='nobody'/></spr_a></scene>", "1: there is no part nobody"},
      {"<scene><spr_a><repeat times='1e30' step='1 1'/></spr_a></scene>",
       "1: times is not between 1 and 1000"},
      {"<scene><spr_a shows='zz_b spr_c'/></scene>", "1: there is nothing to show"},
      {"<scene><spr_a><scatter at='0 0' size='90 90'/></spr_a></scene>", "1: there is nothing to scatter"},
      {"<scene><spr_a><scatter of='🎻' at='0 0' size='1e9 90'/></spr_a></scene>", "1: step is too small"},
      {"<scene><spr_a><fade at='0 0' size='1e9 1e9' top='ffffff'/></spr_a></scene>",
       "1: the picture is larger than any screen"},
  };
  for (const auto& [text, fault] : cases) {
    EXPECT_EQ(FaultOf([&] { Load(text); }), file + ":" + fault) << text;
  }
  // A folder can't be read as a file. No line was reached, so the number is 0.
  EXPECT_EQ(FaultOf([&] { LoadSceneFile(*scene, *pictures, folder.path()); }),
            folder.path() + ":0: can't be opened");
}

TEST_F(SceneFileTest, GivesObjectsTheExtentOfWhatTheyShow) {
  Load(R"(<scene>
    <rm_cellar><glow at="0 0" size="900 900" colour="ffffff"/></rm_cellar>
    <spr_shelf at="5 6"><fade at="10 20" size="30 40" top="ffffff"/></spr_shelf>
    <spr_key thing="keyg1" size="80" shadow="no"/>
  </scene>)");
  // The glow reaches 900 to each side of its middle at 0 0. The room cuts it at -171 on the left
  // and at 0 and 768 above and below. What is left runs from -171 to 900 and is 1071 wide.
  EXPECT_EQ(BoundsOf("rm_cellar"), (Rect{-171, 0, 1071, 768})) << "a room ends with the screen";
  EXPECT_EQ(BoundsOf("spr_shelf"), (Rect{10, 20, 30, 40}));
  // The drawing covers 10 to 40 and 20 to 60, seen from the shelf's place at 5 6. 39 and 59 are
  // just inside its far corner, while the place itself lies outside, as the next check shows.
  EXPECT_TRUE(scene->Covers(*scene->Find("spr_shelf"), {5 + 39, 6 + 59})) << "pressed where it is seen";
  EXPECT_FALSE(scene->Covers(*scene->Find("spr_shelf"), {5, 6}));
  // A thing is drawn around its place: a size of 80 reaches from -40 to 40.
  EXPECT_EQ(BoundsOf("spr_key"), (Rect{-40, -40, 80, 80}));

  (*scene)["spr_shelf"].Picture(scene->Find("spr_key")->picture);
  // Another picture brings its own extent with it, so the shelf must not keep the 30 by 40 of its
  // drawing.
  EXPECT_EQ(scene->Find("spr_shelf")->size, (Point{80, 80}));
}

// A rod fills little of its square, and sparkles all the same.
TEST_F(SceneFileTest, FindsWhereSomethingIsDrawn) {
  Load(
      R"(<scene><spr_rod size="200"><beam from="-90 0" to="90 0" width="20" top="ffffff"/></spr_rod></scene>)");
  const Object& rod = *scene->Find("spr_rod");
  // The beam is 20 wide and covers -10 to 10 from top to bottom. A point upon it is given back
  // unchanged.
  EXPECT_EQ(pictures->FindDrawn(rod.picture, rod.size, {40, 5}), (Point{40, 5}));
  // From 40 -50 the nearest drawn point lies straight below, just inside the upper edge at -10.
  const Point nearest = pictures->FindDrawn(rod.picture, rod.size, {40, -50});
  EXPECT_NEAR(nearest.x, 40, 3);
  EXPECT_NEAR(nearest.y, -9, 3);
}

// Somebody who is drawn once is the same wherever he stands; what is painted on him stays on him.
TEST_F(SceneFileTest, DrawsFiguresAgain) {
  // The coat is 20 wide and red. The blue begins at its middle and is far larger, but is cut off
  // at the coat's edge, so the right half is blue and nothing stands out.
  Write(folder.path() + "/figures/tom.xml", R"(<people>
    <tom><part name="tom_coat" at="0 10"/></tom>
    <tom_coat><fade at="0 0" size="20 10" top="ff0000"><fade at="10 -50" size="90 90" top="0000ff"/></fade></tom_coat>
  </people>)");
  pictures = std::make_unique<Pictures>(folder.path(), fonts);
  Load(R"(<scene>
    <spr_near><part name="tom" at="100 0" size="2"/></spr_near>
    <spr_far><part name="tom" flip="yes" turn="90" tint="808080"/></spr_far>
  </scene>)");
  // The coat covers 0 to 20 and 10 to 20 within the figure. Doubled and moved by 100 this gives
  // 100 to 140 and 20 to 40.
  EXPECT_EQ(BoundsOf("spr_near"), (Rect{100, 20, 40, 20}));
  const Rect far = BoundsOf("spr_far");
  // The flip puts the coat at -20 to 0 across and 10 to 20 down. The quarter turn then makes it
  // -20 to -10 across and -20 to 0 down.
  EXPECT_NEAR(far.x, -20, 0.01);
  EXPECT_NEAR(far.y, -20, 0.01);
  const auto colour_at = [this](const char* name, int x, int y) {
    const Object* const object = scene->Find(name);
    SDL_Surface* const picture = pictures->Rasterise(object->picture, object->size, 1);
    // The pitch counts bytes, so the row is found with a byte pointer and only then read as pixels
    // of 32 bits.
    const auto* const row = static_cast<const Uint8*>(picture->pixels) + y * picture->pitch;
    const Uint32 colour = reinterpret_cast<const Uint32*>(row)[x];
    // The picture belongs to whoever asked for it and has to be freed here, after the pixel was
    // read.
    SDL_FreeSurface(picture);
    return colour;
  };
  EXPECT_EQ(colour_at("spr_near", 10, 10), 0xFFFF0000);
  EXPECT_EQ(colour_at("spr_near", 30, 10), 0xFF0000FF);
  // Flipped and turned, the blue half lies on top and the red one below. The tint of 80 halves
  // each colour, from FF to 80.
  EXPECT_EQ(colour_at("spr_far", 5, 5), 0xFF000080);
  EXPECT_EQ(colour_at("spr_far", 5, 15), 0xFF800000);

  Write(folder.path() + "/figures/tom.xml", "<people><tom><part name='tom'/></tom></people>");
  // The figure has to be refused with a complaint, where following its parts would go on without
  // end.
  EXPECT_NE(FaultOf([&] { Pictures(folder.path(), fonts).ReadAll(); }).find("it is a part of itself"),
            std::string::npos);
}

// Whoever mistypes one colour loses that shape, and neither the room nor the game.
TEST_F(SceneFileTest, ShowsWhateverCanBeRead) {
  Write(folder.path() + "/figures/tom.xml",
        "<people><tom><oval at='0 0' size='5 5' middle='fff'/></tom></people>");
  // This file breaks off in the middle, so nothing of una can be drawn. Tom, from the other file,
  // loses one oval.
  Write(folder.path() + "/figures/una.xml", "<people><una>");
  std::vector<std::string> log;
  SetLogListener([&log](const std::string& line) { log.push_back(line); });
  Load(R"(<scene>
    <rm_cellar><fade at="0 0" size="90 90" top="ffffff"/><repeat times="9" step="1 1"><blot/></repeat></rm_cellar>
    <spr_guests hit="shape"><part name="tom"/><part name="una"/></spr_guests>
    <spr_key thing="keyg1" size="-4"/>
  </scene>)");
  SetLogListener({});
  // The shape before the faulty one is still there and gives the room its extent.
  EXPECT_EQ(BoundsOf("rm_cellar"), (Rect{0, 0, 90, 90}));
  for (const char* name : {"spr_guests", "spr_key"}) {
    const Object* const object = scene->Find(name);
    // Drawing must get through with nothing to draw as well. SDL_FreeSurface also accepts null.
    SDL_FreeSurface(pictures->Rasterise(object->picture, object->size, 2));
    // Where nothing is drawn, there is no nearest point, and the one asked about comes back.
    EXPECT_EQ(pictures->FindDrawn(object->picture, object->size, {3, 4}), (Point{3, 4}));
  }
  const auto told = [&log](const char* fault) {
    return std::count_if(log.begin(), log.end(),
                         [fault](const std::string& line) { return line.find(fault) != line.npos; });
  };
  // One mistake is told once, although its shape would have been repeated nine times and the
  // pictures were asked for again after loading.
  EXPECT_EQ(told("cellar.xml:2: there is no shape <blot>"), 1);
  EXPECT_EQ(told("tom.xml:1: \"fff\" is no colour"), 1);
  EXPECT_EQ(told("una.xml:1: "), 1);
  EXPECT_EQ(told("cellar.xml:4: a thing needs a size"), 1);
}

// A crescent is no disc.
TEST_F(SceneFileTest, LeavesHollowsEmpty) {
  // The outline goes round the right side and comes back through 26 20 and 26 -20. Between these
  // and the outer edge at 50 the crescent is filled, and to their left it is hollow.
  Load(R"(<scene>
    <spr_moon><blob points="0 -50 30 -40 50 0 30 40 0 50 26 20 26 -20" top="ffffff"/></spr_moon>
  </scene>)");
  const Object* const moon = scene->Find("spr_moon");
  const Rect bounds = BoundsOf("spr_moon");
  SDL_Surface* const picture = pictures->Rasterise(moon->picture, moon->size, 1);
  const auto opacity = [&](float x, float y) {
    // The picture begins at the upper left corner of its bounds and not at the object's place, so
    // the bounds are taken off first.
    const auto* const row = static_cast<const Uint8*>(picture->pixels) + int(y - bounds.y) * picture->pitch;
    // The pixels are ARGB, with the opacity in the highest byte.
    return reinterpret_cast<const Uint32*>(row)[int(x - bounds.x)] >> 24;
  };
  EXPECT_EQ(opacity(38, 0), 255u);
  EXPECT_EQ(opacity(10, 0), 0u);
  SDL_FreeSurface(picture);
}

// Panes that lie edge to edge share the corners of their boxes, but not a single press.
TEST_F(SceneFileTest, TakesPressesWithinAShape) {
  Load(R"(<scene>
    <spr_pane at="100 100" hit="shape"><poly points="0 0 40 0 0 40" colours="ffffff"/></spr_pane>
  </scene>)");
  // The triangle's slanting edge runs where x and y, seen from 100 100, add up to 40. 110 110
  // gives 20 and is inside. 130 130 gives 60 and is outside, though still within the box.
  const auto is_pressed = [this](Point at) { return scene->Covers(*scene->Find("spr_pane"), at); };
  EXPECT_TRUE(is_pressed({110, 110}));
  EXPECT_FALSE(is_pressed({130, 130})) << "beyond the slanting edge";
  EXPECT_FALSE(is_pressed({10, 10})) << "not around its place";
}

// An artist's picture may have any size and any format.
TEST_F(SceneFileTest, PrefersPaintedPictures) {
  // The painted pictures measure 300 by 200 whatever the scene asks for, so they must be brought
  // to the object's size when drawn.
  const auto paint = [&](const std::string& name, Uint32 format) {
    SDL_Surface* const red = SDL_CreateRGBSurfaceWithFormat(0, 300, 200, 24, format);
    // SDL_MapRGB gives full opacity where a format has any, so both formats come out as the same
    // red.
    SDL_FillRect(red, nullptr, SDL_MapRGB(red->format, 255, 0, 0));
    IMG_SavePNG(red, (folder.path() + "/rm_cellar/" + name + ".png").c_str());
    SDL_FreeSurface(red);
  };
  // Made by hand, because these pictures are saved before Load() writes the first file into the
  // folder.
  std::filesystem::create_directories(folder.path() + "/rm_cellar");
  paint("spr_key", SDL_PIXELFORMAT_RGB24);
  paint("spr_shelf", SDL_PIXELFORMAT_RGB24);
  paint("spr_new", SDL_PIXELFORMAT_RGBA32);
  // Bears the name of a picture but can't be decoded, so the drawing in the scene has to take its
  // place.
  Write(folder.path() + "/rm_cellar/spr_broken.png", "no picture");
  Load(R"(<scene>
    <spr_key thing="keyg1" size="60 40"/>
    <spr_shelf><fade at="10 20" size="60 40" top="0000ff"/></spr_shelf>
    <spr_new size="60 40"/>
    <spr_broken size="60 40"><fade at="-30 -20" size="60 40" top="0000ff"/></spr_broken>
  </scene>)");
  std::vector<std::string> log;
  // Set after Load(), so the one complaint expected below comes from measuring or drawing the
  // picture and not from loading the scene.
  SetLogListener([&](const std::string& line) { log.push_back(line); });
  const struct {
    const char* name;
    Rect bounds;
    Uint32 colour;
  } cases[] = {{"spr_key", {-30, -20, 60, 40}, 0xFFFF0000},
               {"spr_shelf", {10, 20, 60, 40}, 0xFFFF0000},
               {"spr_new", {-30, -20, 60, 40}, 0xFFFF0000},
               {"spr_broken", {-30, -20, 60, 40}, 0xFF0000FF}};
  for (const auto& [name, bounds, colour] : cases) {
    EXPECT_EQ(BoundsOf(name), bounds) << name;
    const Object* const object = scene->Find(name);
    SDL_Surface* const picture = pictures->Rasterise(object->picture, object->size, 2);
    // Drawn at twice the size, 60 by 40 becomes 120 by 80. The pixel read below, the 60th of row
    // 40, is in the middle.
    EXPECT_EQ(picture->w, 120) << name;
    EXPECT_EQ(picture->h, 80) << name;
    EXPECT_EQ(picture->format->format, SDL_PIXELFORMAT_ARGB8888) << name;
    const auto* const row = static_cast<const Uint8*>(picture->pixels) + 40 * picture->pitch;
    EXPECT_EQ(reinterpret_cast<const Uint32*>(row)[60], colour) << name;
    SDL_FreeSurface(picture);
  }
  SetLogListener({});
  ASSERT_EQ(log.size(), 1u);
  EXPECT_NE(log[0].find("spr_broken.png"), std::string::npos) << log[0];
}

// Players read only what they see, and would come upon its faults in the middle of the game.
TEST(Drawings, AllCanBeRead) {
  const Fonts fonts;
  Pictures pictures(OSSMERE_ASSETS, fonts);
  int files = 0;
  for (const std::string& path : FilesBelow(OSSMERE_ASSETS, ".xml")) {
    // Other data is kept in XML too, and only files with <scene> at their root are meant here.
    if (DataFile(path).root().name() != std::string("scene")) continue;
    // A scene for each file, since a name that returns in another room is no mistake. The pictures
    // are shared and gather the drawings of all these files for ReadAll().
    Scene scene;
    EXPECT_EQ(FaultOf([&] { LoadSceneFile(scene, pictures, path); }), "nothing");
    ++files;
  }
  EXPECT_EQ(FaultOf([&] { pictures.ReadAll(); }), "nothing");
  // If the folder were empty or moved, the loop would find no fault either.
  EXPECT_GT(files, 100);
}

TEST(Things, AreFoundByTheNamesOfTheirObjects) {
  const Things things(OSSMERE_ASSETS "/things.tsv");
  // A path, a kind or a place in front of the thing does no harm. With "_glow" behind it, it is
  // another name, for which nothing is found.
  const std::pair<const char*, const char*> cases[] = {
      {"inv_window1_2", "Toy Window"},
      {"spr_attic1_dollhouse1_tower1", "Toy Tower"},
      {"levels/level1/rm_attic1/anm_boxes1_use_roller1", "Small Wheel"},
      {"spr_secretaire1_screensaver_1_1", "Picture Piece"},
      {"homemory1_obj_13", "Doll"},
      {"spr_attic1_dollhouse1", "nothing"},
      {"spr_keyg1_glow", "nothing"},
      {"", "nothing"},
  };
  for (const auto& [name, expected] : cases) {
    // Null means that there is no such thing. It is told as "nothing", like the empty name.
    const Thing* const thing = things.Find(name);
    EXPECT_EQ(thing ? thing->name : "nothing", expected) << name;
  }
}

TEST(Things, MistakesAreToldWithTheirLine) {
  const TemporaryFolder folder;
  const std::string file = folder.path() + "/things.tsv", head = "stem\tname\temoji\ttint\tnote\n";
  const std::pair<std::string, std::string> cases[] = {
      {"a1\tA\n", ":2: a thing needs a stem, a name and an emoji"},
      {"a1\tA\t🗝\t\t\nb1\tB\t🗝\tpink\t\n", ":3: \"pink\" is no colour"},
      {"a1\tA\t🗝\t\t\na1\tB\t🗝\t\t\n", ":3: there is a a1 already"},
  };
  for (const auto& [lines, fault] : cases) {
    Write(file, head + lines);
    // Mistakes in the table come out as soon as Things is made. Those in the drawings, further
    // below, take ReadAll().
    EXPECT_EQ(FaultOf([&] { Things{file}; }), file + fault);
  }

  // The last case left a faulty table behind. The drawings need a good one, in which a1 is known
  // and b1 is not.
  Write(file, head + "a1\tA\t🗝\t\t\n");
  const std::string drawings = folder.path() + "/things/few.xml";
  const std::pair<std::string, std::string> drawn[] = {
      {"<b1/>", ":1: there is no thing b1"},
      {"<a1/>", ":1: there is nothing to see"},
      {"<a1><thing name='a1' at='0 0'/></a1>", ":1: a thing is made of things"},
  };
  for (const auto& [element, fault] : drawn) {
    Write(drawings, "<things>" + element + "</things>");
    EXPECT_EQ(FaultOf([&] { Things{file}.ReadAll(); }), drawings + fault);
  }
}

TEST(Strings, FillInParameters) {
  const TemporaryFolder folder;
  const std::string first = folder.path() + "/a.xml", second = folder.path() + "/b.xml";
  Write(first,
        "<strings><text id='found'>{1} of {0}: „{2}“ {5} {x} {</text><text id='old'>a</text></strings>");
  Write(second, "<strings><text id='old'>b</text></strings>");
  Strings strings;
  std::string log;
  SetLogListener([&log](const std::string& line) { log += line; });
  strings.Load(first);
  // The second file also has a text "old". The later text wins, and the complaint names the file
  // that brought it.
  strings.Load(second);
  SetLogListener({});
  EXPECT_EQ(strings["old"], "b");
  EXPECT_EQ(log, second + ":1: there is a text old already");
  // An unknown id is given back as it is, so a missing text shows up on the screen as its id.
  EXPECT_EQ(strings["never"], "never");
  // Five parameters fill {0} to {4}, so {5} stays as it stands, like {x} and the lone brace. The
  // first parameter is itself "{1}" and is not filled in again.
  EXPECT_EQ(strings.Format("found", {"{1}", "🗝", "Zoë", "", ""}), "🗝 of {1}: „Zoë“ {5} {x} {");

  Write(first, "<strings>\n<text>no id</text></strings>");
  EXPECT_EQ(FaultOf([&] { strings.Load(first); }), first + ":2: a text needs an id");
}

// A second one would replace the first without a word, wherever in the folders it stands.
TEST(Strings, StandOnceInTheGame) {
  const TemporaryFolder folder;
  std::vector<std::string> log;
  SetLogListener([&log](const std::string& line) { log.push_back(line); });
  // The texts are read while the app is made, so the listener has to be set before this line.
  const App app(Headless(folder.path()));
  SetLogListener({});
  // Other lines may be logged at the start. Only those about a text that is there twice matter
  // here.
  std::erase_if(log, [](const std::string& line) { return line.find("there is a text") == line.npos; });
  EXPECT_EQ(log, std::vector<std::string>());
}

TEST(Utf8, CutsWhereAReaderWould) {
  // A letter with its accent counts as one, and so does a picture joined from several or followed
  // by a skin tone, and a flag made of two signs. Of a sequence that breaks off, each byte stands
  // alone, and reading goes on with the next whole letter.
  const struct {
    std::string text;
    std::vector<std::string> characters;
  } cases[] = {{"", {}},
               {"Жук!", {"Ж", "у", "к", "!"}},
               {"Ze\u0308", {"Z", "e\u0308"}},
               {"👩‍🔧 ❤️👍🏽", {"👩‍🔧", " ", "❤️", "👍🏽"}},
               {"🇬🇧🇫🇷", {"🇬🇧", "🇫🇷"}},
               {"\xF0\x9F\xC3\xA9", {"\xF0", "\x9F", "\xC3\xA9"}}};  // two broken bytes and a letter
  for (const auto& [text, characters] : cases) {
    EXPECT_EQ(Characters(text), characters) << text;
    EXPECT_EQ(CountCharacters(text), characters.size()) << text;
    // The first character of an empty text is the empty text, so characters[0] must not be touched
    // there.
    EXPECT_EQ(FirstCharacters(text, 1), characters.empty() ? "" : characters[0]) << text;
  }
}

}  // namespace
