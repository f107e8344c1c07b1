// A track works on its target through a binding, one for each play. The track keeps its binding, even if the object behind it
// is only found later, or is replaced.
#pragma once
#include "shows/timeline/targets/timeline_target.h"

namespace dance {

class TimelineTargetBinding : public Component {
  CLASS(TimelineTargetBinding, Component)
 public:
  TimelineTargetBinding() { HOTFIX_NEW(); }
  Shared<TimelineTarget> m_tlTarget;
  Handle<TimelineAssetPlayInfo> m_PlayInfo;

  void Init(TimelineTarget* target, TimelineAssetPlayInfo* playInfo);
  TimelineTarget* GetTimelineTarget();
  TimelineAssetPlayInfo* GetTimelineAssetPlayInfo();
  Object* GetBinding();
  SceneObject* GetBindingCloneInstance();
};

class TimelineTargetBindingMgr : public Object {
  CLASS(TimelineTargetBindingMgr, Object)
 public:
  TimelineTargetBindingMgr() { HOTFIX_NEW(); }
  static TimelineTargetBindingMgr* get_Instance();
  Handle<Transform> parent;  // the parent of all bindings' objects

  TimelineTargetBinding* GetBinding(TimelineAssetPlayInfo* playInfo, TimelineTarget* target, bool isNullForceRefresh);
  /// Returns the transform that the binding stands for. If it is gone, the target is resolved again, but only for kinds where
  /// that is likely to help, or with `isNullForceRefresh`.
  Object* GetObject(TimelineAssetPlayInfo* playInfo, TimelineTargetBinding* binding, bool isNullForceRefresh);
  void RefreshObject(TimelineAssetPlayInfo* playInfo, TimelineTarget* target);
  void DeleteBinging(TimelineAssetPlayInfo* playInfo, TimelineTarget* target);
  Shared<Map> GetTargetBindingDic(TimelineAssetPlayInfo* playInfo);
  Shared<Map> GetTargetObjectDic(TimelineAssetPlayInfo* playInfo);

 private:
  inline static Shared<TimelineTargetBindingMgr> g_Instance;
};

}  // namespace dance
