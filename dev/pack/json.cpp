#include "json.h"

#include <rapidjson/error/en.h>
#include <rapidjson/stringbuffer.h>
#include <rapidjson/writer.h>

#include <algorithm>
#include <set>
#include <stdexcept>
#include <vector>

namespace pack {

namespace {

/// Stops at a key that its object has already: one of the two values would be lost.
struct KeyCheck : rapidjson::BaseReaderHandler<rapidjson::UTF8<>, KeyCheck> {
  std::vector<std::set<std::string>> open;  // the keys found in each object that hasn't ended yet
  std::string last;

  bool StartObject() { return open.emplace_back(), true; }
  bool Key(const char* key, rapidjson::SizeType size, bool) { return open.back().insert(last = {key, size}).second; }
  bool EndObject(rapidjson::SizeType) { return open.pop_back(), true; }
};

}  // namespace

rapidjson::Document parseJson(const Bytes& text) {
  const auto fail = [&](std::size_t at, const std::string& why) {
    const auto line = 1 + std::count(text.begin(), text.begin() + std::ptrdiff_t(at), '\n');
    throw std::runtime_error("line " + std::to_string(line) + ": " + why);
  };
  rapidjson::Document document;
  if (document.Parse(text.c_str()).HasParseError())
    fail(document.GetErrorOffset(), rapidjson::GetParseError_En(document.GetParseError()));
  KeyCheck keys;
  rapidjson::Reader reader;
  rapidjson::StringStream in(text.c_str());
  if (!reader.Parse(in, keys)) fail(reader.GetErrorOffset(), '"' + keys.last + "\" appears twice in the same object");
  return document;
}

Bytes textOf(const rapidjson::Value& part) {
  rapidjson::StringBuffer out;
  rapidjson::Writer writer(out);
  part.Accept(writer);
  return out.GetString();
}

}  // namespace pack
