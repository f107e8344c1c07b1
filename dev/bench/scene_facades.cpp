// A script asks where an object stands, and gets three numbers.
#include "bench.h"
#include "engine/scene_object.h"

namespace dance {
namespace {

// Times a Lua loop that calls a getter 10000 times and adds up y. loop() compiles the script,
// passes it a getter with its object and returns the closure that runs the loop. The engine's side
// uses the global utility table and a scene object; the other uses a C function that reads this
// struct from a userdata. Each closure is made once, so compiling stays out of the measured calls.
struct ByHand {
  float x = 1, y = 2, z = 3;
};
int handPosition(lua_State* L) {
  // Raises a Lua error unless the argument's metatable is the one registered as "Place" in loop().
  const auto* at = static_cast<ByHand*>(luaL_checkudata(L, 1, "Place"));
  lua_pushnumber(L, at->x);
  lua_pushnumber(L, at->y);
  lua_pushnumber(L, at->z);
  return 3;
}

LuaFunctionRef loop(bool byHand) {
  lua_State* L = vm::open();
  // Restores the stack when the function returns, after the result has taken its reference to the
  // closure on top.
  vm::StackGuard guard(L);
  // The chunk takes the getter and the object as arguments and returns a function that keeps both
  // as upvalues, so the loop itself does no global lookups.
  luaL_loadstring(L, "local get, thing = ... return function() local sum = 0 for i = 1, 10000 do local x, y, z = get(thing) sum = sum + y end return sum end");
  if (byHand) {
    lua_pushcfunction(L, handPosition);
    // Lua owns this memory. The struct has a trivial destructor, so its metatable needs no __gc.
    new (lua_newuserdata(L, sizeof(ByHand))) ByHand;
    luaL_newmetatable(L, "Place");
    lua_setmetatable(L, -2);
  } else {
    lua_getglobal(L, "LuaGameObjectUtility");
    lua_getfield(L, -1, "GetWorldPosition");
    // Drops the utility table, leaving chunk, getter and object in the order that lua_call
    // expects.
    lua_remove(L, -2);
    // The object has a parent, so its world position is not simply its local one.
    vm::pushObject(L, &SceneObject::create("Place", &SceneObject::create("Above")));
  }
  lua_call(L, 2, 1);
  return {L, lua_gettop(L)};
}

const bench::Row position{"get-world-position",
                          [] {
                            static const auto run = loop(false);
                            run();
                            return 10000;
                          },
                          [] {
                            static const auto run = loop(true);
                            run();
                            return 10000;
                          }};

}  // namespace
}  // namespace dance
