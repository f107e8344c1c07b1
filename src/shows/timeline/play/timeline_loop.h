// The loop of a scene that only plays timelines. Its script has the functions Awake, Start, Update and LateUpdate.
#pragma once
#include "shows/timeline/play/playable_director.h"

namespace dance {

class TimelineLoop : public Component {
  CLASS(TimelineLoop, Component)
 public:
  TimelineLoop() { HOTFIX_NEW(); }
  inline static Handle<TimelineLoop> Instance;  // the one that woke last
  Handle<PlayableDirector> m_PlayableDirector;
  Callback<void()> luaAwake, luaStart, luaUpdate, luaLateUpdate;
  LuaTableRef scriptEnv;

  /// Loads the loop's script.
  virtual void LaunchLuaEntrance();
  virtual void OnStart();
  virtual void OnUpdate();
  void InitTrackType();

  void Awake() override;
  void Start() override;
  void Update() override;
  void LateUpdate() override;
  void OnDestroy() override;
};

}  // namespace dance
