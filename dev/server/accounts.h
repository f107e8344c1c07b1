// The account service. It answers in JSON, and gets what the player typed as fields of the query:
//
//   /account/check?name=player_01                                {"valid": "Y"}, or "N" if the name is taken or not allowed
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

/// Handles the paths listed above; returns nullopt for any other. `gameServer` is the game server's address.
std::optional<std::string> accountService(World& world, const std::string& path, const Fields& fields,
                                          const std::string& gameServer);

/// Whether the account has this password. Hashing takes a while, so this locks the world only to find the account.
bool isOwner(World& world, const std::string& name, const std::string& password);
/// Finds the player who was given the token, or nobody.
Person* ownerOf(World& world, const std::string& token);

/// The names of pictures and voices contain their owner's ID: "20240105_213004_ID_1_3.bytes". He sends and deletes them as
/// "20240105_213004_ID_1_3.PROOF.bytes", with the proof from his welcome. Returns the name without the proof, or an empty text
/// if the proof is wrong.
std::string provenName(World& world, const std::string& name);

}  // namespace server
