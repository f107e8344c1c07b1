#include "json.h"

#include <rapidjson/error/en.h>
#include <rapidjson/stringbuffer.h>
#include <rapidjson/writer.h>

#include <algorithm>
#include <stdexcept>

namespace pack {

rapidjson::Document parseJson(const Bytes& text) {
  rapidjson::Document document;
  if (document.Parse(text.c_str()).HasParseError()) {
    const auto line = 1 + std::count(text.begin(), text.begin() + std::ptrdiff_t(document.GetErrorOffset()), '\n');
    throw std::runtime_error("line " + std::to_string(line) + ": " + rapidjson::GetParseError_En(document.GetParseError()));
  }
  return document;
}

Bytes textOf(const rapidjson::Value& part) {
  rapidjson::StringBuffer out;
  rapidjson::Writer writer(out);
  part.Accept(writer);
  return out.GetString();
}

}  // namespace pack
