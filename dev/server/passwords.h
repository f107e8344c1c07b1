// Passwords and tokens are stored as hashes, from which nobody can get them back.
#pragma once
#include <string>

namespace server {

std::string sealedPassword(const std::string& password);
bool isPassword(const std::string& typed, const std::string& sealed);

std::string newToken();
std::string digestOf(const std::string& token);

}  // namespace server
