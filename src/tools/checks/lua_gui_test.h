// A screen for developers, with a button for each script function that its scene names.
#pragma once
#include "luahost/lua_behaviour.h"

namespace dance {

class LuaGUITest : public LuaBehaviour {
  CLASS(LuaGUITest, LuaBehaviour)
 public:
  class TestFunc : public Record {
    CLASS(TestFunc, Record)
   public:
    TestFunc() { HOTFIX_NEW(); }
    std::string BtnName, LuaFuncStr;
    LuaFuncParamLuaTable1 LuaFunc;
  };
  LuaGUITest() { HOTFIX_NEW(); }
  std::vector<Shared<TestFunc>> TestFuncs;
  void OnGUI() override;

 protected:
  std::string GetLuaScript() override { HOTFIX(GetLuaScript); return "LuaGUITest"; }
  void InitLuaFunc() override;
};

}  // namespace dance
