/*
 * Lowers a text with ICU by the root locale's rules, so the result doesn't depend on the device's
 * language.
 */
#include "foundation/text/letter_case.h"

#include <unicode/locid.h>
#include <unicode/unistr.h>

namespace dance {

std::string lowered(std::string_view text) {
  std::string out;
  return icu::UnicodeString::fromUTF8({text.data(), int(text.size())}).toLower(icu::Locale::getRoot()).toUTF8String(out);
}

}  // namespace dance
