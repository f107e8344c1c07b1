// Turns scores into samples.
#pragma once
#include <cstdint>

#include "score.h"

namespace song {

constexpr int rate = 44100;
/// Returns the samples of a single channel: both ears hear the same.
std::vector<std::int16_t> play(const Score& score);

}  // namespace song
