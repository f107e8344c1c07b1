// Lists and arrays that host code and scripts share by reference. Scripts write list.Count, #list and list[i], from 0 on.
//
// A field that is a plain std::vector is a list to scripts, too: what they do to the list, they do to the field. A field that
// may be missing is a Shared<List<T>> instead.
#pragma once
#include <algorithm>

#include "engine/binding/clone.h"
#include "engine/binding/marshal.h"

namespace dance {

/// An item as scripts hand it over: it stays on their stack until the list reads it.
struct GivenItem {
  lua_State* L;
  int at;
  bool exactly = false;
  template <class T>
  T as() const {
    if (exactly) needExactly<T>(L, at);
    return get<T>(L, at);
  }
};
template <>
struct Type<GivenItem> {
  static GivenItem get(lua_State* L, int i) { return {L, i}; }
};

/// A list, whatever its items are. Scripts only know this class. List<T> adds as little to it as possible, since it is compiled
/// for two hundred types.
class UntypedList : public Record {
 public:
  using Self = UntypedList;
  using Super = Record;
  static constexpr std::string_view typeName = "List";
  static MemberList members();
  virtual int get_Count() const = 0;
  virtual void pushItem(lua_State* L, int i) const = 0;
  /// Appends all items of another list, which may be this one. If any item is of the wrong kind, it appends none and throws.
  void addAll(const UntypedList& more);

 protected:
  /// Returns the index, or throws if none of the `count` items has it.
  static std::size_t checked(int i, std::size_t count) {
    if (std::size_t(i) >= count) [[unlikely]] noItem(i, count);
    return std::size_t(i);
  }

 private:
  [[noreturn]] static void noItem(int i, std::size_t count);
  virtual void set_Item(int i, GivenItem value) = 0;
  virtual int IndexOf(GivenItem value) const = 0;
  virtual void Add(GivenItem value) = 0;
  virtual void swap(int i, int j) = 0;
  virtual void keep(int count) = 0;  // removes all items but the first `count`
  void Insert(int i, GivenItem value);
  void RemoveAt(int i);
  bool Remove(GivenItem value);
  bool Contains(GivenItem value) const { return IndexOf(value) >= 0; }
  void Clear() { keep(0); }
};

/// The lists through which scripts reach the vectors of an object. Each is made when a script first reads the field, and counts
/// as null once the object is gone.
struct FieldLists {
  /// Where the field's list is kept; empty until there is one. Static fields have no owner.
  static Shared<UntypedList>& of(Object* owner, const void* field);
  static void recall(const Object& owner);
};

template <class T>
class List : public UntypedList {
  std::vector<T> own_;

 public:
  using Self = List;
  using Super = UntypedList;

  std::vector<T>& items = own_;  // own_, or the field that this list wraps

  List() = default;
  explicit List(std::vector<T> from) : own_(std::move(from)) {}
  explicit List(std::vector<T>* field) : items(*field) {}

  /// Appends a value that a script gave.
  static void take(void* items, GivenItem value) { static_cast<std::vector<T>*>(items)->push_back(value.as<T>()); }

  void copyFrom(const Record& original, const CloneMap& map) override {
    items = std::vector<T>(static_cast<const List&>(original).items);
    map.turn(items);
  }
  int get_Count() const override { return int(items.size()); }
  void pushItem(lua_State* L, int i) const override { push(L, get_Item(i)); }
  T get_Item(int i) const { return items[checked(i, items.size())]; }
  void set_Item(int i, T value) { items[checked(i, items.size())] = std::move(value); }
  void Add(T value) { items.push_back(std::move(value)); }
  void Insert(int i, T value) {
    if (i != get_Count()) checked(i, items.size());
    items.insert(items.begin() + i, std::move(value));
  }
  void RemoveAt(int i) { items.erase(items.begin() + std::ptrdiff_t(checked(i, items.size()))); }
  bool Remove(T value) {
    const int i = IndexOf(std::move(value));
    if (i >= 0) RemoveAt(i);
    return i >= 0;
  }
  int IndexOf(T value) const {  // a plain loop compiles in a fraction of the time of std::find
    for (std::size_t i = 0; i < items.size(); ++i)
      if (items[i] == value) return int(i);
    return -1;
  }
  bool Contains(T value) const { return IndexOf(std::move(value)) >= 0; }
  void Clear() { items.clear(); }

 private:
  void set_Item(int i, GivenItem value) override { set_Item(i, value.as<T>()); }
  int IndexOf(GivenItem value) const override { return IndexOf(value.as<T>()); }
  void Add(GivenItem value) override { take(&items, value); }
  void swap(int i, int j) override { std::iter_swap(items.begin() + i, items.begin() + j); }
  void keep(int count) override {
    while (get_Count() > count) items.pop_back();
  }
};

/// Returns null if there is no vector.
template <class T>
Shared<List<T>> listOf(std::optional<std::vector<T>> items) {
  return items ? make<List<T>>(std::move(*items)) : nullptr;
}

/// The metatable key for a table's length as a list: Lua itself can't tell the length if the list ends with nil.
inline constexpr char listLength[] = "__listLength";

namespace thunks {
/// Calls `take` for each item of a table or a list, with the item on top of the stack.
void eachItem(lua_State* L, int i, void* to, void (*take)(void* to, GivenItem item));
template <class T>
std::vector<T> itemsAt(lua_State* L, int i) {
  if (const Box* box = vm::boxAt(L, i); box && box->type == &classOf<List<T>>())
    if (auto* list = get<List<T>*>(L, i)) return list->items;
  std::vector<T> items;
  if (lua_istable(L, i)) items.reserve(lua_rawlen(L, i));
  eachItem(L, i, &items, &List<T>::take);
  return items;
}

/// Pushes a field for a script that reads it from the owner at the first stack position. A vector becomes a list that wraps
/// the field itself.
template <class T>
void pushField(lua_State* L, const void*, const T& field) {
  push(L, field);
}
template <class T>
  requires(!std::is_same_v<std::vector<T>, Bytes>)
void pushField(lua_State* L, Object* owner, std::vector<T>& field) {
  auto& list = FieldLists::of(owner, &field);
  if (!list) list = make<List<T>>(&field);
  vm::pushObject(L, list.get());
  if (!owner) return;
  lua_pushvalue(L, 1);  // keeps a counted owner alive while a script has its list
  lua_setuservalue(L, -2);
}
/// Not allowed, as a list has no vector to wrap while the optional is empty. Make the field a Shared<List<T>> instead.
template <class T>
  requires(!std::is_same_v<std::vector<T>, Bytes>)
void pushField(lua_State* L, const void*, std::optional<std::vector<T>>& field) = delete;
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
/// By value: copied in both directions.
template <class T>
struct Type<std::vector<T>> {
  static constexpr std::string_view name = "list";
  static void push(lua_State* L, const std::vector<T>& v) { vm::pushObject(L, make<List<T>>(v).get()); }
  static std::vector<T> get(lua_State* L, int i) { return thunks::itemsAt<T>(L, i); }
  static int fit(lua_State* L, int i) {
    const int own = Type<Shared<List<T>>>::fit(L, i);
    return own ? own : fitObject(L, i, classOf<UntypedList>()) != 0;
  }
};
/// By reference; a script table becomes a list of any values.
template <>
struct Type<Shared<UntypedList>> : Type<UntypedList*> {
  static constexpr std::string_view name = "list";
  static Shared<UntypedList> get(lua_State* L, int i);
  static int fit(lua_State* L, int i) { return lua_istable(L, i) ? 2 : Type<UntypedList*>::fit(L, i); }
};

}  // namespace dance
