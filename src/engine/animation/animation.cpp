/*
 * Keeps one state per clip and mixes the playing ones into a pose in each frame. Play and
 * CrossFade only set times, weights and fades in the states. The frame's advance then moves them
 * on, sorts them by layer and hands them to the blender. Nearly everything goes through GetStates,
 * which first brings the states in line with the clips.
 */
#include "engine/animation/animation.h"

#include "engine/scene_object.h"

namespace dance {

void AnimationState::advance(float delta) {
  time += delta * speed;
  if (!std::isfinite(time)) time = 0;  // scripts can set any speed
  weight = std::clamp(weight + fade * delta, 0.f, 1.f);
  // A clip that fades out ends at weight 0. Any other ends when it is over, but not before its
  // weight is 1, so a short clip holds its last pose until it is faded in.
  if (fade < 0 ? weight == 0 : weight == 1 && isOver()) playing = false;
}

const std::vector<Shared<AnimationState>>& Animation::GetStates() {
  if (std::equal(clips.begin(), clips.end(), states_.begin(), states_.end(), [](auto& c, auto& s) { return c == s->clip; }))
    return states_;
  std::vector<Shared<AnimationState>> now;
  for (auto& clip : clips) {
    if (!clip) continue;
    // Known states are taken over, so that a change to the clips doesn't reset the time and weight
    // of the others.
    const auto known = std::find_if(states_.begin(), states_.end(), [&](auto& s) { return s->clip == clip; });
    now.push_back(known == states_.end() ? make<AnimationState>(clip) : *known);
  }
  states_ = std::move(now);
  return states_;
}

AnimationState* Animation::GetState(std::string_view name) {
  for (auto& each : GetStates())
    if (each->name == name) return each;
  return nullptr;
}

bool Animation::AddClip(AnimationClip* clip, std::string name) {
  if (!clip || GetState(name)) return false;
  auto named = make<AnimationClip>();
  named->name = std::move(name);
  named->loops = clip->loops;
  // Only the list is copied. Both clips share the track objects, so changed keys show in both.
  named->tracks = clip->tracks;
  clips.push_back(std::move(named));
  return true;
}

void Animation::Stop() {
  for (auto& each : GetStates()) each->playing = false;
}

bool Animation::get_isPlaying() {
  return std::ranges::any_of(GetStates(), [](auto& each) { return each->playing; });
}

bool Animation::Play(const std::string& name) { return CrossFade(name, 0); }

bool Animation::CrossFade(const std::string& name, float seconds) {
  AnimationState* const found = GetState(name);
  if (!found) return false;
  const bool soft = seconds > 0;
  for (auto& each : GetStates()) {
    if (each->layer != found->layer) continue;
    // This also covers the clip to be started. Play therefore stops it first, and the check below
    // restarts it from 0, while a fade leaves it playing.
    each->playing = each->playing && soft;
    each->fade = soft ? -1 / seconds : 0;
  }
  // A clip caught while fading out at weight 0.4 keeps its time and climbs again from 0.4. With a
  // fade of 0.5 seconds, the weight changes by 2 per second.
  if (!found->playing || found->isOver()) found->time = 0, found->weight = soft ? 0 : 1;
  found->fade = soft ? 1 / seconds : 0;
  found->playing = true;
  pose_.settle();
  return true;
}

void Animation::OnEnable() {
  Animated::OnEnable();
  pose_.rebind();
}

void Animation::advance(float delta) {
  std::vector<AnimationState*> playing;
  for (auto& each : GetStates()) {
    if (each->playing && each->clip) {
      each->advance(delta);
      // A state that has just ended is still added, so that its last pose is shown in this frame.
      playing.push_back(each);
    } else {
      each->weight = 1;  // in case a script starts the clip again by setting `playing`
      each->fade = 0;
    }
  }
  // Puts each layer's clips side by side for the loop below, and keeps their order within the
  // layer.
  std::ranges::stable_sort(playing, {}, &AnimationState::layer);
  pose_.begin(owner());
  int layer = 0;
  for (const AnimationState* each : playing) {
    // For the layers 0, 0 and 2, this is called once, before the third clip.
    if (each->layer != layer) pose_.layer(1);
    layer = each->layer;
    pose_.moveOnly(each->mask);
    pose_.add(*each->clip, each->clip->at(each->time), each->weight);
  }
  pose_.apply();
}

MEMBERS(AnimationState) {
  return {FIELD(name), FIELD(clip), FIELD(speed), FIELD(time), FIELD(layer), FIELD(mask), FIELD(playing)};
}
MEMBERS(Animation) {
  return {FIELD(clips), FIELD(playing), METHOD(GetStates), METHOD(GetState), METHOD(AddClip), METHOD(Play),
          METHOD(CrossFade, 0.3f), METHOD(Stop), READONLY(isPlaying)};
}

}  // namespace dance
