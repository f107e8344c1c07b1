#include "foundation/text/text_file.h"

#include <unicode/ucnv.h>
#include <unicode/unistr.h>

#include "foundation/bytes/open_file.h"

namespace dance {

std::string readText(const std::string& path) {
  const Bytes bytes = readFile(path);
  const char* data = reinterpret_cast<const char*>(bytes.data());
  const int size = int(bytes.size());
  std::int32_t mark = 0;
  UErrorCode error = U_ZERO_ERROR;
  const char* encoding = ucnv_detectUnicodeSignature(data, size, &mark, &error);
  if (!encoding || std::string_view(encoding) == "UTF-8") return std::string(data + mark, data + size);
  std::string text;
  return icu::UnicodeString(data + mark, size - mark, encoding).toUTF8String(text);
}

std::vector<std::string> readLines(const std::string& path) {
  const std::string text = readText(path);
  std::vector<std::string> lines;
  for (std::string_view left = text; !left.empty();) {
    const auto end = std::min(left.find_first_of("\r\n"), left.size());
    lines.emplace_back(left.substr(0, end));
    left.remove_prefix(left.substr(end).starts_with("\r\n") ? end + 2 : std::min(end + 1, left.size()));
  }
  return lines;
}

}  // namespace dance
