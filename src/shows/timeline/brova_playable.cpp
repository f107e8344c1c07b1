/*
 * Supplies the defaults that timeline assets and the behaviours that play them fall back on when a
 * derived class overrides nothing. An asset makes a node for the playing tree; a behaviour is tied
 * to its director and clip by InitBehaviour, which also enters it in the director's play info. The
 * getters only read the stored pointers, and without a clip the clip times read 0.
 */
#include "shows/timeline/brova_playable.h"

#include "shows/timeline/play/playable_director_ex.h"
#include "shows/timeline/timeline_asset.h"

namespace dance {

// A plain asset plays nothing of its own: its node gets a bare PlayableBehaviour, and the owner
// object is ignored.
Shared<Playable> PlayableAsset::CreatePlayable(Playable* graph, SceneObject*) {
  return Playable::create(graph, make<PlayableBehaviour>());
}
// Infinity means that there is no natural end, so test for it before turning the length into an
// integer.
double PlayableAsset::get_duration() { return std::numeric_limits<double>::infinity(); }
// Only the flag 16 is set, so a test for looping (1), clipIn (4) or speed (8) gives 0.
int PlayableAsset::get_clipCaps() { return clip_caps::blending; }

void BrovaPlayableAsset::Ex_OnInit() { HOTFIX(Ex_OnInit); }
void BrovaPlayableAsset::Ex_OnSerialized() { HOTFIX(Ex_OnSerialized); }
void BrovaPlayableAsset::Ex_OnDeserialized() { HOTFIX(Ex_OnDeserialized); }
void BrovaPlayableAsset::Ex_OnDestroy() { HOTFIX(Ex_OnDestroy); }
void BrovaPlayableAsset::Ex_SetTimelineClip(TimelineClip* clip) { HOTFIX(Ex_SetTimelineClip, clip); m_TimelineClip = clip; }
TimelineClip* BrovaPlayableAsset::Ex_GetTimelineClip() { HOTFIX(Ex_GetTimelineClip); return m_TimelineClip; }

void BrovaPlayableBehaviour::InitBehaviour(PlayableDirector* director, TimelineClip* clip) {
  HOTFIX(InitBehaviour, director, clip);
  // The fields are filled before AddPlayableBehaviour receives this object, so the play info can
  // already read the director and the clip from it.
  m_Director = director;
  m_TimelineClip = clip;
  m_PlayInfo = PlayableDirectorEx::GetPlayInfo(director);
  // Without play info the behaviour keeps its director and clip, but this call registers it
  // nowhere.
  if (m_PlayInfo) m_PlayInfo->AddPlayableBehaviour(this);
}
PlayableDirector* BrovaPlayableBehaviour::GetDirector() { HOTFIX(GetDirector); return m_Director; }
TimelineAssetPlayInfo* BrovaPlayableBehaviour::GetPlayInfo() { HOTFIX(GetPlayInfo); return m_PlayInfo; }
TimelineClip* BrovaPlayableBehaviour::GetTimelineClip() { HOTFIX(GetTimelineClip); return m_TimelineClip; }
// Swaps the clip alone; the director, the play info and the registration stay as they are.
void BrovaPlayableBehaviour::SetTimelineClip(TimelineClip* clip) { HOTFIX(SetTimelineClip, clip); m_TimelineClip = clip; }
// A mixer has no clip and gets 0 too; IsClipPlayable tells that apart from a clip that really
// starts at 0.
double BrovaPlayableBehaviour::GetClipStart() { HOTFIX(GetClipStart); return m_TimelineClip ? m_TimelineClip->start : 0; }
double BrovaPlayableBehaviour::GetClipEnd() { HOTFIX(GetClipEnd); return m_TimelineClip ? m_TimelineClip->end() : 0; }
bool BrovaPlayableBehaviour::IsClipPlayable() { HOTFIX(IsClipPlayable); return bool(m_TimelineClip); }
// Nothing has to be loaded here, so the answer is true at once. A derived class that loads
// something must override this.
bool BrovaPlayableBehaviour::Ex_OnCacheLoad(float startTime, float cacheTime) {
  HOTFIX(Ex_OnCacheLoad, startTime, cacheTime);
  return true;
}
void BrovaPlayableBehaviour::Ex_OnResetIndex() { HOTFIX(Ex_OnResetIndex); }
void BrovaPlayableBehaviour::Ex_OnReset() { HOTFIX(Ex_OnReset); }

MEMBERS(PlayableAsset) { return {FIELD(name), READONLY(duration), READONLY(clipCaps)}; }
MEMBERS(BrovaPlayableAsset) {
  return {HIDDEN_FIELD(m_TimelineClip), METHOD(Ex_OnInit), METHOD(Ex_OnSerialized), METHOD(Ex_OnDeserialized),
          METHOD(Ex_OnDestroy), METHOD(Ex_SetTimelineClip), METHOD(Ex_GetTimelineClip), CONSTRUCTOR()};
}
MEMBERS(BrovaPlayableBehaviour) {
  return {HIDDEN_FIELD(m_Director), HIDDEN_FIELD(m_PlayInfo), HIDDEN_FIELD(m_TimelineClip), METHOD(InitBehaviour),
          METHOD(GetDirector), METHOD(GetPlayInfo), METHOD(GetTimelineClip), METHOD(SetTimelineClip), METHOD(GetClipStart),
          METHOD(GetClipEnd), METHOD(IsClipPlayable), METHOD(Ex_OnCacheLoad), METHOD(Ex_OnResetIndex), METHOD(Ex_OnReset),
          CONSTRUCTOR()};
}

}  // namespace dance
