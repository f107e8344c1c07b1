// Asset bundles: zip files that the client opens from memory.
#pragma once
#include "formats.h"

namespace pack {

Bytes bundleOf(const Files& files);

}  // namespace pack
