// What players wrote, made fit to be shown to others and used as names.
#pragma once
#include <string>
#include <string_view>

namespace server {

constexpr std::size_t longestName = 24;  // characters

/// The first characters in one line, without tags and control characters, which other players' labels would obey. Colours may
/// stand in it, each with its end.
std::string harmless(std::string_view text, std::size_t characters);
/// What can be seen of a text: blanks only inside it, and one where there were several.
std::string trimmed(std::string_view text);
/// Trimmed, and without colours.
std::string asName(std::string_view text);
/// For comparisons that don't tell capitals from small letters.
std::string foldedCase(std::string_view text);
/// Whether the key of a picture or voice can't lead out of the folder where other players keep it.
bool isPlainKey(std::string_view key);

}  // namespace server
