// Plays a written sound into a file that the game loads:
//   sound <assets/sound/name.txt> <name.ogg>

#include <fmt/core.h>
#include <malloc.h>

#include <fstream>

#include "mix.h"
#include "ogg.h"

int main(int count, char** arguments) {
  using namespace velomir::sound;
  if (count != 3) {
    fmt::print(stderr, "usage: sound <recipe> <ogg file>\n");
    return 2;
  }
  // Thousands of notes come and go: keep their memory.
  mallopt(M_MMAP_THRESHOLD, 1 << 30);
  mallopt(M_TRIM_THRESHOLD, 1 << 30);
  try {
    std::ifstream recipe(arguments[1]);
    if (!recipe) throw ScoreError("can't be read");
    const Score score = ReadScore(recipe);
    WriteOgg(arguments[2], Mix(score), score.isLoop);
  } catch (const std::exception& error) {
    fmt::print(stderr, "{}: {}\n", arguments[1], error.what());
    return 1;
  }
}
