// One playing of a timeline: the copy that is played, what was loaded for it, and what its caller wants to know.
#pragma once
#include "shows/timeline/timeline_asset.h"

namespace dance {

ENUM(TimelineState, LoadTimeline, LoadDependenceAssets, Cache, ClonePlayInfo, Playing, Pause, Destroy);

class TimelineAssetPlayInfo : public Object {
  CLASS(TimelineAssetPlayInfo, Object)
 public:
  TimelineAssetPlayInfo() { HOTFIX_NEW(); }

  TimelineState tlState = TimelineState::LoadTimeline;  // the scripts keep it
  Shared<TimelineAsset> tlAssetClone;
  Shared<Map> depAssetDic = make<Map>();  // TlAssetInfo by name
  Shared<List<Any>> PlayDynamicParam;     // objects for the targets that ask for them by number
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
  /// Those that the director made for the play before.
  void forgetPlayables(PlayableDirector* director);

  /// All that will play within that time get ready. False when one of them isn't.
  bool Ex_OnCacheLoad(float startTime, float cacheTime);
  void Ex_OnResetIndex();
  void Ex_OnReset();

  SceneObject* GetTargetBindingInst(TimelineTarget* target);
  void AddTargetBindingInst(TimelineTarget* target, SceneObject* ObjInst, SceneObject* DirectorObj);
  /// The copies that were made for its targets end with it.
  void releaseInstances();

 private:
  /// Asks all that have registered. One that fails is told of, and the others have their turn.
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
