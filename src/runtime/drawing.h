#pragma once
#include <string>
#include <vector>

#include "runtime/canvas.h"
#include "runtime/data_file.h"
#include "runtime/fonts.h"
#include "runtime/geometry.h"
#include "runtime/image.h"
#include "runtime/things.h"

// How much a thing draws the eye. What can be pressed is Bright; Far is scenery, darker and cooler; Missing
// is the silhouette on a soft glow that marks where something belongs.
enum class Tone { Bright, Far, Missing };

// One coloured shape of a drawing, in layout units around the object's place. Colours are RRGGBB or RRGGBBAA.
// In a scene file:
//
// clang-format off
//   <poly points="x y x y ..." colours="c c ..."/>        a colour at each corner, or one for all
//   <blob points="x y x y ..." top="c" bottom="c"/>       a round outline through these points; or left= right=
//   <fade at="x y" size="w h" top="c" bottom="c"/>        a box, from its top left corner; or left= right=
//   <round at="x y" size="w h" corner="12" top="c" bottom="c"/>   the same with round corners
//   <limb points="x y w x y w ..." light="c" dark="c"/>   an arm, a finger, a strand or a fold: round, as thick
//                                                         as w at each point, with light from the upper left
//   <oval at="x y" size="rx ry" middle="c" edge="c"/>     around its middle
//   <glow at="x y" size="rx ry" colour="c"/>              soft light, added to what is below it
//   <shade at="x y" size="rx ry" colour="c"/>             soft shadow or mist, laid over it
//   <beam from="x y" to="x y" width="20" top="c" bottom="c"/>     a plank or a stick
//   <frame at="x y" size="w h" corner="14" top="c" bottom="c"/>   brass and wood around a filled box
//   <paper at="x y" size="w h" seed="3" top="c" bottom="c"/>   an old letter around its middle, with its shadow
//   <thing name="keyg1" at="x y" size="h" turn="0" flip="no" tone="far" tint="c" shadow="yes"/>
//                                                         or emoji="🕯"; size is the longer side;
//                                                         with stand="yes", `at` is where its foot stands
//   <words at="x y" letters="18" colour="c" italic="no">Text on the picture</words>
//   <part name="mother_head" at="x y" size="1" turn="0" flip="no" tint="c"/>   somebody again (see figures.h)
//   <repeat times="19" step="74 0"> shapes </repeat>      the same again and again, moved on each time
//   <scatter of="toys 🧣 keyg1" but="bells" seed="7" at="x y" size="w h" step="80" small="60" large="90"
//            turn="50"/>                                  a heap of things, one about every `step` units,
//                                                         turned to either side; looks as for a thing.
//                                                         Kinds have names: see assets/things/heaps.xml
//   <scatter of="toys" within="x y x y ..."/>             a heap with an outline
//   <scatter of="toys" at="x y" size="w 80" stand="yes"/> a row: each thing stands on the lower edge
//   <shelf of="toys" large="furniture" boxes="c c" at="x y" size="w h" seed="3" tint="c" top="c" bottom="c"/>
//                                                         a full shelf, from where its board begins upwards;
//                                                         without `top` the board is left out
// clang-format on
//
// Any shape with add="yes" is added as light; of `top` and `bottom` and their like, the second may be left
// out. Shapes inside of a poly, blob, fade, round, oval or limb are seen only where that is: folds in a
// dress, the shadow of a hat on a face.
struct Shape {
  enum class Sort { Poly, Glow, Thing, Words };
  Sort sort = Sort::Poly;
  std::vector<Point> points;        // Poly: its corners. Glow: middle and reach. Others: the middle
  std::vector<Colour> colours;      // one for each point, or one for all
  std::vector<unsigned> triangles;  // Poly: what fills it (see Canvas); none: a fan around the first point
  std::vector<Shape> inside;        // Poly: painted on it, and nowhere else
  bool add = false;
  std::string name;          // Thing: its stem or an emoji. Words: the text
  float size = 0, turn = 0;  // turn in degrees
  bool flip = false, shadow = true, italic = false;
  bool stands = false;  // its place is where its foot is
  Tone tone = Tone::Bright;
  std::string tint;
};

// A picture made of a few dozen shapes, kept as data and drawn once.
struct Drawing {
  std::vector<Shape> shapes;
  Rect bounds;              // all that is drawn, in layout units around the object's place
  Rect body;                // the object itself, without its shadow; empty: the same
  bool is_painted = false;  // it belongs to the world, where a brush goes over everything
};

class Figures;

// Read the shapes below a scene object's element. Elements with an underscore in their name are objects of
// their own and are passed over. Without `figures` nobody can be in it.
Drawing ReadDrawing(const DataFile& file, pugi::xml_node object, const Figures* figures = nullptr,
                    const Kinds& kinds = {});
// A thing with the look that an element asks for: its tone, turn, flip, shadow and tint.
Shape ReadThing(const DataFile& file, pugi::xml_node node, const std::string& name, Point at, float size);

// A thing alone, `size` units in its larger measure.
Drawing DrawThing(const std::string& name, float size);
// A wooden tile with a name on it, for what has no picture.
Drawing DrawTile(const std::string& name, Point size);

Rect BoundsOf(const std::vector<Shape>& shapes);

Colour ParseColour(const DataFile& file, pugi::xml_node node, const std::string& text);

// Draw it at `density` pixels a layout unit.
Image Rasterise(const Drawing& drawing, const Things& things, const Fonts& fonts, float density);
// All that its pixels follow from, but the fonts.
std::string Describe(const Drawing& drawing, const Things& things);
// The same as a brush leaves it.
Image Paint(const Drawing& drawing, const Things& things, const Fonts& fonts, float density);
