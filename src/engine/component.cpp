#include "engine/component.h"

#include <memory_resource>

#include "engine/engine.h"
#include "engine/routine.h"

namespace dance {

namespace {
// Components of the same size lie side by side, which takes a quarter off a frame with thousands of them. The sanitizer can
// only watch the ordinary heap.
#ifdef __SANITIZE_ADDRESS__
auto& memory = *std::pmr::new_delete_resource();
#else
auto& memory = *new std::pmr::unsynchronized_pool_resource;
#endif
}  // namespace

void* Component::operator new(std::size_t size) { return memory.allocate(size); }
void Component::operator delete(void* component, std::size_t size) { memory.deallocate(component, size); }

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

MEMBERS(Component) {
  return {READONLY(sceneObject), READONLY(transform), PROPERTY(enabled), METHOD(startRoutine), METHOD(stopRoutine)};
}

}  // namespace dance
