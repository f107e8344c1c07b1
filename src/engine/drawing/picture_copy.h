// Copies of textures that can only be shown, such as render targets and pictures whose pixels were dropped.
#pragma once
#include "engine/drawing/texture.h"

namespace dance {

/// A picture of the same size, whose pixels can be read.
Shared<Picture> readableCopy(Texture& shown);

}  // namespace dance
