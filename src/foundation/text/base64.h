// Base64 with the standard alphabet and "=" as padding (RFC 4648).
#pragma once
#include <string>
#include <string_view>

#include "engine/binding/marshal.h"

namespace dance {

std::string toBase64(std::string_view bytes);
/// White space is skipped. Anything else that is not Base64 throws std::invalid_argument.
Bytes fromBase64(std::string_view text);

}  // namespace dance
