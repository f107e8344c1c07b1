// Random numbers for what only has to look random: sparks, shakes, reels. They are the same in every run, so that pictures of
// two runs can be compared.
#pragma once
#include <cmath>
#include <random>

namespace dance::chance {

inline std::minstd_rand numbers;

inline float between(float one, float other) { return std::lerp(one, other, std::uniform_real_distribution<float>()(numbers)); }
/// A number from 0 to `count` - 1.
inline std::size_t oneOf(std::size_t count) { return std::uniform_int_distribution<std::size_t>(0, count - 1)(numbers); }

}  // namespace dance::chance
