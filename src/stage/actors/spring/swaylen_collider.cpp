/*
 * Puts a collider's shape into world space and moves chain particles against it, either as points
 * with a radius or as small planes. Sphere and capsule share one description: two cap centres that
 * coincide for a sphere. The point test works on the placed shape, while the plane test takes
 * centres in the bone's space and a radius already in world units. Colliders marked for the whole
 * scene enter a static list when they awake, and every chain walks that list after its own
 * colliders.
 */
#include "stage/actors/spring/swaylen_collider.h"

namespace dance {

/// Returns the offset from the centre to the middle of a cap, in the bone's own space; 0 for a sphere.
glm::vec3 SwaylenCollider::half() const {
  glm::vec3 way(0);
  // With height 0.5 and radius 0.1 this gives 0.25 - 0.1 = 0.15 along the axis; a height up to
  // twice the radius gives 0.
  if (const int axis = int(m_Direction); axis >= 0 && axis < 3) way[axis] = std::max(m_Height * 0.5f - m_Radius, 0.f);
  return way;
}

SwaylenCollider::Placed SwaylenCollider::placed() const {
  const glm::mat4& bone = get_transform()->worldMatrix();
  const glm::vec3 center = bone * glm::vec4(glm::vec3(m_Center), 1), way = glm::mat3(bone) * half();
  // The radius scales with the bone's X axis alone, whichever way the capsule points.
  return {center - way, center + way, m_Radius * glm::length(glm::vec3(bone[0])), way != glm::vec3(0),
          m_Bound == Bound::Inside};
}

// Chains skip this for their own colliders unless a script replaces it, and use a shape placed
// once per frame. Scene colliders are placed anew for each particle.
void SwaylenCollider::Collide(Ref<Vector3> particlePosition, float particleRadius) {
  HOTFIX(Collide, particlePosition, particleRadius);
  placed().collide(particlePosition.value, particleRadius);
}

bool SwaylenCollider::CollidePlane(Ref<Vector3> particlePosition, float planeRadius, float planeOffset,
                                   Vector3 normal) {
  HOTFIX(CollidePlane, particlePosition, planeRadius, planeOffset, normal);
  const float radius = placed().radius;
  const auto meets = [&](glm::vec3 center) {
    return DoCollidePlane(particlePosition, planeRadius, planeOffset, normal, center, radius);
  };
  const glm::vec3 center = m_Center, way = half();
  // Stops at the first sphere that moves the particle: the caps, then the middle.
  return (way != glm::vec3(0) && (meets(center - way) || meets(center + way))) || meets(center);
}

bool SwaylenCollider::DoCollidePlane(Ref<Vector3> particlePosition, float planeRadius, float planeOffset,
                                     Vector3 normal, Vector3 SphereCenter, float SphereRadius) {
  HOTFIX(DoCollidePlane, particlePosition, planeRadius, planeOffset, normal, SphereCenter, SphereRadius);
  const float length = glm::length(glm::vec3(normal));
  if (!(length > 0)) return false;
  // The plane lies `planeOffset` behind the particle, against the normal.
  const glm::vec3 up = glm::vec3(normal) / length, particle = particlePosition.value, through = particle - up * planeOffset;
  m_TempPlane = Plane(up, through);
  if (m_Bound == Bound::Inside) return false;
  const glm::vec3 center = get_transform()->TransformPoint(SphereCenter);
  const float above = glm::dot(up, center) + m_TempPlane.distance;
  const glm::vec3 below = center - up * above;  // the plane's nearest point
  // Rejects a sphere wholly behind the plane, or one too far sideways to reach a disc of
  // `planeRadius`.
  if (above == 0 || above <= -SphereRadius || glm::distance(below, through) - SphereRadius >= planeRadius)
    return false;
  if (above > SphereRadius)
    particlePosition.value = below + up * SphereRadius;
  else
    particlePosition.value = particle + up * (above + SphereRadius);
  return true;
}

/// Goes backwards, as destroyed colliders are taken off the list on the way.
template <class F>
void SwaylenCollider::eachOfScene(const F& collide) {
  // Testing before the decrement keeps the unsigned index from wrapping at 0.
  for (std::size_t i = m_listSceneCollider.size(); i-- > 0;) {
    if (i >= m_listSceneCollider.size()) continue;  // a script took some away
    if (auto* collider = m_listSceneCollider[i].get(); !collider)
      m_listSceneCollider.erase(m_listSceneCollider.begin() + std::ptrdiff_t(i));
    else if (collider->owner().get_activeInHierarchy())
      collide(*collider);
  }
}
void SwaylenCollider::meetScene(Vector3& particlePosition, float particleRadius) {
  // Each collider gets the particle where the previous one left it, so the earliest registered has
  // the last word.
  eachOfScene([&](SwaylenCollider& c) { c.Collide(particlePosition, particleRadius); });
}
void SwaylenCollider::CollideScenePlane(Ref<Vector3> particlePosition, float planeRadius, float planeOffset,
                                        Vector3 normal) {
  HOTFIX_STATIC(CollideScenePlane, particlePosition, planeRadius, planeOffset, normal);
  eachOfScene(
      [&](SwaylenCollider& c) { c.CollidePlane(particlePosition, planeRadius, planeOffset, normal); });
}

void SwaylenCollider::Awake() {
  HOTFIX(Awake);
  if (m_SceneCollider) m_listSceneCollider.push_back(this);
}
void SwaylenCollider::OnDestroy() {
  HOTFIX(OnDestroy);
  // If the flag was cleared after Awake, the entry stays until eachOfScene finds its handle null.
  if (m_SceneCollider) std::erase(m_listSceneCollider, this);
}
void SwaylenCollider::OnValidate() {
  HOTFIX(OnValidate);
  m_Radius = std::max(m_Radius, 0.f), m_Height = std::max(m_Height, 0.f);
}

MEMBERS(SwaylenCollider) {
  return {FIELD(m_Direction), FIELD(m_Center), FIELD(m_Radius), FIELD(m_Height), FIELD(m_Bound), FIELD(m_SceneCollider),
          METHOD(Collide), METHOD(CollidePlane), METHOD(DoCollidePlane), METHOD(CollideScene), METHOD(CollideScenePlane),
          METHOD(OutsideSphere), METHOD(InsideSphere), METHOD(OutsideCapsule), METHOD(InsideCapsule), HIDDEN(Awake),
          HIDDEN(OnDestroy), HIDDEN(OnValidate), HIDDEN_FIELD(m_listSceneCollider), HIDDEN_FIELD(m_TempPlane),
          HOST_CONSTRUCTOR};
}

}  // namespace dance
