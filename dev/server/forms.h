// What web forms bring.
#pragma once
#include <map>
#include <string>
#include <string_view>

namespace server {

using Fields = std::map<std::string, std::string, std::less<>>;

/// The fields of "name=player_01&password=a%26b".
Fields readFields(std::string_view text);
/// The field, or nothing.
std::string fieldOf(const Fields& fields, std::string_view name);

/// A file in the body of a multipart form.
struct FormFile {
  std::string name, type, content;
};
/// The first one; without any its name is empty.
FormFile readFormFile(std::string_view contentType, std::string_view body);

}  // namespace server
