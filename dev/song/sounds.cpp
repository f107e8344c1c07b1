#include "sounds.h"

#include <algorithm>
#include <cmath>
#include <random>
#include <stdexcept>

namespace song {

namespace {

struct Sound {
  const char* name;
  double tones[5];  // how loud each multiple of the pitch is
  double noise;
  double rise, fall;  // seconds until it is loud, and until less than half of that is left
  double drop;        // how much higher its pitch begins: 1 is twice as high
};
constexpr Sound sounds[] = {
    {"lead", {1, 0.4, 0.3, 0.1, 0.05}, 0, 0.004, 0.22, 0},
    {"bell", {1, 0, 0.3, 0, 0.15}, 0, 0.002, 0.3, 0},
    {"pad", {1, 0.3, 0.12, 0.05, 0}, 0, 0.12, 4, 0},
    {"bass", {1, 0.6, 0.25, 0.1, 0.05}, 0, 0.004, 0.3, 0},
    {"kick", {1, 0, 0, 0, 0}, 0.02, 0.001, 0.07, 3},
    {"snare", {0.3, 0, 0, 0, 0}, 0.7, 0.001, 0.05, 0.5},
    {"hat", {0, 0, 0, 0, 0}, 1, 0.001, 0.015, 0},
};

const Sound& soundNamed(const std::string& name) {
  for (auto& sound : sounds)
    if (name == sound.name) return sound;
  throw std::runtime_error("unknown sound " + name);
}

void add(const Note& note, const Sound& sound, double loudness, std::vector<double>& mix) {
  constexpr double end = 0.04;  // a note fades out in this time after its end, or earlier when the whole piece ends
  static std::minstd_rand numbers;
  std::uniform_real_distribution<double> noise(-1, 1);
  const bool drum = sound.noise > 0;
  const double pitch = drum ? 55 : note.pitch;
  const auto begin = std::size_t(note.begin * rate);
  const auto count = std::min(std::size_t((note.length + end) * rate), mix.size() - std::min(begin, mix.size()));
  double turn = 0;
  for (std::size_t i = 0; i < count; ++i) {
    const double time = double(i) / rate;
    turn += pitch * (1 + sound.drop * std::exp(-time * 40)) / rate;
    double value = sound.noise * noise(numbers);
    for (int tone = 0; tone < 5; ++tone)
      if (sound.tones[tone] > 0) value += sound.tones[tone] * std::sin(2 * M_PI * turn * (tone + 1));
    const double fades = std::min({time / sound.rise, std::exp(-time / sound.fall), (double(count) / rate - time) / end});
    mix[begin + i] += value * fades * loudness;
  }
}

}  // namespace

std::vector<std::int16_t> play(const Score& score) {
  std::vector<double> mix(std::size_t(score.length * rate));
  for (auto& voice : score.voices)
    for (auto& note : voice.notes) add(note, soundNamed(voice.sound), voice.loudness, mix);
  std::vector<std::int16_t> samples;
  for (const double value : mix) samples.push_back(std::int16_t(std::lround(std::tanh(value) * 32767)));
  return samples;
}

}  // namespace song
