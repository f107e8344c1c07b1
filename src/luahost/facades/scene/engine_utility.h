// Engine values, and arithmetic of vectors and rotations, as plain numbers for scripts.
#pragma once
#include "luahost/facades/scene/flat.h"

namespace dance {

class LuaEngineUtility : public Object {
  CLASS(LuaEngineUtility, Object)
 public:
  LuaEngineUtility() { HOTFIX_NEW(); }
};

class LuaVector2Utility : public Object {
  CLASS(LuaVector2Utility, Object)
 public:
  LuaVector2Utility() { HOTFIX_NEW(); }
};

class LuaVector3Utility : public Object {
  CLASS(LuaVector3Utility, Object)
 public:
  LuaVector3Utility() { HOTFIX_NEW(); }
};

class LuaVector4Utility : public Object {
  CLASS(LuaVector4Utility, Object)
 public:
  LuaVector4Utility() { HOTFIX_NEW(); }
};

class LuaQuaternionUtility : public Object {
  CLASS(LuaQuaternionUtility, Object)
 public:
  LuaQuaternionUtility() { HOTFIX_NEW(); }
};

}  // namespace dance
