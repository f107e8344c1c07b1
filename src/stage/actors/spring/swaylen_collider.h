// A sphere or capsule on a bone that hair and skirts stay out of, or inside of. In a scene file:
//
//   {"class": "SwaylenCollider", "m_Radius": 0.1, "m_Height": 0.5, "m_Direction": "Y"}
#pragma once
#include "engine/plane.h"
#include "engine/scene_object.h"

namespace dance {

class SwaylenCollider : public Component {
  CLASS(SwaylenCollider, Component)
 public:
  NESTED_ENUM(SwaylenCollider, Direction, X, Y, Z);
  NESTED_ENUM(SwaylenCollider, Bound, Outside, Inside);

  SwaylenCollider() { HOTFIX_NEW(); }
  // In the bone's own space.
  Direction m_Direction = Direction::X;
  Vector3 m_Center;
  float m_Radius = 0.5f;
  float m_Height = 0;  // of a capsule, caps included; up to twice the radius, the shape is a sphere
  Bound m_Bound = Bound::Outside;
  bool m_SceneCollider = false;  // every chain collides with it; read in Awake

  /// Pushes the particle out of the shape, or back into it, as m_Bound says.
  void Collide(Ref<Vector3> particlePosition, float particleRadius);
  // These collide the shape with a plane through the particle, and return whether the particle was moved.
  bool CollidePlane(Ref<Vector3> particlePosition, float planeRadius, float planeOffset, Vector3 normal);
  bool DoCollidePlane(Ref<Vector3> particlePosition, float planeRadius, float planeOffset, Vector3 normal,
                      Vector3 SphereCenter, float SphereRadius);
  // These collide the particle with all scene colliders.
  static void CollideScene(Ref<Vector3> particlePosition, float particleRadius) {
    HOTFIX_STATIC(CollideScene, particlePosition, particleRadius);
    if (!m_listSceneCollider.empty()) meetScene(particlePosition.value, particleRadius);
  }
  static void CollideScenePlane(Ref<Vector3> particlePosition, float planeRadius, float planeOffset,
                                Vector3 normal);

  static void OutsideSphere(Ref<Vector3> particlePosition, float particleRadius, Vector3 sphereCenter,
                            float sphereRadius) {
    HOTFIX_STATIC(OutsideSphere, particlePosition, particleRadius, sphereCenter, sphereRadius);
    keepOut(particlePosition.value, sphereCenter, particleRadius + sphereRadius);
  }
  static void InsideSphere(Ref<Vector3> particlePosition, float particleRadius, Vector3 sphereCenter,
                           float sphereRadius) {
    HOTFIX_STATIC(InsideSphere, particlePosition, particleRadius, sphereCenter, sphereRadius);
    keepIn(particlePosition.value, sphereCenter, sphereRadius - particleRadius);
  }
  static void OutsideCapsule(Ref<Vector3> particlePosition, float particleRadius, Vector3 capsuleP0,
                             Vector3 capsuleP1, float capsuleRadius) {
    HOTFIX_STATIC(OutsideCapsule, particlePosition, particleRadius, capsuleP0, capsuleP1, capsuleRadius);
    keepOut(particlePosition.value, nearestOn(capsuleP0, capsuleP1, particlePosition.value),
            particleRadius + capsuleRadius);
  }
  static void InsideCapsule(Ref<Vector3> particlePosition, float particleRadius, Vector3 capsuleP0,
                            Vector3 capsuleP1, float capsuleRadius) {
    HOTFIX_STATIC(InsideCapsule, particlePosition, particleRadius, capsuleP0, capsuleP1, capsuleRadius);
    keepIn(particlePosition.value, nearestOn(capsuleP0, capsuleP1, particlePosition.value),
           capsuleRadius - particleRadius);
  }

  /// Where the shape is in the world.
  struct Placed {
    glm::vec3 from, to;
    float radius;
    bool capsule, inside;

    void collide(Vector3& particle, float size) const {
      if (inside)
        capsule ? InsideCapsule(particle, size, from, to, radius)
                : InsideSphere(particle, size, from, radius);
      else
        capsule ? OutsideCapsule(particle, size, from, to, radius)
                : OutsideSphere(particle, size, from, radius);
    }
  };
  Placed placed() const;

  void Awake() override;
  void OnDestroy() override;
  /// For tools that change the values: raises a negative radius or height to 0.
  void OnValidate();

 private:
  static void keepOut(Vector3& particle, const glm::vec3& center, float distance) {
    const glm::vec3 way = glm::vec3(particle) - center;
    if (const float square = glm::dot(way, way); square > 0 && square < distance * distance)
      particle = center + way * (distance / std::sqrt(square));
  }
  static void keepIn(Vector3& particle, const glm::vec3& center, float distance) {
    const glm::vec3 way = glm::vec3(particle) - center;
    distance = std::max(distance, 0.f);  // a particle that doesn't fit in is put in the middle
    if (const float square = glm::dot(way, way); square > distance * distance)
      particle = center + way * (distance / std::sqrt(square));
  }
  static glm::vec3 nearestOn(const glm::vec3& from, const glm::vec3& to, const glm::vec3& particle) {
    const glm::vec3 line = to - from;
    const float along = glm::dot(particle - from, line), square = glm::dot(line, line);
    return along <= 0 ? from : along >= square ? to : from + line * (along / square);
  }
  glm::vec3 half() const;
  static void meetScene(Vector3& particlePosition, float particleRadius);
  template <class F>
  static void eachOfScene(const F& collide);

  inline static std::vector<Handle<SwaylenCollider>> m_listSceneCollider;
  inline static Plane m_TempPlane;
};

}  // namespace dance
