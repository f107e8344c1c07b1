#include "engine/binding/list.h"

#include "engine/binding/map.h"

namespace dance {

namespace {
struct FieldList {
  const void* field;
  Shared<UntypedList> list;
};
// By owner. Never destroyed: objects in static storage may go after everything else.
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

Shared<UntypedList> Type<Shared<UntypedList>>::get(lua_State* L, int i) {
  if (lua_istable(L, i)) return Type<Shared<List<Any>>>::get(L, i).get();
  return Type<UntypedList*>::get(L, i);
}

}  // namespace dance
