/*
 * Keeps a JSON object as a plain list of pairs and writes it in the order in which names were
 * first set. Lookups go through the list from its start, which suits objects with few members.
 */
#include "platform/sdk/json_data.h"

#include <rapidjson/stringbuffer.h>
#include <rapidjson/writer.h>

namespace dance {

Shared<JsonData> JsonData::of(const LuaTableRef& table) {
  auto json = make<JsonData>();
  // Values become texts as well as keys, so a number 5 in the table is written as "5", in quotes.
  // No table gives an empty object.
  if (table) table.ForEach([&](const Any& key, const Any& value) { json->set_Item(key.toText(), value.toText()); });
  return json;
}

Any JsonData::get_Item(std::string name) const {
  for (auto& [key, value] : members_)
    if (key == name) return value;
  return {};
}

void JsonData::set_Item(std::string name, Any value) {
  for (auto& member : members_)
    if (member.first == name) return void(member.second = std::move(value));
  members_.emplace_back(std::move(name), std::move(value));
}

std::string JsonData::ToJson() const {
  rapidjson::StringBuffer text;
  rapidjson::Writer<rapidjson::StringBuffer> writer(text);
  writer.StartObject();
  for (auto& [key, value] : members_) {
    writer.Key(key.data(), rapidjson::SizeType(key.size()));
    if (auto* inner = value.object<JsonData>()) {
      const auto json = inner->ToJson();
      // The inner object is JSON already. Written as a string it would be quoted and escaped.
      writer.RawValue(json.data(), json.size(), rapidjson::kObjectType);
    } else if (auto* yes = value.exactly<bool>()) {
      writer.Bool(*yes);
    } else if (value.exactly<std::int32_t>() || value.exactly<std::int64_t>()) {
      writer.Int64(value.as<std::int64_t>());
    } else if (value.exactly<float>() || value.exactly<double>()) {
      writer.Double(value.as<double>());
    } else if (value.missing()) {
      writer.Null();
    } else {
      const auto plain = value.toText();
      writer.String(plain.data(), rapidjson::SizeType(plain.size()));
    }
  }
  writer.EndObject();
  return {text.GetString(), text.GetSize()};
}

MEMBERS(JsonData) { return {METHOD(get_Item), METHOD(set_Item), METHOD(ToJson), CONSTRUCTOR()}; }

}  // namespace dance
