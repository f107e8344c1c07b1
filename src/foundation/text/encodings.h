// Positions in texts, counted in UTF-16 units, and the conversion to and from other encodings.
#pragma once
#include <string>
#include <string_view>

#include "engine/binding/class_table.h"
#include "engine/binding/utf16.h"

namespace dance {

/// Makes a valid text of any bytes: each byte that isn't UTF-8 becomes U+FFFD.
std::string validUtf8(std::string_view bytes);

/// A text's length in units.
int unitCount(std::string_view text);
/// The byte at which a unit starts; npos past the end. The second unit of a character counts as its first, so that the pieces
/// of a cut text can always be joined again.
std::size_t byteOfUnit(std::string_view text, int unit);

/// `count` units from a position on, or all the rest. A range outside the text throws std::out_of_range.
std::string_view substring(std::string_view text, int start, int count);
std::string_view substringFrom(std::string_view text, int start);
std::string inserted(std::string_view text, int at, std::string_view more);

/// Whether Unicode counts the character as white space, or as a number.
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
  /// Bytes that are not valid in the encoding become U+FFFD.
  std::string decode(std::string_view bytes) const;

 private:
  const EncodingRow& row_;
};

}  // namespace dance
