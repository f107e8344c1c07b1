// Mixes the clips of a scripted track: in every frame, its script gets the clips that play, with their weights.
#pragma once
#include "engine/binding/kept_object.h"
#include "shows/timeline/scripts/common_lua_behaviour.h"

namespace dance {

/// A clip that plays in this frame.
class BaseMixerItem : public Object {
  CLASS(BaseMixerItem, Object)
 public:
  BaseMixerItem(int clipIndex, float weight, Playable* playable, CommonLuaBehaviour* luaBehaviour);
  int m_ClipIndex;  // the number of the mixer's input
  float InputWeight;
  Shared<Playable> PlayableInput;
  Shared<CommonLuaBehaviour> m_Behaviour;
};

/// The clips that play, handed to a script for the length of a call. After that, the list is empty.
class BaseMixerItemList : public Object {
  CLASS(BaseMixerItemList, Object)
 public:
  BaseMixerItemList() { HOTFIX_NEW(); }
  Shared<List<Shared<BaseMixerItem>>> list;

  int GetListCount();
  float GetClipIndex(int index);
  float GetInputWeight(int index);
  LuaTableRef GetLuaClipData(int index);
  double GetTimeLua(int index);
  double GetDurationLua(int index);
  Object* GetClipBinding(int index, TimelineAssetPlayInfo* playInfo, int targetIndex);

 private:
  BaseMixerItem& at(int index) const;
};

class CommonLuaMixerBehaviour : public BrovaPlayableBehaviour {
  CLASS(CommonLuaMixerBehaviour, BrovaPlayableBehaviour)
 public:
  CommonLuaMixerBehaviour() { HOTFIX_NEW(); }

  Handle<TimelineTrack> m_CurrTrack;
  std::vector<Shared<TimelineClip>> m_Clips;
  LuaTableRef scriptEnv;
  bool m_bInited = false;

  void EnableLuaProcessFrame(bool enable);
  std::string getluaMixer();
  bool InitLua();
  void SetTrack(TimelineTrack* track);
  void OnInitMixer();
  void release();  // lets go of the script object and of what it was given
  Object* GetBindingObject(class TimelineTargetBinding* binding);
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
  void Ex_OnResetIndex() override;

 private:
  static const ScriptFunctions<CommonLuaMixerBehaviour>& functions();

  bool m_bLuaProcessFrame = true;
  // Every frame needs these functions and their arguments, so they are next to each other in memory.
  LuaFunctionRef luaProcessFrame, luaPrepareData, luaPrepareFrame;
  KeptObject keptPlayable_, keptBinding_, keptTarget_, keptList_;
  const Shared<BaseMixerItemList> given_ = make<BaseMixerItemList>();
  Shared<List<Shared<BaseMixerItem>>> baseMixerItems = make<List<Shared<BaseMixerItem>>>();
  std::vector<Shared<BaseMixerItem>> spare_;  // the last frame's items, for reuse
  LuaFunctionRef luaOnPlayableDestroy, luaOnInitMixer, luaOnGraphStart, luaOnGraphStop, luaOnBehaviourPlay, luaOnBehaviourPause,
      luaOnPlayableCreate, luaOnResetIndex;
};

}  // namespace dance
