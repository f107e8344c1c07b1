// Texts are UTF-8, except where positions in them matter: there they are UTF-16, since scripts and older data count in UTF-16
// units. A character outside the Basic Multilingual Plane takes two of these. To scripts, both are texts.
#pragma once
#include <string>
#include <string_view>

#include "engine/binding/marshal.h"

namespace dance {

bool isAscii(std::string_view text);

/// The character at a byte, and how many bytes it takes. Each byte that isn't valid UTF-8 reads as U+FFFD.
struct Character {
  char32_t code;
  int bytes;
  int units() const { return code > 0xFFFF ? 2 : 1; }
};
Character characterAt(std::string_view text, std::size_t byte);
void appendCharacter(std::string& text, char32_t character);
void appendUnits(std::u16string& units, char32_t character);

std::u16string toUtf16(std::string_view text);
/// A surrogate without its partner reads as U+FFFD.
std::string toUtf8(std::u16string_view units);

template <>
struct Type<std::u16string_view> {
  static constexpr std::string_view name = Type<std::string_view>::name;
  static void push(lua_State* L, std::u16string_view v) { dance::push(L, toUtf8(v)); }
  static int fit(lua_State* L, int i) { return Type<std::string_view>::fit(L, i); }
};
template <>
struct Type<std::u16string> : Type<std::u16string_view> {
  static std::u16string get(lua_State* L, int i) { return toUtf16(Type<std::string_view>::get(L, i)); }
};

}  // namespace dance
