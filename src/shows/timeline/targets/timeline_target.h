// What a track or a clip works on. It is stored as a description, and the object is looked up when the timeline plays.
#pragma once
#include "shows/timeline/targets/timeline_target_info.h"

namespace dance {

class TimelineTarget : public Record {
  CLASS(TimelineTarget, Record)
 public:
  TimelineTarget();

  ETargetInfoType m_ETargetInfoType = ETargetInfoType::Scene;
  std::string m_UniqueID;  // unique within its timeline
  double StartTime = 0;
  Handle<TimelineAsset> timelineAsset;
  Any objBindingCache;
  bool m_GUIEnable = true;

  Shared<SceneTimelineTargetInfo> m_ScemeTargetInfo = make<SceneTimelineTargetInfo>();
  Shared<CameraTimelineTargetInfo> m_CameraTargetInfo = make<CameraTimelineTargetInfo>();
  Shared<PostEffectTimelineTargetInfo> m_PoseEffectTargetInfo = make<PostEffectTimelineTargetInfo>();
  Shared<DynParamTimelineTargetInfo> m_DynParamTargetInfo = make<DynParamTimelineTargetInfo>();
  Shared<UITimelineTargetInfo> m_UITargetInfo = make<UITimelineTargetInfo>();
  Shared<ResLoadTimelineTargetInfo> m_ResLoadTargetInfo = make<ResLoadTimelineTargetInfo>();
  Shared<GetOtherTimelineTargetInfo> m_GetOtherTargetInfo = make<GetOtherTimelineTargetInfo>();
  Shared<DancePlayerTargetInfo> m_DancePlayerInfo = make<DancePlayerTargetInfo>();
  Shared<DialogSceneTimelineTargetInfo> m_DialogStageSceneTargetInfo = make<DialogSceneTimelineTargetInfo>();
  Shared<LightTimelineTargetInfo> m_LightTargetInfo = make<LightTimelineTargetInfo>();
  Shared<TestTimelineTargetInfo> m_TestTargetInfo = make<TestTimelineTargetInfo>();

  /// Returns the info for the target's kind.
  TimelineTargetInfo* get_targetInfo();
  std::string get_uniqueID();
  void set_uniqueID(std::string id);
  ETargetInfoType get_eTargetInfoType();
  void set_eTargetInfoType(ETargetInfoType kind);

  void CreateUniqueID();
  bool IsValid();
  void DepAssets(Ref<std::vector<Shared<TlAssetInfo>>> list, Shared<List<std::string>> loadDynamicParam);
  void Destroy();
  void Ex_OnClone(TimelineTarget* other);
  void ReLoad();

  /// Returns the object that the target stands for in this play, or null when there is none.
  static Object* GetBinding(TimelineAssetPlayInfo* playInfo, TimelineTarget* target);
  /// Returns a copy of that object, which is made once in each play.
  static SceneObject* GetBindingCloneInstance(TimelineAssetPlayInfo* playInfo, TimelineTarget* target);

 private:
  Object* resolve(TimelineAssetPlayInfo* playInfo);
};

}  // namespace dance
