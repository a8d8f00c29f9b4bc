/*
 * Reads a written score and works out when, how long and how high each note sounds. Reader first
 * collects settings, chords and parts from the text, and only then plays the parts in order, so
 * chords may be defined after the lines that use them, and the last tempo holds for the whole
 * score. While playing, score_.length is the clock: it moves on after each part, and the notes of
 * the next one start from there.
 */
#include "score.h"

#include <fmt/core.h>

#include <algorithm>
#include <cmath>
#include <sstream>
#include <string_view>
#include <utility>

namespace velomir::sound {
namespace {

using Words = std::vector<std::string>;

// One instrument's steps in a part.
struct Line {
  std::string instrument;
  double loudness = 0;
  Words steps;
  // Where the line starts in the text, so that errors found while playing can still point to it.
  int number = 0;
};

struct Part {
  Words chords;  // one for each bar
  std::vector<Line> lines;
};

int SemitoneOf(char letter) {
  // The place of a letter is its distance from C in semitones: C is 0, E is 4, F is 5, B is 11. A
  // letter that isn't found becomes -1 as well.
  constexpr std::string_view kLetters = "C D EF G A B";
  return letter == ' ' ? -1 : int(kLetters.find(letter));
}

class Reader {
 public:
  Score Read(std::istream& text) {
    for (std::string line; std::getline(text, line);) {
      ++number_;
      // A remark needs two spaces before its #, so the sharp in C#4 stays part of the note.
      std::istringstream stream(line.substr(0, line.find("  #")));
      Words words;
      for (std::string word; stream >> word;) words.push_back(word);
      if (!words.empty() && words[0][0] != '#') ReadLine(words);
    }
    // Without an order, only the part without a name is played, which takes the lines written
    // before any "part".
    if (order_.empty()) order_ = {""};
    for (const std::string& name : order_) Play(name);
    return std::move(score_);
  }

 private:
  [[noreturn]] void Fail(const std::string& problem) const {
    throw ScoreError(fmt::format("line {}: {}", number_, problem));
  }

  // A missing word and one that doesn't start with a number both throw inside the try, and end in
  // the same message.
  double Number(const Words& words) const {
    try {
      return std::stod(words.at(1));
    } catch (const std::exception&) {
      Fail(fmt::format("'{}' needs a number", words[0]));
    }
  }

  void ReadLine(const Words& words) {
    const std::string& first = words[0];
    const Words rest(words.begin() + 1, words.end());
    if (first == "tempo") {
      // A step is half a beat: tempo 120 gives 0.25 seconds, and a bar of eight steps takes 2.
      step_ = 30 / Number(words);
    } else if (first == "step") {
      step_ = Number(words);
    } else if (first == "room") {
      score_.room = Number(words);
    } else if (first == "loudness") {
      score_.loudness = Number(words);
    } else if (first == "loop") {
      score_.isLoop = true;
    } else if (first == "order") {
      order_ = rest;
    } else if (first == "chord" && words.size() > 2) {
      chords_[words[1]] = Words(words.begin() + 2, words.end());
    } else if (first == "part" && words.size() == 2) {
      // A name that comes again goes on with the same part. The pointer stays good while parts are
      // added, since a map doesn't move its elements.
      part_ = &parts_[words[1]];
    } else if (first == "chords") {
      part_->chords = rest;
    } else if (first == "|") {
      if (part_->lines.empty()) Fail("nothing to go on with");
      AddSteps(part_->lines.back(), rest);
    } else {
      // Any other first word is taken for an instrument; whether it exists is checked in Mix.
      // Number fails if there is no second word, so begin() + 2 below stays in range.
      Line line{first, Number(words), {}, number_};
      AddSteps(line, Words(words.begin() + 2, words.end()));
      part_->lines.push_back(line);
    }
  }

  // Checks a bar only when a "|" closes it, so the steps after the last one may be fewer. Holds
  // and rests count as steps too.
  void AddSteps(Line& line, const Words& words) {
    int inBar = 0;
    for (const std::string& word : words) {
      if (word != "|") {
        line.steps.push_back(word);
        ++inBar;
      } else if (std::exchange(inBar, 0) != kStepsInBar) {
        Fail(fmt::format("a bar has {} steps", kStepsInBar));
      }
    }
  }

  void Play(const std::string& name) {
    const auto part = parts_.find(name);
    if (part == parts_.end()) Fail(fmt::format("no part is called '{}'", name));
    // Chords decide the length, eight steps each, so four chords make 32 steps. Without any, the
    // longest line does.
    std::size_t steps = part->second.chords.size() * kStepsInBar;
    if (steps == 0) {
      for (const Line& line : part->second.lines) steps = std::max(steps, line.steps.size());
    }
    for (const Line& line : part->second.lines) {
      number_ = line.number;
      PlayLine(line, part->second.chords, steps);
    }
    score_.length += steps * step_;
  }

  // A line that is shorter than a part with chords starts again.
  void PlayLine(const Line& line, const Words& chords, std::size_t steps) {
    if (line.steps.empty()) Fail("no notes");
    std::vector<Note>& notes = score_.notes[line.instrument];
    std::vector<Note> sounding;
    // Without chords a line ends after its own steps and isn't repeated; with them, a longer line
    // is cut off.
    const std::size_t last = chords.empty() ? line.steps.size() : steps;
    // Goes one step past the end, where a "/" is put in to finish what still sounds. A note is
    // stored only when the next word other than "." comes: "C4 . . /" with steps of 0.25 gives a
    // length of 0.75.
    for (std::size_t i = 0; i <= last; ++i) {
      const std::string word = i == last ? "/" : line.steps[i % line.steps.size()];
      if (word == ".") continue;
      const double now = score_.length + i * step_;
      for (Note& note : sounding) {
        note.length = now - note.start;
        notes.push_back(note);
      }
      sounding.clear();
      // The extra last step is always "/", so the chords are never read past their end. A held
      // note keeps the chord of the bar it started in.
      if (word != "/") sounding = NotesOf(word, chords.empty() ? "" : chords[i / kStepsInBar]);
      for (Note& note : sounding) {
        note.start = now;
        note.loudness *= line.loudness;
      }
    }
  }

  std::vector<Note> NotesOf(const std::string& word, const std::string& chord) const {
    // What follows the star goes to each note: "*," on a chord of three becomes "1,", "2," and
    // "3,".
    if (word[0] == '*') {
      std::vector<Note> notes;
      for (std::size_t i = 1; i <= ChordOf(chord).size(); ++i) {
        notes.push_back(NoteOf(std::to_string(i) + word.substr(1), chord));
      }
      return notes;
    }
    std::vector<Note> notes;
    std::istringstream stream(word);
    for (std::string note; std::getline(stream, note, '+');) notes.push_back(NoteOf(note, chord));
    return notes;
  }

  const Words& ChordOf(const std::string& name) const {
    const auto chord = chords_.find(name);
    if (chord == chords_.end()) Fail(fmt::format("no chord is called '{}'", name));
    return chord->second;
  }

  Note NoteOf(const std::string& word, const std::string& chord) const {
    const std::size_t glide = word.find('~');
    Note note;
    note.pitch = PitchOf(word.substr(0, glide), chord);
    // "C4~G4" slides from C4 to G4; without a "~" the pitch stays the same.
    note.pitchAtEnd = glide == std::string::npos ? note.pitch : PitchOf(word.substr(glide + 1), chord);
    return note;
  }

  // C4 to B4 is the octave in the middle. A number is that note of the chord; ' and , move it by an octave.
  double PitchOf(const std::string& word, const std::string& chord) const {
    if (word.empty()) Fail("a note is missing");
    if (std::isdigit(static_cast<unsigned char>(word[0]))) {
      const Words& notes = ChordOf(chord);
      const std::size_t at = word[0] - '0';
      if (at < 1 || at > notes.size()) Fail(fmt::format("{} has no note {}", chord, word));
      const auto octaves =
          std::count(word.begin(), word.end(), '\'') - std::count(word.begin(), word.end(), ',');
      // The notes of a chord must be names: a number among them would look for a chord with an
      // empty name and fail, so this can't go round forever. "2'" is the second note at twice its
      // pitch.
      return PitchOf(notes[at - 1], "") * std::pow(2, octaves);
    }
    int semitone = SemitoneOf(word[0]);
    // A letter first and a digit last make at least two characters, so word[1] below exists.
    if (semitone < 0 || !std::isdigit(static_cast<unsigned char>(word.back()))) {
      Fail(fmt::format("'{}' is no note", word));
    }
    semitone += word[1] == '#' ? 1 : word[1] == 'b' ? -1 : 0;
    // Counts from A4 at 440, whose semitone is 9. C5 is one octave up and 9 semitones down: 440 *
    // 2^0.25 = 523.25.
    return 440 * std::pow(2, (word.back() - '4') + (semitone - 9) / 12.0);
  }

  static constexpr int kStepsInBar = 8;

  Score score_;
  double step_ = 0.5;
  int number_ = 0;
  std::map<std::string, Words> chords_;
  std::map<std::string, Part> parts_;
  // Must stay below parts_, because members are set up in the order they are declared.
  Part* part_ = &parts_[""];
  Words order_;
};

}  // namespace

Score ReadScore(std::istream& text) {
  return Reader().Read(text);
}

}  // namespace velomir::sound
