// Text files that makers write, with whatever editor they have.
#pragma once
#include <stdexcept>
#include <string>

/// Returns the text without the byte order mark that some editors write. Throws for UTF-16, of which only a part would be read.
inline std::string sourceText(std::string content) {
  if (content.find('\0') != content.npos) throw std::runtime_error("it must be saved as UTF-8, but looks like UTF-16");
  return content.starts_with("\xEF\xBB\xBF") ? content.substr(3) : content;
}
