// Texts with numbered placeholders: "{0,3:D2}" is argument 0, at least 3 wide, in the format D2. A negative width aligns to the
// left, doubled braces stand for single ones.
#pragma once
#include <string>
#include <string_view>

#include "engine/binding/any.h"
#include "foundation/text/number_text.h"

namespace dance {

/// A value as a text. The format is for numbers and dates; null gives an empty text.
std::string textOf(const Any& value, std::string_view format = {});

/// Appends to `out`. A wrong format, or a placeholder without an argument, throws FormatError; the text in front of it has been
/// appended by then.
void formatInto(std::string& out, std::string_view format, const AnyList& arguments);

template <class... A>
std::string formatText(std::string_view format, const A&... arguments) {
  std::string out;
  formatInto(out, format, {Any(arguments)...});
  return out;
}

}  // namespace dance
