// Operations on texts by the rules of language instead of byte by byte. The rules are those that all languages share.
#pragma once
#include <string>
#include <string_view>

namespace dance::culture {

/// The first place where `what` occurs, in UTF-16 units, or -1. An accented letter is the same whether it is written as one
/// character or as a letter and a separate accent.
int find(std::string_view text, std::string_view what);
bool startsWith(std::string_view text, std::string_view what);
bool endsWith(std::string_view text, std::string_view what);

/// By dictionary order: below 0 when `a` comes first, above 0 when `b` does, 0 when they are equal.
int compare(std::string_view a, std::string_view b);

/// These convert character by character. Texts that differ only in letter case are equal once they are folded.
std::string folded(std::string_view text);
std::string lower(std::string_view text);
std::string upper(std::string_view text);

/// `form` is a Unicode normalisation form by its usual number: 1 for C, 2 for D, 5 for KC, 6 for KD.
std::string normalized(std::string_view text, int form);
/// Each letter and its accents as one character, as fonts have them: form C.
std::u16string composed(const std::u16string& text);

}  // namespace dance::culture
