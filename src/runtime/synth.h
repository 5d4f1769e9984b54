#pragma once
#include "runtime/tones.h"

// What made sounds are put together from.

// A plucked note: it begins at once and rings off.
void AddNote(Samples& samples, double start, double seconds, double pitch, double loudness);
double PitchOf(int half_tones);  // 69 is A above middle C
// What rings on at the end goes over the beginning, so that it can be played round and round.
void Close(Samples& samples, double seconds);

// The main theme on a music box: so many of its 16 bars.
Samples PlayLullaby(std::size_t bars = 16);
