/*
 * Passes the events of a clip's node on to a script object and turns the clip's stored bytes into
 * the table that the script works with. Ex_OnInit makes the script object, and Ex_OnDeserialized
 * then decodes m_Data into LuaClipData, so they have to run in that order. For a play, copyForPlay
 * hands out a copy that shares these. When the copy's node is destroyed, the script object may be
 * released in the copy and in the loaded behaviour, and the next copyForPlay makes a new one.
 */
#include "shows/timeline/scripts/common_lua_behaviour.h"

#include "data/codec/thrift_read_write.h"
#include "foundation/text/base64.h"
#include "foundation/text/number_text.h"
#include "shows/timeline/play/playable_director.h"
#include "shows/timeline/play/timeline_asset_play_info.h"
#include "shows/timeline/scripts/common_lua_track.h"
#include "shows/timeline/timeline_global.h"

namespace dance {

const ScriptFunctions<CommonLuaBehaviour>& CommonLuaBehaviour::functions() {
  using B = CommonLuaBehaviour;
  // The names are those that the script class has to use for its functions. Making, copying and
  // releasing a script object all go through this table, so a new script function needs a member
  // and a row here.
  static const ScriptFunctions<B> all = {{"SerializeData", &B::luaSerializeData},
                                         {"DeserializeData", &B::luaDeserializeData},
                                         {"GetClipDataClassName", &B::luaGetClipDataClassName},
                                         {"OnCacheLoad", &B::luaOnCacheLoad},
                                         {"OnGraphStart", &B::luaOnGraphStart},
                                         {"OnGraphStop", &B::luaOnGraphStop},
                                         {"OnPlayableCreate", &B::luaOnPlayableCreate},
                                         {"OnPlayableDestroy", &B::luaOnPlayableDestroy},
                                         {"OnBehaviourPlay", &B::luaOnBehaviourPlay},
                                         {"OnBehaviourPause", &B::luaOnBehaviourPause},
                                         {"PrepareData", &B::luaPrepareData},
                                         {"PrepareFrame", &B::luaPrepareFrame},
                                         {"ProcessFrame", &B::luaProcessFrame},
                                         {"OnReset", &B::luaOnReset}};
  return all;
}

// This only stores the bytes. LuaClipData doesn't change until Ex_OnDeserialized runs.
void CommonLuaBehaviour::set_base64(std::string data) { HOTFIX(set_base64, data); m_Data = fromBase64(data); }

// The copy doesn't get its clip or play info here. Until those are set, getLuaBehaviour and TLName
// return empty strings for it.
Shared<CommonLuaBehaviour> CommonLuaBehaviour::copyForPlay() {
  // OnPlayableDestroy clears the copy's m_bInited, so a flag that is still set means that the last
  // play hasn't ended. In the editor that method returns early and leaves the flag as it is, so
  // there it says nothing and isn't used.
  if (copy_ && copy_->m_bInited && !BrovaTimelineGlobal::IsTimelineEditor)
    releaseScriptObject(*this, functions());  // lets go of the script object, which the last play still uses
  if (!m_bInited) {  // it needs a new script object, which has to be given the stored data, too
    // Ex_OnDeserialized overwrites LuaClipData with what it decodes from m_Data, so the present
    // table is held here and put back afterwards. On the first load there is none, and the decoded
    // one stays.
    const LuaTableRef data = LuaClipData;
    Ex_OnInit();
    Ex_OnDeserialized();
    if (data) LuaClipData = data;  // the game may have changed it
  }
  auto copy = make<CommonLuaBehaviour>();
  copy->m_Data = m_Data;
  copy->targetList = targetList;
  copy->scriptEnv = scriptEnv;
  copy->LuaClipData = LuaClipData;
  copy->m_bInited = m_bInited;
  // The functions are copied along with scriptEnv, so the copy needs no Ex_OnInit of its own and
  // calls the same script object.
  for (auto& [name, field] : functions()) (*copy).*field = this->*field;
  copy->form_ = this;
  // This is remembered so that the next call can tell whether this play is still going on.
  copy_ = copy.get();
  return copy;
}

// ---- what its script can ask

TimelineTrack* CommonLuaBehaviour::track() const { return m_TimelineClip ? m_TimelineClip->parentTrack.get() : nullptr; }
// This gives null for a missing track, and callers have to check for it.
CommonLuaTrack* CommonLuaBehaviour::luaTrack() const { return Any(track()).object<CommonLuaTrack>(); }

TimelineTarget* CommonLuaBehaviour::GetTarget(int index) {
  HOTFIX(GetTarget, index);
  if (!targetList) targetList = make<List<Shared<TimelineTarget>>>();
  const int count = targetList->get_Count();
  // Targets have to be asked for in order. With two in the list, 0 and 1 return those, 2 adds a
  // third, and 3 is an error that returns null, since it would leave a gap.
  if (index > count) {
    engine_log::error("无效的index：" + std::to_string(index) + "请按照顺序存储，避免产生额外的容量");
    return nullptr;
  }
  if (index == count) targetList->Add(make<TimelineTarget>());
  return targetList->get_Item(index);
}
Object* CommonLuaBehaviour::GetTargetBindding(TimelineAssetPlayInfo* playInfo, TimelineTarget* target) {
  HOTFIX(GetTargetBindding, playInfo, target);
  return TimelineTarget::GetBinding(playInfo, target);
}
std::string CommonLuaBehaviour::getLuaBehaviour() { HOTFIX(getLuaBehaviour); return track() ? track()->luaBehaviour : ""; }
LuaTableRef CommonLuaBehaviour::getLuaTrackData() {
  HOTFIX(getLuaTrackData);
  // Without such a track, the script gets an empty reference.
  return luaTrack() ? luaTrack()->LuaTrackData : LuaTableRef();
}
std::string CommonLuaBehaviour::TLName() { HOTFIX(TLName); return m_PlayInfo ? m_PlayInfo->szName : ""; }

// ---- calls to its script

void CommonLuaBehaviour::OnPlayableCreate(Playable* playable) {
  HOTFIX(OnPlayableCreate, playable);
  // The script object goes first, as the function's self, and this behaviour last. A script that
  // lacks the function isn't told; the calls below follow the same pattern.
  if (luaOnPlayableCreate) luaOnPlayableCreate(scriptEnv, playable, this);
}
void CommonLuaBehaviour::OnPlayableDestroy(Playable* playable) {
  HOTFIX(OnPlayableDestroy, playable);
  // The script object is kept in the editor, and m_bInited stays set.
  if (BrovaTimelineGlobal::IsTimelineEditor) return;
  // The function and the script object are copied out first, because the release lets go of what
  // the members hold and the script still has to hear of the end.
  if (const auto last = luaOnPlayableDestroy) {
    const LuaTableRef self = scriptEnv;
    // The loaded behaviour is released too, but only if it still has the same script object. If
    // copyForPlay has given it a new one for a later play, that one must survive the end of this
    // play.
    auto* const form = form_ && form_->scriptEnv == self ? form_.get() : nullptr;
    releaseScriptObject(*this, functions());
    if (form) releaseScriptObject(*form, functions());
    // Both get the script object back until the end of this block, so the script can still reach
    // it through them during its last call.
    const LentScriptObject lent(this, self), lentToForm(form, self);
    last(self, playable, this);
  }
  // This also covers a script without OnPlayableDestroy, for which nothing was released above.
  // copyForPlay reads the flag to see that this play is over.
  m_bInited = false;
}
void CommonLuaBehaviour::OnGraphStart(Playable* playable) {
  HOTFIX(OnGraphStart, playable);
  if (luaOnGraphStart) luaOnGraphStart(scriptEnv, playable, this);
}
void CommonLuaBehaviour::OnGraphStop(Playable* playable) {
  HOTFIX(OnGraphStop, playable);
  if (luaOnGraphStop) luaOnGraphStop(scriptEnv, playable, this);
}
void CommonLuaBehaviour::OnBehaviourPlay(Playable* playable, FrameData* info) {
  HOTFIX(OnBehaviourPlay, playable, info);
  if (luaOnBehaviourPlay) luaOnBehaviourPlay(scriptEnv, playable, info, this);
}
void CommonLuaBehaviour::OnBehaviourPause(Playable* playable, FrameData* info) {
  HOTFIX(OnBehaviourPause, playable, info);
  if (luaOnBehaviourPause) luaOnBehaviourPause(scriptEnv, playable, info, this);
}
void CommonLuaBehaviour::PrepareData(Playable* playable, FrameData* info) {
  HOTFIX(PrepareData, playable, info);
  if (luaPrepareData) luaPrepareData(scriptEnv, playable, info, this);
}
void CommonLuaBehaviour::PrepareFrame(Playable* playable, FrameData* info) {
  HOTFIX(PrepareFrame, playable, info);
  if (luaPrepareFrame) luaPrepareFrame(scriptEnv, playable, info, this);
}
void CommonLuaBehaviour::ProcessFrame(Playable* playable, FrameData* info, Object* playerData) {
  HOTFIX(ProcessFrame, playable, info, playerData);
  if (luaProcessFrame) luaProcessFrame(scriptEnv, playable, info, playerData, this);
}
void CommonLuaBehaviour::Ex_OnReset() { HOTFIX(Ex_OnReset); if (luaOnReset) luaOnReset(scriptEnv, this); }

bool CommonLuaBehaviour::Ex_OnCacheLoad(float startTime, float cacheTime) {
  HOTFIX(Ex_OnCacheLoad, startTime, cacheTime);
  if (getLuaBehaviour().empty()) {
    // The flag belongs to this object and isn't copied by copyForPlay, so each copy can report the
    // error once.
    if (!std::exchange(toldOfNoClass_, true)) engine_log::error("getLuaBehaviour() is null");  // this is called in every frame
    return false;
  }
  if (!LuaClipData) return false;
  // A script without OnCacheLoad has nothing to prepare and counts as ready; otherwise its answer
  // decides.
  return !luaOnCacheLoad || luaOnCacheLoad.operator()<bool>(scriptEnv, getLuaTrackData(), LuaClipData, TLName());
}

// ---- from loading to destruction

void CommonLuaBehaviour::Ex_OnInit() {
  HOTFIX(Ex_OnInit);
  // The entry is set only if makeScriptObject succeeds, as there may be no table to write to
  // otherwise.
  if (makeScriptObject(*this, getLuaBehaviour(), "getLuaBehaviour() is null", functions()))
    scriptEnv.Set("test", "Test--" + Number(GetClipStart()).toText());
}

void CommonLuaBehaviour::Ex_OnSerialized() {
  HOTFIX(Ex_OnSerialized);
  if (getLuaBehaviour().empty()) return engine_log::error("getLuaBehaviour() is null");
  // If there is no table or no SerializeData function, m_Data keeps its old bytes, so data that
  // was never decoded isn't lost on saving.
  if (LuaClipData && luaSerializeData) m_Data = luaSerializeData.operator()<Bytes>(scriptEnv, LuaClipData);
}

void CommonLuaBehaviour::Ex_OnDeserialized() {
  HOTFIX(Ex_OnDeserialized);
  if (!luaDeserializeData) return;
  // The script has to name the structure of its data. If it can't, this stops with an error that
  // names the track's luaTrack, and LuaClipData stays as it was.
  if (!luaGetClipDataClassName) {
    const std::string name = track() ? track()->luaTrack : "";
    return engine_log::error("请替换成新的反序列化方式，防止Byte[]传递  关键帧：" + (name.empty() ? "未知" : name));
  }
  const auto structure = luaGetClipDataClassName.operator()<std::optional<std::string>>(scriptEnv);
  constexpr int stored = int(ThriftReadWrite::EThriftStructType::Loader);
  // Bytes are decoded only if there are some and the script named a structure. In the other cases
  // the script's DeserializeData gets an empty reference.
  LuaClipData =
      structure && !m_Data.empty() ? ThriftReadWrite::DeserializeThrift(*structure, asText(m_Data), stored) : LuaTableRef();
  // Having no bytes or no name isn't an error; this reports only a decoding that gave no table.
  // The script's function is still called after it.
  if (structure && !m_Data.empty() && !LuaClipData)
    engine_log::error("there is no structure " + *structure + " for the clip's data" + (track() ? track()->place() : ""));
  // What the script returns replaces the decoded table, so the script can change it or supply one
  // of its own.
  LuaClipData = luaDeserializeData.operator()<LuaTableRef>(scriptEnv, LuaClipData);
}

// This releases the script object without calling any of the script's functions, unlike
// OnPlayableDestroy.
void CommonLuaBehaviour::Ex_OnDestroy() { HOTFIX(Ex_OnDestroy); releaseScriptObject(*this, functions()); }

MEMBERS(CommonLuaBehaviour) {
  return {FIELD(m_Data), WRITEONLY(base64), FIELD(targetList), FIELD(scriptEnv), FIELD(LuaClipData), HIDDEN_FIELD(m_bInited),
          METHOD(GetTarget), METHOD(GetTargetBindding), METHOD(getLuaBehaviour), METHOD(getLuaTrackData), METHOD(TLName),
          METHOD(OnPlayableCreate), METHOD(OnPlayableDestroy), METHOD(OnGraphStart), METHOD(OnGraphStop),
          METHOD(OnBehaviourPlay), METHOD(OnBehaviourPause), METHOD(PrepareData), METHOD(PrepareFrame), METHOD(ProcessFrame),
          METHOD(Ex_OnCacheLoad), METHOD(Ex_OnReset), METHOD(Ex_OnInit), METHOD(Ex_OnSerialized), METHOD(Ex_OnDeserialized),
          METHOD(Ex_OnDestroy), BASE_CALL(OnPlayableCreate), BASE_CALL(OnPlayableDestroy), BASE_CALL(OnGraphStart),
          BASE_CALL(OnGraphStop), BASE_CALL(OnBehaviourPlay), BASE_CALL(OnBehaviourPause), BASE_CALL(PrepareData),
          BASE_CALL(PrepareFrame), BASE_CALL(ProcessFrame), BASE_CALL(Ex_OnCacheLoad), BASE_CALL(Ex_OnReset), CONSTRUCTOR()};
}

}  // namespace dance
