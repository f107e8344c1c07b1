// Readable scores. Blanks and line ends between the notes are free:
//
//   tempo 124        beats a minute
//   steps 2          of a beat
//
//   voice bell 0.5   its sound, see sounds.cpp, and how loud it is
//     a4 - c5 .  a3+e4 . . .
//
// A step is a note, a chord of notes with + between, - to go on with the last, or a dot for a rest. A drum's note is an x. A
// voice that is shorter than the longest starts over.
#pragma once
#include <string>
#include <vector>

namespace song {

struct Note {
  double begin, length;  // in seconds
  double pitch;          // in vibrations a second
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

/// Throws what it can't read, with its line.
Score readScore(const std::string& text);

}  // namespace song
