#pragma once
#include <string>

#include "runtime/samples.h"

// Write a made sound as a WAV file. False when that can't be done.
bool SaveSound(const Samples& samples, const std::string& path);
