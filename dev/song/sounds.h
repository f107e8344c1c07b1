// From scores to samples.
#pragma once
#include <cstdint>

#include "score.h"

namespace song {

constexpr int rate = 44100;
/// For one ear: both hear the same.
std::vector<std::int16_t> play(const Score& score);

}  // namespace song
