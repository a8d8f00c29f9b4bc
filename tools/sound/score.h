#pragma once

#include <istream>
#include <map>
#include <stdexcept>
#include <string>
#include <vector>

namespace velomir::sound {

struct ScoreError : std::runtime_error {
  using std::runtime_error::runtime_error;
};

// Times in seconds, pitches in hertz.
struct Note {
  double start = 0;
  double length = 0;
  double pitch = 0;
  double pitchAtEnd = 0;
  double loudness = 1;
};

// What assets/sound/*.txt say; README.md there explains how to write one.
struct Score {
  std::map<std::string, std::vector<Note>> notes;  // by instrument
  double length = 0;                               // until the last step ends
  double room = 0;
  double loudness = -20;
  bool isLoop = false;
};

Score ReadScore(std::istream& text);

}  // namespace velomir::sound
