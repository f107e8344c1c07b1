// The client's LZMA container: a magic number, the LZMA properties, the size of the content, and one LZMA stream without an end
// marker. From the properties on, it is a classic .lzma file. These functions may run on any thread.
#pragma once
#include <optional>
#include <span>

#include "engine/binding/marshal.h"

namespace dance::lzma_container {

inline constexpr std::uint8_t magic[] = {0x64, 0xA8, 0xD2, 0x63, 0x58, 0x42};
inline constexpr std::size_t headerSize = sizeof magic + 13;
/// The limit for the content. Unpacking takes up to as much memory again.
inline constexpr std::int64_t largest = 192 << 20;

bool is(std::span<const std::uint8_t> bytes);
Bytes pack(std::span<const std::uint8_t> content);
/// Nothing if the bytes aren't a container. Throws if it is damaged, or if its content is larger than `most`.
std::optional<Bytes> unpack(std::span<const std::uint8_t> container, std::int64_t most = largest);

}  // namespace dance::lzma_container
