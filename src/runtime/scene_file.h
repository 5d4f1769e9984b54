#pragma once
#include <string>

#include "runtime/pictures.h"
#include "runtime/scene.h"

// Read a scene file: the objects that belong to one scene or widget, with their places and their drawings.
//
// An element with an underscore in its name is an object; its kind follows from the prefix (anm_ and vid_ are
// clips, txt_ texts, gfx_ sparkles, grd_ grids, all others plain), its parent is the element around it, and
// it is drawn over what stands before it. An element without an underscore is a shape of the object's drawing
// (see drawing.h). The outermost objects are made without a place on the screen: whoever shows them attaches
// them.
//
//   <scene>
//     <zz_secretaire1 size="700 500">
//       <fade at="0 0" size="700 500" top="6b4030" bottom="2a1812"/>
//       <spr_secretaire1_keyg1 at="-120 80" thing="keyg1" size="72" turn="-12"/>
//
// An object's picture has the path of the file's folder and the object's name
// (levels/level1/rm_attic1/spr_...): a PNG there replaces the drawing. The object that is named like the
// folder fills the screen, and what is drawn beyond that is cut off.
//
//   at="x y"            place in the parent
//   size="w h" or "h"   drawn size; needed where there are no shapes. A thing is as large as this says
//   thing="keyg1"       draw a thing of the table; emoji="🕯" draws that instead
//   tone="far|missing"  how much it draws the eye (see Tone); turn="degrees"; flip="yes"; tint="RRGGBB";
//                       shadow="no"
//   hit="x y w h"       where presses count, around the object's place; else its size, or all its shapes;
//                       hit="shape" is inside of its first shape, for what lies edge to edge
//   about="use_keyg1"   what it belongs to, as a chest does to its keyhole: a press on it is answered by
//                       that, and what is dropped on it is meant for that. Several stand in the order in
//                       which they are done; about="-" is nothing's. Something that the place's own picture
//                       shows can have an area: <obj_chest1_front at="0 40" hit="-90 -60 180 120"
//                       about="use_keyg1"/>
//   clip="x y w h"      what it holds or shows is seen only in here: a stage hides what is drawn up from it
//   depth="n"           draw order among its siblings, when the order of the file won't do
//   opacity="0..1"      and scale, visible, input, active, draggable = "yes|no"
//   painted="yes|no"    whether a brush goes over it and all that it holds; else the world is painted, and
//                       the interface is not
//   seconds="1.2" motion="settle"     for clips: see motion.h; loop="yes" moves from the first moment on
//   from="9" seconds="10"             for a picture of a story video: it comes over the one before in that
//                       second, and stays so long. Inside of it, seconds count from its coming
//   whole="yes"         half clear, it lets through what lies below it, but not its own parts
//   shows="zz_chest1"   draw things of a close-up here, too, just as they are there: opened, taken, put in.
//                       Either all that lies in it or only these: shows="spr_chest1_box anm_chest1_use_key1".
//                       middle="x y" is the point of the close-up that lies at this place, scale="0.4" makes
//                       them small, and scale="0.4 0.1" flat, as a table is that one sees from its side;
//                       tint="RRGGBB" gives them the light of the room. Sparkles aren't shown, nor what
//                       tells what is missing there (tone="missing").
//                       shows="rm_street1" is what one sees through an open way: that room with its walls, as
//                       one will find it. What it lies in hides it while the way is shut, and `clip` is the
//                       opening, whose upper corners are round by arch="n". A film shows the room that it
//                       plays in, too
//   text="id"           for texts, with letters="20" colour="RRGGBB" wrap="300" italic="yes" centred="no"
//
// Throws DataError. What is wrong with a drawing is told later, in the log (see Pictures::ReadAll).
void LoadSceneFile(Scene& scene, Pictures& pictures, const std::string& path);
