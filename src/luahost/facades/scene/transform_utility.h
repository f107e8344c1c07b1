// Scripts read and change where scene objects are, with plain numbers. Both classes have the same members; one takes scene
// objects, the other transforms.
#pragma once
#include "luahost/facades/scene/flat.h"

namespace dance {

class LuaGameObjectUtility : public Object {
  CLASS(LuaGameObjectUtility, Object)
 public:
  using Subject = flat::OfObject;
  LuaGameObjectUtility() { HOTFIX_NEW(); }
};

class LuaTransformUtility : public Object {
  CLASS(LuaTransformUtility, Object)
 public:
  LuaTransformUtility() { HOTFIX_NEW(); }
};

}  // namespace dance
