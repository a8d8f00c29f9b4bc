#include "mix.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <sstream>

namespace velomir::sound {
namespace {

Score Read(const std::string& text) {
  std::istringstream stream(text);
  return ReadScore(stream);
}

TEST(Score, PlaysPartsInOrderWithTheNotesOfTheirChords) {
  const Score score = Read(
      "tempo 60\n"
      "order first second\n"
      "chord  Low   A2 E3\n"
      "chord  High  A4 E5\n"
      "part second\n"
      "chords High\n"
      "flute 0.5 1 . 2, / . . . .\n"
      "part first\n"
      "chords Low High\n"
      "flute 1 * . . . . . . .\n");
  EXPECT_DOUBLE_EQ(score.length, 12);
  const std::vector<Note>& notes = score.notes.at("flute");
  ASSERT_EQ(notes.size(), 6u);
  EXPECT_DOUBLE_EQ(notes[0].pitch, 110);
  EXPECT_DOUBLE_EQ(notes[2].start, 4);
  EXPECT_DOUBLE_EQ(notes[2].pitch, 440);
  EXPECT_DOUBLE_EQ(notes[4].length, 1);
  EXPECT_NEAR(notes[5].pitch, 329.63, 0.01);
  EXPECT_DOUBLE_EQ(notes[5].length, 0.5);
}

TEST(Score, SaysWhereItIsWrong) {
  for (const char* text :
       {"step 1\nharp 1 H3", "step 1\nharp 1 D4 | D4", "step 1\nharp loud D4", "room 1\nharp 1 2"}) {
    try {
      Read(text);
      ADD_FAILURE() << text;
    } catch (const ScoreError& error) {
      EXPECT_EQ(std::string(error.what()).substr(0, 7), "line 2:") << error.what();
    }
  }
}

TEST(Mix, ALoopHasNoSeam) {
  const Stereo loop =
      Mix(Read("tempo 120\nroom 0.5\nloop\npad 1 A3 . . . A4 . . .\nharp 1 . . . . . . E4 ."));
  EXPECT_EQ(loop.Size(), std::size_t{2 * kRate});
  float largestStep = 0;
  for (std::size_t i = 1; i < loop.Size(); ++i) {
    largestStep = std::max(largestStep, std::abs(loop.left[i] - loop.left[i - 1]));
  }
  EXPECT_LT(std::abs(loop.left.front() - loop.left.back()), largestStep);
  EXPECT_GT(std::abs(loop.left.front()), 0);
}

TEST(Mix, EndsInSilenceAtTheLoudnessAskedFor) {
  const Stereo sound = Mix(Read("step 0.1\nroom 0.3\nloudness -25\nmarimba 0.4 D5 F#5 A5"));
  EXPECT_NEAR(LoudnessOf(sound), -25, 0.1);
  EXPECT_LT(std::abs(sound.left.back()), 0.001f);
}

}  // namespace
}  // namespace velomir::sound
