/*
 * Makes the components and MonoToScript known to scripts, and carries calls by function name from
 * host code to the scripts. The lists name the members of each class, and the registrations cover
 * one component class per parameter count. A call by name first makes sure that the scripts' own
 * MonoToScript object and its two entry functions are at hand, then passes on the name and the
 * component's script instance. These references are kept between calls until ClearLuaTalbe drops
 * them.
 */
#include "luahost/mono_to_script.h"

#include "engine/binding/lua_host.h"

namespace dance {

// An empty n is allowed: ENTRIES() lists WidgetCallNoParam, ENTRIES(_2) lists WidgetCallNoParam_2.
// The suffixes used below must match those that the header declares.
#define ENTRIES(n)                                                                                            \
  METHOD(WidgetCallNoParam##n), METHOD(WidgetCallOneParam##n), HIDDEN_FIELD(m_luaWidgetCallNoParam##n##Func), \
      HIDDEN_FIELD(m_luaWidgetCallOneParam##n##Func)
#define DESIGNED(n)                                                                                            \
  FIELD(Param##n), FIELD(IsEnum##n), FIELD(EnumName##n), FIELD(Param##n##Desc), METHOD(GetUIParam##n##String), \
      METHOD(GetUIParam##n##Int), METHOD(GetUIParam##n##Float), METHOD(GetUIParam##n##Bool), METHOD(GetUIParam##n##Enum)
#define PROGRAMMED(n)                                                                                                          \
  HIDDEN_FIELD(m_ProgramParam##n), METHOD(SetProgramParam##n), METHOD(GetProgramParam##n), METHOD(GetProgramParam##n##String), \
      METHOD(GetProgramParam##n##Int), METHOD(GetProgramParam##n##Long), METHOD(GetProgramParam##n##Float),                    \
      METHOD(GetProgramParam##n##Bool)

MEMBERS(MonoToScriptBase) {
  return {FIELD(ScriptFunctionName), FIELD(UIDesignScriptPath), FIELD(RunUIDesignForward), FIELD(RunDesignWaitOpenUI),
          FIELD(RunDesignTimeout), FIELD(CallFunction), METHOD(GetParamCount), HIDDEN(RunDesignControl), ENTRIES(), ENTRIES(_2),
          ENTRIES(_3), DESIGNED(1), DESIGNED(2), DESIGNED(3), DESIGNED(4), DESIGNED(5), DESIGNED(6), DESIGNED(7), DESIGNED(8),
          DESIGNED(9), PROGRAMMED(1), PROGRAMMED(2), PROGRAMMED(3), PROGRAMMED(4), PROGRAMMED(5), HIDDEN(GetLuaScript),
          HIDDEN(InitLuaFunc), HIDDEN(Dispose), BASE_CALL(GetLuaScript), BASE_CALL(InitLuaFunc), BASE_CALL(Dispose),
          HOST_CONSTRUCTOR};
}

void MonoToScriptBase::Dispose() {
  HOTFIX(Dispose);
  Super::Dispose();
  // The functions that call() has bound are dropped one by one, as each is cached in a field of
  // its own. A new entry suffix needs its field cleared here too.
  m_luaWidgetCallNoParamFunc = m_luaWidgetCallNoParam_2Func = m_luaWidgetCallNoParam_3Func = nullptr;
  m_luaWidgetCallOneParamFunc = m_luaWidgetCallOneParam_2Func = m_luaWidgetCallOneParam_3Func = nullptr;
}

template <int parameters>
MemberList MonoToScriptEvent<parameters>::members() {
  return {METHOD(GetParamCount), HIDDEN(GetLuaScript), BASE_CALL(GetParamCount), BASE_CALL(GetLuaScript), HOST_CONSTRUCTOR};
}
// Each parameter count is a separate template class and needs its own line. The count 0 breaks the
// naming pattern: it is NoParam, not Param0.
static const thunks::Registration events[] = {
    {creatable<MonoToScriptEvent<0>>(), "MonoToScriptNoParamEvent", false},
    {creatable<MonoToScriptEvent<1>>(), "MonoToScriptParam1Event", false},
    {creatable<MonoToScriptEvent<2>>(), "MonoToScriptParam2Event", false},
    {creatable<MonoToScriptEvent<3>>(), "MonoToScriptParam3Event", false},
    {creatable<MonoToScriptEvent<4>>(), "MonoToScriptParam4Event", false},
    {creatable<MonoToScriptEvent<5>>(), "MonoToScriptParam5Event", false},
    {creatable<MonoToScriptEvent<6>>(), "MonoToScriptParam6Event", false},
    {creatable<MonoToScriptEvent<7>>(), "MonoToScriptParam7Event", false},
    {creatable<MonoToScriptEvent<8>>(), "MonoToScriptParam8Event", false},
    {creatable<MonoToScriptEvent<9>>(), "MonoToScriptParam9Event", false},
};

MEMBERS(MonoToScript) {
  return {METHOD(GetInstance), METHOD(CallFunctionNoParam), METHOD(CallFunctionParam1), METHOD(ClearLuaTalbe),
          OVERLOAD(RegisterFunction, std::string, MonoCallFunction), OVERLOAD(RegisterFunction, std::string, MonoCallFunction1),
          METHOD(UnregisterFunction), HIDDEN_FIELD(m_luaTable), HIDDEN_FIELD(m_luaCallFunctionNoParam),
          HIDDEN_FIELD(m_luaCallFunctionParam1), HOST_CONSTRUCTOR};
}

// The object is created by the first call and shared by all later ones. The static keeps
// ownership, so callers must not delete the result.
MonoToScript* MonoToScript::GetInstance() {
  HOTFIX_STATIC(GetInstance);
  static const auto instance = make<MonoToScript>();
  return instance;
}

bool MonoToScript::findScriptSide() {
  if (!m_luaTable) {
    // The global of this name is the scripts' own class, not this one.
    const auto results = LuaHost::Instance().RunChunk("return MonoToScript.GetInstance()");
    // If the chunk returns nothing, the table stays empty and the next call runs the chunk again.
    if (!results.empty()) m_luaTable = results[0].to<LuaTableRef>();
    if (!m_luaTable) return false;
  }
  // Each function is looked up until it is found, then kept. One that the scripts add late is
  // therefore still picked up.
  if (!m_luaCallFunctionNoParam) m_luaCallFunctionNoParam = m_luaTable.Get<LuaFuncTable1Obj1>("CallFunctionNoParam");
  if (!m_luaCallFunctionParam1) m_luaCallFunctionParam1 = m_luaTable.Get<LuaFuncTable1Obj2>("CallFunctionParam1");
  // True only means that the table was found. Either function can still be missing, so callers
  // test the one they need.
  return true;
}

void MonoToScript::CallFunctionNoParam(std::string FunName, MonoToScriptBase* MonoParam) {
  HOTFIX(CallFunctionNoParam, FunName, MonoParam);
  // The order matters, because findScriptSide() fills the function that is tested after it. With
  // the name "Open" and no component, the script function gets its own table, "Open" and an empty
  // table reference.
  if (findScriptSide() && m_luaCallFunctionNoParam)
    m_luaCallFunctionNoParam(m_luaTable, FunName, MonoParam ? MonoParam->scriptEnv : LuaTableRef());
}
void MonoToScript::CallFunctionParam1(std::string FunName, MonoToScriptBase* MonoParam, Any UIMessageValue) {
  HOTFIX(CallFunctionParam1, FunName, MonoParam, UIMessageValue);
  if (findScriptSide() && m_luaCallFunctionParam1)
    m_luaCallFunctionParam1(m_luaTable, FunName, MonoParam ? MonoParam->scriptEnv : LuaTableRef(), UIMessageValue);
}
// All three go together: a function left here would not be looked up again, and would be called
// with the new table.
void MonoToScript::ClearLuaTalbe() {
  HOTFIX(ClearLuaTalbe);
  m_luaTable = {};
  m_luaCallFunctionNoParam = nullptr;
  m_luaCallFunctionParam1 = nullptr;
}

// Nothing is stored here. True is returned for any name, so it does not prove that a script took
// the function.
bool MonoToScript::RegisterFunction(std::string FunName, MonoCallFunction ScriptFun) {
  HOTFIX(RegisterFunction, FunName, ScriptFun);
  return true;
}
bool MonoToScript::RegisterFunction(std::string FunName, MonoCallFunction1 ScriptFun) {
  HOTFIX(RegisterFunction, FunName, ScriptFun);
  return true;
}

}  // namespace dance
