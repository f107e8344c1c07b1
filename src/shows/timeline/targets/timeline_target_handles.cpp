/*
 * Passes the lookups of timeline targets on to managers written in Lua. A launch step stores one
 * function for each kind that scripts find in the static BindingHandle of its info class, and the
 * infos call it from there whenever they are resolved. Such a function checks the class of the
 * info and sends its search data through ask, except the one for dancers, which returns null. The
 * functions for the editing tools call the managers without going through an info.
 */
#include "shows/timeline/targets/timeline_target_handles.h"

#include "luahost/boot/timeline_bridge.h"
#include "luahost/lua_mgr.h"
#include "shows/timeline/editing/brova_timeline_helper.h"
#include "shows/timeline/timeline_asset.h"

namespace dance {

namespace {

// Managers and functions are looked up by name at run time, so the compiler won't notice when one
// is renamed in the scripts. The handle starts empty, so the result is null if the call stores
// nothing in it.
Transform* ask(const char* manager, const char* function, Rest arguments) {
  Handle<Transform> found;
  LuaMgr::CSCallLuaAs<Handle<Transform>>(manager, function, false, found, std::move(arguments));
  return found;
}
/// Returns the info if it is an `Info`, otherwise null.
template <class Info>
Info* of(TimelineTargetInfo* info) {
  return Any(info).object<Info>();
}

// Until this step has run, the infos have no resolver, and findBy can only return what their
// caches hold.
const BrovaTimelineBridge::Step atLaunch([] {
  BrovaTimelineGlobal::Helper = make<BrovaTimelineHelper>();
  using H = TimelineTargetHandles;
  SceneTimelineTargetInfo::BindingHandle = &H::SceneBindingHandle;
  CameraTimelineTargetInfo::BindingHandle = &H::CameraBindingHandle;
  PostEffectTimelineTargetInfo::BindingHandle = &H::PostEffectBindingHandle;
  UITimelineTargetInfo::BindingHandle = &H::UIBindingHandle;
  DancePlayerTargetInfo::BindingHandle = &H::DancePlayerBindingHandle;
  DialogSceneTimelineTargetInfo::BindingHandle = &H::DialogStageBindingHandle;
  LightTimelineTargetInfo::BindingHandle = &H::LightBindingHandle;
});

}  // namespace

// The info's class decides whether there is a lookup, while the kind is only passed to HOTFIX. An
// empty name gives null without a call to the scripts.
Transform* TimelineTargetHandles::SceneBindingHandle(ETargetInfoType kind, TimelineTargetInfo* info) {
  HOTFIX_STATIC(SceneBindingHandle, kind, info);
  auto* const scene = of<SceneTimelineTargetInfo>(info);
  return scene && !scene->m_FindName.empty() ? ask("StageMgr", "FindStageTrans", {scene->m_FindName}) : nullptr;
}
Transform* TimelineTargetHandles::CameraBindingHandle(ETargetInfoType kind, TimelineTargetInfo* info) {
  HOTFIX_STATIC(CameraBindingHandle, kind, info);
  auto* const camera = of<CameraTimelineTargetInfo>(info);
  // The script receives the plain number, 0 for MainCamera and 1 for UICamere2D, so it depends on
  // the order of ECameraFindType. Lights and volumes are passed in the same way.
  return camera ? ask("CameraBrainMgr", "GetVircamBrain", {int(camera->m_CameraFindType)}) : nullptr;
}
Transform* TimelineTargetHandles::LightBindingHandle(ETargetInfoType kind, TimelineTargetInfo* info) {
  HOTFIX_STATIC(LightBindingHandle, kind, info);
  auto* const light = of<LightTimelineTargetInfo>(info);
  return light ? ask("LightBrainMgr", "GetLight", {int(light->m_LightFindType)}) : nullptr;
}
Transform* TimelineTargetHandles::PostEffectBindingHandle(ETargetInfoType kind, TimelineTargetInfo* info) {
  HOTFIX_STATIC(PostEffectBindingHandle, kind, info);
  auto* const effect = of<PostEffectTimelineTargetInfo>(info);
  return effect ? ask("VolumeMgr", "GetTransform", {int(effect->m_VolumeType)}) : nullptr;
}
Transform* TimelineTargetHandles::UIBindingHandle(ETargetInfoType kind, TimelineTargetInfo* info) {
  HOTFIX_STATIC(UIBindingHandle, kind, info);
  auto* const screen = of<UITimelineTargetInfo>(info);
  // Unlike the name of a scene, an empty FindName is still sent, together with the id of the
  // screen.
  return screen ? ask("UIFindMgr", "GetUITrans", {screen->UIID, screen->FindName}) : nullptr;
}
// The null is a result like any other for findBy, which stores it in the cache. An object set
// there before is therefore lost when this resolver runs.
Transform* TimelineTargetHandles::DancePlayerBindingHandle(ETargetInfoType kind, TimelineTargetInfo* info) {
  HOTFIX_STATIC(DancePlayerBindingHandle, kind, info);
  return nullptr;
}
Transform* TimelineTargetHandles::DialogStageBindingHandle(ETargetInfoType kind, TimelineTargetInfo* info) {
  HOTFIX_STATIC(DialogStageBindingHandle, kind, info);
  auto* const stage = of<DialogSceneTimelineTargetInfo>(info);
  // Uses the same script function as a scene, but adds the stage's id as a second argument. The id
  // may be empty, the name may not.
  return stage && !stage->m_FindName.empty() ? ask("StageMgr", "FindStageTrans", {stage->m_FindName, stage->m_StageID})
                                             : nullptr;
}

void TimelineTargetHandles::EditorInitStageHandle(std::string szAssetName, SceneObject* obj) {
  HOTFIX_STATIC(EditorInitStageHandle, szAssetName, obj);
  LuaMgr::CSCallLua("StageMgr", "EditorInitStage", false, Rest{szAssetName, obj});
}
void TimelineTargetHandles::EditorCreateUIHande(int uiId, Any type) {
  HOTFIX_STATIC(EditorCreateUIHande, uiId, type);
  LuaMgr::CSCallLua("DynamicUI", "CreateUI", false, Rest{uiId, type, Any()});
}
void TimelineTargetHandles::EditorDestroyUIHandle(int uiId) {
  HOTFIX_STATIC(EditorDestroyUIHandle, uiId);
  LuaMgr::CSCallLua("DynamicUI", "DestroyUI", false, Rest{uiId});
}
Transform* TimelineTargetHandles::EditorCreatePlayerHandle(std::vector<Shared<CharaAvatarPart>> avatarInfos) {
  HOTFIX_STATIC(EditorCreatePlayerHandle, avatarInfos);
  // The whole list is a single argument for the script, not one argument for each part. The vector
  // is moved only now, after HOTFIX has used it.
  return ask("PlayerControl", "EditorCreaterPlayer", {Any(make<List<Shared<CharaAvatarPart>>>(std::move(avatarInfos)))});
}
void TimelineTargetHandles::EditorDeletePlayerHandle(Transform* trans) {
  HOTFIX_STATIC(EditorDeletePlayerHandle, trans);
  LuaMgr::CSCallLua("PlayerControl", "DeletePlayerObject", false, Rest{trans});
}

MEMBERS(TimelineTargetHandles) {
  return {METHOD(SceneBindingHandle), METHOD(CameraBindingHandle), METHOD(LightBindingHandle), METHOD(PostEffectBindingHandle),
          METHOD(UIBindingHandle), METHOD(DancePlayerBindingHandle), METHOD(DialogStageBindingHandle),
          METHOD(EditorInitStageHandle), METHOD(EditorCreateUIHande), METHOD(EditorDestroyUIHandle),
          METHOD(EditorCreatePlayerHandle), METHOD(EditorDeletePlayerHandle), HOST_CONSTRUCTOR};
}

}  // namespace dance
