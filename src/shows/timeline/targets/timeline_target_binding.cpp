/*
 * Keeps the components through which tracks reach their targets. Each play info has two maps: one
 * leads from a target to its binding, the other from the binding to the transform that was last
 * found. The manager's GetBinding creates a missing binding and has RefreshObject resolve the
 * target and fill the second map, which GetObject then reads. DeleteBinging clears the entries and
 * destroys the bindings' scene objects.
 */
#include "shows/timeline/targets/timeline_target_binding.h"

#include "shows/timeline/play/timeline_asset_play_info.h"
#include "shows/timeline/timeline_global.h"

namespace dance {

// Has to run before the binding is used, because both lookups below pass on these two members and
// give null without a target.
void TimelineTargetBinding::Init(TimelineTarget* target, TimelineAssetPlayInfo* playInfo) {
  HOTFIX(Init, target, playInfo);
  m_tlTarget = target;
  m_PlayInfo = playInfo;
}
TimelineTarget* TimelineTargetBinding::GetTimelineTarget() { HOTFIX(GetTimelineTarget); return m_tlTarget; }
TimelineAssetPlayInfo* TimelineTargetBinding::GetTimelineAssetPlayInfo() {
  HOTFIX(GetTimelineAssetPlayInfo);
  return m_PlayInfo;
}
Object* TimelineTargetBinding::GetBinding() { HOTFIX(GetBinding); return TimelineTarget::GetBinding(m_PlayInfo, m_tlTarget); }
SceneObject* TimelineTargetBinding::GetBindingCloneInstance() {
  HOTFIX(GetBindingCloneInstance);
  return TimelineTarget::GetBindingCloneInstance(m_PlayInfo, m_tlTarget);
}

TimelineTargetBindingMgr* TimelineTargetBindingMgr::get_Instance() {
  HOTFIX_STATIC(get_Instance);
  if (!g_Instance) g_Instance = make<TimelineTargetBindingMgr>();
  return g_Instance;
}
// A null play info gives a null map. The methods below test the map, and so cover both cases with
// one check.
Shared<Map> TimelineTargetBindingMgr::GetTargetBindingDic(TimelineAssetPlayInfo* playInfo) {
  HOTFIX(GetTargetBindingDic, playInfo);
  return playInfo ? playInfo->GetTargetBindingDic() : nullptr;
}
Shared<Map> TimelineTargetBindingMgr::GetTargetObjectDic(TimelineAssetPlayInfo* playInfo) {
  HOTFIX(GetTargetObjectDic, playInfo);
  return playInfo ? playInfo->GetTargetObjectDic() : nullptr;
}

TimelineTargetBinding* TimelineTargetBindingMgr::GetBinding(TimelineAssetPlayInfo* playInfo, TimelineTarget* target,
                                                            bool isNullForceRefresh) {
  HOTFIX(GetBinding, playInfo, target, isNullForceRefresh);
  const auto bindings = GetTargetBindingDic(playInfo);
  if (!bindings || !target) return nullptr;
  auto* binding = bindings->find(target).object<TimelineTargetBinding>();
  if (!binding) {
    if (!parent) parent = SceneObject::create("TimelineTargetBindingRoot").get_transform();
    binding = &SceneObject::create("TimelineTargetBinding_" + target->m_UniqueID, &parent->owner())
                   .add<TimelineTargetBinding>();
    // The order matters: RefreshObject finds the binding through the map, and then resolves it
    // with the members that Init has set.
    binding->Init(target, playInfo);
    bindings->set_Item(target, binding);
    RefreshObject(playInfo, target);
  }
  // GetObject returns at once if the transform is known. Otherwise this is one more attempt, even
  // right after the first one for a new binding.
  if (isNullForceRefresh) GetObject(playInfo, binding, true);
  return binding;
}

void TimelineTargetBindingMgr::RefreshObject(TimelineAssetPlayInfo* playInfo, TimelineTarget* target) {
  HOTFIX(RefreshObject, playInfo, target);
  const auto bindings = GetTargetBindingDic(playInfo), objects = GetTargetObjectDic(playInfo);
  // A target without a binding is skipped, since only GetBinding creates one.
  auto* const binding = bindings && objects && target ? bindings->find(target).object<TimelineTargetBinding>() : nullptr;
  if (!binding) return;
  const Any found = binding->GetBinding();
  auto* const object = found.object<SceneObject>();
  // The entry is written even if nothing was found, because GetObject gives up on a missing key
  // but can retry one that holds null. A scene object is stored as its transform, and a found
  // object that is neither, such as an animation clip, is stored as null.
  objects->set_Item(binding, object ? object->get_transform() : found.object<Transform>());
}

Object* TimelineTargetBindingMgr::GetObject(TimelineAssetPlayInfo* playInfo, TimelineTargetBinding* binding,
                                            bool isNullForceRefresh) {
  HOTFIX(GetObject, playInfo, binding, isNullForceRefresh);
  const auto objects = GetTargetObjectDic(playInfo);
  if (!objects || !GetTargetBindingDic(playInfo) || !binding) return nullptr;
  if (!objects->ContainsKey(binding)) return nullptr;
  if (Object* object = objects->find(binding).object()) return object;
  TimelineTarget* const target = binding->m_tlTarget;
  using enum ETargetInfoType;
  // Test replaces the kind of a missing target, as it is not among the kinds that are retried
  // below.
  const auto kind = target ? target->m_ETargetInfoType : Test;
  if (isNullForceRefresh || kind == Scene || kind == DancePlayer || kind == DialogScene) RefreshObject(playInfo, target);
  return objects->find(binding).object();
}

// In the editor, only the binding of the given target ends. Otherwise the target is ignored and
// one call ends all bindings of the play: with three targets, all three go, whichever is passed.
void TimelineTargetBindingMgr::DeleteBinging(TimelineAssetPlayInfo* playInfo, TimelineTarget* target) {
  HOTFIX(DeleteBinging, playInfo, target);
  const auto bindings = GetTargetBindingDic(playInfo), objects = GetTargetObjectDic(playInfo);
  if (!bindings || !objects) return;
  const auto end = [&](const Any& entry) {
    auto* const binding = entry.object<TimelineTargetBinding>();
    if (!binding) return;
    // The binding is the key of this map, so its entry is removed while the component still
    // exists.
    objects->Remove(binding);
    SceneObject::destroyAtOnce(&binding->owner());
  };
  if (!BrovaTimelineGlobal::IsTimelineEditor) {
    // The map is emptied before the first object is destroyed, so the loop runs over a list that
    // nobody else can change.
    for (auto& [of, binding] : std::exchange(bindings->items, {})) end(binding);
    objects->Clear();
  } else if (target) {
    end(Any(bindings->find(target)));
    bindings->Remove(target);
  }
}

MEMBERS(TimelineTargetBinding) {
  return {FIELD(m_tlTarget), HIDDEN_FIELD(m_PlayInfo), METHOD(Init), METHOD(GetTimelineTarget),
          METHOD(GetTimelineAssetPlayInfo), METHOD(GetBinding), METHOD(GetBindingCloneInstance), HOST_CONSTRUCTOR};
}
MEMBERS(TimelineTargetBindingMgr) {
  return {READONLY(Instance), FIELD(parent), METHOD(GetBinding), METHOD(GetObject), METHOD(RefreshObject),
          METHOD(DeleteBinging), METHOD(GetTargetBindingDic), METHOD(GetTargetObjectDic), HIDDEN_FIELD(g_Instance),
          HOST_CONSTRUCTOR};
}

}  // namespace dance
