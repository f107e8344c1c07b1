/*
 * Gets a timeline ready to be shown by the editing tools, and looks after the stage object of its
 * preview. InitTimelineAssetOfEditor does the immediate part and then starts showAsset, a routine
 * that waits, initialises the asset, loads its dependencies and hands the director a newly made
 * play info. The caller learns that this is finished through the callback.
 */
#include "shows/timeline/editing/brova_timeline_helper.h"

#include "foundation/text/culture.h"
#include "luahost/boot/package_launch.h"
#include "luahost/lua_mgr.h"
#include "shows/timeline/play/playable_director_ex.h"

namespace dance {

void BrovaTimelineHelper::InitPreviewResOfEditor(TimelineAsset* asset) {
  HOTFIX(InitPreviewResOfEditor, asset);
  BrovaTimelinePreviewResMgr::get_Instance()->LoadPreviewRes(asset);
}

void BrovaTimelineHelper::InitTimelineAssetOfEditor(PlayableDirector* director, TimelineAsset* pAsset, Callback<void()> cb) {
  HOTFIX(InitTimelineAssetOfEditor, director, pAsset, cb);
  // Without an asset nothing is prepared, and cb is not called.
  if (!pAsset) return;
  InitPreviewResOfEditor(pAsset);
  LuaMgr::CSCallLua("DialoguePlayerMgr", "EditorInitCacheLoad", false, Rest{pAsset});
  if (director) director->playableAsset = pAsset;
  // The launch object runs the routine. If there is none, the steps above have still been done,
  // but cb is not called.
  if (auto* launch = BrovaPackageLaunch::get_Instance()) launch->startRoutine(showAsset(director, pAsset, std::move(cb)));
}

// The parameters are taken by value because the routine outlives the call that started it:
// references could dangle after the co_await.
Shared<Routine> BrovaTimelineHelper::showAsset(Handle<PlayableDirector> director, Shared<TimelineAsset> asset,
                                               Callback<void()> done) {
  co_await seconds(2);
  BrovaTimelineGlobal::IsTimelineEditor = true;
  asset->Ex_OnInit();
  std::vector<Shared<TlAssetInfo>> needed;
  asset->Ex_GetDependencies(needed, nullptr);
  auto playInfo = make<TimelineAssetPlayInfo>();
  playInfo->tlState = TimelineState::ClonePlayInfo;
  playInfo->tlAssetClone = asset;
  playInfo->szName = asset->name;
  for (auto& info : needed) {
    if (!info) continue;
    // A dependency without a package name is loaded like the others, but it has no key and so
    // stays out of depAssetDic.
    info->EditorLoadAsset();
    if (!info->pkgName.empty()) playInfo->depAssetDic->set_Item(info->pkgName, info);
  }
  // Tested after the wait, since the director may have gone by then. Setting the asset again
  // overrides a change made during those two seconds.
  if (director) {
    director->playableAsset = asset;
    PlayableDirectorEx::SetPlayInfo(director, playInfo);
  }
  // Runs last, when the play info is in place, and also when there is no director.
  if (done) done();
}

// ---- the preview

BrovaTimelinePreviewRes* BrovaTimelinePreviewResMgr::get_PreviewRes() { HOTFIX(get_PreviewRes); return m_PreviewRes; }
void BrovaTimelinePreviewResMgr::LoadPreviewRes(TimelineAsset* asset) { HOTFIX(LoadPreviewRes, asset); }

Transform* BrovaTimelinePreviewRes::get_PreviewResParent() { HOTFIX_STATIC(get_PreviewResParent); return m_PreviewResParent; }
void BrovaTimelinePreviewRes::Load() { HOTFIX(Load); }
void BrovaTimelinePreviewRes::Clear() {
  HOTFIX(Clear);
  if (Transform* parent = get_PreviewResParent()) SceneObject::destroyAtOnce(&parent->owner());
  if (stageObj) SceneObject::destroyAtOnce(stageObj.get());
}
void BrovaTimelinePreviewRes::SetStageObj(SceneObject* go) {
  HOTFIX(SetStageObj, go);
  // Setting the same object again must not destroy it, because it is cloned below. A null go still
  // destroys the old stage.
  if (stageObj && stageObj.get() != go) SceneObject::destroyAtOnce(stageObj.get());
  if (!go) return;
  stageObj = go;
  SceneObject* const shown = &go->clone();
  if (!ResLoadTimelineTargetInfo::EditorInitStageHandle) return;
  // Cuts the path down to a bare lower-case name: "Stage/StagePKG12.prefab" becomes "stagepkg12".
  // A name without a slash stays whole, since npos + 1 is 0, and one without a dot does too, since
  // substr stops at the end.
  std::string name = stagePKGName.substr(stagePKGName.find_last_of("/\\") + 1);
  name = culture::lower(name.substr(0, name.rfind('.')));
  ResLoadTimelineTargetInfo::EditorInitStageHandle(name, shown);
}

MEMBERS(BrovaTimelineHelper) {
  return {METHOD(InitPreviewResOfEditor), METHOD(InitTimelineAssetOfEditor), BASE_CALL(InitPreviewResOfEditor),
          BASE_CALL(InitTimelineAssetOfEditor), CONSTRUCTOR()};
}
MEMBERS(BrovaTimelinePreviewRes) {
  return {FIELD(stagePKGName), FIELD(stageObj), FIELD(UiidList), FIELD(UiLayerList), FIELD(dynamicName), FIELD(dynamicObj),
          READONLY(PreviewResParent), HIDDEN_FIELD(m_PreviewResParent), METHOD(Load), METHOD(Clear), METHOD(SetStageObj),
          CONSTRUCTOR()};
}
MEMBERS(BrovaTimelinePreviewResMgr) {
  return {READONLY(PreviewRes), HIDDEN_FIELD(m_PreviewRes), METHOD(LoadPreviewRes), HOST_CONSTRUCTOR};
}

}  // namespace dance
