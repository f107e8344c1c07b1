#include "engine/binding/list.h"

#include "engine/binding/map.h"

namespace dance {

namespace {
struct FieldList {
  const void* field;
  Shared<UntypedList> list;
};
// The lists that scripts have got, by owner. Never destroyed, since objects in static storage may need them until the end.
auto& lent() {
  static auto& lists = *new std::unordered_map<const Object*, std::vector<FieldList>>;
  return lists;
}
}  // namespace

Shared<UntypedList>& FieldLists::of(Object* owner, const void* field) {
  if (owner) owner->lends_ = true;
  auto& lists = lent()[owner];
  const auto known = std::ranges::find(lists, field, &FieldList::field);
  return known != lists.end() ? known->list : lists.emplace_back(field, nullptr).list;
}

void FieldLists::recall(const Object& owner) {
  const auto given = lent().extract(&owner);
  for (auto& each : given.mapped())
    if (each.list) each.list->retire();
}

void UntypedList::noItem(int i, std::size_t count) {
  throw std::out_of_range("index " + std::to_string(i) + " of " + std::to_string(count));
}

void UntypedList::addAll(const UntypedList& more) {
  lua_State* L = vm::open();
  const int before = get_Count();
  try {
    for (int i = 0, count = more.get_Count(); i < count; ++i) {
      const vm::StackGuard guard(L);
      more.pushItem(L, i);
      Add({L, lua_gettop(L), true});
    }
  } catch (...) {
    keep(before);
    throw;
  }
}

void UntypedList::Insert(int i, GivenItem value) {
  if (i != get_Count()) checked(i, std::size_t(get_Count()));
  Add(value);
  for (int last = get_Count() - 1; last > i; --last) swap(last, last - 1);
}

void UntypedList::RemoveAt(int i) {
  const int last = get_Count() - 1;
  checked(i, std::size_t(last + 1));
  for (; i < last; ++i) swap(i, i + 1);
  keep(last);
}

bool UntypedList::Remove(GivenItem value) {
  const int i = IndexOf(value);
  if (i >= 0) RemoveAt(i);
  return i >= 0;
}

void thunks::eachItem(lua_State* L, int i, void* to, void (*take)(void* to, GivenItem item)) {
  const auto takeTop = [&] {
    take(to, {L, lua_gettop(L)});
    lua_pop(L, 1);
  };
  if (lua_istable(L, i)) {
    i = lua_absindex(L, i);
    auto count = lua_rawlen(L, i);
    if (luaL_getmetafield(L, i, listLength) != LUA_TNIL) {
      count = lua_Unsigned(lua_tointeger(L, -1));
      lua_pop(L, 1);
    }
    for (lua_Unsigned n = 1; n <= count; ++n) {
      lua_rawgeti(L, i, lua_Integer(n));
      takeTop();
    }
  } else if (auto* list = get<UntypedList*>(L, i)) {
    for (int n = 0; n < list->get_Count(); ++n) {
      list->pushItem(L, n);
      takeTop();
    }
  }
}

static int getItem(lua_State* L) {
  return thunks::guarded(L, [L] { return vm::self<UntypedList>(L)->pushItem(L, get<int>(L, 2)), 1; });
}
MemberList UntypedList::members() {
  return {{.name = "get_Item", .call = &getItem}, READONLY(Count), METHOD(set_Item), METHOD(Add), METHOD(Insert),
          METHOD(RemoveAt), METHOD(Remove), METHOD(IndexOf), METHOD(Contains), METHOD(Clear)};
}

Shared<UntypedList> Type<Shared<UntypedList>>::get(lua_State* L, int i) {
  if (lua_istable(L, i)) return Type<Shared<List<Any>>>::get(L, i).get();
  return Type<UntypedList*>::get(L, i);
}

}  // namespace dance
