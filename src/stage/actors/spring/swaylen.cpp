/*
 * Lets chains of bones below a root swing, such as hair. SetupParticles walks the bones and makes
 * a particle for each, with its rest pose and its share of the chain's settings. In each frame
 * Update or FixedUpdate first puts the bones back into the rest pose, and LateUpdate then runs the
 * simulation. Whenever the swinging resumes after a break, resetParticles moves the particles to
 * where the bones are now. The low performance answer of the scripts stops both steps.
 */
#include "stage/actors/spring/swaylen.h"

#include <limits>

#include "engine/clock.h"
#include "engine/drawing/camera.h"
#include "engine/guard_call.h"
#include "foundation/calls/script_calls.h"
#include "foundation/scene/scene_search.h"

namespace dance {

template <class T>
static bool listed(const std::vector<Handle<T>>& all, const T* one) {
  return std::find(all.begin(), all.end(), one) != all.end();
}

void Swaylen::Start() {
  HOTFIX(Start);
  m_CachedTransform = get_transform();
  SetupParticles();
}
void Swaylen::OnEnable() {
  HOTFIX(OnEnable);
  m_CachedTransform = get_transform();
  // The object may have moved while it was disabled. Particles left at the old place would be
  // pulled across that whole distance.
  resetParticles();
}
void Swaylen::OnDisable() {
  HOTFIX(OnDisable);
  // Otherwise the bones would stay frozen in the middle of a swing.
  restoreBones();
}

void Swaylen::Update() {
  HOTFIX(Update);
  if (gameClock.frame > m_get_lua_LowPFrame) {
    // Asked in frame 100, this stores 110, so the next question comes in frame 111. It is set
    // before the call, so that a failing script is not asked again in each frame.
    m_get_lua_LowPFrame = int(gameClock.frame) + 10;
    // A failing script must not stop this method before it restores the bones: hair would sag.
    guardCall([] {
      const auto answer = ScriptCalls::CSCallLua("GetPerformance", "IsLowPerformance1", false);
      // Without an answer the last one stands. The lambda captures nothing, so this flag is static
      // and holds for all Swaylen objects.
      if (answer && !answer->empty())
        m_lua_isLowPerformance = ScriptCalls::ConvertObjectValue(answer->front(), m_lua_isLowPerformance);
    });
  }
  // Bones that no animation moves would otherwise start the next simulation from their swung pose
  // and drift. In the mode AnimatePhysics this falls to FixedUpdate, so one of the two methods
  // does it, not both.
  if (!m_lua_isLowPerformance && m_UpdateMode != UpdateMode::AnimatePhysics && swings()) restoreBones();
}
void Swaylen::FixedUpdate() {
  HOTFIX(FixedUpdate);
  if (!m_lua_isLowPerformance && m_UpdateMode == UpdateMode::AnimatePhysics && swings()) restoreBones();
}
void Swaylen::LateUpdate() {
  HOTFIX(LateUpdate);
  if (m_lua_isLowPerformance) return;
  if (m_DistantDisable) checkDistance();
  if (swings()) simulate(gameClock.delta);
}

void Swaylen::OnValidate() {
  HOTFIX(OnValidate);
  m_CachedTransform = get_transform();
  for (float* value : {&m_UpdateRate, &m_Radius, &m_PlaneRadius}) *value = std::max(*value, 0.f);
  // These four are shares, so they stay between 0 and 1, while the values above only must not be
  // negative.
  for (float* value : {&m_Damping, &m_Elasticity, &m_Stiffness, &m_Inert})
    *value = std::clamp(*value, 0.f, 1.f);
  // This must come before SetupParticles, which records the current local pose as the rest pose.
  // In the other order a swing in progress would become the new rest pose.
  restoreBones();
  SetupParticles();
}

void Swaylen::checkDistance() {
  const auto* camera = m_ReferenceObject ? nullptr : Camera::get_main();
  // A reference object takes precedence over the main camera. With neither, the last decision
  // stands.
  const Transform* from = camera ? camera->get_transform() : m_ReferenceObject.get();
  if (!from) return;
  const glm::vec3 way = glm::vec3(from->get_position()) - glm::vec3(get_transform()->get_position());
  // Compares squares to save the root: a limit of 20 is checked as 400.
  const bool far = glm::dot(way, way) > m_DistanceToObject * m_DistanceToObject;
  // The reset happens just once, in the frame in which the object comes back into range.
  if (std::exchange(m_DistantDisabled, far) && !far) resetParticles();
}

void Swaylen::SetWeight(float w) {
  HOTFIX(SetWeight, w);
  if (w == m_Weight) return;
  // Only steps to and from 0 need work: at 0 the bones return to rest, and from 0 the particles
  // start at the bones. A change from 0.5 to 0.8 is merely stored.
  if (w == 0)
    restoreBones();
  else if (m_Weight == 0)
    resetParticles();
  m_Weight = w;
}

void Swaylen::InitColliderBones(Transform* RootBone) {
  HOTFIX(InitColliderBones, RootBone);
  if (!RootBone) return;
  // Done after the check of the root, so that a null root keeps the present colliders, while a
  // valid one replaces them even if no bone is found.
  m_Colliders.clear();
  // Loops over a copy, so a change to ColliderBones in the meantime cannot upset the loop.
  for (auto& name : std::vector(ColliderBones)) {
    const Transform* bone = name.empty() ? nullptr : SceneSearch::FindChild(name, RootBone);
    if (!bone) continue;
    for (auto* c : bone->owner().components()) {
      if (!c->classInfo().is(classOf<SwaylenCollider>())) continue;
      auto* collider = static_cast<SwaylenCollider*>(c);
      // Two names can lead to the same bone, whose collider must not be entered twice.
      if (!listed(m_Colliders, collider)) m_Colliders.push_back(collider);
    }
  }
}

void Swaylen::SetupParticles() {
  HOTFIX(SetupParticles);
  m_Particles.clear();
  if (!m_Root) return;
  const Transform& self = *get_transform();
  m_LocalGravity = m_Root->InverseTransformDirection(m_Gravity);
  // The length of the matrix's first column is the scale along x, which stands for the whole
  // object.
  m_ObjectScale = glm::length(glm::vec3(self.worldMatrix()[0]));
  m_ObjectPrevPosition = self.get_position();
  m_ObjectPrevRotation = self.get_rotation();
  m_ObjectMove = {};
  m_BoneTotalLength = 0;
  // The order matters: append finds the length of the longest branch, and shareOut divides by it.
  append(m_Root, -1, 0);
  shareOut();
}

// Adds a particle for the bone and then, by recursion, for those below it, so a parent always has
// a lower index than its children. A null bone means an extra particle beyond the tip; it needs a
// valid parent, from which its position is taken.
void Swaylen::append(Transform* bone, int parent, float length) {
  auto particle = make<Particle>();
  const Transform* above = parent < 0 ? nullptr : m_Particles[std::size_t(parent)]->m_Transform.get();
  particle->m_Transform = bone;
  particle->m_ParentIndex = parent;
  if (bone) {
    particle->m_Position = bone->get_position();
    particle->m_InitLocalPosition = bone->get_localPosition();
    particle->m_InitLocalRotation = bone->get_localRotation();
  } else {
    const glm::vec3 from = above->get_position();
    // Without an end length, m_EndOffset is used, turned from this object's directions into the
    // tip's space. Otherwise the chain goes on in the direction of its last piece: with the parent
    // at 1 and the tip at 3, the mirrored point is 5, and an end length of 0.5 puts the particle
    // at 4. A tip without a parent extends along its own x axis.
    if (const Transform* next = above->get_parent(); m_EndLength <= 0)
      particle->m_EndOffset =
          above->InverseTransformPoint(from + glm::vec3(get_transform()->TransformDirection(m_EndOffset)));
    else if (next)
      particle->m_EndOffset =
          glm::vec3(above->InverseTransformPoint(from * 2.f - glm::vec3(next->get_position()))) * m_EndLength;
    else
      particle->m_EndOffset = {m_EndLength, 0, 0};
    particle->m_Position = above->TransformPoint(particle->m_EndOffset);
  }
  // Equal positions mean that the particle starts without any speed.
  particle->m_PrevPosition = particle->m_Position;
  // The length is measured along the bones from the root. With branches of 0.3 and 0.5 the total
  // is 0.5, so the shorter one ends at 0.6 of the distribution curves.
  if (above) length += glm::distance(glm::vec3(above->get_position()), glm::vec3(particle->m_Position));
  particle->m_BoneLength = length;
  m_BoneTotalLength = std::max(m_BoneTotalLength, length);

  const int index = int(m_Particles.size());
  m_Particles.push_back(std::move(particle));
  if (!bone) return;
  for (auto* child : bone->owner().children())
    if (!listed(m_Exclusions, child->get_transform())) append(child->get_transform(), index, length);
  // An excluded child is left out with its whole branch, but it still counts as a child here, so
  // its parent gets no end particle.
  if (!bone->get_childCount() && (m_EndLength > 0 || m_EndOffset != Vector3()))
    append(nullptr, index, length);
}

/// Sets each particle's damping, radius and so on: the chain's value, scaled by its curve at that point of the chain.
void Swaylen::shareOut() {
  static constexpr float endless = std::numeric_limits<float>::infinity();
  // Each row ties a particle's value to the chain's base value, its curve and its upper limit.
  // Shares end at 1, radii have no limit.
  static constexpr struct {
    float Particle::*value;
    float Swaylen::*base;
    Shared<AnimationCurve> Swaylen::*curve;
    float highest;
  } rows[] = {{&Particle::m_Damping, &Swaylen::m_Damping, &Swaylen::m_DampingDistrib, 1},
              {&Particle::m_Elasticity, &Swaylen::m_Elasticity, &Swaylen::m_ElasticityDistrib, 1},
              {&Particle::m_Stiffness, &Swaylen::m_Stiffness, &Swaylen::m_StiffnessDistrib, 1},
              {&Particle::m_Inert, &Swaylen::m_Inert, &Swaylen::m_InertDistrib, 1},
              {&Particle::m_Radius, &Swaylen::m_Radius, &Swaylen::m_RadiusDistrib, endless},
              {&Particle::m_PlaneRadius, &Swaylen::m_PlaneRadius, &Swaylen::m_PlaneRadiusDistrib, endless}};
  for (auto& particle : m_Particles)
    for (auto& row : rows) {
      float value = this->*row.base;
      // An empty curve leaves the base value as it is, and so does a chain of length zero, which
      // could not be divided by. A damping of 0.2 with a curve value of 0.5 becomes 0.1.
      if (const auto* curve = (this->*row.curve).get();
          curve && !curve->keys.empty() && m_BoneTotalLength > 0)
        value *= curve->Evaluate(particle->m_BoneLength / m_BoneTotalLength);
      (*particle).*row.value = std::clamp(value, 0.f, row.highest);
    }
}

void Swaylen::restoreBones() {
  for (auto& p : m_Particles) {
    auto* bone = p ? p->m_Transform.get() : nullptr;
    // End particles have no bone to restore.
    if (!bone) continue;
    bone->set_localPosition(p->m_InitLocalPosition);
    bone->set_localRotation(p->m_InitLocalRotation);
  }
}

void Swaylen::resetParticles() {
  const auto boneOf = [&](int i) {
    // The root's parent index of -1 becomes a huge unsigned number here, so it fails the bound
    // check and gives null.
    const auto* p = std::size_t(i) < m_Particles.size() ? m_Particles[std::size_t(i)].get() : nullptr;
    return p ? p->m_Transform.get() : nullptr;
  };
  for (auto& p : m_Particles) {
    if (!p) continue;
    if (const auto* bone = p->m_Transform.get())
      p->m_Position = bone->get_position();
    else if (const auto* above = boneOf(p->m_ParentIndex))
      p->m_Position = above->TransformPoint(p->m_EndOffset);
    p->m_PrevPosition = p->m_Position;
  }
  // Brought up to date with the particles, so that the way covered since the last simulation does
  // not count as a movement of the object.
  m_ObjectPrevPosition = get_transform()->get_position();
  m_ObjectPrevRotation = get_transform()->get_rotation();
}

MEMBERS(Swaylen::Particle) {
  return {FIELD(m_Transform), FIELD(m_ParentIndex), FIELD(m_Damping), FIELD(m_Elasticity), FIELD(m_Stiffness), FIELD(m_Inert),
          FIELD(m_Radius), FIELD(m_PlaneRadius), FIELD(m_BoneLength), FIELD(m_Position), FIELD(m_PrevPosition),
          FIELD(m_EndOffset), FIELD(m_InitLocalPosition), FIELD(m_InitLocalRotation), CONSTRUCTOR()};
}
MEMBERS(Swaylen::DyColliderInfo) { return {FIELD(AvatarGo), FIELD(Colliders), CONSTRUCTOR()}; }
MEMBERS(Swaylen) {
  return {FIELD(m_EditorName), FIELD(m_Root), FIELD(m_UpdateRate), FIELD(m_UpdateMode), FIELD(m_Damping), FIELD(m_Elasticity),
          FIELD(m_Stiffness), FIELD(m_Inert), FIELD(m_Radius), FIELD(m_PlaneRadius), FIELD(m_DampingDistrib),
          FIELD(m_ElasticityDistrib), FIELD(m_StiffnessDistrib), FIELD(m_InertDistrib), FIELD(m_RadiusDistrib),
          FIELD(m_PlaneRadiusDistrib), FIELD(m_IsPlaneCollider), FIELD(m_PlaneOffset), FIELD(m_PlaneNormalDirection),
          FIELD(m_EndLength), FIELD(m_EndOffset), FIELD(m_Gravity), FIELD(m_Force), FIELD(m_Colliders), FIELD(m_Exclusions),
          FIELD(m_CustomColliders), FIELD(m_FreezeAxis), FIELD(m_DistantDisable), FIELD(m_ReferenceObject),
          FIELD(m_DistanceToObject), FIELD(ColliderBones), METHOD(SetupParticles), METHOD(SetWeight), METHOD(GetWeight),
          METHOD(SetCustomColliders), METHOD(InitColliderBones), HIDDEN(Start), HIDDEN(OnEnable), HIDDEN(OnDisable),
          HIDDEN(Update), HIDDEN(FixedUpdate), HIDDEN(LateUpdate), HIDDEN(OnValidate), HIDDEN_FIELD(m_LocalGravity),
          HIDDEN_FIELD(m_ObjectMove), HIDDEN_FIELD(m_ObjectPrevPosition), HIDDEN_FIELD(m_ObjectPrevRotation),
          HIDDEN_FIELD(m_BoneTotalLength), HIDDEN_FIELD(m_ObjectScale), HIDDEN_FIELD(m_Time), HIDDEN_FIELD(m_Weight),
          HIDDEN_FIELD(m_DistantDisabled), HIDDEN_FIELD(m_CachedTransform), HIDDEN_FIELD(m_Particles),
          HIDDEN_FIELD(m_lua_isLowPerformance), HIDDEN_FIELD(m_get_lua_LowPFrame), HOST_CONSTRUCTOR};
}

}  // namespace dance
