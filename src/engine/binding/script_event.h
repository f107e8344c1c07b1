// Events in fields, as replacements see them: event(value) calls the handlers, while event + f and event - f make an event with
// one handler more or less, which the script puts back into the field. An event without handlers is nil.
#pragma once
#include "engine/binding/class_table.h"

namespace dance {

template <class... A>
struct Type<Event<void(A...)>> {
  using E = Event<void(A...)>;
  using Handler = typename E::Handler;
  static constexpr std::string_view name = "event";

  static void push(lua_State* L, const E& v) {
    if (!v) return lua_pushnil(L);
    new (lua_newuserdata(L, sizeof(E))) E(v);
    if (luaL_newmetatable(L, typeid(E).name())) {
      constexpr luaL_Reg functions[] = {{"__call", &call},
                                        {"__add", &changed<&E::add>},
                                        {"__sub", &changed<&E::remove>},
                                        {"__gc", &drop},
                                        {}};
      luaL_setfuncs(L, functions, 0);
    }
    lua_setmetatable(L, -2);
  }
  static E get(lua_State* L, int i) {
    if (auto* event = static_cast<E*>(luaL_testudata(L, i, typeid(E).name()))) return *event;
    E event;
    event.add(Type<Handler>::get(L, i));
    return event;
  }

 private:
  static int call(lua_State* L) {
    return thunks::guarded(L, [L] {
      const E event = get(L, 1);
      return thunks::run<void, NoDefaults, A...>(
          L, 2, [&](auto&... x) { event(x...); }, std::index_sequence_for<A...>{});
    });
  }
  template <auto Change>
  static int changed(lua_State* L) {
    return thunks::guarded(L, [L] {
      E event = get(L, 1);
      (event.*Change)(Type<Handler>::get(L, 2));
      push(L, event);
      return 1;
    });
  }
  static int drop(lua_State* L) {
    static_cast<E*>(lua_touserdata(L, 1))->~E();
    return 0;
  }
};

}  // namespace dance
