// Reads and writes picture files. Failures are exceptions that tell the reason.
#pragma once
#include <span>

#include "engine/drawing/texture.h"

namespace dance {

Bytes encodePng(const Picture& picture);
/// Quality 0 to 100.
Bytes encodeJpeg(const Picture& picture, int quality = 75);
/// Flags: 1 full floats instead of half ones; 2 ZIP, 4 RLE, 8 PIZ compression.
Bytes encodeExr(const Picture& picture, int flags = 0);

/// Reads a PNG or JPEG file into the picture, which takes its size. If the file is broken, the picture stays as it is. Files
/// may come from other players, so one whose pixels would fill the memory is refused before they are read.
void decodePicture(std::span<const std::uint8_t> file, Picture& into);
/// For callers that go on without the picture: failures are only logged. Returns whether the file could be read.
bool tryDecodePicture(std::span<const std::uint8_t> file, Picture& into);

}  // namespace dance
