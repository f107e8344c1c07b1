/*
 * Turns the stored description of a timeline target into a live object. The target's kind selects
 * one of its infos, and that info does the actual lookup. GetBinding shares the object it finds
 * through a cache, while GetBindingCloneInstance makes a copy for the play and leaves the found
 * object alone. Both go through resolve, which first tells the info its timeline.
 */
#include "shows/timeline/targets/timeline_target.h"

#include "foundation/text/brova_fnv_hash.h"
#include "shows/timeline/play/timeline_asset_play_info.h"
#include "shows/timeline/timeline_global.h"

namespace dance {

TimelineTarget::TimelineTarget() {
  CreateUniqueID();
  HOTFIX_NEW();
}

TimelineTargetInfo* TimelineTarget::get_targetInfo() {
  HOTFIX(get_targetInfo);
  // The position in this array has to equal the value of the kind, so a new kind must go to the
  // same place here and in ETargetInfoType. PlayDynamicParam, for example, is 3 and selects
  // m_DynParamTargetInfo.
  TimelineTargetInfo* const infos[] = {
      m_ScemeTargetInfo,  // in the order of the kinds
      m_CameraTargetInfo,   m_PoseEffectTargetInfo, m_DynParamTargetInfo,         m_UITargetInfo,    m_ResLoadTargetInfo,
      m_GetOtherTargetInfo, m_DancePlayerInfo,      m_DialogStageSceneTargetInfo, m_LightTargetInfo, m_TestTargetInfo};
  // A negative kind becomes a huge size_t, so the single comparison below rejects values on both
  // sides of the range.
  const auto kind = std::size_t(m_ETargetInfoType);
  return kind < std::size(infos) ? infos[kind] : nullptr;
}

std::string TimelineTarget::get_uniqueID() { HOTFIX(get_uniqueID); return m_UniqueID; }
void TimelineTarget::set_uniqueID(std::string id) { HOTFIX(set_uniqueID, id); m_UniqueID = std::move(id); }
ETargetInfoType TimelineTarget::get_eTargetInfoType() { HOTFIX(get_eTargetInfoType); return m_ETargetInfoType; }
// Change the kind through this method and not through the field, since only this method empties
// the cache. Setting the same kind again keeps it.
void TimelineTarget::set_eTargetInfoType(ETargetInfoType kind) {
  HOTFIX(set_eTargetInfoType, kind);
  if (std::exchange(m_ETargetInfoType, kind) != kind) objBindingCache = {};  // the cached object was found for the old kind
}
// A GetOtherTarget refers to this target by its id, so it loses the target when the id is
// replaced.
void TimelineTarget::CreateUniqueID() { HOTFIX(CreateUniqueID); m_UniqueID = BrovaFNVHash::GenerateUniqueID(8); }
void TimelineTarget::Ex_OnClone(TimelineTarget* other) { HOTFIX(Ex_OnClone, other); }
void TimelineTarget::ReLoad() { HOTFIX(ReLoad); }

bool TimelineTarget::IsValid() {
  HOTFIX(IsValid);
  auto* info = get_targetInfo();
  return info && info->IsValid();
}
void TimelineTarget::DepAssets(Ref<std::vector<Shared<TlAssetInfo>>> list, Shared<List<std::string>> loadDynamicParam) {
  HOTFIX(DepAssets, list, loadDynamicParam);
  if (auto* info = get_targetInfo()) info->GetDepAssets(list, loadDynamicParam);
}
void TimelineTarget::Destroy() { HOTFIX(Destroy); if (auto* info = get_targetInfo()) info->Destroy(); }

// The timeline has to be set before the lookup, because GetOtherTimelineTargetInfo searches it for
// the other target.
Object* TimelineTarget::resolve(TimelineAssetPlayInfo* playInfo) {
  auto* info = get_targetInfo();
  if (!info) return nullptr;
  info->timelineAsset = timelineAsset;
  return info->GetBinding(playInfo, BrovaTimelineGlobal::Helper.get());
}

Object* TimelineTarget::GetBinding(TimelineAssetPlayInfo* playInfo, TimelineTarget* target) {
  HOTFIX_STATIC(GetBinding, playInfo, target);
  auto* info = target ? target->get_targetInfo() : nullptr;
  if (!info) return nullptr;
  const bool dynamic = info->IsDynamicParamTarget();
  // The cache of a dynamic target lies in the play info, so it can't be bound without one.
  if (dynamic && !playInfo) return nullptr;
  // All dynamic objects of a play share one cache, so it is only used when there is just one of them.
  Any& cache = dynamic ? playInfo->m_objBindingCache : target->objBindingCache;
  // With two objects, a target with ParamIndex 1 could otherwise get what ParamIndex 0 has left in
  // the shared cache. So each call resolves again and overwrites it.
  const bool cached = !dynamic || (playInfo->PlayDynamicParam && playInfo->PlayDynamicParam->get_Count() == 1);
  if (!cached || !cache) cache = target->resolve(playInfo);
  return cache.object();
}

SceneObject* TimelineTarget::GetBindingCloneInstance(TimelineAssetPlayInfo* playInfo, TimelineTarget* target) {
  HOTFIX_STATIC(GetBindingCloneInstance, playInfo, target);
  if (!playInfo || !target || !target->get_targetInfo()) return nullptr;
  if (auto* made = playInfo->GetTargetBindingInst(target)) return made;
  // This passes by objBindingCache, which is neither read nor filled here.
  Object* const found = target->resolve(playInfo);
  if (!found) return nullptr;
  SceneObject* copy;
  if (auto* original = Any(found).object<SceneObject>()) {
    copy = &original->clone();
  } else {
    const std::string kind(found->classInfo().name);
    // An empty placeholder takes the place of the copy. It is registered like a real one, so later
    // calls in the same play return it and don't log the error again.
    engine_log::error("GetBindingCloneInstance: the asset of the target " + target->m_UniqueID + " is no scene object but " +
                      kind);
    copy = &SceneObject::create("GetBindingCloneInstance_error " + kind);
  }
  playInfo->AddTargetBindingInst(target, copy, playInfo->get_ReleaserGo());
  return copy;
}

MEMBERS(TimelineTarget) {
  return {FIELD(m_ETargetInfoType), FIELD(m_UniqueID), FIELD(StartTime), HIDDEN_FIELD(timelineAsset),
          HIDDEN_FIELD(objBindingCache), FIELD(m_GUIEnable), FIELD(m_ScemeTargetInfo), FIELD(m_CameraTargetInfo),
          FIELD(m_PoseEffectTargetInfo), FIELD(m_DynParamTargetInfo), FIELD(m_UITargetInfo), FIELD(m_ResLoadTargetInfo),
          FIELD(m_GetOtherTargetInfo), FIELD(m_DancePlayerInfo), FIELD(m_DialogStageSceneTargetInfo), FIELD(m_LightTargetInfo),
          FIELD(m_TestTargetInfo), READONLY(targetInfo), PROPERTY(uniqueID), PROPERTY(eTargetInfoType), METHOD(CreateUniqueID),
          METHOD(IsValid), METHOD(DepAssets), METHOD(Destroy), METHOD(Ex_OnClone), METHOD(ReLoad), METHOD(GetBinding),
          METHOD(GetBindingCloneInstance), CONSTRUCTOR()};
}

}  // namespace dance
