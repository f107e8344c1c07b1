/*
 * Reads a score in two passes. The first turns each word into a setting, a new voice or a step of
 * the latest voice. The second knows the tempo and the longest voice, repeats the shorter ones up
 * to that length and turns steps into notes with times in seconds. Errors from the helpers get
 * their line number in readScore().
 */
#include "score.h"

#include <algorithm>
#include <cmath>
#include <sstream>
#include <stdexcept>

namespace song {

namespace {

/// Reads "a4" or "c#5" as a frequency. The pitch of a drum's "x" doesn't matter.
double pitchOf(const std::string& name) {
  // The position of a key is its distance from c in semitones, and the blanks stand for the
  // sharps: d is 2, a is 9.
  constexpr char keys[] = "c d ef g a b";
  if (name == "x") return 440;
  const auto key = std::string(keys).find(name[0]);
  const bool sharp = name.size() == 3 && name[1] == '#';
  const int octave = name.back() - '0';
  if (key == std::string::npos || name[0] == ' ' || name.size() != (sharp ? 3 : 2) || octave < 0 || octave > 9)
    throw std::runtime_error("unknown note " + name);
  // Counts from a4, which is 440 Hz. For "c#5" the exponent is (0 + 1 - 9) / 12 + 1, a third of an
  // octave, which gives about 554 Hz.
  return 440 * std::exp2((double(key) + sharp - 9) / 12 + octave - 4);
}

struct Step {
  std::vector<double> pitches = {};  // of the notes that begin with this step
  bool held = false;                 // the notes before it go on
};
Step readStep(const std::string& word) {
  if (word == "-") return {.held = true};
  Step step;
  std::istringstream chord(word == "." ? "" : word);
  for (std::string note; std::getline(chord, note, '+');) step.pitches.push_back(pitchOf(note));
  return step;
}

}  // namespace

Score readScore(const std::string& text) {
  double tempo = 120, steps = 1;
  Score score;
  // parts[i] has the steps of score.voices[i], so both lists must grow together.
  std::vector<std::vector<Step>> parts;
  std::istringstream lines(text);
  std::string line, word;
  for (int number = 1; std::getline(lines, line); ++number) {
    std::istringstream words(line);
    try {
      while (words >> word) {
        if (word == "tempo" || word == "steps") {
          if (!(words >> (word == "tempo" ? tempo : steps)) || tempo <= 0 || steps <= 0)
            throw std::runtime_error(word + " needs a number above 0");
        } else if (word == "voice") {
          auto& voice = score.voices.emplace_back();
          if (!(words >> voice.sound >> voice.loudness)) throw std::runtime_error("a voice needs a sound and a loudness");
          parts.emplace_back();
        } else {
          if (parts.empty()) throw std::runtime_error(word + " comes before the first voice");
          parts.back().push_back(readStep(word));
        }
      }
    } catch (const std::runtime_error& failure) {
      throw std::runtime_error("line " + std::to_string(number) + ": " + failure.what());
    }
  }

  std::size_t longest = 0;
  for (auto& part : parts) longest = std::max(longest, part.size());
  // Tempo and steps hold for the whole piece, and the last values win. With tempo 120 and steps 2,
  // a step lasts 0.25 seconds.
  const double step = 60 / tempo / steps;
  score.length = double(longest) * step;
  for (std::size_t i = 0; i < parts.size(); ++i) {
    const auto& part = parts[i];
    // A voice without steps is left out, as the remainders below would divide by zero.
    for (std::size_t at = 0; at < longest && !part.empty(); ++at) {
      // In "a4 - c5 ." the first note ends at step 2. A hold at the start of a voice also prolongs
      // the notes at its end when it starts over, but not beyond the piece.
      std::size_t end = at + 1;
      while (end < longest && part[end % part.size()].held) ++end;
      for (const double pitch : part[at % part.size()].pitches)
        score.voices[i].notes.push_back({double(at) * step, double(end - at) * step, pitch});
    }
  }
  return score;
}

}  // namespace song
