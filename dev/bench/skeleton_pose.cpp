// Twenty dancers of sixty bones, each fading between two clips. The reference has the same curves in arrays, but no scene.
#include "bench.h"
#include "engine/animation/animation_curve.h"
#include "engine/animation/animator.h"
#include "engine/scene_object.h"

namespace dance {
namespace {

// Poses 20 skeletons of 60 bones by blending two looping clips half and half. Both sides take
// their keys from key(): ours turns them into clips that animators play on a hierarchy of objects,
// the reference into arrays of quaternions that it samples with Hermite interpolation. Our dancers
// are put into the middle of a very long fade once, and each batch then advances them by ten
// frames. The reference keeps its own time and pose in statics.
constexpr int dancers = 20, bones = 60, keys = 12, frames = 10;
constexpr float step = 0.01f;

// Returns the key's time in x and three angles in degrees in y, z and w. The remainder makes key
// 11 equal to key 0, so that a clip ends in the pose it starts with.
Vector4 key(int clip, int bone, int i) {
  const auto angle = [&](int axis) { return 40 * std::sin(float(i % (keys - 1) + bone * 7 + clip * 3 + axis * 5)); };
  return {float(i) * 0.1f, angle(0), angle(1), angle(2)};
}

// ---- ours

std::string name(int bone) { return "Bone" + std::to_string(bone); }

/// Makes two clips that turn all bones. Every six bones form a limb.
Shared<OverrideController> controller() {
  auto made = make<OverrideController>();
  for (int clip = 0; clip < 2; ++clip) {
    auto moves = make<AnimationClip>();
    moves->name = std::to_string(clip);
    moves->loops = true;
    std::string path;
    for (int bone = 0; bone < bones; ++bone) {
      // Paths follow the hierarchy that dancer() builds, with a new limb at every sixth bone. Bone
      // 8 gets "Bone6/Bone7/Bone8". If the two differed, a track would not find its bone.
      path = bone % 6 == 0 ? name(bone) : path + "/" + name(bone);
      auto track = make<AnimationTrack>();
      track->path = path;
      track->moves = TrackKind::Rotation;
      for (int i = 0; i < keys; ++i) track->keys.push_back(key(clip, bone, i));
      moves->tracks.push_back(track);
    }
    made->clips.push_back(moves);
  }
  return made;
}

Animator& dancer(Shared<OverrideController> controller) {
  SceneObject& body = SceneObject::create("Dancer");
  SceneObject* at = &body;
  for (int bone = 0; bone < bones; ++bone) at = &SceneObject::create(name(bone), bone % 6 == 0 ? &body : at);
  Animator& animator = body.add<Animator>();
  animator.controller = controller;
  animator.advance(step);
  // Half way through a fade of 1000 seconds both clips weigh 0.5, as in the reference. A batch
  // adds only 0.1 s, so the weights hardly change during the measurement.
  animator.CrossFadeInFixedTime("1", 1000);
  animator.advance(500);
  return animator;
}

long ours() {
  // The dancers share one controller, so its clips exist once and each animator has just its own
  // state.
  static const std::vector<Animator*> all = [] {
    const auto shared = controller();
    std::vector<Animator*> made;
    for (int i = 0; i < dancers; ++i) made.push_back(&dancer(shared));
    return made;
  }();
  for (int frame = 0; frame < frames; ++frame)
    for (Animator* each : all) each->advance(step);
  return frames;
}

// ---- the reference

struct Key {
  float time;
  glm::vec4 turn;
};
using Curve = std::vector<Key>;

// Samples a curve of at least two keys. The slope at an inner key is that of the line between its
// neighbours.
glm::vec4 at(const Curve& keys, float time) {
  // The search leaves out the first and last key, so to and to[-1] both exist for any time. At
  // 0.25 it finds the key at 0.3, with the one at 0.2 before it.
  const auto to = std::upper_bound(keys.begin() + 1, keys.end() - 1, time,
                                   [](float t, const Key& key) { return t < key.time; });
  const auto slope = [&](Curve::const_iterator key) {
    // The outermost keys lack a neighbour on one side, and reading it would leave the array; the
    // curve is flat there.
    if (key == keys.begin() || key + 1 == keys.end()) return glm::vec4(0);
    return (key[1].turn - key[-1].turn) / (key[1].time - key[-1].time);
  };
  const float span = to->time - to[-1].time;
  // Slopes are per second, but the interpolation runs from 0 to 1 over the segment, hence the
  // factor span.
  return hermite(to[-1].turn, to->turn, slope(to - 1) * span, slope(to) * span, (time - to[-1].time) / span);
}

std::vector<Curve> curves(int clip) {
  std::vector<Curve> all(bones);
  for (int bone = 0; bone < bones; ++bone)
    for (int i = 0; i < keys; ++i) {
      const Vector4 angles = key(clip, bone, i);
      // Angles become quaternions here, once, so that sampling does no trigonometry.
      const Quaternion turn = Quaternion::fromEuler({angles.y, angles.z, angles.w});
      all[std::size_t(bone)].push_back({angles.x, {turn.x, turn.y, turn.z, turn.w}});
    }
  return all;
}

long reference() {
  static const std::vector<Curve> from = curves(0), to = curves(1);
  static std::vector<glm::vec4> pose(dancers * bones);
  static float time = 0;
  for (int frame = 0; frame < frames; ++frame) {
    // Wraps at 1.1 s, the time of the last key, which matches the looping clips.
    time = std::fmod(time + step, 1.1f);
    for (std::size_t i = 0; i < pose.size(); ++i) {
      const glm::vec4 a = at(from[i % bones], time), b = at(to[i % bones], time);
      // A quaternion and its negative are the same rotation. Flipping b when the dot product is
      // negative blends the short way round, and normalizing restores unit length after the sum.
      pose[i] = glm::normalize(a * 0.5f + (glm::dot(a, b) < 0 ? -b : b) * 0.5f);
    }
    bench::keep(pose);
  }
  return frames;
}

const bench::Row skeletonPose{"skeleton-pose", ours, reference};

}  // namespace
}  // namespace dance
