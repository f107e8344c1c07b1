#include "data/codec/lua_source.h"

#include <charconv>

#include "foundation/text/number_text.h"
#include "foundation/text/parse.h"
#include "foundation/text/replace.h"

namespace dance {

namespace {

std::string variable(int depth) { return "v" + std::to_string(depth); }

/// Puts any bytes between double quotes. Those for which `plain` returns false are written as \xNN.
template <class F>
std::string quoted(std::string_view bytes, const F& plain) {
  std::string out = "\"";
  for (const char c : bytes) {
    if (c == '"' || c == '\\')
      out += {'\\', c};
    else if (plain(c))
      out += c;
    else
      out += {'\\', 'x', "0123456789ABCDEF"[c >> 4], "0123456789ABCDEF"[c & 15]};
  }
  return out + '"';
}
std::string quotedKey(std::string_view text) {
  return quoted(text, [](char c) { return c >= ' '; });
}
std::string quotedBytes(std::string_view bytes) {
  return quoted(bytes, [](char c) { return c >= ' ' && c < 0x7f; });
}

/// Whether Lua reads a backslash and the beginning of `rest` as an escape sequence.
bool beginsEscape(std::string_view rest) {
  unsigned value = ~0u;
  const auto digits = [&](std::size_t from, std::size_t most, int base) {
    const auto number = rest.substr(from, most);
    return std::size_t(std::from_chars(number.data(), number.data() + number.size(), value, base).ptr - number.data());
  };
  if (rest.starts_with('x')) return digits(1, 2, 16) == 2;
  if (rest.starts_with("u{")) {
    const auto count = digits(2, rest.npos, 16);
    return count > 0 && value <= 0x10FFFF && rest.substr(2 + count).starts_with('}');
  }
  if (digits(0, 3, 10)) return value <= 255;
  return !rest.empty() && std::string_view("abfnrtvz\\\"").find(rest[0]) != rest.npos;
}

/// A line break written out as \n or \r stays as it is. Other backslashes are doubled. In a text with real line breaks, those
/// that begin an escape sequence stay single, too.
std::string quotedText(std::string_view value) {
  std::string text(trimmed(value));
  const auto replaceAll = [&](std::string_view old, std::string_view with) { text = replaced<char>(text, old, with); };
  replaceAll("\\n", "**n**");
  replaceAll("\\r", "**r**");
  replaceAll("\r", "\\r");
  replaceAll("\n", "\\n");
  if (text.find("\\r") == text.npos && text.find("\\n") == text.npos) replaceAll("\\", "\\\\");
  replaceAll("**n**", "\\n");
  replaceAll("**r**", "\\r");
  replaceAll("'", "\"");
  std::string out = "'";
  for (std::size_t i = 0; i < text.size(); ++i) {
    out += text[i];
    if (text[i] != '\\') continue;
    // Lua can't load a file with a single backslash that begins no escape sequence.
    out += beginsEscape(std::string_view(text).substr(i + 1)) ? text[++i] : '\\';
  }
  return out + "'";
}

}  // namespace

std::string LuaSource::module(bool returnsClass) const {
  std::string variables;
  for (int i = 0; i < variables_; ++i) variables += (i ? "," : "") + variable(i);
  return "local a = {}\nfunction a:read()\nlocal " + variables + "\n" + statements_ + "return v0\nend\n" +
         (returnsClass ? "return a\n" : "");
}

int LuaSource::open(const Place& place, ThriftType type, const ThriftCodeClass* structure) {
  const int depth = place.kind == Place::Root ? 0 : place.table + 1;
  variables_ = std::max(variables_, depth + 1);
  const bool isStruct = type == ThriftType::Struct, isMap = type == ThriftType::Map;
  statements_ += variable(depth) + " = " +
                 (isStruct ? structure->name + ":new{}"
                  : isMap  ? "System.Dictionary(any,any)"
                           : "System.List(any)") +
                 "\n";
  return depth;
}

void LuaSource::close(const Place& place, int table) {
  if (place.kind != Place::Root) store(place, variable(table));
}

void LuaSource::store(const Place& place, const std::string& value) {
  statements_ += variable(place.table);
  switch (place.kind) {
    case Place::Field: statements_ += "." + place.field->VarName + " = " + value; break;
    case Place::TextKey: statements_ += ":AddKeyValue(" + quotedKey(place.text) + "," + value + ")"; break;
    case Place::NumberKey: statements_ += ":AddKeyValue(" + std::to_string(place.number) + "," + value + ")"; break;
    default: statements_ += ":Add(" + value + ")";
  }
  statements_ += "\n";
}

// The fields of a new structure are zero, so zeros need no line.

void LuaSource::value(const Place& place, ThriftType, bool v) {
  if (v || place.kind != Place::Field) store(place, v ? "true" : "false");
}
void LuaSource::value(const Place& place, ThriftType, std::int64_t v) {
  if (v || place.kind != Place::Field) store(place, std::to_string(v));
}
void LuaSource::value(const Place& place, ThriftType, double v) {
  if (v != 0 || place.kind != Place::Field) store(place, Number(v).toText());
}
void LuaSource::value(const Place& place, ThriftType, std::string_view v) {
  store(place, place.binary ? quotedBytes(v) : quotedText(v));
}

}  // namespace dance
