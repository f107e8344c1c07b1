#pragma once
#include <cstdint>
#include <string>

namespace server {

/// Returns the guild's name, which is empty for a player without a guild.
std::string guildName(std::int32_t id);

}  // namespace server
