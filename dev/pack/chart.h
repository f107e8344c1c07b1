// Checks the songs' charts, because the client reads a chart as far as it can: notes after a mistake would be missing without a
// word, and a time that isn't a number would be 0.
#pragma once
#include "formats.h"

namespace pack {

/// Throws if the chart has a mistake. The message names the line.
void checkChart(const Bytes& text);

}  // namespace pack
