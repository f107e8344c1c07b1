// Addresses as they are sent and as they are shown.
#pragma once
#include <string>
#include <string_view>

namespace dance {

/// With every character escaped that no address may hold: spaces, control characters, other alphabets. Escapes that
/// are there already stay.
std::string sendable(std::string_view url);

/// Anything as a value of a form or a query.
std::string formValue(std::string_view text);

/// Whether it names a scheme and a host, or a file.
bool wellFormed(std::string_view url);

/// Whether a value of this name stays out of logs and reports: passwords, tokens, keys, signatures, sessions, places, and the
/// ids that a device keeps for life.
bool secretName(std::string_view name);

/// For every log line: without the values of such names.
std::string masked(std::string_view url);

}  // namespace dance
