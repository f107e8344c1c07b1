// Texts are UTF-8 everywhere. Here are the other encodings, and positions in UTF-16 units, which is how scripts and
// older data count: a character outside the Basic Multilingual Plane has two of them.
#pragma once
#include <string>
#include <string_view>

#include "engine/binding/class_table.h"

namespace dance {

bool isAscii(std::string_view text);

/// The character at a byte, with the bytes it takes. Each byte that is no UTF-8 reads as U+FFFD.
struct Character {
  char32_t code;
  int bytes;
  int units() const { return code > 0xFFFF ? 2 : 1; }
};
Character characterAt(std::string_view text, std::size_t byte);
void appendCharacter(std::string& text, char32_t character);
void appendUnits(std::u16string& units, char32_t character);

std::u16string toUtf16(std::string_view text);
/// A unit without its partner reads as U+FFFD.
std::string toUtf8(std::u16string_view units);
/// Bytes of any origin as a text.
std::string validUtf8(std::string_view bytes);

/// A text's length in units.
int unitCount(std::string_view text);
/// The byte at which a unit starts; npos past the end. The second unit of a character counts as its first, so that the
/// pieces of a cut text always join to the whole.
std::size_t byteOfUnit(std::string_view text, int unit);

/// So many units from a position on, or all of them. Less than that, or a negative number, throws std::out_of_range.
std::string_view substring(std::string_view text, int start, int count);
std::string_view substringFrom(std::string_view text, int start);
std::string inserted(std::string_view text, int at, std::string_view more);

/// The Unicode classes that scripts ask about.
bool isSpace(char32_t character);
bool isNumeric(char32_t character);
/// Not empty, and nothing but numeric characters.
bool isNumeric(std::string_view text);

struct EncodingRow;

/// One text encoding, as scripts hold it.
class Encoding : public Object {
  PLAIN_CLASS(Encoding, Object)
 public:
  explicit Encoding(const EncodingRow& row) : row_(row) {}
  /// An unknown name or code page throws.
  static Shared<Encoding> named(std::string_view name);
  static Shared<Encoding> ofCodePage(int codePage);

  /// Characters that the encoding lacks become "?".
  Bytes encode(std::string_view text) const;
  /// Bytes that stand for nothing become U+FFFD.
  std::string decode(std::string_view bytes) const;

 private:
  const EncodingRow& row_;
};

}  // namespace dance
