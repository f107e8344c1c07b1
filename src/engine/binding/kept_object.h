// An object that host code hands to scripts again and again: its script value is kept, and not looked for each time.
#pragma once
#include "engine/binding/class_table.h"
#include "engine/binding/script_twin.h"

namespace dance {

class KeptObject {
 public:
  const KeptObject& with(Object* object) {
    // The value that is kept stays the twin of its object only.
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
  /// The script value holds on to a counted object.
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
