// Reads what web forms send.
#pragma once
#include <map>
#include <string>
#include <string_view>

namespace server {

using Fields = std::map<std::string, std::string, std::less<>>;

/// Reads fields such as "name=player_01&password=a%26b".
Fields readFields(std::string_view text);
/// Returns the field's value, or an empty text if there is no such field.
std::string fieldOf(const Fields& fields, std::string_view name);

/// A file in the body of a multipart form.
struct FormFile {
  std::string name, type, content;
};
/// Returns the first file in the form. If there is none, its name is empty.
FormFile readFormFile(std::string_view contentType, std::string_view body);

}  // namespace server
