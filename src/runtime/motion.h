#pragma once
#include <string>

#include "runtime/geometry.h"
#include "runtime/leaf.h"

// How a picture without drawn frames plays an animation: where it is, how large and how clear at one moment.
struct Pose {
  Point offset;
  Point scale{1, 1};
  float rotation = 0;
  float opacity = 1;
  Hinge hinge = Hinge::None;  // on which it has turned, so far; in radians
  float ajar = 0;
};

// `progress` runs from 0 to 1; 1 is the picture at rest, as the animation leaves it. What opens stays so: it
// needs no second drawing.
//
//   settle   a thing comes down into its place          (rests in place)
//   shake    something is tried and does not give        (rests unseen)
//   vanish   it loosens and fades                        (rests unseen)
//   swing    a door turns on its left edge               (rests slanted beside the opening)
//   swing right   the same on its right edge
//   swing apart   two doors in one picture, each on its own side
//   lift     a lid turns on its upper edge               (rests behind its box, tilted)
//   tip      a lid that stands up from its box turns on its lower left corner (rests leaning there)
//   drawer   it is pulled                                (rests below its place, in front)
//   slide    a door or a screen goes aside               (rests beside its place)
//   gather   a curtain is drawn aside                    (rests gathered on the left)
//   off      what was fixed is taken off                 (rests unseen)
//   part     doors that are drawn open come to light     (rests open)
//   appear   it comes to light where it is               (rests in place)
//   press    a button gives under the finger             (rests in place)
//   rise     a cloth is drawn up                         (rests unseen)
//   ebb      water runs off                              (rests unseen)
//   sweep    a tool goes to and fro                      (rests unseen)
//   pump     it is worked up and down                    (rests in place)
//   dip      let down out of sight, and drawn up again   (rests in place)
//   soar     up into the sky, and down again             (rests in place)
//   alight   a bird comes flying                         (rests in place)
//   dance    a puppet plays, then is drawn up            (rests unseen)
//   glimmer  a light that is never quite still, for loops
//   sway     back and forth, for loops
//   breathe  somebody stands there, for loops
//   speak    a mouth that opens and shuts, for loops
//   blink    there for a moment at the end, for loops
//   drift    slowly closer, for story videos
Pose PoseAt(const std::string& motion, double progress, Point size);

// A part of an animation or a story video is an anm_ inside of it, and is told what to do at which second of
// the whole, in place of such a word:
//
//   motion="2: ; 3.5: x -60 y -20; 4: turn -30; 6: turn 0 clear 0"
//
// It moves there from where the step before left it. `size`, or `wide` and `tall`, count from its own.
bool IsDirected(const std::string& motion);
Pose DirectedPose(const std::string& motion, double seconds);
