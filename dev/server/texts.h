// Makes what players have written fit to be shown to others and used as names.
#pragma once
#include <string>
#include <string_view>

namespace server {

constexpr std::size_t longestName = 24;  // characters

/// Returns at most that many characters of the text, in one line, without the tags and control characters that other players'
/// labels would obey. Colours that the text also ends are kept.
std::string harmless(std::string_view text, std::size_t characters);
/// Returns what can be seen of a text: no blanks at its ends, and single ones inside.
std::string trimmed(std::string_view text);
/// Returns the text as a name: harmless, trimmed, and without colours.
std::string asName(std::string_view text);
/// Returns the text for comparisons in which capitals and small letters are the same.
std::string foldedCase(std::string_view text);
/// Whether the key of a picture or voice can't lead out of the folder where other players keep it.
bool isPlainKey(std::string_view key);

}  // namespace server
