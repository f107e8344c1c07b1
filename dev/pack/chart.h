// The songs' charts. The client reads what it can of one: notes behind a mistake would be missing without a word, and a time that
// is no number would be 0.
#pragma once
#include "formats.h"

namespace pack {

/// Throws what is wrong, with its line.
void checkChart(const Bytes& text);

}  // namespace pack
