/*
 * Holds the parts of callbacks and events that don't depend on a signature. A callback carries
 * either a shared C++ host or a script function, and crosses into Lua and back as userdata tagged
 * by signature. Events share their handler list until someone changes it.
 */
#include "engine/binding/callback.h"

namespace dance {

AnyCallback::AnyCallback(const AnyCallback&) = default;
AnyCallback::AnyCallback(AnyCallback&&) noexcept = default;
AnyCallback& AnyCallback::operator=(const AnyCallback&) = default;
AnyCallback& AnyCallback::operator=(AnyCallback&&) noexcept = default;
AnyCallback::~AnyCallback() = default;

bool operator==(const AnyCallback& a, const AnyCallback& b) {
  if (!a.host_ || !b.host_) return !a.host_ && !b.host_ && a.script_ == b.script_;
  // Copies share one host. Callables without a method key have a null `method`, so two separate
  // ones never match.
  return a.host_ == b.host_ || (a.host_->method && a.host_->method == b.host_->method && a.host_->object == b.host_->object);
}

void AnyCallback::push(lua_State* L, const char* signature, lua_CFunction call) const {
  if (!host_) return script_.push(L);
  // Lua frees only the raw memory, so `__gc` must run the destructor to release the host.
  new (lua_newuserdata(L, sizeof(AnyCallback))) AnyCallback(*this);
  if (luaL_newmetatable(L, signature)) {
    lua_pushcfunction(L, call);
    lua_setfield(L, -2, "__call");
    lua_pushcfunction(L, [](lua_State* s) {
      static_cast<AnyCallback*>(lua_touserdata(s, 1))->~AnyCallback();
      return 0;
    });
    lua_setfield(L, -2, "__gc");
  }
  lua_setmetatable(L, -2);
}

AnyCallback AnyCallback::get(lua_State* L, int i, const char* signature) {
  if (auto* made = static_cast<AnyCallback*>(luaL_testudata(L, i, signature))) return *made;
  return AnyCallback(Type<LuaFunctionRef>::get(L, i));
}

int AnyCallback::fit(lua_State* L, int i, const char* signature) {
  return luaL_testudata(L, i, signature) ? 3 : Type<LuaFunctionRef>::fit(L, i);
}

std::vector<AnyCallback>& AnyEvent::change() {
  // A running call holds a second reference to the list, so changing a copy leaves its iteration
  // intact.
  if (!handlers_)
    handlers_ = std::make_shared<std::vector<AnyCallback>>();
  else if (handlers_.use_count() > 1)
    handlers_ = std::make_shared<std::vector<AnyCallback>>(*handlers_);
  return *handlers_;
}

void AnyEvent::add(AnyCallback handler) {
  if (handler) change().push_back(std::move(handler));
}

void AnyEvent::remove(const AnyCallback& handler) {
  auto& list = change();
  // `base()` points one past the reverse iterator's element, hence `next`: in {A, B, A}, removing
  // A erases index 2.
  if (auto it = std::find(list.rbegin(), list.rend(), handler); it != list.rend()) list.erase(std::next(it).base());
}

}  // namespace dance
