// The bundles of the dance preview: one for each clip, and one for the cameras. Its dancers know the moves of the game's,
// each with a clip that leads over to it, and what stands in the folder "preview" besides.
#pragma once
#include "formats.h"

namespace pack {

void writePreview(const std::filesystem::path& folder, const Bytes& moves, const Files& more);

}  // namespace pack
