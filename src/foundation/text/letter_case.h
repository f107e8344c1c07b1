#pragma once
#include <string>
#include <string_view>

namespace dance {

/// In small letters, of any script that has them.
std::string lowered(std::string_view text);

}  // namespace dance
