/*
 * Loads a whole file as text, decoding it by its byte order mark, and cuts that text into lines on
 * request.
 */
#include "foundation/text/text_file.h"

#include "foundation/bytes/byte_reader.h"
#include "foundation/bytes/open_file.h"
#include "foundation/text/encodings.h"

namespace dance {

std::string readText(const std::string& path) {
  // The UTF-32LE mark has to stand before the UTF-16LE one, since both begin with FF FE. Its
  // length is given because it contains zero bytes.
  static constexpr std::pair<std::string_view, const char*> marks[] = {
      {{"\xFF\xFE\0\0", 4}, "UTF-32LE"}, {"\xFF\xFE", "UTF-16LE"}, {"\xFE\xFF", "UTF-16BE"}, {"\xEF\xBB\xBF", "UTF-8"}};
  const Bytes bytes = readFile(path);
  const std::string_view text = asText(bytes);
  for (auto& [mark, encoding] : marks)
    if (text.starts_with(mark)) return Encoding::named(encoding)->decode(text.substr(mark.size()));
  return std::string(text);
}

std::vector<std::string> readLines(const std::string& path) {
  const std::string text = readText(path);
  std::vector<std::string> lines;
  // "a\r\n\nb" gives "a", "" and "b". A line end at the very end of the text adds no empty line.
  for (std::string_view left = text; !left.empty();) {
    const auto end = std::min(left.find_first_of("\r\n"), left.size());
    lines.emplace_back(left.substr(0, end));
    left.remove_prefix(left.substr(end).starts_with("\r\n") ? end + 2 : std::min(end + 1, left.size()));
  }
  return lines;
}

}  // namespace dance
