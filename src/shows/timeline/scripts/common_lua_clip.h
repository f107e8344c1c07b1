// A clip whose behaviour is a script.
#pragma once
#include "shows/timeline/scripts/common_lua_behaviour.h"

namespace dance {

class CommonLuaClip : public BrovaPlayableAsset {
  CLASS(CommonLuaClip, BrovaPlayableAsset)
 public:
  CommonLuaClip() { HOTFIX_NEW(); }

  // There is one from the start, but the field is public and can be emptied, so the methods test
  // it before use.
  Shared<CommonLuaBehaviour> clipData = make<CommonLuaBehaviour>();
  bool isOverrideDuration = false;
  double clipDuration = 0;  // its natural length, if isOverrideDuration is set
  LuaTableRef scriptEnv;
  // Works together with scriptEnv: InitLua makes a new object unless both are set, and a release
  // resets both.
  bool m_bInited = false;

  bool InitLua();
  std::string getLuaClip();

  Shared<Playable> CreatePlayable(Playable* graph, SceneObject* owner) override;
  double get_duration() override;
  void Ex_OnInit() override;
  void Ex_OnSerialized() override;
  void Ex_OnDeserialized() override;
  void Ex_OnDestroy() override;
  void Ex_CollectTimelineTarget(Ref<std::vector<Shared<TimelineTarget>>> list, bool includeChildren) override;
  void Ex_OnClone(PlayableAsset* source);
  void Ex_OnChangeStartTime(double start) override;

 private:
  static const ScriptFunctions<CommonLuaClip>& functions();
  // Empty until InitLua finds the function in the script object, and empty again after
  // Ex_OnDestroy has released it.
  LuaFunctionRef luaCreatePlayable;
};

}  // namespace dance
