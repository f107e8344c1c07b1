// The engine's version, for reports.
#pragma once
#include <string_view>

namespace dance {

inline constexpr std::string_view engineVersion = "1.0";

}  // namespace dance
