// Decodes a message and encodes it again, value by value, to test the client's codec.
#pragma once
#include <string>

namespace server {

/// Takes any structure of the compact protocol.
std::string writtenAnew(std::string structure);

}  // namespace server
