#include "engine/animation/pose_blender.h"

#include "engine/animation/clip_curves.h"
#include "engine/scene_object.h"

namespace dance {

namespace {
glm::vec4 vec(Quaternion q) { return {q.x, q.y, q.z, q.w}; }
glm::quat quat(const glm::vec4& v) { return glm::quat(v.w, v.x, v.y, v.z); }
glm::vec4 vec(Vector3 v) { return {v.x, v.y, v.z, 0}; }
glm::vec4 towards(const glm::vec4& from, const glm::vec4& rotation) { return glm::dot(from, rotation) < 0 ? -rotation : rotation; }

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

/// What leads from one value to another, as additive clips keep it.
glm::vec4 difference(TrackKind kind, const glm::vec4& from, const glm::vec4& to) {
  if (kind == TrackKind::Position) return to - from;
  if (kind == TrackKind::Rotation) return vec(Quaternion(glm::conjugate(quat(from)) * quat(to)));
  const auto ratio = [&](int i) { return from[i] != 0 ? to[i] / from[i] : 1; };
  return {ratio(0), ratio(1), ratio(2), 0};
}
glm::vec4 moved(TrackKind kind, const glm::vec4& value, const glm::vec4& by, float weight) {
  if (kind == TrackKind::Position) return value + by * weight;
  if (kind == TrackKind::Scale) return value * glm::mix(glm::vec4(1), by, weight);
  const glm::vec4 none{0, 0, 0, 1};
  return vec(Quaternion(quat(value) * quat(glm::normalize(glm::mix(none, towards(none, by), weight)))));
}
glm::vec4 mixed(TrackKind kind, const glm::vec4& below, const glm::vec4& value, float weight) {
  return glm::mix(below, kind == TrackKind::Rotation ? towards(below, value) : value, weight);
}
}  // namespace

struct PoseBlender::Channel {
  std::string path;
  Handle<Transform> bone;
  TrackKind kind;
  bool posed = false;
  float weight = 0;     // of the clips in the present layer
  glm::vec4 sum{0};     // of their values
  glm::vec4 pose{0};    // of the layers below
  glm::vec4 rest{0};    // before it was animated
  glm::vec4 last{0};    // where the last pose put it

  const glm::vec4& below() {
    if (posed) return pose;
    if (const auto now = standing(*bone, kind); now != last) rest = last = now;
    return rest;
  }
  void lay(float layerWeight, bool additive) {
    if (weight <= 0) return;
    glm::vec4 value = sum / weight;
    if (kind == TrackKind::Rotation) value = glm::normalize(value);
    const float part = std::min(weight, 1.f) * layerWeight;
    if (additive)
      pose = moved(kind, below(), value, part);
    else
      pose = part > 0.9999f ? value : mixed(kind, below(), value, part);
    posed = true;
    weight = 0;
    sum = {};
  }
};

struct PoseBlender::Bound {
  Handle<AnimationClip> clip;
  std::shared_ptr<const ClipCurves> curves;
  struct Place {
    int channel;  // -1 for a bone that is not there
    std::uint32_t near = 0;
  };
  std::vector<Place> places;  // one for each curve
};

struct PoseBlender::Masked {
  Shared<AvatarMask> mask;
  std::vector<bool> moves;  // for each channel
};

PoseBlender::PoseBlender() = default;
PoseBlender::~PoseBlender() = default;

void PoseBlender::rebind() {
  channels_.clear();
  clips_.clear();
  masks_.clear();
}

void PoseBlender::settle() {
  for (auto& each : channels_) each.last = glm::vec4(NAN);
}

void PoseBlender::begin(SceneObject& root) {
  if (root_.get() != &root) rebind();
  root_ = &root;
  weight_ = 1;
  additive_ = false;
  mask_ = nullptr;
}

int PoseBlender::channelOf(const std::string& path, TrackKind kind) {
  for (std::size_t i = 0; i < channels_.size(); ++i)
    if (channels_[i].kind == kind && channels_[i].path == path) return int(i);
  const SceneObject* const bone = path.empty() ? root_.get() : root_->child(path);
  if (!bone) return -1;
  Channel& made = channels_.emplace_back(path, bone->get_transform(), kind);
  made.rest = made.last = standing(*made.bone, kind);
  return int(channels_.size()) - 1;
}

PoseBlender::Bound& PoseBlender::bind(AnimationClip& clip) {
  for (auto& each : clips_)
    if (each.clip.get() == &clip) return each;
  std::erase_if(clips_, [](const Bound& each) { return !each.clip; });
  Bound bound{&clip, clip.curves(), {}};
  for (auto& curve : bound.curves->curves) bound.places.push_back({channelOf(curve.path, curve.moves)});
  return clips_.emplace_back(std::move(bound));
}

void PoseBlender::layer(float weight, bool additive, AvatarMask* mask) {
  endLayer();
  weight_ = std::clamp(weight, 0.f, 1.f);
  additive_ = additive;
  mask_ = nullptr;
  if (!mask) return;
  const auto known = std::find_if(masks_.begin(), masks_.end(), [mask](const Masked& each) { return each.mask.get() == mask; });
  mask_ = known == masks_.end() ? &masks_.emplace_back(mask) : &*known;
}

void PoseBlender::add(AnimationClip& clip, float time, float weight) {
  if (!(weight > 0 && weight_ > 0)) return;
  Bound& bound = bind(clip);
  if (mask_)
    for (auto& moves = mask_->moves; moves.size() < channels_.size();)
      moves.push_back(mask_->mask->Moves(channels_[moves.size()].path));
  for (std::size_t i = 0; i < bound.places.size(); ++i) {
    auto& place = bound.places[i];
    if (place.channel < 0 || (mask_ && !mask_->moves[std::size_t(place.channel)])) continue;
    const ClipCurve& curve = bound.curves->curves[i];
    Channel& channel = channels_[std::size_t(place.channel)];
    glm::vec4 value = curve.at(time, place.near);
    if (additive_) value = difference(channel.kind, curve.first(), value);
    if (channel.kind == TrackKind::Rotation) value = towards(channel.sum, value);
    channel.sum += value * weight;
    channel.weight += weight;
  }
}

void PoseBlender::endLayer() {
  for (auto& each : channels_)
    if (each.bone) each.lay(weight_, additive_);
}

void PoseBlender::apply() {
  endLayer();
  for (auto& each : channels_) {
    if (!each.posed || !each.bone) continue;
    put(*each.bone, each.kind, each.pose);
    each.last = standing(*each.bone, each.kind);
    each.posed = false;
  }
}

}  // namespace dance
