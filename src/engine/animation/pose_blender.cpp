/*
 * Collects weighted clip values in channels, one for a bone's position, rotation or scale, and
 * writes the result to the bones in apply. begin chooses the object, add samples a clip into the
 * current layer's sums, and endLayer folds those sums into the pose so far. A channel remembers
 * what it wrote last, which tells it whether other code has moved the bone since. release must
 * come before apply, because apply overwrites the record of which bones the previous pose moved.
 */
#include "engine/animation/pose_blender.h"

#include "engine/animation/clip_curves.h"
#include "engine/scene_object.h"

namespace dance {

namespace {
// All three kinds travel as a vec4, so that the same sums serve them. The order is x, y, z, w,
// while the glm::quat constructor takes w first.
glm::vec4 vec(Quaternion q) { return {q.x, q.y, q.z, q.w}; }
glm::quat quat(const glm::vec4& v) { return glm::quat(v.w, v.x, v.y, v.z); }
glm::vec4 vec(Vector3 v) { return {v.x, v.y, v.z, 0}; }
/// A rotation has two forms, with opposite signs. This is the one nearer to `from`.
glm::vec4 towards(const glm::vec4& from, const glm::vec4& turn) { return glm::dot(from, turn) < 0 ? -turn : turn; }

glm::vec4 standing(const Transform& at, TrackKind kind) {
  switch (kind) {
    case TrackKind::Position: return vec(at.get_localPosition());
    case TrackKind::Rotation: return vec(at.get_localRotation());
    case TrackKind::Scale: return vec(at.get_localScale());
  }
  return {};
}
void put(Transform& at, TrackKind kind, const glm::vec4& value) {
  switch (kind) {
    case TrackKind::Position: return at.set_localPosition(glm::vec3(value));
    case TrackKind::Rotation: return at.set_localRotation({value.x, value.y, value.z, value.w});
    case TrackKind::Scale: return at.set_localScale(glm::vec3(value));
  }
}

/// The change from one value to another, which is what additive clips add.
glm::vec4 difference(TrackKind kind, const glm::vec4& from, const glm::vec4& to) {
  if (kind == TrackKind::Position) return to - from;
  if (kind == TrackKind::Rotation) return vec(Quaternion(glm::conjugate(quat(from)) * quat(to)));
  // A scale of 0 has no ratio, so that axis counts as unchanged.
  const auto ratio = [&](int i) { return from[i] != 0 ? to[i] / from[i] : 1; };
  return {ratio(0), ratio(1), ratio(2), 0};
}
glm::vec4 mixed(TrackKind kind, const glm::vec4& below, const glm::vec4& value, float weight) {
  if (kind != TrackKind::Rotation) return glm::mix(below, value, weight);
  return glm::normalize(glm::mix(below, towards(below, value), weight));
}
// A weight of 0 leaves the value as it is. For a scale, a change of 1.5 at weight 0.5 multiplies
// by 1.25. A rotation is first weakened towards no turn and then applied after the value's own.
glm::vec4 moved(TrackKind kind, const glm::vec4& value, const glm::vec4& by, float weight) {
  if (kind == TrackKind::Position) return value + by * weight;
  if (kind == TrackKind::Scale) return value * glm::mix(glm::vec4(1), by, weight);
  const glm::vec4 none{0, 0, 0, 1};
  return glm::normalize(vec(Quaternion(quat(value) * quat(mixed(kind, none, by, weight)))));
}
}  // namespace

struct PoseBlender::Channel {
  glm::vec4 pose;        // the result of the layers so far; between frames, the value that was set last
  glm::vec4 rest;        // its value before it was animated
  glm::vec4 sum{0};      // the weighted sum of the current layer's clips
  float weight = 0;      // the sum of those clips' weights
  TrackKind kind;
  bool posed = false;
  bool wasPosed = false;  // whether the last pose moved the bone
  Handle<Transform> bone;

  Channel(Transform& bone, TrackKind kind) : pose(standing(bone, kind)), rest(pose), kind(kind), bone(&bone) {}

  // Opposite forms of one rotation would cancel out in the sum, so a value is flipped to the side
  // of what is there already. The first one meets a zero sum and keeps its sign.
  void add(const glm::vec4& value, float part) {
    sum += (kind == TrackKind::Rotation ? towards(sum, value) : value) * part;
    weight += part;
  }
  // What lies under the current layer: the pose of the layers before it, or else the rest value.
  // If the bone no longer has the value last written, other code has set it, and that becomes the
  // new rest. Written 5 and found 5, the old rest stays; found 7, rest becomes 7.
  const glm::vec4& below(const Transform& at) {
    if (posed) return pose;
    if (const auto now = standing(at, kind); now != pose) rest = now;
    return rest;
  }
  // Needs a weight above 0, which endLayer checks. Clips with weights 0.5 and 0.25 are averaged by
  // dividing by 0.75, and that average then covers 0.75 of what is below, times the layer's
  // weight. Weights that add up to more than 1 cover it once.
  void lay(const Transform& at, float layerWeight, bool additive) {
    const glm::vec4 value = kind == TrackKind::Rotation ? glm::normalize(sum) : sum / weight;
    const float part = std::min(weight, 1.f) * layerWeight;
    if (additive)
      pose = moved(kind, below(at), value, part);
    else
      pose = part > 0.9999f ? value : mixed(kind, below(at), value, part);
    posed = true;
    weight = 0;
    sum = {};
  }
};

// A clip tied to the channels of the current object. It holds the curves because its places point
// into them.
struct PoseBlender::Bound {
  struct Place {
    std::span<const ClipCurve::Span> curve;
    int channel;
    std::uint32_t near = 0;
  };
  Handle<AnimationClip> clip;
  std::shared_ptr<const ClipCurves> curves;
  std::vector<Place> places;  // one for each curve whose bone exists
};

struct PoseBlender::Masked {
  Shared<AvatarMask> mask;
  std::vector<bool> moves;  // whether the mask includes the channel's bone
};

PoseBlender::PoseBlender() = default;
PoseBlender::~PoseBlender() = default;

void PoseBlender::rebind() {
  channels_.clear();
  paths_.clear();
  clips_.clear();
  masks_.clear();
}

// NaN equals nothing, so the next call of below finds the bone changed and takes its present value
// as rest.
void PoseBlender::settle() {
  for (auto& each : channels_) each.pose = glm::vec4(NAN);
}

// Channels belong to one object, so another root discards all bindings. For the same root they are
// kept, along with the rest values.
void PoseBlender::begin(SceneObject& root) {
  if (root_.get() != &root) rebind();
  root_ = &root;
  weight_ = 1;
  additive_ = false;
  mask_ = nullptr;
}

// Finds or creates the channel. An empty path means the root, and -1 means that the bone doesn't
// exist. Channels are only appended here, so the indices held by bound clips stay right until
// rebind.
int PoseBlender::channelOf(const std::string& path, TrackKind kind) {
  for (std::size_t i = 0; i < channels_.size(); ++i)
    if (channels_[i].kind == kind && paths_[i] == path) return int(i);
  const SceneObject* const bone = path.empty() ? root_.get() : root_->child(path);
  if (!bone) return -1;
  channels_.emplace_back(*bone->get_transform(), kind);
  paths_.push_back(path);
  return int(channels_.size()) - 1;
}

PoseBlender::Bound& PoseBlender::bind(AnimationClip& clip) {
  for (auto& each : clips_)
    if (each.clip.get() == &clip) return each;
  // Clips that no longer exist go first. If 16 are still left, the one bound longest ago makes
  // room, even if it was used recently. The returned reference holds until the next bind.
  std::erase_if(clips_, [](const Bound& each) { return !each.clip; });
  constexpr std::size_t most = 16;  // a dancer knows hundreds of moves, and their curves are large
  if (clips_.size() >= most) clips_.erase(clips_.begin());
  Bound bound{&clip, clip.curves(), {}};
  for (auto& curve : bound.curves->curves)
    if (const int channel = channelOf(curve.path, curve.moves); channel >= 0) bound.places.push_back({curve.spans, channel});
  return clips_.emplace_back(std::move(bound));
}

void PoseBlender::layer(float weight, bool additive, AvatarMask* mask) {
  // Must come first: the sums collected so far belong to the old weight and mode.
  endLayer();
  weight_ = std::clamp(weight, 0.f, 1.f);
  additive_ = additive;
  moveOnly(mask);
}

void PoseBlender::moveOnly(AvatarMask* mask) {
  mask_ = nullptr;
  if (!mask) return;
  const auto known = std::find_if(masks_.begin(), masks_.end(), [mask](auto& each) { return each.mask.get() == mask; });
  mask_ = known == masks_.end() ? &masks_.emplace_back(mask) : &*known;
}

void PoseBlender::add(AnimationClip& clip, float time, float weight) {
  if (!(weight > 0 && weight_ > 0)) return;
  Bound& bound = bind(clip);
  // Binding may just have created channels, so the mask is asked about the new ones here. Earlier
  // answers are kept, in channel order.
  if (mask_)
    for (auto& moves = mask_->moves; moves.size() < channels_.size();)
      moves.push_back(mask_->mask->Moves(paths_[moves.size()]));
  for (auto& place : bound.places) {
    if (mask_ && !mask_->moves[std::size_t(place.channel)]) continue;
    Channel& channel = channels_[std::size_t(place.channel)];
    const glm::vec4 value = ClipCurve::at(place.curve, time, place.near);
    // An additive layer sums changes from a fixed value at the curve's front, not the sampled
    // values themselves.
    channel.add(additive_ ? difference(channel.kind, place.curve.front().a, value) : value, weight);
  }
}

void PoseBlender::endLayer() {
  for (auto& each : channels_)
    if (const Transform* at = each.weight > 0 ? each.bone.get() : nullptr) each.lay(*at, weight_, additive_);
}

void PoseBlender::release() {
  // The current layer has to be folded in first, or bones that it moves would look abandoned and
  // be put back.
  endLayer();
  for (auto& each : channels_)
    if (Transform* at = each.wasPosed && !each.posed ? each.bone.get() : nullptr)
      put(*at, each.kind, each.pose = each.below(*at));
}

void PoseBlender::apply() {
  endLayer();
  for (auto& each : channels_) {
    // Clearing posed starts the next frame from rest, while wasPosed keeps for release what this
    // frame moved.
    each.wasPosed = std::exchange(each.posed, false);
    if (Transform* at = each.wasPosed ? each.bone.get() : nullptr) put(*at, each.kind, each.pose);
  }
}

}  // namespace dance
