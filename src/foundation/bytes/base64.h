// Base64 with the standard alphabet, padding and no line breaks.
#pragma once
#include <span>

#include "engine/binding/marshal.h"

namespace dance {

std::string toBase64(std::span<const std::uint8_t> bytes);
/// White space is passed over; anything else that is malformed throws.
Bytes fromBase64(std::string_view text);

}  // namespace dance
