/*
 * Moves and turns a whole figure so that one part of it reaches a target during a span of time.
 * advance turns the time into a share of the way, and go covers what that share adds to gone.
 */
#include "engine/animation/target_match.h"

namespace dance {

bool TargetMatch::advance(SceneObject& figure, double time) {
  if (time < from) return false;
  go(figure, to > from ? float(std::min((time - from) / (to - from), 1.)) : 1);
  return gone >= 1;
}

void TargetMatch::go(SceneObject& figure, float way) {
  // The clip keeps moving the body part, so each step covers a share of whatever way is left by then.
  const auto step = [&](float weight) {
    // At full weight, going from 0.25 to 0.5 covers 0.25 / 0.75, a third of what is left. At the
    // end nothing is left, and the test avoids dividing by 0.
    const float left = 1 - weight * gone;
    return left > 0 ? std::clamp(weight * (way - gone) / left, 0.f, 1.f) : 0;
  };
  const SceneObject* const part = bone.empty() ? &figure : figure.child(bone);
  const Transform& at = part ? *part->get_transform() : *figure.get_transform();
  Transform& whole = *figure.get_transform();
  const glm::quat missing = glm::quat(rotation) * glm::conjugate(glm::quat(at.get_rotation()));
  whole.set_rotation(glm::quat(slerp(Quaternion(), missing, step(weights.rotationWeight))) * glm::quat(whole.get_rotation()));
  const Vector3& each = weights.positionXYZWeight;
  // Measured after the turn, because turning the figure also moves the part.
  const glm::vec3 wayLeft = glm::vec3(position) - glm::vec3(at.get_position());
  whole.set_position(glm::vec3(whole.get_position()) + wayLeft * glm::vec3(step(each.x), step(each.y), step(each.z)));
  gone = std::max(gone, way);
}

FACADE(MatchTargetWeightMask) {
  return {FIELD(positionXYZWeight), FIELD(rotationWeight), CONSTRUCTOR(), CONSTRUCTOR(Vector3, float)};
}

}  // namespace dance
