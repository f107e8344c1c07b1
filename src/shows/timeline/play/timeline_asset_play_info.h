// One play of a timeline: the copy that plays, what was loaded for it, and its caller's callbacks.
#pragma once
#include "shows/timeline/timeline_asset.h"

namespace dance {

ENUM(TimelineState, LoadTimeline, LoadDependenceAssets, Cache, ClonePlayInfo, Playing, Pause, Destroy);

class TimelineAssetPlayInfo : public Object {
  CLASS(TimelineAssetPlayInfo, Object)
 public:
  TimelineAssetPlayInfo() { HOTFIX_NEW(); }

  TimelineState tlState = TimelineState::LoadTimeline;  // scripts keep it up to date
  Shared<TimelineAsset> tlAssetClone;
  Shared<Map> depAssetDic = make<Map>();  // TlAssetInfo by name
  Shared<List<Any>> PlayDynamicParam;     // objects for the targets that refer to them by number
  Shared<List<std::string>> LoadDynamicParam;
  std::string cacheKey, szName;
  Any Param1, Param2, Param3;
  Callback<void()> StopAction, PlayAction, PauseAction;
  Any m_objBindingCache;

  void Clear();
  void StopCB(PlayableDirector* director);
  void PlayCB(PlayableDirector* director);
  void PauseCB(PlayableDirector* director);

  SceneObject* get_ReleaserGo();
  void set_ReleaserGo(SceneObject* object);
  Any GetObjBindingCache();
  void SetObjBindingCache(Any object);
  float GetSpeed();
  void SetSpeed(float speed);
  Shared<Map> GetTargetBindingDic();
  Shared<Map> GetTargetObjectDic();
  std::vector<Shared<BrovaPlayableBehaviour>> GetAllPlayables();
  void AddPlayableBehaviour(BrovaPlayableBehaviour* behaviour);
  /// Forgets the behaviours that the director made for its last play.
  void forgetPlayables(PlayableDirector* director);

  /// Prepares all that plays in the `cacheTime` seconds from `startTime` on. Returns false if any of it isn't ready.
  bool Ex_OnCacheLoad(float startTime, float cacheTime);
  void Ex_OnResetIndex();
  void Ex_OnReset();

  SceneObject* GetTargetBindingInst(TimelineTarget* target);
  void AddTargetBindingInst(TimelineTarget* target, SceneObject* ObjInst, SceneObject* DirectorObj);
  /// Destroys the copies that were made for its targets.
  void releaseInstances();

 private:
  /// Calls `ask` for each registered behaviour. If one fails, that is logged, and the others still have their turn.
  template <class F>
  void each(const F& ask);

  Handle<SceneObject> m_ReleaserGo;
  float m_Speed = 1;
  Shared<Map> m_dicTargetInst = make<Map>();                            // scene object by target
  Shared<Map> m_TargetBindingDic = make<Map>();                         // binding by target
  Shared<Map> m_TargetObjectDic = make<Map>();                          // transform by binding
  std::vector<Shared<BrovaPlayableBehaviour>> m_listPlayableBehaviour;  // in the order in which they were made
};

}  // namespace dance
