// A track whose clips and mixer are scripts.
#pragma once
#include "shows/timeline/scripts/script_part.h"
#include "shows/timeline/timeline_track.h"

namespace dance {

class CommonLuaTrack : public TimelineTrack {
  CLASS(CommonLuaTrack, TimelineTrack)
 public:
  CommonLuaTrack() { HOTFIX_NEW(); }

  Bytes m_Data;  // as the script stores it
  LuaTableRef LuaTrackData, scriptEnv;
  Shared<Playable> mixer, playableGraph;  // the nodes of the last play
  bool m_bInited = false;

  /// For scene files, whose texts can't hold bytes.
  void set_base64(std::string data);
  bool InitLua();

  Shared<Playable> CreateTrackMixer(Playable* graph, SceneObject* owner, int inputCount) override;
  Shared<Playable> CreatePlayable(Playable* graph, SceneObject* owner, TimelineClip* clip) override;
  void OnCreateClip(TimelineClip* clip) override;
  void GatherProperties(PlayableDirector* director, Any driver);

  void Ex_OnInit() override;
  void Ex_OnSerialized() override;
  void Ex_OnDeserialized() override;
  void Destroy() override;

 private:
  static const ScriptFunctions<CommonLuaTrack>& functions();
  LuaFunctionRef luaCreatePlayable, luaCreateTrackMixer, luaOnCreateClip, luaSerializeData, luaDeserializeData;
};

}  // namespace dance
