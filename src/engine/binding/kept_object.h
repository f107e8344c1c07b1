// An object that host code hands to scripts again and again: its script value is kept, and not looked for each time.
#pragma once
#include "engine/binding/class_table.h"

namespace dance {

class KeptObject {
 public:
  const KeptObject& with(Object* object) {
    if (!object) value_.release();
    if (!object || (value_ && object_.get() == object)) return *this;
    object_ = object;
    lua_State* L = vm::open();
    const vm::StackGuard guard(L);
    vm::pushObject(L, object);
    value_ = ScriptRef(L, lua_gettop(L));
    return *this;
  }
  /// The script value holds on to a counted object.
  void release() { *this = {}; }
  void push(lua_State* L) const { value_.push(L); }

 private:
  Handle<Object> object_;
  ScriptRef value_;
};

template <>
struct Type<KeptObject> {
  static void push(lua_State* L, const KeptObject& v) { v.push(L); }
};

}  // namespace dance
