// How a timeline finds what it works on: each kind of target has a class, which holds the data to find it by. Scripts find most
// kinds, through a resolver that is installed at launch.
#pragma once
#include "shows/timeline/targets/tl_asset_info.h"

namespace dance {

class TimelineAsset;
class TimelineAssetPlayInfo;
class TimelineTargetInfo;
class BrovaTimelineHelperBase;

// TimelineTarget::get_targetInfo uses the value as an index, from 0 for Scene to 10 for Test. A
// kind that is inserted or moved here has to be inserted or moved in its array too.
ENUM(ETargetInfoType, Scene, Camera, PostEffect, PlayDynamicParam, UI, ResLoad, GetOtherTarget, DancePlayer, DialogScene, Light,
     Test);
// The values of this enum and the next two reach the scripts as plain numbers, so a new order
// would make them return other objects.
ENUM(ECameraFindType, MainCamera, UICamere2D, UICamere3D);
ENUM(EPostprocessVolumeType, Main, Second, Third);
ENUM(ELightFindType, DirectionalLight);

using GetBindingHandle = Callback<Transform*(ETargetInfoType kind, TimelineTargetInfo* info)>;

// The base of all kinds: the data to find an object by, and the object that was found.
// TimelineTarget owns one info of each kind but asks only the one for its current kind.
class TimelineTargetInfo : public Record {
  CLASS(TimelineTargetInfo, Record)
 public:
  TimelineTargetInfo() { HOTFIX_NEW(); }

  // Among the kinds in this header, only GetOtherTimelineTargetInfo reads it, as the id of the
  // other target.
  std::string strParam;
  // How long this stays valid depends on the kind: some overwrite it with each lookup, some search
  // only while it is empty, and dynamic parameters don't use it.
  Any m_ObjCache;
  // TimelineTarget sets this just before each lookup. It can be empty until then, so code that may
  // run earlier has to check it.
  Handle<TimelineAsset> timelineAsset;
  Handle<BrovaTimelineHelperBase> helper;  // passed when the target was last resolved
  bool isEditorInit = false;
  Any get_objCache();
  void set_objCache(Any value);

  // An override returns null if it finds nothing. It can be called many times in a play, so a
  // costly search should keep its result.
  virtual Object* GetBinding(TimelineAssetPlayInfo* playInfo, BrovaTimelineHelperBase* by);
  virtual bool IsValid();
  virtual void GetDepAssets(Ref<std::vector<Shared<TlAssetInfo>>> list, Shared<List<std::string>> loadDynamicParam);
  virtual void Destroy();
  virtual void Ex_OnClone(TimelineTargetInfo* other);
  virtual void ReLoad();
  virtual bool IsDynamicParamTarget();

 protected:
  /// Asks the resolver. Without one, or if it fails, the object that was found last is returned.
  Object* findBy(const GetBindingHandle& resolver, ETargetInfoType kind, BrovaTimelineHelperBase* by);
};

/// A target that scripts find, through the resolver of its kind.
template <class Info>
class FoundTargetInfo : public TimelineTargetInfo {
  CLASS(FoundTargetInfo, TimelineTargetInfo)
 public:
  // As a static member of a template, it exists once for each Info. In the common base class, all
  // kinds would share one resolver.
  inline static GetBindingHandle BindingHandle;
  Object* GetBinding(TimelineAssetPlayInfo* playInfo, BrovaTimelineHelperBase* by) override;
};

class SceneTimelineTargetInfo : public FoundTargetInfo<SceneTimelineTargetInfo> {
  CLASS(SceneTimelineTargetInfo, FoundTargetInfo<SceneTimelineTargetInfo>)
 public:
  // FoundTargetInfo reads this constant by its name and passes it to the resolver, so each class
  // derived from it needs one.
  static constexpr auto kind = ETargetInfoType::Scene;
  SceneTimelineTargetInfo() { HOTFIX_NEW(); }
  // The resolver installed at launch searches by m_FindName alone, and finds nothing if that is
  // empty.
  std::string m_StageAssetName, m_FindName;
};

class CameraTimelineTargetInfo : public FoundTargetInfo<CameraTimelineTargetInfo> {
  CLASS(CameraTimelineTargetInfo, FoundTargetInfo<CameraTimelineTargetInfo>)
 public:
  static constexpr auto kind = ETargetInfoType::Camera;
  CameraTimelineTargetInfo() { HOTFIX_NEW(); }
  ECameraFindType m_CameraFindType = ECameraFindType::MainCamera;
};

class PostEffectTimelineTargetInfo : public FoundTargetInfo<PostEffectTimelineTargetInfo> {
  CLASS(PostEffectTimelineTargetInfo, FoundTargetInfo<PostEffectTimelineTargetInfo>)
 public:
  static constexpr auto kind = ETargetInfoType::PostEffect;
  PostEffectTimelineTargetInfo() { HOTFIX_NEW(); }
  EPostprocessVolumeType m_VolumeType = EPostprocessVolumeType::Main;
};

/// One of the objects that the caller has put into the play info.
class DynParamTimelineTargetInfo : public TimelineTargetInfo {
  CLASS(DynParamTimelineTargetInfo, TimelineTargetInfo)
 public:
  DynParamTimelineTargetInfo() { HOTFIX_NEW(); }
  // Counts from 0 into the PlayDynamicParam of the play info. An index outside it gives null.
  int ParamIndex = 0;
  Object* GetBinding(TimelineAssetPlayInfo* playInfo, BrovaTimelineHelperBase* by) override;
  bool IsDynamicParamTarget() override;
};

// Doesn't derive from FoundTargetInfo, because it has to choose between several resolvers.
class UITimelineTargetInfo : public TimelineTargetInfo {
  CLASS(UITimelineTargetInfo, TimelineTargetInfo)
 public:
  UITimelineTargetInfo() { HOTFIX_NEW(); }
  inline static GetBindingHandle BindingHandle;
  // The pointer is constant, but the map can be filled. Its first entry changes the lookup for all
  // screens, as BindingHandle is then no longer used.
  inline static const auto BindingHandles = make<Map>();  // by the kind of screen
  int UIID = 0, Index = 0;
  // newUIType is the key into BindingHandles, and is filled in by the first lookup that finds it
  // empty and the map not.
  std::string newUIType, FindName, findChidName, editorLabel;
  Object* GetBinding(TimelineAssetPlayInfo* playInfo, BrovaTimelineHelperBase* by) override;
};

// Gets its object from an asset instead of searching for one. In a play outside the editor, it
// also owns the copy that it makes of a prefab, so Destroy has to be called at the end.
class ResLoadTimelineTargetInfo : public TimelineTargetInfo {
  CLASS(ResLoadTimelineTargetInfo, TimelineTargetInfo)
 public:
  /// Shows the stage of a preview in the editing tools.
  using EditorInitStage = Callback<void(std::string szAssetName, SceneObject* obj)>;

  ResLoadTimelineTargetInfo() { HOTFIX_NEW(); }
  inline static EditorInitStage EditorInitStageHandle;
  std::string editorPath;
  Shared<TlAssetInfo> m_AssetInfo = make<TlAssetInfo>();
  // Filled only for animation clips, where it is the result of the lookup instead of m_ObjCache.
  Any m_ChildObjCache;
  int curIndex = -1;
  std::vector<std::string> clipsName;
  Object* GetBinding(TimelineAssetPlayInfo* playInfo, BrovaTimelineHelperBase* by) override;
  void GetDepAssets(Ref<std::vector<Shared<TlAssetInfo>>> list, Shared<List<std::string>> loadDynamicParam) override;
  void Destroy() override;

 private:
  // Kept apart from m_ObjCache, which can also hold an original that Destroy must leave alone.
  Handle<SceneObject> made_;  // the copy of a template
};

/// Stands for the same object as another target of the timeline, whose id is in strParam.
class GetOtherTimelineTargetInfo : public TimelineTargetInfo {
  CLASS(GetOtherTimelineTargetInfo, TimelineTargetInfo)
 public:
  GetOtherTimelineTargetInfo() { HOTFIX_NEW(); }
  Object* GetBinding(TimelineAssetPlayInfo* playInfo, BrovaTimelineHelperBase* by) override;

 private:
  // looking_ is true only during a search and stops targets that lead back to themselves. told_ is
  // never reset, so each info logs that error once.
  bool looking_ = false, told_ = false;
};

class DancePlayerTargetInfo : public FoundTargetInfo<DancePlayerTargetInfo> {
  CLASS(DancePlayerTargetInfo, FoundTargetInfo<DancePlayerTargetInfo>)
 public:
  static constexpr auto kind = ETargetInfoType::DancePlayer;
  DancePlayerTargetInfo() { HOTFIX_NEW(); }
  // The lookup doesn't use this one, but the BindingHandle from the base class.
  inline static GetBindingHandle EditorBindingHandle;
  std::string m_PlayerName, m_AvatarPart;
  bool m_TurnAvatarPart = false, m_Enforce = false;
  void SetPlayerName(std::string playerName);
  std::string GetPlayerName();
  void SetAvatarPar(std::string avatarPart, bool isEnforce);
  std::string GetAvatarPar();
  void SetTurnAvatarPart(bool turn);
  bool GetTurnAvatarPart();
  bool GetEnforce();
};

class DialogSceneTimelineTargetInfo : public FoundTargetInfo<DialogSceneTimelineTargetInfo> {
  CLASS(DialogSceneTimelineTargetInfo, FoundTargetInfo<DialogSceneTimelineTargetInfo>)
 public:
  static constexpr auto kind = ETargetInfoType::DialogScene;
  DialogSceneTimelineTargetInfo() { HOTFIX_NEW(); }
  // Both are sent to the scripts, but without m_FindName there is no lookup, whatever the id is.
  std::string m_StageID, m_FindName;
};

class LightTimelineTargetInfo : public FoundTargetInfo<LightTimelineTargetInfo> {
  CLASS(LightTimelineTargetInfo, FoundTargetInfo<LightTimelineTargetInfo>)
 public:
  static constexpr auto kind = ETargetInfoType::Light;
  LightTimelineTargetInfo() { HOTFIX_NEW(); }
  ELightFindType m_LightFindType = ELightFindType::DirectionalLight;
};

class TestTimelineTargetInfo : public TimelineTargetInfo {
  CLASS(TestTimelineTargetInfo, TimelineTargetInfo)
 public:
  TestTimelineTargetInfo() { HOTFIX_NEW(); }
  std::string m_FindName;
  Object* GetBinding(TimelineAssetPlayInfo* playInfo, BrovaTimelineHelperBase* by) override;
};

}  // namespace dance
