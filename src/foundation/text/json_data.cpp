/*
 * Turns JSON into script values and back. read parses with RapidJSON, and valueOf copies the
 * result into JsonData and List<Any>. write and ToJson go through jsonOf to writeTo, which has
 * tables, maps and other objects converted by from before it writes them. The recursive steps pass
 * a level along, and checkDepth stops them when it gets above 200.
 */
#include "foundation/text/json_data.h"

#include <rapidjson/document.h>
#include <rapidjson/error/en.h>
#include <rapidjson/stringbuffer.h>
#include <rapidjson/writer.h>

#include "engine/binding/map.h"

namespace dance {

namespace {

/// Throws when data is nested deeper than our services ever do. Neither a hostile text nor a table that contains itself may
/// exhaust the stack.
void checkDepth(int level) {
  if (level > 200) throw std::invalid_argument("its lists and objects go too deep");
}

Any valueOf(const rapidjson::Value& json, int level = 0) {
  checkDepth(level);
  if (json.IsBool()) return json.GetBool();
  // The narrowest type that holds the number comes first: 5 is an int, 3000000000 a 64-bit
  // integer, and a whole number beyond that range becomes a double.
  if (json.IsInt()) return json.GetInt();
  if (json.IsInt64()) return json.GetInt64();
  if (json.IsNumber()) return json.GetDouble();
  // The length is passed along, as a JSON string may contain a zero character.
  if (json.IsString()) return std::string_view(json.GetString(), json.GetStringLength());
  if (json.IsArray()) {
    const auto list = make<List<Any>>();
    for (auto& each : json.GetArray()) list->Add(valueOf(each, level + 1));
    return list;
  }
  if (!json.IsObject()) return {};
  JsonData::Members members;
  // Repeated names are all kept, and find later gives the first.
  for (auto& [name, value] : json.GetObject())
    members.emplace_back(std::string(name.GetString(), name.GetStringLength()), valueOf(value, level + 1));
  return make<JsonData>(std::move(members));
}

using Writer = rapidjson::Writer<rapidjson::StringBuffer>;

// Declared ahead, since the two overloads call each other.
void writeTo(Writer& writer, const Any& value, int level);

void writeTo(Writer& writer, const JsonData& object, int level = 0) {
  checkDepth(level);
  writer.StartObject();
  for (auto& [key, member] : object.items) {
    writer.Key(key.data(), rapidjson::SizeType(key.size()));
    writeTo(writer, member, level + 1);
  }
  writer.EndObject();
}

void writeTo(Writer& writer, const Any& value, int level = 0) {
  // These two kinds are written directly. What reaches the last object branch is turned into one
  // of them by from, so the recursion moves on.
  if (auto* object = value.object<JsonData>()) {
    writeTo(writer, *object, level);
  } else if (auto* list = value.object<List<Any>>()) {
    checkDepth(level);
    writer.StartArray();
    for (auto& each : list->items) writeTo(writer, each, level + 1);
    writer.EndArray();
  } else if (auto* yes = value.exactly<bool>()) {
    writer.Bool(*yes);
  } else if (value.exactly<std::int32_t>() || value.exactly<std::int64_t>()) {
    writer.Int64(value.as<std::int64_t>());
  } else if (value.exactly<float>() || value.exactly<double>()) {
    if (const double number = value.as<double>(); std::isfinite(number))
      writer.Double(number);
    else
      writer.Null();  // JSON has no infinity and no NaN
  } else if (value.missing()) {
    writer.Null();
  } else if (value.exactly<LuaTableRef>() || value.object()) {
    writeTo(writer, JsonData::from(value, level), level);
  } else {
    const auto text = value.toText();
    writer.String(text.data(), rapidjson::SizeType(text.size()));
  }
}

template <class T>
std::string jsonOf(const T& json) {
  rapidjson::StringBuffer text;
  Writer writer(text);
  writeTo(writer, json);
  return {text.GetString(), text.GetSize()};
}

}  // namespace

Shared<JsonData> JsonData::of(const LuaTableRef& table) {
  auto json = make<JsonData>();
  // Two keys with the same text share one member, and the later pair's value stays.
  if (table) table.ForEach([&](const Any& key, const Any& value) { json->set_Item(key.toText(), value.toText()); });
  return json;
}

Any JsonData::from(const Any& value, int level) {
  checkDepth(level);
  auto* table = value.exactly<LuaTableRef>();
  auto* object = value.object();
  // A table with a length becomes an array. An empty one has none and becomes an object, so it is
  // written as "{}".
  if ((table && table->Length()) || value.object<UntypedList>()) {
    const auto list = make<List<Any>>(value.as<AnyList>());
    for (auto& each : list->items) each = from(each, level + 1);
    return list;
  }
  // A JsonData is returned as it is; writeTo converts its members when it gets to them.
  if ((!table && !object) || value.object<JsonData>()) return value;

  const auto json = make<JsonData>();
  const auto add = [&](const Any& name, const Any& member) { json->set_Item(name.toText(), from(member, level + 1)); };
  if (table) {
    table->ForEach(add);
  } else if (auto* map = value.object<Map>()) {
    for (auto& [key, member] : map->items) add(std::visit([](auto& k) { return Any(k); }, key), member);
  } else {
    lua_State* L = vm::open();
    // Goes from the object's own class up through its bases and reads the value members through
    // their Lua readers.
    for (auto* type = &object->classInfo(); type; type = type->base)
      for (auto& member : type->members()) {
        if (member.kind != Member::Value || !member.open || !member.copy) continue;
        const vm::StackGuard guard(L);
        vm::pushReader(L, member);
        add(member.name, LuaFunctionRef(L, lua_gettop(L)).operator()<Any>(object));
      }
  }
  return json;
}

Any JsonData::read(std::string_view text) {
  rapidjson::Document json;
  // The iterative parser doesn't recurse, so a deeply nested text gets as far as valueOf, where
  // checkDepth refuses it.
  json.Parse<rapidjson::kParseIterativeFlag | rapidjson::kParseFullPrecisionFlag>(text.data(), text.size());
  if (!json.HasParseError()) return valueOf(json);
  const auto before = text.substr(0, json.GetErrorOffset());
  throw std::invalid_argument("line " + std::to_string(1 + std::ranges::count(before, '\n')) + ": " +
                              rapidjson::GetParseError_En(json.GetParseError()));
}

std::string JsonData::write(const Any& value) { return jsonOf(value); }
std::string JsonData::ToJson() const { return jsonOf(*this); }

const Any* JsonData::find(std::string_view name) const {
  for (auto& [key, value] : items)
    if (key == name) return &value;
  return nullptr;
}

const Any& JsonData::at(std::string_view name) const {
  if (auto* value = find(name)) return *value;
  throw std::invalid_argument("there is no " + std::string(name));
}

Any JsonData::get_Item(std::string name) const {
  const Any* value = find(name);
  return value ? *value : Any();
}

void JsonData::set_Item(std::string name, Any value) {
  // A replaced member keeps its place, so the order in which names were first added stays.
  for (auto& member : items)
    if (member.first == name) return void(member.second = std::move(value));
  items.emplace_back(std::move(name), std::move(value));
}

MEMBERS(JsonData) { return {METHOD(get_Item), METHOD(set_Item), METHOD(ToJson), CONSTRUCTOR()}; }

}  // namespace dance
