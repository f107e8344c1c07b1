// Sends back what it was sent, each value read and written anew: for tests of the client's codec.
#pragma once
#include <string>

namespace server {

/// Of any structure of the compact protocol.
std::string writtenAnew(std::string structure);

}  // namespace server
