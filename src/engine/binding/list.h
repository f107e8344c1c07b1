// Lists and arrays that host code and scripts share by reference. Scripts write list.Count, list[i] from 0, #list.
#pragma once
#include <algorithm>

#include "engine/binding/clone.h"
#include "engine/binding/marshal.h"

namespace dance {

template <class T>
class List : public Record {
 public:
  using Self = List;
  using Super = Record;
  static MemberList members();
  static constexpr std::string_view typeName = "List";

  std::vector<T> items;

  List() = default;
  explicit List(std::vector<T> from) : items(std::move(from)) {}

  void copyFrom(const Record& original, const CloneMap& map) override {
    items = static_cast<const List&>(original).items;
    map.turn(items);
  }
  int get_Count() const { return int(items.size()); }
  T get_Item(int i) const { return items.at(check(i)); }
  void set_Item(int i, T value) { items.at(check(i)) = std::move(value); }
  void Add(T value) { items.push_back(std::move(value)); }
  void Insert(int i, T value) {
    if (i != get_Count()) check(i);
    items.insert(items.begin() + i, std::move(value));
  }
  void RemoveAt(int i) { items.erase(items.begin() + std::ptrdiff_t(check(i))); }
  bool Remove(T value) {
    const int i = IndexOf(std::move(value));
    if (i >= 0) RemoveAt(i);
    return i >= 0;
  }
  int IndexOf(T value) const {
    const auto it = std::find(items.begin(), items.end(), value);
    return it == items.end() ? -1 : int(it - items.begin());
  }
  bool Contains(T value) const { return IndexOf(std::move(value)) >= 0; }
  void Clear() { items.clear(); }

 private:
  std::size_t check(int i) const {
    if (i < 0 || i >= get_Count()) throw std::out_of_range("index " + std::to_string(i) + " of " + std::to_string(get_Count()));
    return std::size_t(i);
  }
};

namespace thunks {
template <class T>
std::vector<T> itemsAt(lua_State* L, int i) {
  if (lua_istable(L, i)) {
    std::vector<T> items;
    i = lua_absindex(L, i);
    const auto count = lua_rawlen(L, i);
    items.reserve(count);
    for (lua_Unsigned n = 1; n <= count; ++n) {
      lua_rawgeti(L, i, lua_Integer(n));
      items.push_back(get<T>(L, lua_gettop(L)));
      lua_pop(L, 1);
    }
    return items;
  }
  auto* list = get<List<T>*>(L, i);
  return list ? list->items : std::vector<T>();
}
}  // namespace thunks

/// By reference; a script table becomes a new list.
template <class T>
struct Type<Shared<List<T>>> {
  static constexpr std::string_view name = "list";
  static void push(lua_State* L, const Shared<List<T>>& v) { vm::pushObject(L, v.get()); }
  static Shared<List<T>> get(lua_State* L, int i) {
    if (lua_istable(L, i)) return make<List<T>>(thunks::itemsAt<T>(L, i));
    return dance::get<List<T>*>(L, i);
  }
  static int fit(lua_State* L, int i) { return lua_istable(L, i) ? 2 : fitObject(L, i, classOf<List<T>>()); }
};
/// By value: a copy either way.
template <class T>
struct Type<std::vector<T>> {
  static constexpr std::string_view name = "list";
  static void push(lua_State* L, const std::vector<T>& v) { vm::pushObject(L, make<List<T>>(v).get()); }
  static std::vector<T> get(lua_State* L, int i) { return thunks::itemsAt<T>(L, i); }
  static int fit(lua_State* L, int i) { return Type<Shared<List<T>>>::fit(L, i); }
};

}  // namespace dance
