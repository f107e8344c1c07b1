/*
 * Takes apart the two encodings of web forms. readFields splits a query at & and =, and decodes
 * the pieces afterwards. readFormFile walks through the parts of a multipart body from boundary to
 * boundary, and uses after to pick the file's name and type out of a part's head.
 */
#include "forms.h"

#include <algorithm>
#include <charconv>

namespace server {

namespace {

std::string unescaped(std::string_view text) {
  std::string out;
  for (std::size_t i = 0; i < text.size(); ++i) {
    unsigned char byte = 0;
    const char* const digits = text.data() + i + 1;
    // Both digits must be there and be hexadecimal: "%26" becomes "&", but "%2" at the end or
    // "%zz" stays as it is.
    if (text[i] == '%' && i + 2 < text.size() && std::from_chars(digits, digits + 2, byte, 16).ptr == digits + 2)
      out += char(byte), i += 2;
    else
      out += text[i] == '+' ? ' ' : text[i];
  }
  return out;
}

/// Returns what follows the word: the text in quotes, or else everything up to the end of the line or parameter.
std::string after(std::string_view head, std::string_view word) {
  // Only the head is put in lower case, so the word has to be given in it.
  const auto same = [](char a, char b) { return std::tolower(static_cast<unsigned char>(a)) == b; };
  const auto found = std::search(head.begin(), head.end(), word.begin(), word.end(), same);
  if (found == head.end()) return {};
  head.remove_prefix(std::size_t(found - head.begin()) + word.size());
  const bool quoted = head.starts_with('"');
  return std::string(quoted ? head.substr(1, head.find('"', 1) - 1) : head.substr(0, head.find_first_of(";\r")));
}

}  // namespace

Fields readFields(std::string_view text) {
  Fields fields;
  while (!text.empty()) {
    // Splitting comes before decoding, so an escaped & stays in its value. A field without = gets
    // an empty value, and of two with the same name the last counts.
    const std::string_view field = text.substr(0, text.find('&'));
    text.remove_prefix(std::min(field.size() + 1, text.size()));
    const std::size_t equals = std::min(field.find('='), field.size());
    fields[unescaped(field.substr(0, equals))] = unescaped(field.substr(std::min(equals + 1, field.size())));
  }
  return fields;
}

std::string fieldOf(const Fields& fields, std::string_view name) {
  const auto found = fields.find(name);
  return found == fields.end() ? "" : found->second;
}

FormFile readFormFile(std::string_view contentType, std::string_view body) {
  const std::string boundary = "--" + after(contentType, "boundary=");
  std::size_t part = body.find(boundary);
  while (part != body.npos) {
    // If the head has no end, the second search starts at npos and finds nothing either, which
    // ends the loop. The line break before a boundary belongs to the boundary, not to the content.
    const std::size_t headEnd = body.find("\r\n\r\n", part), end = body.find("\r\n" + boundary, headEnd);
    if (end == body.npos) break;
    const std::string_view head = body.substr(part, headEnd - part);
    if (auto name = after(head, "filename="); !name.empty())
      return {std::move(name), after(head, "content-type: "), std::string(body.substr(headEnd + 4, end - headEnd - 4))};
    // Skips that line break, so the next part begins at its own boundary.
    part = end + 2;
  }
  return {};
}

}  // namespace server
