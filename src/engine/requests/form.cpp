#include "engine/requests/form.h"

namespace dance {

namespace {

/// Quotes and line breaks would end the name early, so they are escaped.
std::string inQuotes(std::string_view name) {
  std::string out = "\"";
  for (const char c : name) {
    if (c == '"') out += "%22";
    else if (c == '\r') out += "%0D";
    else if (c == '\n') out += "%0A";
    else out += c;
  }
  return out + '"';
}

/// A text that separates the parts of the form, and so must not occur in the content.
std::string boundaryFor(const Bytes& content) {
  for (int i = 0;; ++i)
    if (const auto boundary = "----form" + std::to_string(i); asText(content).find(boundary) == std::string_view::npos)
      return boundary;
}

}  // namespace

void setForm(WebCall& call, const FormFile& file) {
  const std::string boundary = boundaryFor(file.content);
  std::string type = file.type;
  std::erase_if(type, [](char c) { return c == '\r' || c == '\n'; });
  const std::string head = "--" + boundary + "\r\nContent-Disposition: form-data; name=" + inQuotes(file.field) +
                           "; filename=" + inQuotes(file.fileName) + "\r\nContent-Type: " + type + "\r\n\r\n";
  const std::string end = "\r\n--" + boundary + "--\r\n";
  call.method = "POST";
  call.setHeader("Content-Type", "multipart/form-data; boundary=" + boundary);
  call.body.assign(head.begin(), head.end());
  call.body.insert(call.body.end(), file.content.begin(), file.content.end());
  call.body.insert(call.body.end(), end.begin(), end.end());
}

}  // namespace dance
