#pragma once
#include "runtime/dice.h"
#include "sounds/recorded.h"

namespace sounds {

// A made sound while it is being put together: the strokes of a foley artist on wood, metal, paper and cloth.
struct Foley {
  Samples samples;
  std::vector<Hit> hits;  // on what was recorded
  Dice dice{1};           // no two creaks are alike

  double Chance() { return dice.Throw(); }  // 0 to 1
};

// One stroke: when it begins, how long it sounds, how high it is (in Hertz), how loud beside the others.
struct Stroke {
  void (*gesture)(Foley&, const Stroke&);
  double start, seconds, pitch, loudness;
};

// --- What is struck rings off
void Knock(Foley&, const Stroke&);  // wood
void Clink(Foley&, const Stroke&);  // a small piece of metal
void Glass(Foley&, const Stroke&);
void Drop(Foley&, const Stroke&);   // of water
void Chime(Foley&, const Stroke&);  // one tooth of a music box
void Piano(Foley&, const Stroke&);
void Cello(Foley&, const Stroke&);
void Horn(Foley&, const Stroke&);
void Jingle(Foley&, const Stroke&);  // many small ones

// --- What is rubbed lasts as long as the hand moves
void Whoosh(Foley&, const Stroke&);  // air, cloth, a curtain
void Rustle(Foley&, const Stroke&);  // paper
void Slide(Foley&, const Stroke&);   // a drawer, a stone
void Brush(Foley&, const Stroke&);   // to and fro
void Creak(Foley&, const Stroke&);   // a hinge

// --- Many small ones
void Ratchet(Foley&, const Stroke&);  // clockwork that is wound or runs down
void Type(Foley&, const Stroke&);     // soft keys, by a practised hand
void Coins(Foley&, const Stroke&);
void Crackle(Foley&, const Stroke&);  // fire
void Shimmer(Foley&, const Stroke&);  // magic
void Chatter(Foley&, const Stroke&);  // a monkey

// The finished sound in a small room, so loud at its loudest moment (1 is all there is).
Samples Finish(Foley foley, double loudness, Props& props);

}  // namespace sounds
