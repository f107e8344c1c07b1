// What a clip does, written as a script class: it gets the clip's stored data and is told all that happens to the clip's node.
// The clip keeps the behaviour that was loaded. Each play gets a copy, which shares the script object, data and targets.
#pragma once
#include "shows/timeline/scripts/script_part.h"
#include "shows/timeline/targets/timeline_target.h"
#include "shows/timeline/timeline_clip.h"

namespace dance {

class CommonLuaTrack;

class CommonLuaBehaviour : public BrovaPlayableBehaviour {
  CLASS(CommonLuaBehaviour, BrovaPlayableBehaviour)
 public:
  CommonLuaBehaviour() { HOTFIX_NEW(); }

  Bytes m_Data;  // encoded by one of the schemas for stored data
  Shared<List<Shared<TimelineTarget>>> targetList = make<List<Shared<TimelineTarget>>>();
  LuaTableRef scriptEnv, LuaClipData;
  bool m_bInited = false;

  /// For scene files, whose texts can't hold bytes.
  void set_base64(std::string data);
  Shared<CommonLuaBehaviour> copyForPlay();

  /// Asking for the next free index adds a new target.
  TimelineTarget* GetTarget(int index);
  Object* GetTargetBindding(TimelineAssetPlayInfo* playInfo, TimelineTarget* target);
  std::string getLuaBehaviour();
  LuaTableRef getLuaTrackData();
  std::string TLName();

  void OnPlayableCreate(Playable* playable) override;
  void OnPlayableDestroy(Playable* playable) override;
  void OnGraphStart(Playable* playable) override;
  void OnGraphStop(Playable* playable) override;
  void OnBehaviourPlay(Playable* playable, FrameData* info) override;
  void OnBehaviourPause(Playable* playable, FrameData* info) override;
  void PrepareData(Playable* playable, FrameData* info) override;
  void PrepareFrame(Playable* playable, FrameData* info) override;
  void ProcessFrame(Playable* playable, FrameData* info, Object* playerData) override;

  bool Ex_OnCacheLoad(float startTime, float cacheTime) override;
  void Ex_OnReset() override;
  virtual void Ex_OnInit();
  virtual void Ex_OnSerialized();
  virtual void Ex_OnDeserialized();
  void Ex_OnDestroy();

 private:
  static const ScriptFunctions<CommonLuaBehaviour>& functions();
  TimelineTrack* track() const;
  CommonLuaTrack* luaTrack() const;

  LuaFunctionRef luaSerializeData, luaDeserializeData, luaGetClipDataClassName, luaOnCacheLoad, luaOnGraphStart, luaOnGraphStop,
      luaOnPlayableCreate, luaOnPlayableDestroy, luaOnBehaviourPlay, luaOnBehaviourPause, luaPrepareData, luaPrepareFrame,
      luaProcessFrame, luaOnReset;
  Handle<CommonLuaBehaviour> form_;  // the behaviour that this one is a copy of
  Handle<CommonLuaBehaviour> copy_;  // the copy that the last play got
  bool toldOfNoClass_ = false;
};

}  // namespace dance
