// Passwords and tokens are kept in a form from which nobody gets them back.
#pragma once
#include <string>

namespace server {

std::string sealedPassword(const std::string& password);
bool isPassword(const std::string& typed, const std::string& sealed);

std::string newToken();
std::string digestOf(const std::string& token);

}  // namespace server
