// Pictures as files. What can not be read or written is a failure with its reason.
#pragma once
#include <span>

#include "engine/drawing/texture.h"

namespace dance {

Bytes encodePng(const Picture& picture);
/// Quality 0 to 100.
Bytes encodeJpeg(const Picture& picture, int quality = 75);
/// Flags: 1 full floats instead of half ones; 2 ZIP, 4 RLE, 8 PIZ compression.
Bytes encodeExr(const Picture& picture, int flags = 0);

/// Reads a PNG or JPEG file; the picture takes its size, and stays as it is when the file is broken. Files come from other
/// players too, so one whose pixels would fill the memory is refused before they are read.
void decodePicture(std::span<const std::uint8_t> file, Picture& into);
/// For scripts, which go on without the picture: the log tells why. Answers whether it could.
bool tryDecodePicture(std::span<const std::uint8_t> file, Picture& into);

}  // namespace dance
