#include "engine/component.h"

#include "engine/engine.h"

namespace dance {

Transform* Component::get_transform() const { return owner_->get_transform(); }

void Component::set_enabled(bool on) {
  enabled_ = on;
  Engine::refresh(*this);
}

bool Component::receive(std::string_view message, const Any& value) {
  const Member* method = classInfo().find(message);
  if (!method || !method->call || method->isStatic) return false;
  lua_State* L = vm::open();
  const int handler = lua_gettop(L) + 1;
  lua_pushcfunction(L, vm::onError);
  vm::pushFunction(L, *method, method->call);
  push(L, this);
  if (value) value.push(L);
  vm::call(L, value ? 2 : 1, 0, handler);
  lua_settop(L, handler - 1);
  return true;
}

MEMBERS(Component) { return {READONLY(sceneObject), READONLY(transform), PROPERTY(enabled)}; }

}  // namespace dance
