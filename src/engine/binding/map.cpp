/*
 * Keeps a dictionary under keys that are first brought to one normal form. Lookups, writes and
 * removals all pass through keyOf, and a script table is read into a fresh map through set_Item.
 * Cloning builds the entries anew, because keys as well as values may refer to objects that were
 * copied.
 */
#include "engine/binding/map.h"

namespace dance {

COMMON_FIELDS(, Shared<Map>)

Map::Map() = default;
Map::~Map() = default;

Map::Key Map::keyOf(const Any& value) {
  if (auto* text = value.exactly<std::string>()) return *text;
  if (auto* whole = value.exactly<std::int64_t>()) return *whole;
  if (auto* whole = value.exactly<std::int32_t>()) return std::int64_t(*whole);
  if (auto* member = value.exactly<Any::EnumMember>()) return member->value;
  if (auto* number = value.exactly<double>()) {
    // 3.0 becomes the whole key 3, while 2.5 saturates to 2, differs and stays a double.
    // Not-a-number passes both returns, since it would break the order of the map.
    if (const auto whole = saturate<std::int64_t>(*number); double(whole) == *number) return whole;
    if (!std::isnan(*number)) return *number;
  }
  if (Object* object = value.object()) return ObjectKey(*object);
  throw ScriptError("a map's key is a number, a text or an object");
}

void Map::copyFrom(const Record& original, const CloneMap& map) {
  items.clear();
  for (auto& [from, kept] : static_cast<const Map&>(original).items) {
    Key key = from;
    Any value = kept;
    if (auto* which = std::get_if<ObjectKey>(&key)) {
      auto object = which->object;
      map.turn(object);
      // A destroyed object leaves nothing to make a new key from, so the old key stays.
      if (object) key = ObjectKey(*object);
    }
    map.turn(value);
    items.insert_or_assign(std::move(key), std::move(value));
  }
}

Shared<List<Any>> Map::get_Keys() const {
  auto keys = make<List<Any>>();
  // The kind of key sorts first, in the order of the Key variant, so 10 comes before 2.5.
  for (auto& [key, value] : items) keys->Add(std::visit([](auto& k) { return Any(k); }, key));
  return keys;
}

const Any& Map::find(const Any& key) const {
  static const Any none;
  const auto it = items.find(keyOf(key));
  return it == items.end() ? none : it->second;
}

Any Map::get_Item(Any key) const {
  const auto it = items.find(keyOf(key));
  if (it == items.end()) throw ScriptError("no key " + key.toText());
  return it->second;
}

void Map::set_Item(Any key, Any value) { items[keyOf(key)] = std::move(value); }
bool Map::ContainsKey(Any key) const { return items.contains(keyOf(key)); }
bool Map::Remove(Any key) { return items.erase(keyOf(key)) != 0; }
void Map::Clear() { items.clear(); }

Shared<Map> Type<Shared<Map>>::get(lua_State* L, int i) {
  if (!lua_istable(L, i)) return Type<Map*>::get(L, i);
  auto map = make<Map>();
  // A negative index would point elsewhere once lua_next's key is on the stack.
  i = lua_absindex(L, i);
  for (lua_pushnil(L); lua_next(L, i); lua_pop(L, 1)) map->set_Item(Any(L, lua_gettop(L) - 1), Any(L, lua_gettop(L)));
  return map;
}

MemberList Map::members() {
  return {READONLY(Count), READONLY(Keys), METHOD(get_Item), METHOD(set_Item), METHOD(ContainsKey), METHOD(Remove),
          METHOD(Clear)};
}

}  // namespace dance
