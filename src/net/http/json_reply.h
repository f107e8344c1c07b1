// Replies of web services as host tables and lists.
#pragma once
#include <string>
#include <string_view>

#include "engine/binding/any.h"

namespace dance {

/// An object becomes a Map, an array a List<Any>, a number a double. Nothing for text that is neither object
/// nor array. Services escape once more than JSON asks for: their texts, or the reply as a whole. Such
/// escapes are resolved as well.
Any readJson(std::string_view text);

/// Resolves the escapes that patterns know. Throws for one that they do not.
std::string unescaped(std::string_view text);

}  // namespace dance
