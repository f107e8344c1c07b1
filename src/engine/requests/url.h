// Addresses as they are sent and as they are shown.
#pragma once
#include <string>
#include <string_view>

namespace dance {

/// Escapes all characters that an address can't contain: spaces, control characters, other alphabets. Existing escapes stay.
std::string sendable(std::string_view url);

/// Escapes any text for use as a value in a form or a query.
std::string formValue(std::string_view text);

/// Whether the address has a scheme and a host, or names a file.
bool wellFormed(std::string_view url);

/// Whether values of this name have to stay out of logs and reports: passwords, tokens, keys, signatures, sessions, locations,
/// and the ids that a device keeps for life.
bool secretName(std::string_view name);

/// Returns the address as log lines may show it: without a login, and without the values of secret names.
std::string masked(std::string_view url);

}  // namespace dance
