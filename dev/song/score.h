// Scores as readable texts. Notes can be separated by any blanks and line ends:
//
//   tempo 124        beats per minute
//   steps 2          per beat
//
//   voice bell 0.5   its sound, see sounds.cpp, and how loud it is
//     a4 - c5 .  a3+e4 . . .
//
// A step is a note, a chord of notes joined by "+", a "-" to hold the notes before it, or a "." for a rest. A drum's note is an
// "x". A voice that is shorter than the longest one starts over.
#pragma once
#include <string>
#include <vector>

namespace song {

struct Note {
  double begin, length;  // in seconds
  double pitch;          // in hertz
};
struct Voice {
  std::string sound;
  double loudness;
  std::vector<Note> notes;
};
struct Score {
  double length = 0;  // in seconds
  std::vector<Voice> voices;
};

/// Throws if it can't read the text. The message names the line.
Score readScore(const std::string& text);

}  // namespace song
