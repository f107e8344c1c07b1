/*
 * Holds the state of one play of a timeline and passes the director's notices and requests on to
 * those concerned. Behaviours register through AddPlayableBehaviour, and the three Ex_ methods go
 * through that list in order by way of `each`, so that a failure in one doesn't cost the others
 * their turn. Scene objects made for targets are kept by target until releaseInstances destroys
 * them, which Clear also does before it resets the fields.
 */
#include "shows/timeline/play/timeline_asset_play_info.h"

#include "shows/timeline/play/playable_director.h"
#include "shows/timeline/targets/timeline_target_binding.h"
#include "shows/timeline/timeline_global.h"

namespace dance {

void TimelineAssetPlayInfo::Clear() {
  HOTFIX(Clear);
  // This has to come before the maps are replaced below. The instances are found through
  // m_dicTargetInst, so with a new map in its place they would stay in the scene and
  // releaseInstances could no longer reach them.
  releaseInstances();
  TimelineTargetBindingMgr::get_Instance()->DeleteBinging(this, nullptr);
  tlState = TimelineState::LoadTimeline;
  tlAssetClone = nullptr;
  PlayDynamicParam = nullptr;
  LoadDynamicParam = nullptr;
  cacheKey.clear(), szName.clear();
  Param1 = Param2 = Param3 = m_objBindingCache = {};
  StopAction = PlayAction = PauseAction = {};
  m_ReleaserGo = nullptr;
  m_Speed = 1;
  // These are new maps, not emptied ones. Whoever got a map from GetTargetBindingDic or
  // GetTargetObjectDic still holds the old one with its contents, and has to ask again after
  // Clear.
  for (auto* dictionary : {&depAssetDic, &m_dicTargetInst, &m_TargetBindingDic, &m_TargetObjectDic}) *dictionary = make<Map>();
  m_listPlayableBehaviour.clear();
}

// StopAction runs whether or not this play info is still the director's hearer. Without a director
// there is nothing to unsubscribe from, and just the action runs.
void TimelineAssetPlayInfo::StopCB(PlayableDirector* director) {
  HOTFIX(StopCB, director);
  // A play info that has given way to another is only told of this one stop.
  if (director && director->hearer != this)
    director->remove_stopped(PlayableDirector::Notice::to<&TimelineAssetPlayInfo::StopCB>(this));
  if (StopAction) StopAction();
}
void TimelineAssetPlayInfo::PlayCB(PlayableDirector* director) { HOTFIX(PlayCB, director); if (PlayAction) PlayAction(); }
void TimelineAssetPlayInfo::PauseCB(PlayableDirector* director) { HOTFIX(PauseCB, director); if (PauseAction) PauseAction(); }

SceneObject* TimelineAssetPlayInfo::get_ReleaserGo() { HOTFIX(get_ReleaserGo); return m_ReleaserGo; }
void TimelineAssetPlayInfo::set_ReleaserGo(SceneObject* object) { HOTFIX(set_ReleaserGo, object); m_ReleaserGo = object; }
Any TimelineAssetPlayInfo::GetObjBindingCache() { HOTFIX(GetObjBindingCache); return m_objBindingCache; }
void TimelineAssetPlayInfo::SetObjBindingCache(Any object) {
  HOTFIX(SetObjBindingCache, object);
  m_objBindingCache = std::move(object);
}
float TimelineAssetPlayInfo::GetSpeed() { HOTFIX(GetSpeed); return m_Speed; }
void TimelineAssetPlayInfo::SetSpeed(float speed) { HOTFIX(SetSpeed, speed); m_Speed = speed; }
Shared<Map> TimelineAssetPlayInfo::GetTargetBindingDic() { HOTFIX(GetTargetBindingDic); return m_TargetBindingDic; }
Shared<Map> TimelineAssetPlayInfo::GetTargetObjectDic() { HOTFIX(GetTargetObjectDic); return m_TargetObjectDic; }
std::vector<Shared<BrovaPlayableBehaviour>> TimelineAssetPlayInfo::GetAllPlayables() {
  HOTFIX(GetAllPlayables);
  return m_listPlayableBehaviour;
}

void TimelineAssetPlayInfo::AddPlayableBehaviour(BrovaPlayableBehaviour* behaviour) {
  HOTFIX(AddPlayableBehaviour, behaviour);
  // Nothing is registered in the editor, so the Ex_ methods find nobody to ask there.
  if (!behaviour || BrovaTimelineGlobal::IsTimelineEditor) return;
  // A behaviour that registers twice keeps its first place and is asked once in each pass.
  if (std::ranges::find(m_listPlayableBehaviour, Shared(behaviour)) == m_listPlayableBehaviour.end())
    m_listPlayableBehaviour.push_back(behaviour);
}

void TimelineAssetPlayInfo::forgetPlayables(PlayableDirector* director) {
  // This goes by the director of each behaviour, so those that another director made stay in the
  // list. Empty entries are dropped as well.
  std::erase_if(m_listPlayableBehaviour,
                [&](auto& behaviour) { return !behaviour || behaviour->m_Director.get() == director; });
}

template <class F>
void TimelineAssetPlayInfo::each(const F& ask) {
  // The loop counts by index and holds its own reference because a behaviour may register others
  // while it is asked. That can move the vector's storage, which would invalidate iterators.
  // Behaviours added meanwhile still get their turn in the same pass.
  for (std::size_t i = 0; i < m_listPlayableBehaviour.size(); ++i) {
    const auto behaviour = m_listPlayableBehaviour[i];
    try {
      if (behaviour) ask(*behaviour);
    } catch (const std::exception& failure) {
      // A behaviour may have no clip, and a clip no track; the log then names just the timeline.
      const TimelineClip* const clip = behaviour ? behaviour->m_TimelineClip : nullptr;
      const TimelineTrack* const track = clip ? clip->parentTrack : nullptr;
      engine_log::exception(failure, "the timeline " + szName + (track ? ", " + track->get_title() : std::string()));
    }
  }
}

bool TimelineAssetPlayInfo::Ex_OnCacheLoad(float startTime, float cacheTime) {
  HOTFIX(Ex_OnCacheLoad, startTime, cacheTime);
  const double from = startTime, to = startTime + cacheTime;
  bool ready = true;
  each([&](auto& behaviour) {
    // A behaviour without a playable clip has no start and end to compare, so it is asked on every
    // call.
    if (behaviour.IsClipPlayable()) {
      const double start = behaviour.GetClipStart(), end = behaviour.GetClipEnd();
      // With startTime 10 and cacheTime 5, a clip from 8 to 12 passes the first test, one from 11
      // to 14 the second and one from 13 to 20 the third. A clip from 16 to 18 passes none, so it
      // isn't asked and can't make the result false.
      const bool soon = (start < from && end > from) || (start > from && end < to) || (start < to && end > to);
      if (!soon) return;
    }
    const bool others = std::exchange(ready, false);  // so `ready` stays false if this behaviour fails
    // The call stands before `others` so that it is made even when an earlier behaviour wasn't
    // ready. The other way round, && would skip it, and later clips would start to prepare only
    // once the earlier ones were done.
    ready = behaviour.Ex_OnCacheLoad(startTime, cacheTime) && others;
  });
  return ready;
}
void TimelineAssetPlayInfo::Ex_OnResetIndex() {
  HOTFIX(Ex_OnResetIndex);
  each([](auto& behaviour) { behaviour.Ex_OnResetIndex(); });
}
void TimelineAssetPlayInfo::Ex_OnReset() {
  HOTFIX(Ex_OnReset);
  each([](auto& behaviour) { behaviour.Ex_OnReset(); });
}

SceneObject* TimelineAssetPlayInfo::GetTargetBindingInst(TimelineTarget* target) {
  HOTFIX(GetTargetBindingInst, target);
  if (!target) return nullptr;
  auto* const instance = m_dicTargetInst->find(target).object<SceneObject>();
  // An entry without an object has to go, because AddTargetBindingInst refuses a target that is
  // still in the map.
  if (!instance) m_dicTargetInst->Remove(target);
  return instance;
}
void TimelineAssetPlayInfo::AddTargetBindingInst(TimelineTarget* target, SceneObject* ObjInst, SceneObject* DirectorObj) {
  HOTFIX(AddTargetBindingInst, target, ObjInst, DirectorObj);
  // The first instance for a target stays. A second one is neither stored nor given a parent, and
  // releaseInstances won't destroy it.
  if (!target || !ObjInst || m_dicTargetInst->ContainsKey(target)) return;
  m_dicTargetInst->set_Item(target, ObjInst);
  if (DirectorObj) ObjInst->setParent(DirectorObj);
}
void TimelineAssetPlayInfo::releaseInstances() {
  if (!m_dicTargetInst) return;
  // The entries are moved out first, so the map is already empty while the objects are destroyed,
  // and a second call finds nothing to destroy.
  for (auto& [target, instance] : std::exchange(m_dicTargetInst->items, {})) SceneObject::destroy(instance.object());
}

MEMBERS(TimelineAssetPlayInfo) {
  return {FIELD(tlState), FIELD(tlAssetClone), FIELD(depAssetDic), FIELD(PlayDynamicParam), FIELD(LoadDynamicParam),
          FIELD(cacheKey), FIELD(szName), FIELD(Param1), FIELD(Param2), FIELD(Param3), FIELD(StopAction), FIELD(PlayAction),
          FIELD(PauseAction), HIDDEN_FIELD(m_objBindingCache), HIDDEN_FIELD(m_ReleaserGo), HIDDEN_FIELD(m_Speed),
          HIDDEN_FIELD(m_dicTargetInst), HIDDEN_FIELD(m_TargetBindingDic), HIDDEN_FIELD(m_TargetObjectDic),
          HIDDEN_FIELD(m_listPlayableBehaviour), METHOD(Clear), METHOD(StopCB), METHOD(PlayCB), METHOD(PauseCB),
          PROPERTY(ReleaserGo), METHOD(GetObjBindingCache), METHOD(SetObjBindingCache), METHOD(GetSpeed), METHOD(SetSpeed),
          METHOD(GetTargetBindingDic), METHOD(GetTargetObjectDic), METHOD(GetAllPlayables), METHOD(AddPlayableBehaviour),
          METHOD(Ex_OnCacheLoad), METHOD(Ex_OnResetIndex), METHOD(Ex_OnReset), METHOD(GetTargetBindingInst),
          METHOD(AddTargetBindingInst), CONSTRUCTOR()};
}

}  // namespace dance
