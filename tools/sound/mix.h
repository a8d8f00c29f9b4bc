#pragma once

#include "samples.h"
#include "score.h"

namespace velomir::sound {

// Plays a score. A loop comes out exactly as long as its steps: what still sounds at its end is heard at its
// start.
Stereo Mix(const Score& score);

// How loud the loudest tenth of a second is, in decibels below the loudest possible.
double LoudnessOf(const Stereo& sound);

}  // namespace velomir::sound
