/*
 * Forwards the events of a mixer node to a script, each only if the script has a function for it.
 * SetTrack must come before InitLua, since the track names the script class, and OnInitMixer calls
 * a function that InitLua has looked up. ProcessFrame collects the inputs that have weight and a
 * scripted behaviour as items, and hands them over in a list whose getters the script calls by
 * index. OnPlayableDestroy releases the script object before it lets the script's last function
 * run.
 */
#include "shows/timeline/scripts/common_lua_mixer_behaviour.h"

#include "engine/binding/script_twin.h"
#include "shows/timeline/play/playable_director.h"
#include "shows/timeline/play/timeline_asset_play_info.h"
#include "shows/timeline/targets/timeline_target_binding.h"
#include "shows/timeline/timeline_global.h"

namespace dance {

// ---- what a mixer's script gets

BaseMixerItem::BaseMixerItem(int clipIndex, float weight, Playable* playable, CommonLuaBehaviour* luaBehaviour)
    : m_ClipIndex(clipIndex), InputWeight(weight), PlayableInput(playable), m_Behaviour(luaBehaviour) {
  HOTFIX_NEW(clipIndex, weight, playable, luaBehaviour);
}

// The index is a position among the collected clips, not the number of the mixer's input. If only
// inputs 0 and 3 play, index 1 leads to the item whose m_ClipIndex is 3.
BaseMixerItem& BaseMixerItemList::at(int index) const { return *present(list.get()).get_Item(index); }
// A missing list counts as empty, so a loop up to this count never reaches the other getters.
int BaseMixerItemList::GetListCount() { HOTFIX(GetListCount); return list ? list->get_Count() : 0; }
float BaseMixerItemList::GetClipIndex(int index) { HOTFIX(GetClipIndex, index); return float(at(index).m_ClipIndex); }
float BaseMixerItemList::GetInputWeight(int index) { HOTFIX(GetInputWeight, index); return at(index).InputWeight; }
LuaTableRef BaseMixerItemList::GetLuaClipData(int index) {
  HOTFIX(GetLuaClipData, index);
  return at(index).m_Behaviour->LuaClipData;
}
double BaseMixerItemList::GetTimeLua(int index) { HOTFIX(GetTimeLua, index); return at(index).PlayableInput->time; }
double BaseMixerItemList::GetDurationLua(int index) { HOTFIX(GetDurationLua, index); return at(index).PlayableInput->duration; }
Object* BaseMixerItemList::GetClipBinding(int index, TimelineAssetPlayInfo* playInfo, int targetIndex) {
  HOTFIX(GetClipBinding, index, playInfo, targetIndex);
  // The target is chosen from the clip's own behaviour, and the play info decides which object it
  // stands for in this play.
  return TimelineTarget::GetBinding(playInfo, at(index).m_Behaviour->GetTarget(targetIndex));
}

// ---- the mixer

const ScriptFunctions<CommonLuaMixerBehaviour>& CommonLuaMixerBehaviour::functions() {
  using M = CommonLuaMixerBehaviour;
  // InitLua fills these fields by name and release() empties them again, both from this one table.
  // A function that is missing here would stay empty and never be called.
  static const ScriptFunctions<M> all = {
      {"PrepareData", &M::luaPrepareData},           {"PrepareFrame", &M::luaPrepareFrame},
      {"ProcessFrame", &M::luaProcessFrame},         {"OnPlayableDestroy", &M::luaOnPlayableDestroy},
      {"OnInitMixer", &M::luaOnInitMixer},           {"OnGraphStart", &M::luaOnGraphStart},
      {"OnGraphStop", &M::luaOnGraphStop},           {"OnBehaviourPlay", &M::luaOnBehaviourPlay},
      {"OnBehaviourPause", &M::luaOnBehaviourPause}, {"OnPlayableCreate", &M::luaOnPlayableCreate},
      {"OnResetIndex", &M::luaOnResetIndex}};
  return all;
}

void CommonLuaMixerBehaviour::EnableLuaProcessFrame(bool enable) {
  HOTFIX(EnableLuaProcessFrame, enable);
  // While this is off, ProcessFrame returns before it collects any clips. The other events still
  // reach the script.
  m_bLuaProcessFrame = enable;
}
std::string CommonLuaMixerBehaviour::getluaMixer() { HOTFIX(getluaMixer); return m_CurrTrack ? m_CurrTrack->luaMixer : ""; }
bool CommonLuaMixerBehaviour::InitLua() {
  HOTFIX(InitLua);
  return makeScriptObject(*this, getluaMixer(), "getluaMixer() is null", functions());
}
void CommonLuaMixerBehaviour::SetTrack(TimelineTrack* track) { HOTFIX(SetTrack, track); m_CurrTrack = track; }
void CommonLuaMixerBehaviour::OnInitMixer() { HOTFIX(OnInitMixer); if (luaOnInitMixer) luaOnInitMixer(scriptEnv); }
void CommonLuaMixerBehaviour::release() {
  // This also resets m_bInited, so a later InitLua makes a new script object.
  releaseScriptObject(*this, functions());
  spare_.clear();
  for (auto* kept : {&keptPlayable_, &keptBinding_, &keptTarget_, &keptList_}) kept->release();
}
Object* CommonLuaMixerBehaviour::GetBindingObject(TimelineTargetBinding* binding) {
  HOTFIX(GetBindingObject, binding);
  return binding ? TimelineTargetBindingMgr::get_Instance()->GetObject(m_PlayInfo, binding, false) : nullptr;
}
std::string CommonLuaMixerBehaviour::TLName() { HOTFIX(TLName); return m_PlayInfo ? m_PlayInfo->szName : ""; }

void CommonLuaMixerBehaviour::OnPlayableCreate(Playable* playable) {
  HOTFIX(OnPlayableCreate, playable);
  if (luaOnPlayableCreate) luaOnPlayableCreate(scriptEnv, playable);
}
void CommonLuaMixerBehaviour::OnPlayableDestroy(Playable* playable) {
  HOTFIX(OnPlayableDestroy, playable);
  if (BrovaTimelineGlobal::IsTimelineEditor) return;
  // Both are copied because release() empties the fields, and the last call still needs the
  // function and its table.
  const auto last = luaOnPlayableDestroy;
  const LuaTableRef self = scriptEnv;
  release();
  if (!last) return;
  // The script can reach its table through scriptEnv again during the call. As m_bInited stays
  // false, the table is dropped from the part afterwards, also if the function throws. Only if the
  // script has run InitLua meanwhile does the new object stay.
  const LentScriptObject lent(this, self);
  last(self, playable);
}
void CommonLuaMixerBehaviour::OnGraphStart(Playable* playable) {
  HOTFIX(OnGraphStart, playable);
  if (luaOnGraphStart) luaOnGraphStart(scriptEnv, playable);
}
void CommonLuaMixerBehaviour::OnGraphStop(Playable* playable) {
  HOTFIX(OnGraphStop, playable);
  if (luaOnGraphStop) luaOnGraphStop(scriptEnv, playable);
}
void CommonLuaMixerBehaviour::OnBehaviourPlay(Playable* playable, FrameData* info) {
  HOTFIX(OnBehaviourPlay, playable, info);
  if (luaOnBehaviourPlay) luaOnBehaviourPlay(scriptEnv, playable, info);
}
void CommonLuaMixerBehaviour::OnBehaviourPause(Playable* playable, FrameData* info) {
  HOTFIX(OnBehaviourPause, playable, info);
  if (luaOnBehaviourPause) luaOnBehaviourPause(scriptEnv, playable, info);
}
void CommonLuaMixerBehaviour::PrepareData(Playable* playable, FrameData* info) {
  HOTFIX(PrepareData, playable, info);
  if (luaPrepareData) luaPrepareData(scriptEnv, playable, info);
}
void CommonLuaMixerBehaviour::PrepareFrame(Playable* playable, FrameData* info) {
  HOTFIX(PrepareFrame, playable, info);
  if (luaPrepareFrame) luaPrepareFrame(scriptEnv, playable, info);
}
void CommonLuaMixerBehaviour::Ex_OnResetIndex() { HOTFIX(Ex_OnResetIndex); if (luaOnResetIndex) luaOnResetIndex(scriptEnv); }

void CommonLuaMixerBehaviour::ProcessFrame(Playable* playable, FrameData* info, Object* playerData) {
  HOTFIX(ProcessFrame, playable, info, playerData);
  if (!m_bLuaProcessFrame || !luaProcessFrame || !playable) return;
  auto* const binding = Any(playerData).object<TimelineTargetBinding>();
  // No binding at all is allowed, and the script then gets null for the bound object. An object of
  // another class stops the frame here, with its class name in the error.
  if (playerData && !binding) throw ScriptError("a scripted track is bound to a " + std::string(playerData->classInfo().name));

  if (!baseMixerItems) baseMixerItems = make<List<Shared<BaseMixerItem>>>();
  auto& items = baseMixerItems->items;
  // Normally the end of the last call has emptied the list already, but not if the script threw an
  // error.
  items.clear();
  std::size_t reused = 0;
  for (auto& [node, input, weight] : playable->playing) {
    // An input with weight 0, without a node or without a behaviour doesn't count as playing, so
    // the script never sees it.
    auto* const any = weight != 0 && node ? node->behaviour.get() : nullptr;
    // This test is what makes the static_cast below valid. Inputs with other behaviours are left
    // out, and so the list can be shorter than the mixer's number of inputs.
    if (!any || !any->classInfo().is(classOf<CommonLuaBehaviour>())) continue;
    auto* const behaviour = static_cast<CommonLuaBehaviour*>(any);
    if (reused == spare_.size() || scriptTwin(*spare_[reused])) {  // a script may have kept this item
      // Cuts off the kept item and all after it, so that later frames don't overwrite what the
      // script holds. With three spares of which the script kept the second, the first is reused,
      // the other two are dropped, and the second and third clips get new items.
      spare_.resize(reused);
      spare_.push_back(make<BaseMixerItem>(input, weight, node, behaviour));
    }
    BaseMixerItem& item = *spare_[reused++];
    item.m_ClipIndex = input, item.InputWeight = weight;
    // An item usually serves the same node as in the last frame, so the references are only
    // replaced if the node differs. This relies on a node keeping its behaviour.
    if (item.PlayableInput.get() != node) item.PlayableInput = node, item.m_Behaviour = behaviour;
    items.push_back(&item);
  }
  // Set anew in each frame, because baseMixerItems may have been replaced above and the script can
  // reach the field list.
  given_->list = baseMixerItems;
  static KeptObject keptInfo;  // shared, as timelines that advance by the same time have the same data
  // The call is made even if no clip was collected. The script then sees a count of 0 and can
  // still act on the bound object.
  luaProcessFrame(scriptEnv, keptPlayable_.with(playable), keptInfo.with(info), keptBinding_.with(playerData),
                  keptTarget_.with(GetBindingObject(binding)), keptList_.with(given_));
  // The field is tested again, since it may have changed during the call. The items themselves
  // stay in spare_ for the next frame.
  if (baseMixerItems) baseMixerItems->items.clear();
}

MEMBERS(BaseMixerItem) {
  return {FIELD(m_ClipIndex), FIELD(InputWeight), FIELD(PlayableInput), FIELD(m_Behaviour),
          CONSTRUCTOR(int, float, Playable*, CommonLuaBehaviour*)};
}
MEMBERS(BaseMixerItemList) {
  return {FIELD(list), METHOD(GetListCount), METHOD(GetClipIndex), METHOD(GetInputWeight), METHOD(GetLuaClipData),
          METHOD(GetTimeLua), METHOD(GetDurationLua), METHOD(GetClipBinding), CONSTRUCTOR()};
}
MEMBERS(CommonLuaMixerBehaviour) {
  // The function fields, the kept arguments and spare_ are not listed here, as they only serve the
  // calls above.
  return {FIELD(m_CurrTrack), FIELD(m_Clips), FIELD(scriptEnv), HIDDEN_FIELD(m_bInited), HIDDEN_FIELD(m_bLuaProcessFrame),
          HIDDEN_FIELD(baseMixerItems), METHOD(EnableLuaProcessFrame), METHOD(getluaMixer), METHOD(InitLua), METHOD(SetTrack),
          METHOD(OnInitMixer), METHOD(GetBindingObject), METHOD(TLName), METHOD(OnPlayableCreate), METHOD(OnPlayableDestroy),
          METHOD(OnGraphStart), METHOD(OnGraphStop), METHOD(OnBehaviourPlay), METHOD(OnBehaviourPause), METHOD(PrepareData),
          METHOD(PrepareFrame), METHOD(ProcessFrame), METHOD(Ex_OnResetIndex), BASE_CALL(OnPlayableCreate),
          BASE_CALL(OnPlayableDestroy), BASE_CALL(OnGraphStart), BASE_CALL(OnGraphStop), BASE_CALL(OnBehaviourPlay),
          BASE_CALL(OnBehaviourPause), BASE_CALL(PrepareData), BASE_CALL(PrepareFrame), BASE_CALL(ProcessFrame),
          BASE_CALL(Ex_OnResetIndex), CONSTRUCTOR()};
}

}  // namespace dance
