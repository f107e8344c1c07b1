/*
 * Implements how each kind of target finds its object, with GetBinding as the common entry. Kinds
 * that scripts find go through findBy, which asks a resolver on each call and keeps the answer in
 * m_ObjCache. The others take an object from the play's parameters, from another target, from an
 * asset or by its name in the scene. Of these, the parameters are read anew each time, while the
 * rest search only as long as m_ObjCache is empty.
 */
#include "shows/timeline/targets/timeline_target_info.h"

#include "engine/animation/animation_clip.h"
#include "shows/timeline/play/timeline_asset_play_info.h"
#include "shows/timeline/targets/timeline_target.h"
#include "shows/timeline/timeline_asset.h"
#include "shows/timeline/timeline_global.h"

namespace dance {

// ---- what all kinds have

Any TimelineTargetInfo::get_objCache() { HOTFIX(get_objCache); return m_ObjCache; }
// For kinds that search only while the cache is empty, a value set here becomes the result. For
// kinds that scripts find, it lasts until a resolver next returns.
void TimelineTargetInfo::set_objCache(Any value) { HOTFIX(set_objCache, value); m_ObjCache = std::move(value); }
Object* TimelineTargetInfo::GetBinding(TimelineAssetPlayInfo* playInfo, BrovaTimelineHelperBase* by) {
  HOTFIX(GetBinding, playInfo, by);
  return nullptr;
}
bool TimelineTargetInfo::IsValid() { HOTFIX(IsValid); return true; }
// Adds nothing to the list. Only ResLoadTimelineTargetInfo has an asset of its own and overrides
// this.
void TimelineTargetInfo::GetDepAssets(Ref<std::vector<Shared<TlAssetInfo>>> list, Shared<List<std::string>> loadDynamicParam) {
  HOTFIX(GetDepAssets, list, loadDynamicParam);
}
void TimelineTargetInfo::Destroy() { HOTFIX(Destroy); }
void TimelineTargetInfo::Ex_OnClone(TimelineTargetInfo* other) { HOTFIX(Ex_OnClone, other); }
void TimelineTargetInfo::ReLoad() { HOTFIX(ReLoad); }
// The answer selects the cache in TimelineTarget::GetBinding: the target's own for false, the one
// in the play info for true.
bool TimelineTargetInfo::IsDynamicParamTarget() { HOTFIX(IsDynamicParamTarget); return false; }

// The helper is stored first, so the resolver can already read it from the info.
Object* TimelineTargetInfo::findBy(const GetBindingHandle& resolver, ETargetInfoType kind, BrovaTimelineHelperBase* by) {
  helper = by;
  try {
    // The cache changes only if the resolver returns. If it throws, the old object stays and is
    // returned below, but if it returns null, the old object is replaced and the result is null.
    if (resolver) m_ObjCache = resolver(kind, this);
  } catch (const std::exception& failure) {
    engine_log::exception(failure, "a target of the timeline " + (timelineAsset ? timelineAsset->name : std::string()));
  }
  return m_ObjCache.object();
}

// ---- kinds that scripts find

template <class Info>
Object* FoundTargetInfo<Info>::GetBinding(TimelineAssetPlayInfo* playInfo, BrovaTimelineHelperBase* by) {
  // The body of this template is visible only in this source file, so it has to be instantiated
  // here for each class that derives from it.
  HOTFIX(GetBinding, playInfo, by);
  return findBy(BindingHandle, Info::kind, by);
}

/// Each kind of screen can have a resolver of its own. If there are none at all, the one installed at launch finds the screen.
Object* UITimelineTargetInfo::GetBinding(TimelineAssetPlayInfo* playInfo, BrovaTimelineHelperBase* by) {
  HOTFIX(GetBinding, playInfo, by);
  if (BindingHandles->items.empty()) return findBy(BindingHandle, ETargetInfoType::UI, by);
  // The check above guarantees that there is a first key. The choice is written into the info, so
  // later calls use the same key even if others have been added.
  if (newUIType.empty()) newUIType = Any(BindingHandles->get_Keys()->items.front()).toText();
  if (const Any& resolver = BindingHandles->find(newUIType))
    return findBy(resolver.to<GetBindingHandle>(), ETargetInfoType::UI, by);
  // A key without a resolver doesn't fall back to BindingHandle. The call below, without a
  // resolver, just stores the helper and returns the object that was found last.
  engine_log::error("BindingHandles is not ContainsKey key:" + newUIType);
  return findBy(nullptr, ETargetInfoType::UI, by);
}

// ---- kinds that are found here

Object* DynParamTimelineTargetInfo::GetBinding(TimelineAssetPlayInfo* playInfo, BrovaTimelineHelperBase* by) {
  HOTFIX(GetBinding, playInfo, by);
  helper = by;
  const auto* given = playInfo ? playInfo->PlayDynamicParam.get() : nullptr;
  // With two parameters, the indices 0 and 1 are valid, and 2 or -1 gives null. The object belongs
  // to the play and not to the description, so it isn't kept in m_ObjCache.
  return given && ParamIndex >= 0 && ParamIndex < given->get_Count() ? given->get_Item(ParamIndex).object() : nullptr;
}
bool DynParamTimelineTargetInfo::IsDynamicParamTarget() { HOTFIX(IsDynamicParamTarget); return true; }

Object* GetOtherTimelineTargetInfo::GetBinding(TimelineAssetPlayInfo* playInfo, BrovaTimelineHelperBase* by) {
  HOTFIX(GetBinding, playInfo, by);
  if (timelineAsset && !m_ObjCache) {
    // Suppose A stands for B and B for A. A sets the flag and asks B, B asks A again, and that
    // second call ends here with null, so both get null instead of calling each other without end.
    if (looking_) {
      if (!std::exchange(told_, true))
        engine_log::error("the timeline " + timelineAsset->name + " has targets that stand for each other: " + strParam);
      return nullptr;
    }
    looking_ = true;
    // The pointer serves only as a guard: its deleter frees nothing, but resets the flag on every
    // way out of the block, also after an exception.
    const std::unique_ptr<bool, void (*)(bool*)> done(&looking_, [](bool* looking) { *looking = false; });
    // The other target is resolved by the usual way, so its own kind and cache apply.
    if (auto* other = timelineAsset->GeTimelineTargetByID(strParam)) m_ObjCache = TimelineTarget::GetBinding(playInfo, other);
  }
  return m_ObjCache.object();
}

Object* ResLoadTimelineTargetInfo::GetBinding(TimelineAssetPlayInfo* playInfo, BrovaTimelineHelperBase* by) {
  HOTFIX(GetBinding, playInfo, by);
  if (!m_AssetInfo) return nullptr;
  const bool isClip = m_AssetInfo->resType == EAssetResType::AnimClip;
  // For a clip, m_ObjCache holds the asset's main object and shows that the asset has been
  // fetched, while the result is the child object.
  if (!m_ObjCache) {
    m_ObjCache = m_AssetInfo->GetResObj();
    if (isClip) m_ChildObjCache = m_AssetInfo->GetChildRes();
    auto* form = m_AssetInfo->ResObject.object<SceneObject>();
    // Outside the editor, a prefab is a template, so the timeline works on a copy and doesn't
    // change the original. made_ remembers the copy for Destroy.
    if (form && m_AssetInfo->resType == EAssetResType::Prefab && !BrovaTimelineGlobal::IsTimelineEditor)
      m_ObjCache = made_ = &form->clone();
  }
  return (isClip ? m_ChildObjCache : m_ObjCache).object();
}
void ResLoadTimelineTargetInfo::GetDepAssets(Ref<std::vector<Shared<TlAssetInfo>>> list,
                                             Shared<List<std::string>> loadDynamicParam) {
  HOTFIX(GetDepAssets, list, loadDynamicParam);
  using enum EAssetResType;
  if (!m_AssetInfo) return;
  const auto type = m_AssetInfo->resType;
  // An asset with a package name is listed whatever its type. Without one, only these three types
  // are: a prefab is added, an animation clip is not.
  if (!m_AssetInfo->pkgName.empty() || type == Prefab || type == Character || type == DialogStage)
    list.value.push_back(m_AssetInfo);
}
/// Destroys the copy of a template, which only lives as long as its timeline.
void ResLoadTimelineTargetInfo::Destroy() {
  HOTFIX(Destroy);
  SceneObject::destroyAtOnce(made_.get());  // at once, or caches would still return it
  // Without this, a second call would try to destroy the same copy again.
  made_ = nullptr;
}

// Asks no script and needs no resolver. As long as nothing is found, each call searches again.
Object* TestTimelineTargetInfo::GetBinding(TimelineAssetPlayInfo* playInfo, BrovaTimelineHelperBase* by) {
  HOTFIX(GetBinding, playInfo, by);
  if (!m_ObjCache) m_ObjCache = SceneObject::find(m_FindName);
  return m_ObjCache.object();
}

void DancePlayerTargetInfo::SetPlayerName(std::string playerName) {
  HOTFIX(SetPlayerName, playerName);
  m_PlayerName = std::move(playerName);
}
std::string DancePlayerTargetInfo::GetPlayerName() { HOTFIX(GetPlayerName); return m_PlayerName; }
// The part and the flag are always replaced together, so the flag of an earlier part can't remain.
void DancePlayerTargetInfo::SetAvatarPar(std::string avatarPart, bool isEnforce) {
  HOTFIX(SetAvatarPar, avatarPart, isEnforce);
  m_AvatarPart = std::move(avatarPart), m_Enforce = isEnforce;
}
std::string DancePlayerTargetInfo::GetAvatarPar() { HOTFIX(GetAvatarPar); return m_AvatarPart; }
void DancePlayerTargetInfo::SetTurnAvatarPart(bool turn) { HOTFIX(SetTurnAvatarPart, turn); m_TurnAvatarPart = turn; }
bool DancePlayerTargetInfo::GetTurnAvatarPart() { HOTFIX(GetTurnAvatarPart); return m_TurnAvatarPart; }
bool DancePlayerTargetInfo::GetEnforce() { HOTFIX(GetEnforce); return m_Enforce; }

MEMBERS(TimelineTargetInfo) {
  return {FIELD(strParam), HIDDEN_FIELD(m_ObjCache), PROPERTY(objCache), HIDDEN_FIELD(timelineAsset), HIDDEN_FIELD(helper),
          HIDDEN_FIELD(isEditorInit), METHOD(GetBinding), METHOD(IsValid), METHOD(GetDepAssets), METHOD(Destroy),
          METHOD(Ex_OnClone), METHOD(ReLoad), METHOD(IsDynamicParamTarget), CONSTRUCTOR()};
}
// Listed once for all kinds that scripts find, so the lists of the derived classes below name only
// their own fields.
template <class Info>
MemberList FoundTargetInfo<Info>::members() { return {FIELD(BindingHandle), METHOD(GetBinding), BASE_CALL(GetBinding)}; }
MEMBERS(SceneTimelineTargetInfo) { return {FIELD(m_StageAssetName), FIELD(m_FindName), CONSTRUCTOR()}; }
MEMBERS(CameraTimelineTargetInfo) { return {FIELD(m_CameraFindType), CONSTRUCTOR()}; }
MEMBERS(PostEffectTimelineTargetInfo) { return {FIELD(m_VolumeType), CONSTRUCTOR()}; }
MEMBERS(DynParamTimelineTargetInfo) {
  return {FIELD(ParamIndex), METHOD(GetBinding), METHOD(IsDynamicParamTarget), BASE_CALL(GetBinding),
          BASE_CALL(IsDynamicParamTarget), CONSTRUCTOR()};
}
MEMBERS(UITimelineTargetInfo) {
  return {FIELD(BindingHandle), FIELD(BindingHandles), FIELD(UIID), FIELD(newUIType), FIELD(FindName), FIELD(Index),
          FIELD(findChidName), FIELD(editorLabel), METHOD(GetBinding), BASE_CALL(GetBinding), CONSTRUCTOR()};
}
// made_ is not listed, as it belongs to a running timeline and not to the stored description.
MEMBERS(ResLoadTimelineTargetInfo) {
  return {FIELD(EditorInitStageHandle), FIELD(editorPath), FIELD(m_AssetInfo), HIDDEN_FIELD(m_ChildObjCache), FIELD(curIndex),
          FIELD(clipsName), METHOD(GetBinding), METHOD(GetDepAssets), METHOD(Destroy), BASE_CALL(GetBinding),
          BASE_CALL(GetDepAssets), BASE_CALL(Destroy), CONSTRUCTOR()};
}
// The id of the other target is in strParam, which the base class lists. The two flags of the
// search are not listed.
MEMBERS(GetOtherTimelineTargetInfo) { return {METHOD(GetBinding), BASE_CALL(GetBinding), CONSTRUCTOR()}; }
MEMBERS(DancePlayerTargetInfo) {
  return {FIELD(EditorBindingHandle), FIELD(m_PlayerName), FIELD(m_AvatarPart), FIELD(m_TurnAvatarPart), FIELD(m_Enforce),
          METHOD(SetPlayerName), METHOD(GetPlayerName), METHOD(SetAvatarPar), METHOD(GetAvatarPar), METHOD(SetTurnAvatarPart),
          METHOD(GetTurnAvatarPart), METHOD(GetEnforce), CONSTRUCTOR()};
}
MEMBERS(DialogSceneTimelineTargetInfo) { return {FIELD(m_StageID), FIELD(m_FindName), CONSTRUCTOR()}; }
MEMBERS(LightTimelineTargetInfo) { return {FIELD(m_LightFindType), CONSTRUCTOR()}; }
MEMBERS(TestTimelineTargetInfo) { return {FIELD(m_FindName), METHOD(GetBinding), BASE_CALL(GetBinding), CONSTRUCTOR()}; }

}  // namespace dance
