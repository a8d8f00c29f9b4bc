#pragma once

#include <random>
#include <string>

#include "samples.h"
#include "score.h"

namespace velomir::sound {

// How one note sounds, from its start until it can't be heard any more.
struct Instrument {
  Samples (*play)(const Note& note, std::minstd_rand& dice);
  float place = 0;      // -1 left to 1 right
  bool isWide = false;  // played twice, once on each side
};

// None when there is no such instrument.
const Instrument* FindInstrument(const std::string& name);

}  // namespace velomir::sound
