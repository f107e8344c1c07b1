// Script components that run in every frame. LuaBehaviourUpdate has Update and a scheduler of named actions; LuaBehaviourAll
// adds FixedUpdate, LateUpdate and OnApplicationQuit.
#pragma once
#include "luahost/lua_behaviour.h"

namespace dance {

class LuaBehaviourUpdate : public LuaBehaviour {
  CLASS(LuaBehaviourUpdate, LuaBehaviour)
 public:
  using Action = Callback<void()>;

  // Entries are held through Shared, so one that leaves the list lives on while something else,
  // such as tmpInfo, still holds it.
  class SchedulerInfo : public Object {
    CLASS(SchedulerInfo, Object)
   public:
    SchedulerInfo();
    ~SchedulerInfo() override;
    std::string actionName;  // need not be unique
    Action action;
    bool isActivity = true;
    bool isOnce = false;
    bool isUpdate = false;  // every frame, no timing
    float intervalTime = 0;
    float countDown = 0;
    bool isIgnoreTimeScale = false;
  };

  LuaBehaviourUpdate();
  ~LuaBehaviourUpdate() override;

  void Run(std::string actionName, Action action, float time, float rate, bool isIgnoreTimeScale);
  void RunOnce(std::string actionName, Action action, float time, bool isIgnoreTimeScale);
  void RunUpdate(std::string actionName, Action action);
  void Pause(std::string actionName);
  void PauseAll();
  void Resume(std::string actionName);
  void ResumeAll();
  bool IsHaveAction(std::string actionName);
  void Unschedule(std::string actionName);
  void UnscheduleAll();

  void Update() override;

 protected:
  void InitLuaFunc() override;
  void Dispose() override;

 private:
  using Actions = List<Shared<SchedulerInfo>>;
  // The iterator points into a vector, so adding or erasing entries can invalidate it. Look the
  // name up again after anything that may change the list.
  std::vector<Shared<SchedulerInfo>>::iterator named(const std::string& actionName);
  // The parameters cover those of Run, RunOnce and RunUpdate together.
  void schedule(std::string name, Action action, float time, float rate, bool once, bool everyFrame, bool realTime);
  void setAll(bool active);
  void runActions();

  // The pointer is const: the list object stays the same for the component's whole life, and only
  // its contents change.
  const Shared<Actions> _actions = make<Actions>();
  Shared<SchedulerInfo> tmpInfo;  // the action that is running
  LuaFunctionRef luaUpdate;
};

// Keeps the inherited Update and scheduler. The base's luaUpdate is private, so the overrides of
// InitLuaFunc and Dispose here can reach it only through the base's versions.
class LuaBehaviourAll : public LuaBehaviourUpdate {
  CLASS(LuaBehaviourAll, LuaBehaviourUpdate)
 public:
  LuaBehaviourAll();
  ~LuaBehaviourAll() override;
  void FixedUpdate() override;
  void LateUpdate() override;
  void OnApplicationQuit() override;

 protected:
  void InitLuaFunc() override;
  void Dispose() override;

 private:
  LuaFunctionRef luaFixedUpdate, luaLateUpdate, luaOnApplicationQuit;
};

}  // namespace dance
