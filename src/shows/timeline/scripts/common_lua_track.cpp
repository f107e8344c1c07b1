/*
 * Connects a timeline track to a script object and builds the mixer node for each play. Ex_OnInit
 * makes the script object, whose functions then turn m_Data into LuaTrackData after loading and
 * back again before saving. CreateTrackMixer makes a node with its own scripted behaviour and
 * remembers it in mixer, from where others can read the time of the play. Destroy drops the script
 * object and the nodes, except in the timeline editor.
 */
#include "shows/timeline/scripts/common_lua_track.h"

#include "foundation/text/base64.h"
#include "shows/timeline/play/playable_director.h"
#include "shows/timeline/scripts/common_lua_mixer_behaviour.h"
#include "shows/timeline/timeline_global.h"

namespace dance {

const ScriptFunctions<CommonLuaTrack>& CommonLuaTrack::functions() {
  using T = CommonLuaTrack;
  static const ScriptFunctions<T> all = {{"CreatePlayable", &T::luaCreatePlayable},
                                         {"CreateTrackMixer", &T::luaCreateTrackMixer},
                                         {"OnCreateClip", &T::luaOnCreateClip},
                                         {"SerializeData", &T::luaSerializeData},
                                         {"DeserializeData", &T::luaDeserializeData}};
  return all;
}

// Only the bytes change here. LuaTrackData follows when Ex_OnDeserialized runs, so this has to be
// called before it.
void CommonLuaTrack::set_base64(std::string data) { HOTFIX(set_base64, data); m_Data = fromBase64(data); }
bool CommonLuaTrack::InitLua() { HOTFIX(InitLua); return makeScriptObject(*this, luaTrack, "luaTrack is null", functions()); }
void CommonLuaTrack::GatherProperties(PlayableDirector* director, Any driver) { HOTFIX(GatherProperties, director, driver); }

Shared<Playable> CommonLuaTrack::CreateTrackMixer(Playable* graph, SceneObject* owner, int inputCount) {
  HOTFIX(CreateTrackMixer, graph, owner, inputCount);
  // The script is only told about the new mixer. Its result is not used, and the node below is
  // made in any case.
  if (luaCreateTrackMixer) luaCreateTrackMixer(scriptEnv, graph, owner, inputCount);
  const auto behaviour = make<CommonLuaMixerBehaviour>();
  const auto made = mixer = Playable::create(graph, behaviour, inputCount);  // `mixer` changes if the script restarts the play
  playableGraph = graph;
  behaviour->InitBehaviour(owner ? owner->component<PlayableDirector>() : nullptr, m_TimelineClip);
  // Without a mixer script, the node still gets its behaviour, but that has no functions to call
  // and passes its events to nobody.
  if (!luaMixer.empty()) {
    // InitLua reads the class name from this track, so it would find none if the track were set
    // later. The clips are also set before OnInitMixer, so that the script can use them there.
    behaviour->SetTrack(this);
    behaviour->m_Clips = clips;
    try {
      behaviour->InitLua();
      behaviour->OnInitMixer();
    } catch (...) {
      behaviour->release();  // the play goes on without this mixer, and nobody else would release it
      throw;
    }
  }
  // Returns the node made by this call, even if mixer already refers to that of a newer play.
  return made;
}
Shared<Playable> CommonLuaTrack::CreatePlayable(Playable* graph, SceneObject* owner, TimelineClip* clip) {
  HOTFIX(CreatePlayable, graph, owner, clip);
  if (luaCreatePlayable) luaCreatePlayable(scriptEnv, graph, owner, clip);
  return Super::CreatePlayable(graph, owner, clip);
}
void CommonLuaTrack::OnCreateClip(TimelineClip* clip) {
  HOTFIX(OnCreateClip, clip);
  if (luaOnCreateClip) luaOnCreateClip(scriptEnv, clip);
}

void CommonLuaTrack::Ex_OnInit() { HOTFIX(Ex_OnInit); Super::Ex_OnInit(), InitLua(); }
void CommonLuaTrack::Ex_OnSerialized() {
  HOTFIX(Ex_OnSerialized);
  Super::Ex_OnSerialized();
  // If the class, the table or the function is missing, m_Data keeps the bytes it had, so saving
  // doesn't wipe data that no script could read.
  if (!luaTrack.empty() && LuaTrackData && luaSerializeData)
    m_Data = luaSerializeData.operator()<Bytes>(scriptEnv, LuaTrackData);
}
void CommonLuaTrack::Ex_OnDeserialized() {
  HOTFIX(Ex_OnDeserialized);
  Super::Ex_OnDeserialized();
  if (luaTrack.empty()) engine_log::error("there is no script class for the track type \"" + trackType + "\"" + place());
  // InitLua must have found the function by now, or else LuaTrackData stays as it was.
  if (luaDeserializeData) LuaTrackData = luaDeserializeData.operator()<LuaTableRef>(scriptEnv, m_Data);
}
void CommonLuaTrack::Destroy() {
  HOTFIX(Destroy);
  if (!BrovaTimelineGlobal::IsTimelineEditor) {
    releaseScriptObject(*this, functions());
    // The track shares ownership of these nodes, so they could outlive their play if it kept them.
    mixer = playableGraph = nullptr;
  }
  Super::Destroy();
}

MEMBERS(CommonLuaTrack) {
  return {FIELD(m_Data), WRITEONLY(base64), FIELD(LuaTrackData), FIELD(scriptEnv), FIELD(mixer), FIELD(playableGraph),
          HIDDEN_FIELD(m_bInited), METHOD(InitLua), METHOD(CreateTrackMixer), METHOD(CreatePlayable), METHOD(OnCreateClip),
          METHOD(GatherProperties), METHOD(Ex_OnInit), METHOD(Ex_OnSerialized), METHOD(Ex_OnDeserialized), METHOD(Destroy),
          BASE_CALL(CreateTrackMixer), BASE_CALL(CreatePlayable), BASE_CALL(OnCreateClip), BASE_CALL(Ex_OnInit),
          BASE_CALL(Ex_OnSerialized), BASE_CALL(Ex_OnDeserialized), BASE_CALL(Destroy), CONSTRUCTOR()};
}

}  // namespace dance
