// The helper that all timelines share. Its work is for the editing tools: it gets a timeline ready to be shown on its own.
#pragma once
#include "engine/routine.h"
#include "foundation/singleton.h"
#include "shows/timeline/timeline_asset.h"
#include "shows/timeline/timeline_global.h"

namespace dance {

class BrovaTimelineHelper : public BrovaTimelineHelperBase {
  CLASS(BrovaTimelineHelper, BrovaTimelineHelperBase)
 public:
  BrovaTimelineHelper() { HOTFIX_NEW(); }
  void InitPreviewResOfEditor(TimelineAsset* asset) override;
  void InitTimelineAssetOfEditor(PlayableDirector* director, TimelineAsset* pAsset, Callback<void()> cb) override;

 private:
  static Shared<Routine> showAsset(Handle<PlayableDirector> director, Shared<TimelineAsset> asset, Callback<void()> done);
};

/// The stage, screens and objects that a timeline is shown with.
class BrovaTimelinePreviewRes : public Record {
  CLASS(BrovaTimelinePreviewRes, Record)
 public:
  BrovaTimelinePreviewRes() { HOTFIX_NEW(); }
  std::string stagePKGName;
  Handle<SceneObject> stageObj;
  std::vector<int> UiidList, UiLayerList;
  std::vector<std::string> dynamicName;
  std::vector<Handle<SceneObject>> dynamicObj;

  static Transform* get_PreviewResParent();
  void Load();
  void Clear();
  void SetStageObj(SceneObject* go);

 private:
  inline static Handle<Transform> m_PreviewResParent;
};

class BrovaTimelinePreviewResMgr : public BrovaSingleton<BrovaTimelinePreviewResMgr> {
  CLASS(BrovaTimelinePreviewResMgr, BrovaSingleton<BrovaTimelinePreviewResMgr>)
 public:
  BrovaTimelinePreviewResMgr() { HOTFIX_NEW(); }
  BrovaTimelinePreviewRes* get_PreviewRes();
  void LoadPreviewRes(TimelineAsset* asset);

 private:
  Shared<BrovaTimelinePreviewRes> m_PreviewRes;
};

}  // namespace dance
