// Writes the bundles of the dance preview: one for each clip, and one for the cameras. Each move of the game has a clip and
// a second one that leads over to it, both for boys and for girls. The other clips and the cameras come from the folder
// "preview".
#pragma once
#include "formats.h"

namespace pack {

void writePreview(const std::filesystem::path& folder, const Bytes& moves, const Files& more);

}  // namespace pack
