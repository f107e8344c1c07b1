#pragma once
#include <cstdint>
#include <string>

namespace server {

/// Empty for a player without a guild.
std::string guildName(std::int32_t id);

}  // namespace server
