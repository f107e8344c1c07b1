// Dictionaries that host code and scripts share by reference, sorted by key. Scripts write map[key], or map:get_Item(key) if
// the key is a text, and #map.
#pragma once
#include <map>

#include "engine/binding/class_table.h"

namespace dance {

class Map : public Record {
  PLAIN_CLASS(Map, Record)
 public:
  /// The key of an object. No other object ever gets the same key, even after this one is gone.
  struct ObjectKey {
    Handle<Object> object;
    std::uint32_t place, generation;
    explicit ObjectKey(Object& key)
        : object(&key), place(HandleTable::placeOf(key)), generation(HandleTable::at(place).generation) {}
    operator Any() const { return object; }
    friend bool operator<(const ObjectKey& a, const ObjectKey& b) {
      return std::pair(a.place, a.generation) < std::pair(b.place, b.generation);
    }
  };
  using Key = std::variant<std::int64_t, double, std::string, ObjectKey>;
  std::map<Key, Any> items;

  Map();
  ~Map() override;

  /// A whole number is the same key whatever its type. Anything but a number, a text or an object is an error.
  static Key keyOf(const Any& value);
  void copyFrom(const Record& original, const CloneMap& map) override;

  /// Returns a null value when there is no such key.
  const Any& find(const Any& key) const;
  int get_Count() const { return int(items.size()); }
  Shared<List<Any>> get_Keys() const;
  Any get_Item(Any key) const;
  void set_Item(Any key, Any value);
  bool ContainsKey(Any key) const;
  bool Remove(Any key);
  void Clear();
};

/// By reference; a script table becomes a new map.
template <>
struct Type<Shared<Map>> : Type<Map*> {
  static constexpr std::string_view name = "map";
  static Shared<Map> get(lua_State* L, int i);
  static int fit(lua_State* L, int i) { return lua_istable(L, i) ? 2 : Type<Map*>::fit(L, i); }
};

COMMON_FIELDS(extern, Shared<Map>)

}  // namespace dance
