// Scene components whose behaviour is a script class. A component makes one instance of the global script class that
// GetLuaScript names, hands it what the designer set, and forwards the engine's calls and by-name messages to it, always with
// the instance table as the first argument.
#pragma once
#include "engine/scene_object.h"

namespace dance {

/// The payload of a by-name message to a script component.
class LuaMessageParam : public Object {
  CLASS(LuaMessageParam, Object)
 public:
  LuaMessageParam() { HOTFIX_NEW(); }
  LuaMessageParam(std::string name, Any value) : luaFuncName(std::move(name)), param(std::move(value)) {
    HOTFIX_NEW(luaFuncName, param);
  }
  std::string luaFuncName;
  Any param;
};

/// A designer-set value that goes into the script instance: a scene object, or else a text.
class LuaParamInjection : public Record {
  CLASS(LuaParamInjection, Record)
 public:
  LuaParamInjection() { HOTFIX_NEW(); }
  std::string name;
  Handle<SceneObject> value;
  std::string strParam;
};

class LuaBehaviour : public Component {
  CLASS(LuaBehaviour, Component)
 public:
  using LuaFuncParamLuaTable1 = Callback<void(LuaTableRef)>;
  using LuaFuncParamLuaTable2 = Callback<void(LuaTableRef, Any)>;
  using LuaFuncParamLuaTable3 = Callback<void(LuaTableRef, Any, Any)>;
  using LuaFuncParamLuaTable4 = Callback<void(LuaTableRef, bool isPress)>;
  using LuaFuncParamBool1 = Callback<void(LuaTableRef, bool focus)>;
  using LuaFuncParamStr1Obj1 = Callback<void(LuaTableRef, std::string, Any)>;
  using LuaFuncParamPointer = Callback<void(LuaTableRef, Any eventData)>;
  using LuaFuncParamLuaClass1 = Callback<void(Any objs)>;  // doesn't get the instance table

  LuaBehaviour();
  ~LuaBehaviour() override;

  std::string luaScript;
  std::vector<Shared<LuaParamInjection>> injections;
  LuaTableRef scriptEnv;  // the script instance

  std::string GetLuaScriptTypeName();
  void InitFromLua(std::string luaClassName);
  void InitFromLuaGet();
  void Init();
  void ReceiveMessage(Any obj);
  void CS_LUA_MSG_BRIDGE(Any obj);
  void LuaDispose();
  LuaTableRef get_luaClass();
  /// Calls a handler's script function. A script that replaces this method is told of every handler that goes through it.
  void ExecuteEvent(LuaFuncParamLuaTable1 function);

  void Awake() override;
  void Start() override;
  void OnEnable() override;
  void OnDisable() override;
  void OnApplicationFocus(bool focus) override;
  void OnDestroy() override;

 protected:
  /// The name of the script class. Most subclasses return their own name.
  virtual std::string GetLuaScript();
  /// Binds the handlers of the script instance. Overrides call the base class first.
  virtual void InitLuaFunc();
  virtual void OnDestroyLuaFunc();
  virtual void Dispose();

  /// Sets `to` to the instance's function of that name, or to nothing when there is none.
  template <class Callback>
  void bind(Callback& to, std::string_view name) const {
    to = scriptEnv.Get<Callback>(name);
  }

 private:
  LuaFunctionRef luaAwake, luaStart, luaOnEnable, luaOnDisable, luaOnApplicationFocus, luaReceiveMessage,
      luaCS_LUA_MSG_BRIDGE, luaOnDestroy;
  bool m_bInited = false;
};

}  // namespace dance
