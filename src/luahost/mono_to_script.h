// Lets designers choose script functions. A component carries a function's name and its parameters. Widgets call the component
// through fixed methods, and its script class decides what runs. MonoToScript calls a function by name from host code.
#pragma once
#include "foundation/calls/script_calls.h"
#include "foundation/text/tolerant_parsing.h"
#include "luahost/lua_behaviour.h"

namespace dance {

class MonoToScriptBase : public LuaBehaviour {
  CLASS(MonoToScriptBase, LuaBehaviour)
 public:
  NESTED_ENUM(MonoToScriptBase, MonoCallFunctionIndex, One, Two, Three)

  MonoToScriptBase() { HOTFIX_NEW(); }

  std::string ScriptFunctionName;
  std::string UIDesignScriptPath;
  bool RunUIDesignForward = true;
  std::string RunDesignWaitOpenUI;
  float RunDesignTimeout = 4;
  MonoCallFunctionIndex CallFunction = MonoCallFunctionIndex::One;

  virtual int GetParamCount() { HOTFIX(GetParamCount); return 0; }
  /// Does nothing until a script replaces it.
  void RunDesignControl() { HOTFIX(RunDesignControl); }

  // Widgets call these: WidgetCallNoParam(), WidgetCallOneParam(value), and two more of each, _2 and _3.
#define ENTRIES(n)                                                          \
  void WidgetCallNoParam##n() {                                             \
    HOTFIX(WidgetCallNoParam##n);                                           \
    call(m_luaWidgetCallNoParam##n##Func, "WidgetCallNoParam" #n);          \
  }                                                                         \
  void WidgetCallOneParam##n(Any value) {                                   \
    HOTFIX(WidgetCallOneParam##n, value);                                   \
    call(m_luaWidgetCallOneParam##n##Func, "WidgetCallOneParam" #n, value); \
  }                                                                         \
  LuaFuncParamLuaTable1 m_luaWidgetCallNoParam##n##Func;                    \
  LuaFuncParamLuaTable2 m_luaWidgetCallOneParam##n##Func;
  ENTRIES() ENTRIES(_2) ENTRIES(_3)
#undef ENTRIES

  // Texts that the designer sets: Param1 to Param9. GetUIParam1Int(7) and the like read them, and return their argument if the
  // text is empty. A text that is not a number or truth value reads as 0 or false.
#define UI_AS(n, Kind, type)                                                      \
  type GetUIParam##n##Kind(type otherwise) {                                      \
    HOTFIX(GetUIParam##n##Kind, otherwise);                                       \
    return Param##n.empty() ? otherwise : TolerantParsing::Parse##Kind(Param##n); \
  }
#define UI_PARAMETER(n)                                                                              \
  std::string Param##n;                                                                              \
  bool IsEnum##n = false;                                                                            \
  std::string EnumName##n, Param##n##Desc;                                                           \
  std::string GetUIParam##n##String() { HOTFIX(GetUIParam##n##String); return Param##n; }            \
  UI_AS(n, Int, int) UI_AS(n, Float, float) UI_AS(n, Bool, bool)                                     \
  Any GetUIParam##n##Enum(Any enumType, Any otherwise) {                                             \
    HOTFIX(GetUIParam##n##Enum, enumType, otherwise);                                                \
    return Param##n.empty() ? otherwise : TolerantParsing::ParseEnum(enumType, Param##n, otherwise); \
  }
  UI_PARAMETER(1) UI_PARAMETER(2) UI_PARAMETER(3) UI_PARAMETER(4) UI_PARAMETER(5)
  UI_PARAMETER(6) UI_PARAMETER(7) UI_PARAMETER(8) UI_PARAMETER(9)
#undef UI_PARAMETER
#undef UI_AS

  // Values of any type that code sets, by SetProgramParam1(value) to SetProgramParam5(value). GetProgramParam1Int(7) and the
  // like return their argument unless the value has exactly their type.
#define PROGRAM_AS(n, Kind, type)                                         \
  type GetProgramParam##n##Kind(type otherwise) {                         \
    HOTFIX(GetProgramParam##n##Kind, otherwise);                          \
    return ScriptCalls::ConvertObjectValue(m_ProgramParam##n, otherwise); \
  }
#define PROGRAM_PARAMETER(n)                                                                                      \
  Any m_ProgramParam##n;                                                                                          \
  void SetProgramParam##n(Any value) { HOTFIX(SetProgramParam##n, value); m_ProgramParam##n = std::move(value); } \
  Any GetProgramParam##n() { HOTFIX(GetProgramParam##n); return m_ProgramParam##n; }                              \
  std::string GetProgramParam##n##String() {                                                                      \
    HOTFIX(GetProgramParam##n##String);                                                                           \
    return ScriptCalls::ConvertObjectValue(m_ProgramParam##n, std::string());                                     \
  }                                                                                                               \
  PROGRAM_AS(n, Int, std::int32_t) PROGRAM_AS(n, Long, std::int64_t) PROGRAM_AS(n, Float, float) PROGRAM_AS(n, Bool, bool)
  PROGRAM_PARAMETER(1) PROGRAM_PARAMETER(2) PROGRAM_PARAMETER(3) PROGRAM_PARAMETER(4) PROGRAM_PARAMETER(5)
#undef PROGRAM_PARAMETER
#undef PROGRAM_AS

 protected:
  std::string GetLuaScript() override { HOTFIX(GetLuaScript); return "MonoToScriptBase"; }
  void InitLuaFunc() override { HOTFIX(InitLuaFunc); Super::InitLuaFunc(); }
  void Dispose() override;

 private:
  /// Calls the script instance's function of that name, if there is one. A function that is added later is found by the next
  /// call.
  template <class Function, class... A>
  void call(Function& bound, const char* name, const A&... value) {
    if (!scriptEnv) return;
    if (!bound) bind(bound, name);
    if (bound) bound(scriptEnv, value...);
  }
};

/// The component for functions with that many parameters. Each number has a script class of its own.
template <int parameters>
class MonoToScriptEvent : public MonoToScriptBase {
  CLASS(MonoToScriptEvent, MonoToScriptBase)
 public:
  MonoToScriptEvent() { HOTFIX_NEW(); }
  int GetParamCount() override { HOTFIX(GetParamCount); return parameters; }

 protected:
  std::string GetLuaScript() override { HOTFIX(GetLuaScript); return std::string(classOf<Self>().name); }
};
using MonoToScriptNoParamEvent = MonoToScriptEvent<0>;

class MonoToScript : public Object {
  CLASS(MonoToScript, Object)
 public:
  using MonoCallFunction = Callback<void(MonoToScriptBase*)>;
  using MonoCallFunction1 = Callback<void(MonoToScriptBase*, Any)>;
  using LuaFuncTable1Obj1 = Callback<void(LuaTableRef, std::string, Any)>;
  using LuaFuncTable1Obj2 = Callback<void(LuaTableRef, std::string, Any, Any)>;

  MonoToScript() { HOTFIX_NEW(); }
  static MonoToScript* GetInstance();

  /// Passes the component's script instance to the function, if there is a component.
  void CallFunctionNoParam(std::string FunName, MonoToScriptBase* MonoParam);
  void CallFunctionParam1(std::string FunName, MonoToScriptBase* MonoParam, Any UIMessageValue);
  /// Forgets the scripts' MonoToScript object. The next call looks it up again.
  void ClearLuaTalbe();

  /// Scripts keep the registry: they replace these methods.
  bool RegisterFunction(std::string FunName, MonoCallFunction ScriptFun);
  bool RegisterFunction(std::string FunName, MonoCallFunction1 ScriptFun);
  void UnregisterFunction(std::string FunName) { HOTFIX(UnregisterFunction, FunName); }

 private:
  bool findScriptSide();

  LuaTableRef m_luaTable;
  LuaFuncTable1Obj1 m_luaCallFunctionNoParam;
  LuaFuncTable1Obj2 m_luaCallFunctionParam1;
};

}  // namespace dance
