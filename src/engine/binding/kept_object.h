// An object that host code passes to scripts again and again. Its script value is kept instead of being looked up each time.
#pragma once
#include "engine/binding/class_table.h"
#include "engine/binding/script_twin.h"

namespace dance {

class KeptObject {
 public:
  const KeptObject& with(Object* object) {
    // While the value is kept, its twin isn't reused for another object, so comparing the twins is enough.
    if (object && value_ && scriptTwin(*object) == twin_) return *this;
    value_.release();
    if (!object) return *this;
    lua_State* L = vm::open();
    const vm::StackGuard guard(L);
    vm::pushObject(L, object);
    value_ = ScriptRef(L, lua_gettop(L));
    twin_ = scriptTwin(*object);
    return *this;
  }
  /// Lets go of the script value, which keeps a counted object alive.
  void release() { value_.release(); }
  void push(lua_State* L) const { value_.push(L); }

 private:
  ScriptRef value_;
  const Twin* twin_ = nullptr;
};

template <>
struct Type<KeptObject> {
  static void push(lua_State* L, const KeptObject& v) { v.push(L); }
};

}  // namespace dance
