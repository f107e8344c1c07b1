// Operations on texts by the rules of language instead of by their bytes: those that hold for all languages alike.
#pragma once
#include <string>
#include <string_view>

namespace dance::culture {

/// The first place where `what` stands, in UTF-16 units; -1 when it does not. Characters that only are written
/// differently, as one or with an accent of its own, are the same.
int find(std::string_view text, std::string_view what);
bool startsWith(std::string_view text, std::string_view what);
bool endsWith(std::string_view text, std::string_view what);

/// In the order of a dictionary: below 0, 0 or above.
int compare(std::string_view a, std::string_view b);

/// Character by character. Folded texts are the same when they differ in nothing but small and capital letters.
std::string folded(std::string_view text);
std::string lower(std::string_view text);
std::string upper(std::string_view text);

/// The Unicode forms by their usual numbers: C 1, D 2, KC 5, KD 6.
std::string normalized(std::string_view text, int form);
/// Each letter and its accents as one character, as fonts have them: form C.
std::u16string composed(const std::u16string& text);

}  // namespace dance::culture
