/*
 * Plays the sounds of a timeline through audio sources and keeps them in step with it.
 * CreatePlayable adds a source to the owner for each clip's node, and the node's behaviour holds
 * it until the node is destroyed. The track's mixer then drives the sources of its inputs:
 * PrepareFrame sets volume, pan and spatial blend, and Show sets the pitch, starts and pauses the
 * sounds and corrects their positions. Settings are copied from the clip and the track into the
 * behaviours when the nodes are made.
 */
#include "shows/timeline/tracks/audio_playable.h"

#include <cmath>

#include "engine/clock.h"
#include "shows/timeline/play/playable_director_ex.h"

namespace dance {

void AudioPlayableBehaviour::OnBehaviourPause(Playable* playable, FrameData* info) {
  HOTFIX(OnBehaviourPause, playable, info);
  if (source) source->Pause();
}
void AudioPlayableBehaviour::OnPlayableDestroy(Playable* playable) {
  HOTFIX(OnPlayableDestroy, playable);
  // CreatePlayable added this source for this node alone. If it stayed, the owner would gather
  // another one with each play.
  if (source) SceneObject::destroy(source.get());
}

AudioClip* AudioPlayableClip::get_m_Clip() {
  HOTFIX(get_m_Clip);
  // A sound found through the target is stored, so later calls return it without a lookup.
  if (!m_AudiClip) m_AudiClip = Any(TimelineTarget::GetBinding(nullptr, Target)).object<AudioClip>();
  return m_AudiClip;
}
AudioClip* AudioPlayableClip::get_clip() { HOTFIX(get_clip); return get_m_Clip(); }
void AudioPlayableClip::set_clip(AudioClip* sound) { HOTFIX(set_clip, sound); }

Shared<Playable> AudioPlayableClip::CreatePlayable(Playable* graph, SceneObject* owner) {
  HOTFIX(CreatePlayable, graph, owner);
  AudioClip* const sound = get_m_Clip();
  // Without a sound or an owner there is no node, so soundOf must cope with a null input.
  if (!sound || !owner) return nullptr;
  auto behaviour = make<AudioPlayableBehaviour>();
  // Each node gets its own behaviour, so that two plays of one clip do not share a source or a
  // position. The source and the timeline clip are set after the copy, which therefore cannot
  // overwrite them.
  if (m_ClipProperties) behaviour->copyFrom(*m_ClipProperties, CloneMap());
  behaviour->source = &owner->add<AudioSource>();
  behaviour->source->clip = sound;
  behaviour->source->loop = m_Loop;
  behaviour->m_TimelineClip = m_TimelineClip;
  return Playable::create(graph, behaviour);
}
double AudioPlayableClip::get_duration() {
  AudioClip* const sound = get_m_Clip();
  // Sample count over rate gives the seconds as a double: 441000 samples at 44100 per second are
  // 10 seconds. The check of the rate prevents a division by zero.
  return sound && sound->get_frequency() > 0 ? double(sound->get_samples()) / sound->get_frequency() : Super::get_duration();
}
int AudioPlayableClip::get_clipCaps() {
  // Only a looping sound may be stretched beyond its own length by repeating.
  return clip_caps::clipIn | clip_caps::speed | clip_caps::blending | (m_Loop ? clip_caps::looping : 0);
}
void AudioPlayableClip::Ex_CollectTimelineTarget(Ref<std::vector<Shared<TimelineTarget>>> list, bool flag) {
  HOTFIX(Ex_CollectTimelineTarget, list, flag);
  if (Target) list.value.push_back(Target);
}
void AudioPlayableClip::Ex_OnChangeStartTime(double start) {
  HOTFIX(Ex_OnChangeStartTime, start);
  if (Target) Target->StartTime = start;
}
void AudioPlayableClip::Ex_OnClone(PlayableAsset* source) { HOTFIX(Ex_OnClone, source); }

static AudioPlayableBehaviour* soundOf(const Playable* input) {
  // Null for an empty input and also for a node with another kind of behaviour; both callers skip
  // these.
  return input ? Any(input->behaviour).object<AudioPlayableBehaviour>() : nullptr;
}

void AudioPlayableMixerBehaviour::PrepareFrame(Playable* playable, FrameData* info) {
  HOTFIX(PrepareFrame, playable, info);
  for (auto& [node, input, weight] : present(playable).playing) {
    auto* const sound = soundOf(node);
    if (!sound || !sound->source) continue;
    // Track volume, clip volume and blend weight multiply: 0.8 * 0.5 * 0.5 gives 0.2. The weight
    // is what makes overlapping clips fade into each other.
    sound->source->volume = std::clamp(volume * sound->volume * weight, 0.f, 1.f);
    sound->source->pan = std::clamp(stereoPan, -1.f, 1.f);
    sound->source->spatialBlend = std::clamp(spatialBlend, 0.f, 1.f);
  }
}

/// Sounds follow their own clock. One that is audibly out of step with the timeline is corrected.
void AudioPlayableMixerBehaviour::Show(Playable* playable, Object*) {
  // In seconds. Moving a playing sound can be heard as a jump, so smaller differences are left
  // alone.
  constexpr double mostAside = 0.1;
  PlayableDirector* const director = playable->director;
  const bool goesOn = director && director->get_state() == PlayState::Playing;
  const float own = PlayableDirectorEx::GetPlayInfo(director) ? PlayableDirectorEx::GetSpeed(director) : 1;
  // The sound must run as fast as the timeline does: a director speed of 1, a game clock at 0.5
  // and a clip at 1.5 give a pitch of 0.75. Without play info the director's speed counts as 1.
  const float speed = own * gameClock.timeScale;
  for (auto& share : playable->playing) {
    Playable* const input = share.node;
    auto* const sound = soundOf(input);
    AudioSource* const source = sound ? sound->source.get() : nullptr;
    if (!source || !source->clip || input->state != PlayState::Playing) continue;
    source->pitch = speed * (sound->m_TimelineClip ? float(sound->m_TimelineClip->timeScale) : 1);
    if (!goesOn || source->pitch <= 0) {  // silent unless the timeline is running forwards
      source->Pause();
      continue;
    }
    const double length = source->clip->get_length();
    double place = std::max(input->time, 0.);
    // The node's time runs on over the repeats, while the source counts within one: at 7 seconds,
    // a loop of 2.5 seconds is at 2.
    if (source->loop && length > 0) place = std::fmod(place, length);
    double aside = std::abs(source->get_time() - place);
    // In a loop the end lies next to the start. With a length of 10, a source at 9.95 and a place
    // of 0.02 are 0.07 apart, not 9.93, so no correction is made at the seam.
    if (source->loop) aside = std::min(aside, length - aside);
    const bool begins = !source->get_isPlaying();
    // Compares with the last stored place and stores the new one. After a jump back this is false,
    // which lets a sound that had run to its end start again.
    const bool onward = place >= std::exchange(sound->place, place);
    // The sound is over, by the timeline's clock or by its own.
    if (place >= length || (begins && onward && source->get_time() >= length)) continue;
    // A sound that starts is put in its place first, since the timeline may have been entered in
    // the middle of the clip.
    if (begins || aside > mostAside) source->set_time(float(place));
    if (begins) source->Play();
  }
}

Shared<Playable> AudioPlayableTrack::CreateTrackMixer(Playable* graph, SceneObject* owner, int inputCount) {
  HOTFIX(CreateTrackMixer, graph, owner, inputCount);
  auto behaviour = make<AudioPlayableMixerBehaviour>();
  // The mixer works on a copy, so the track's own settings stay as designed. Without them the
  // defaults apply.
  if (m_TrackProperties) behaviour->copyFrom(*m_TrackProperties, CloneMap());
  return Playable::create(graph, behaviour, inputCount);
}
Shared<TimelineClip> AudioPlayableTrack::CreateClip(AudioClip* sound) {
  HOTFIX(CreateClip, sound);
  if (!sound) return nullptr;
  auto clip = make<TimelineClip>();
  clip->asset = make<AudioPlayableClip>();
  clip->duration = sound->get_length();
  clip->parentTrack = this;
  clips.push_back(clip);
  OnCreateClip(clip);
  // Set after OnCreateClip, so the sound's name is the one that remains.
  clip->displayName = sound->name;
  return clip;
}
void AudioPlayableTrack::OnValidate() {
  HOTFIX(OnValidate);
  if (!m_TrackProperties) return;
  auto& properties = *m_TrackProperties;
  // Brings edited values into the ranges that PrepareFrame also keeps to.
  properties.volume = std::clamp(properties.volume, 0.f, 1.f);
  properties.spatialBlend = std::clamp(properties.spatialBlend, 0.f, 1.f);
  properties.stereoPan = std::clamp(properties.stereoPan, -1.f, 1.f);
}

MEMBERS(AudioPlayableBehaviour) {
  return {FIELD(volume), METHOD(OnBehaviourPause), METHOD(OnPlayableDestroy), BASE_CALL(OnBehaviourPause),
          BASE_CALL(OnPlayableDestroy), CONSTRUCTOR()};
}
MEMBERS(AudioPlayableClip) {
  return {FIELD(m_AudiClip), FIELD(Target), FIELD(m_Loop), FIELD(m_bufferingTime), FIELD(m_ClipProperties), READONLY(m_Clip),
          PROPERTY(clip), METHOD(CreatePlayable), METHOD(Ex_CollectTimelineTarget), METHOD(Ex_OnChangeStartTime),
          METHOD(Ex_OnClone), CONSTRUCTOR()};
}
MEMBERS(AudioPlayableMixerBehaviour) {
  return {FIELD(volume), FIELD(stereoPan), FIELD(spatialBlend), METHOD(PrepareFrame), BASE_CALL(PrepareFrame), CONSTRUCTOR()};
}
MEMBERS(AudioPlayableTrack) {
  return {FIELD(m_TrackProperties), METHOD(CreateTrackMixer), METHOD(CreateClip), METHOD(OnValidate),
          BASE_CALL(CreateTrackMixer), CONSTRUCTOR()};
}

}  // namespace dance
