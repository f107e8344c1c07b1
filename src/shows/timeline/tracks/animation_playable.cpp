/*
 * Poses a dancer from the animation clips of a timeline. Each clip's asset makes a node and enters
 * it in a static table, and the track makes a mixer over these nodes. On every Show the mixer
 * looks its playing nodes up in that table, blends their clips by weight and applies the pose to
 * the track's animator. Clips, masks and animators are looked up through timeline targets when
 * first needed. A node leaves the table when it is destroyed.
 */
#include "shows/timeline/tracks/animation_playable.h"

#include "shows/timeline/play/playable_director_ex.h"
#include "shows/timeline/targets/timeline_target_binding.h"

namespace dance {

// ---- which clip a node plays

void AnimationTrackHelper::Add(Playable* playable, AnimationPlayableAsset* asset) {
  HOTFIX_STATIC(Add, playable, asset);
  // The first asset entered for a node stays: a second Add for the same node changes nothing.
  if (playable && !m_CacheDict->ContainsKey(playable)) m_CacheDict->set_Item(playable, asset);
}
AnimationPlayableAsset* AnimationTrackHelper::Get(Playable* playable) {
  HOTFIX_STATIC(Get, playable);
  return playable ? m_CacheDict->find(playable).object<AnimationPlayableAsset>() : nullptr;
}
void AnimationTrackHelper::Clear() { HOTFIX_STATIC(Clear); m_CacheDict->Clear(); }

/// Removes its node from the helper's table when the play ends.
class AnimationClipBehaviour : public PlayableBehaviour {
 public:
  // Without this the static table would keep an entry for each ended node until Clear is called.
  void OnPlayableDestroy(Playable* playable) override { AnimationTrackHelper::m_CacheDict->Remove(playable); }
};

namespace {

/// Poses the dancer with the clips of a track, over what the animator and the tracks before it have shown.
class AnimationMixer : public PlayableBehaviour {
 public:
  Handle<TimelineAnimationTrack> track;

  bool shows() const override { return true; }
  void Show(Playable* playable, Object* bound) override {
    // The track is held by a handle, so the mixer can find it gone and then leaves the pose alone.
    if (!track) return;
    Animator* animator = Any(bound).object<Animator>();
    float sum = 0;
    for (auto& [node, input, weight] : playable->playing) {
      if (weight <= 0 || !AnimationTrackHelper::Get(node)) continue;
      // The animator is looked up when a clip first has weight, and is then handed to the director
      // as the track's binding. A lookup that finds nothing is repeated for the next such clip or
      // frame.
      if (!animator && playable->director)
        playable->director->SetBinding(track, animator = track->GetBinding(playable->director));
      sum += weight;
    }
    // A sum of zero must not get further, because the clip weights are divided by it below.
    if (!animator || sum <= 0) return;
    pose_.begin(animator->owner());
    // The sum is how far this track covers what lies below, and each clip gets its share of it.
    // Weights 0.3 and 0.5 give a layer of 0.8 with shares 0.375 and 0.625; weights 1 and 1 give a
    // layer of 1 with halves. m_IsAdditive counts only for a track inside another animation track.
    pose_.layer(std::min(sum, 1.f), track->m_IsAdditive && track->base(), track->get_avatarMask());
    for (auto& [node, input, weight] : playable->playing) {
      auto* const asset = weight > 0 ? AnimationTrackHelper::Get(node) : nullptr;
      if (auto* clip = asset ? asset->get_clip() : nullptr) pose_.add(*clip, clip->at(node->time), weight / sum);
    }
    pose_.apply();
  }

 private:
  PoseBlender pose_;
};

}  // namespace

// ---- clips

AnimationClip* AnimationPlayableAsset::get_clip() {
  HOTFIX(get_clip);
  // The clip that is found is kept, so the target is asked once. While nothing is found, each call
  // asks again, as it does after set_clip(null).
  if (!m_Clip) m_Clip = Any(TimelineTarget::GetBinding(nullptr, m_ClipTarget)).object<AnimationClip>();
  return m_Clip;
}
void AnimationPlayableAsset::set_clip(Shared<AnimationClip> clip) { HOTFIX(set_clip, clip); m_Clip = std::move(clip); }
Shared<Playable> AnimationPlayableAsset::CreatePlayable(Playable* graph, SceneObject* owner) {
  HOTFIX(CreatePlayable, graph, owner);
  auto playable = Playable::create(graph, make<AnimationClipBehaviour>());
  // The node's behaviour does no posing. This entry is what lets the mixer get from the node to
  // the clip.
  AnimationTrackHelper::Add(playable, this);
  return playable;
}
double AnimationPlayableAsset::get_duration() {
  AnimationClip* const clip = get_clip();
  // A missing clip or one of length zero falls back to the base duration.
  return clip && clip->get_length() > 0 ? clip->get_length() : Super::get_duration();
}
int AnimationPlayableAsset::get_clipCaps() {
  return clip_caps::looping | clip_caps::clipIn | clip_caps::speed | clip_caps::blending;
}
void AnimationPlayableAsset::Ex_CollectTimelineTarget(Ref<std::vector<Shared<TimelineTarget>>> list, bool flag) {
  HOTFIX(Ex_CollectTimelineTarget, list, flag);
  if (m_ClipTarget) list.value.push_back(m_ClipTarget);
}
void AnimationPlayableAsset::Ex_OnClone(AnimationPlayableAsset* source) {
  HOTFIX(Ex_OnClone, source);
  // Copies into this asset's own target, so the two assets do not come to share one.
  if (m_ClipTarget && source) m_ClipTarget->Ex_OnClone(source->m_ClipTarget);
}
void AnimationPlayableAsset::EditorInit(LuaTableRef luaClip) { HOTFIX(EditorInit, luaClip); }

// ---- tracks

AvatarMask* TimelineAnimationTrack::get_avatarMask() {
  HOTFIX(get_avatarMask);
  // Kept after the first successful lookup, like the clip in get_clip.
  if (!mask_) mask_ = Any(TimelineTarget::GetBinding(nullptr, m_AvatarMaskTarget)).object<AvatarMask>();
  return mask_;
}
void TimelineAnimationTrack::set_avatarMask(Shared<AvatarMask> mask) { HOTFIX(set_avatarMask, mask); mask_ = std::move(mask); }

Animator* TimelineAnimationTrack::GetBinding(PlayableDirector* director) {
  HOTFIX(GetBinding, director);
  if (!director) return nullptr;
  // A layer moves the same animator as the track below it. The call climbs until it reaches a
  // track without a base, so the outermost track's target decides and a layer's own target is not
  // asked.
  if (auto* below = base()) return m_Animator = below->GetBinding(director);
  auto* const playInfo = PlayableDirectorEx::GetPlayInfo(director);
  auto* const binding = trackBinding(playInfo, false);
  const Any found = binding ? TimelineTargetBindingMgr::get_Instance()->GetObject(playInfo, binding, false) : nullptr;
  // The target must resolve to a transform with the animator on that very object. Otherwise
  // m_Animator becomes null, even if an earlier call had found one.
  auto* const transform = found.object<Transform>();
  m_Animator = transform ? transform->owner().component<Animator>() : nullptr;
  return m_Animator;
}

Shared<Playable> TimelineAnimationTrack::CreateTrackMixer(Playable* graph, SceneObject* owner, int inputCount) {
  HOTFIX(CreateTrackMixer, graph, owner, inputCount);
  auto mixer = make<AnimationMixer>();
  mixer->track = this;
  return Playable::create(graph, mixer, inputCount);
}

MEMBERS(ClipOffsetInfo) {
  return {FIELD(StartTime), FIELD(OriginPos), FIELD(OriginOffset), FIELD(AnimatorPos), FIELD(AnimatorRot), FIELD(RunTimeOffset),
          READONLY(Default), METHOD(IsValid), CONSTRUCTOR()};
}
MEMBERS(AnimationPlayableAsset) {
  return {FIELD(m_ClipTarget), FIELD(InsertOffsetInfos), FIELD(IsReturnBack), FIELD(OffsetType), FIELD(m_ClipType),
          FIELD(m_StateName), FIELD(m_AddAnimationStateHandle), PROPERTY(clip), DESIGNED_FIELD(m_Clip), METHOD(CreatePlayable),
          METHOD(Ex_CollectTimelineTarget), METHOD(Ex_OnClone), METHOD(EditorInit), CONSTRUCTOR()};
}
MEMBERS(TimelineAnimationTrack) {
  return {FIELD(m_AvatarMaskTarget), FIELD(m_IsAdditive), FIELD(m_Animator), PROPERTY(avatarMask), DESIGNED_FIELD(mask_),
          METHOD(GetBinding), METHOD(CreateTrackMixer), BASE_CALL(CreateTrackMixer), CONSTRUCTOR()};
}
MEMBERS(AnimationTrackHelper) { return {METHOD(Add), METHOD(Get), METHOD(Clear), HIDDEN_FIELD(m_CacheDict), HOST_CONSTRUCTOR}; }

}  // namespace dance
