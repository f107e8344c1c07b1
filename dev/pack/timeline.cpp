/*
 * Replaces each "data" member that eachObject finds with a "base64" member, in place. The only key
 * inside names the structure; its values are turned into texts, as in a table row, so that
 * structureOf can check them against the schema and encode them.
 */
#include "timeline.h"

#include <openssl/evp.h>

#include <stdexcept>

#include "json.h"
#include "table.h"

namespace pack {

namespace {

using Json = rapidjson::Value;

std::string inBase64(const Bytes& bytes) {
  // Base64 takes 4 characters for every 3 bytes begun, and EVP_EncodeBlock adds a zero: 4 bytes
  // need 9 characters, of which the resize below keeps 8.
  std::string text(bytes.size() / 3 * 4 + 5, '\0');
  const auto size = EVP_EncodeBlock(reinterpret_cast<unsigned char*>(text.data()),
                                    reinterpret_cast<const unsigned char*>(bytes.data()), int(bytes.size()));
  text.resize(std::size_t(size));
  return text;
}

std::string plain(const Json& value) {
  if (value.IsString()) return value.GetString();
  if (value.IsBool() || value.IsNumber()) return textOf(value);
  throw std::runtime_error("the data of a timeline can only hold plain values");
}

std::string packed(const Json& data, const Schema& schema) {
  if (!data.IsObject() || data.MemberCount() != 1 || !data.MemberBegin()->value.IsObject())
    throw std::runtime_error("the data of a timeline must be a single structure");
  std::vector<std::string> names, values;
  for (auto& field : data.MemberBegin()->value.GetObject())
    names.push_back(field.name.GetString()), values.push_back(plain(field.value));
  return inBase64(structureOf(schema.fieldsOf(data.MemberBegin()->name.GetString()), names, values));
}

}  // namespace

Bytes compileTimeline(const Bytes& text, const Schema& schema) {
  auto document = parseJson(text);
  eachObject(document, [&](Json& part) {
    const auto data = part.FindMember("data");
    if (data == part.MemberEnd()) return;
    const std::string bytes = packed(data->value, schema);
    data->name = "base64";
    // Passing the allocator makes the document copy the text, which is gone after this call.
    data->value.SetString(bytes.c_str(), document.GetAllocator());
  });
  return textOf(document);
}

}  // namespace pack
