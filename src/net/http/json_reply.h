// Turns the replies of web services into maps and lists.
#pragma once
#include <string>
#include <string_view>

#include "engine/binding/any.h"

namespace dance {

/// An object becomes a Map, an array a List<Any>, a number a double. Returns nothing when the text is neither an object nor an
/// array. Some services escape their texts, or the whole reply, a second time; these escapes are resolved as well. Throws
/// when the text can't be read and has unknown escapes.
Any readJson(std::string_view text);

/// Resolves the character escapes of regular expressions. Throws when it meets an unknown one.
std::string unescaped(std::string_view text);

}  // namespace dance
