/*
 * Turns JSON text into maps and lists while the parser runs, without building a document tree
 * first. The reader sends its events to a stack of open containers, and each value goes into the
 * innermost one, or becomes the result when none is open. readJson tries the text as it stands and
 * resolves leftover escapes inside each string. If that gives no object or array, it resolves the
 * escapes of the whole text and parses once more.
 */
#include "net/http/json_reply.h"

#include <rapidjson/memorystream.h>
#include <rapidjson/reader.h>

#include "engine/binding/map.h"
#include "foundation/text/encodings.h"

namespace dance {

namespace {

/// Builds the maps and lists while the reader goes through the text.
struct Builder : rapidjson::BaseReaderHandler<rapidjson::UTF8<>, Builder> {
  // The 201st open container makes `open` return false. The reader then stops with an error, and
  // `read` gives nothing.
  static constexpr std::size_t deepest = 200;
  struct Level {
    Shared<Map> map;
    Shared<List<Any>> list;
    std::string key;
  };
  explicit Builder(bool escaped) : escaped(escaped) {}
  bool escaped;  // each text may be escaped a second time
  std::vector<Level> levels;
  Any whole;

  /// A text that contains quotes may be JSON itself, and stays as it is.
  std::string plain(std::string_view text) const {
    // With `escaped` set, a text that still holds a backslash and an n after parsing gets a real
    // line break here.
    if (escaped && text.find('\\') != text.npos && text.find('"') == text.npos) try {
        return unescaped(text);
      } catch (const std::invalid_argument&) {  // the backslash was meant literally
      }
    return std::string(text);
  }

  bool add(Any value) {
    if (levels.empty())
      whole = std::move(value);
    else if (auto& top = levels.back(); top.map)
      top.map->items[top.key] = std::move(value);
    else
      top.list->Add(std::move(value));
    return true;
  }
  bool open(Level level) {
    levels.push_back(std::move(level));
    return levels.size() <= deepest;
  }
  // The level leaves the stack before `add` runs, so the finished container lands in its parent,
  // under the key that the parent's own level has kept. A repeated key replaces the earlier value.
  bool close() {
    const Level level = std::move(levels.back());
    levels.pop_back();
    return add(level.map ? Any(level.map) : Any(level.list));
  }

  bool Null() { return add({}); }
  bool Bool(bool v) { return add(v); }
  bool Double(double v) { return add(v); }
  // Whole numbers become doubles too, so beyond 2^53 they are rounded: 9007199254740993 turns into
  // 9007199254740992.
  bool Int(int v) { return add(double(v)); }
  bool Uint(unsigned v) { return add(double(v)); }
  bool Int64(std::int64_t v) { return add(double(v)); }
  bool Uint64(std::uint64_t v) { return add(double(v)); }
  bool String(const char* text, rapidjson::SizeType size, bool) { return add(plain({text, size})); }
  bool Key(const char* text, rapidjson::SizeType size, bool) {
    levels.back().key = plain({text, size});
    return true;
  }
  bool StartObject() { return open({make<Map>(), nullptr, {}}); }
  bool StartArray() { return open({nullptr, make<List<Any>>(), {}}); }
  bool EndObject(rapidjson::SizeType) { return close(); }
  bool EndArray(rapidjson::SizeType) { return close(); }
};

Any read(std::string_view text, bool escaped) {
  rapidjson::MemoryStream in(text.data(), text.size());
  rapidjson::Reader reader;
  Builder builder(escaped);
  // The iterative parser keeps its state on its own stack instead of recursing, so deeply nested
  // input can't exhaust the call stack.
  const bool good = !reader.Parse<rapidjson::kParseIterativeFlag>(in, builder).IsError();
  return good && builder.whole.object() ? builder.whole : Any();
}

}  // namespace

Any readJson(std::string_view text) {
  // A reply such as {\"a\":1} fails here, since a backslash is not valid outside a string. The
  // second attempt reads {"a":1}, with the escapes inside its strings left to the parser alone.
  const Any reply = read(text, true);
  return reply ? reply : read(unescaped(text), false);
}

std::string unescaped(std::string_view text) {
  const std::u16string in = toUtf16(text);  // each "\u" stands for one of these units
  std::u16string out;
  std::size_t i = 0;
  const auto fail = [] { throw std::invalid_argument("the text holds an unknown escape"); };
  // Reads up to `most` digits at `i` and appends them as one unit. It stops at the first character
  // that is no digit of the base, and fails below `least` digits. Octal 101 gives 1*64 + 0*8 + 1 =
  // 65, an "A".
  const auto number = [&](std::size_t least, std::size_t most, int base) {
    int value = 0;
    std::size_t read = 0;
    for (; read < most && i < in.size(); ++read, ++i) {
      const auto c = in[i];
      const int digit = c >= '0' && c <= '9' ? c - '0' : (c | 32) >= 'a' && (c | 32) <= 'f' ? (c | 32) - 'a' + 10 : base;
      if (digit >= base) break;
      value = value * base + digit;
    }
    if (read < least) fail();
    out += char16_t(value);
  };
  // The two strings pair up by position: "e" is at index 2, and so is \x1b.
  static constexpr std::string_view letters = "abefnrtv", meant = "\a\b\x1b\f\n\r\t\v";
  while (i < in.size()) {
    if (in[i] != '\\') {
      out += in[i++];
      continue;
    }
    if (++i == in.size()) fail();
    const char16_t c = in[i++];
    // Guards the cast to char and isalnum below: U+0161 cut to one byte would be 0x61 and pass for
    // an "a".
    const bool ascii = c < 128;
    // The first octal digit is already consumed, so `i` steps back for `number` to read it again.
    // Further down, a control escape keeps the low five bits of its letter (\cA gives 1), and
    // other letters, digits and the underscore fail, while punctuation stands for itself.
    if (c >= '0' && c <= '7')
      --i, number(1, 3, 8);
    else if (c == 'x' || c == 'u')
      number(c == 'x' ? 2 : 4, c == 'x' ? 2 : 4, 16);
    else if (c == 'c' && i < in.size() && in[i] < 128 && std::isalpha(in[i]))
      out += char16_t(in[i++] & 31);
    else if (const auto at = ascii ? letters.find(char(c)) : letters.npos; at != letters.npos)
      out += char16_t(meant[at]);
    else if (c == '_' || (ascii && std::isalnum(c)))
      fail();
    else
      out += c;
  }
  return toUtf8(out);
}

}  // namespace dance
