// The account service. Its answers are JSON, and its addresses take what the player typed at their end:
//
//   /account/check?name=player_01                            {"valid": "Y"} while nobody has the name
//   /account/register?name=player_01&password=..&repassword=..   {"result": "true"}, or "false" with a "reason" for the player
//   /account/login?name=player_01&password=..                    the same, with the "token" that the game server asks for
//   /account/servers                                             {"servers": [..]}
//
// The first three take their fields in the body of a POST as well.
#pragma once
#include <optional>
#include <string>

#include "forms.h"
#include "world.h"

namespace server {

/// Nothing when the path belongs to others. `gameServer` is where the game's messages go.
std::optional<std::string> accountService(World& world, const std::string& path, const Fields& fields,
                                          const std::string& gameServer);

/// Whether it is the password of that account. Takes a while.
bool isOwner(World& world, const std::string& name, const std::string& password);
/// The player that a token was given to, or nobody.
Person* ownerOf(World& world, const std::string& token);

/// The names of pictures and voices say whose they are: "20240105_213004_ID_1_3.bytes". The player ID sends and deletes them as
/// "20240105_213004_ID_1_3.PROOF.bytes", with the proof of his welcome. Answers the name without it, or nothing from others.
std::string provenName(World& world, const std::string& name);

}  // namespace server
