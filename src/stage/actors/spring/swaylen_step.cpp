// Advances a chain by one frame. Each bone's pose is read once and written once. The steps in between work on plain numbers,
// and ask bones only for the directions of their axes.
#include "stage/actors/spring/swaylen.h"

namespace dance {

namespace {

/// Returns the rotation from one direction to another. Their lengths don't matter.
glm::quat turnBetween(const glm::vec3& from, const glm::vec3& to) {
  const float lengths = std::sqrt(glm::dot(from, from) * glm::dot(to, to)),
              along = lengths + glm::dot(from, to);
  if (!(lengths > 0)) return {1, 0, 0, 0};
  if (along > lengths * 1e-6f) return glm::normalize(glm::quat(along, glm::cross(from, to)));
  const glm::vec3 side = std::abs(from.x) < std::abs(from.y) ? glm::vec3(1, 0, 0) : glm::vec3(0, 1, 0);
  return {0, glm::normalize(glm::cross(from, side))};  // half a turn, about any axis perpendicular to `from`
}

struct Link {
  Transform* bone;    // null for a free end
  std::size_t above;  // the link that it hangs on
  bool held;          // it is still connected to the root
  Vector3 position, previous;
  glm::vec3 place;  // where the animators left the bone
  glm::vec3 rest;   // the offset from the bone above to `place`
  float length, damping, elasticity, stiffness, inert, radius, planeRadius;
  // The bone's pose in the space of the bone above. writeBones replaces the current pose with the new one.
  glm::vec3 local, scale;
  glm::quat turn;
  bool forks;
  glm::mat3 fromWorld;  // converts directions from world space to the space of the bone above
};
struct Near {
  Handle<SwaylenCollider> collider;
  SwaylenCollider::Placed shape;
};
// Chains run one after another, so they share the memory of these lists. Each takes them out while it runs, since a script
// that replaces a step may run another chain meanwhile.
std::vector<Link> spareLinks;
std::vector<Near> spareNear;

void keepLength(Link& link, const Link& above) {
  const glm::vec3 way = glm::vec3(above.position) - glm::vec3(link.position);
  if (const float far = glm::length(way); !std::isfinite(far))
    link.position = glm::vec3(above.position) + link.rest;  // so that the chain recovers from a force that was NaN or infinite
  else if (far > 0)
    link.position = glm::vec3(link.position) + way * ((far - link.length) / far);
}
/// Keeps a stiff link near its rest position.
void stiffen(Link& link, const Link& above) {
  if (!(link.stiffness > 0)) return;
  const glm::vec3 way = glm::vec3(above.position) + link.rest - glm::vec3(link.position);
  const float far = glm::length(way), farthest = link.length * (1 - link.stiffness) * 2;
  if (far > farthest) link.position = glm::vec3(link.position) + way * ((far - farthest) / far);
}

}  // namespace

class Swaylen::Step {
 public:
  explicit Step(Swaylen& chain) : chain_(chain) {}
  ~Step() { spareLinks = std::move(links_), spareNear = std::move(near_); }

  void run(int count) {
    readBones();
    if (links_.empty() || !links_[0].bone) return;
    if (count) {
      findForce();
      findColliders();
    } else {
      follow();
    }
    for (; count > 0; --count) {
      integrate();
      for (auto& link : links_)
        if (link.held) constrain(link, links_[link.above]);
      chain_.m_ObjectMove = {};
    }
    writeBones();
  }

 private:
  void readBones();
  void findForce();
  void findColliders();
  void integrate();
  void follow();
  void constrain(Link& link, const Link& above);
  void collide(Link& link);
  void writeBones();

  Swaylen& chain_;
  std::vector<Link> links_ = std::exchange(spareLinks, {});
  std::vector<Near> near_ = std::exchange(spareNear, {});
  glm::vec3 force_{};
};

void Swaylen::Step::readBones() {
  links_.resize(chain_.m_Particles.size());
  for (std::size_t i = 0; i < links_.size(); ++i) {
    Link& link = links_[i];  // reused: it still has the values of another chain
    link.bone = nullptr, link.held = false;
    const auto* p = chain_.m_Particles[i].get();
    if (!p) continue;
    link.bone = p->m_Transform;
    link.position = p->m_Position, link.previous = p->m_PrevPosition;
    link.damping = p->m_Damping, link.elasticity = p->m_Elasticity, link.inert = p->m_Inert;
    link.radius = p->m_Radius * chain_.m_ObjectScale,
    link.planeRadius = p->m_PlaneRadius * chain_.m_ObjectScale;
    link.stiffness = glm::mix(1.f, p->m_Stiffness, std::min(chain_.m_Weight, 1.f));
    if (link.bone) {
      link.place = link.bone->get_position();
      link.turn = link.bone->get_localRotation(), link.scale = link.bone->get_localScale();
      link.forks = link.bone->get_childCount() > 1;
    }
    if (std::size_t(p->m_ParentIndex) >= i) continue;
    link.above = std::size_t(p->m_ParentIndex);
    const Link& above = links_[link.above];
    // A bone that has been destroyed leaves the chain, with everything that hangs on it.
    link.held = above.bone && (above.held || link.above == 0) && (link.bone || p->m_EndOffset != Vector3());
    if (!link.held) continue;
    link.local = link.bone ? link.bone->get_localPosition() : p->m_EndOffset;
    link.rest = link.bone ? link.place - above.place : glm::vec3(above.bone->TransformVector(p->m_EndOffset));
    link.length = glm::length(link.rest);
  }
}

void Swaylen::Step::findForce() {
  const glm::vec3 gravity = chain_.m_Gravity, force = chain_.m_Force;
  force_ = gravity + force;
  if (const float strength = glm::length(gravity); strength > 0) {
    // The initial pose already includes gravity, so gravity only pulls to the extent that the root has turned since.
    const glm::vec3 down = gravity / strength,
                    rest = chain_.m_Root->TransformDirection(chain_.m_LocalGravity);
    force_ -= down * std::max(glm::dot(rest, down), 0.f);
  }
  force_ *= chain_.m_ObjectScale;
}

void Swaylen::Step::findColliders() {
  near_.clear();
  const auto add = [&](const std::vector<Handle<SwaylenCollider>>& colliders) {
    for (auto& each : colliders)
      if (const auto* collider = each.get(); collider && collider->get_enabled()) near_.push_back({each, collider->placed()});
  };
  add(chain_.m_Colliders);
  if (chain_.m_CustomColliders) {
    auto& custom = chain_.m_CustomColliders->items;
    std::erase_if(custom, [](auto& avatar) { return !avatar || !avatar->AvatarGo || !avatar->Colliders; });
    for (auto& avatar : custom) add(avatar->Colliders->items);
  }
}

void Swaylen::Step::integrate() {
  const glm::vec3 move = chain_.m_ObjectMove;
  links_[0].previous = links_[0].position;
  links_[0].position = links_[0].place;
  for (auto& link : links_) {
    if (!link.held) continue;
    const glm::vec3 now = link.position, speed = now - glm::vec3(link.previous), along = move * link.inert;
    link.previous = now + along;
    link.position = now + speed * (1 - link.damping) + force_ + along;
  }
}

void Swaylen::Step::follow() {
  const glm::vec3 move = chain_.m_ObjectMove;
  links_[0].previous = links_[0].position;
  links_[0].position = links_[0].place;
  for (auto& link : links_) {
    if (!link.held) continue;
    link.previous = glm::vec3(link.previous) + move;
    link.position = glm::vec3(link.position) + move;
    stiffen(link, links_[link.above]);
    keepLength(link, links_[link.above]);
  }
}

void Swaylen::Step::constrain(Link& link, const Link& above) {
  const glm::vec3 rest = glm::vec3(above.position) + link.rest;
  link.position = glm::mix(glm::vec3(link.position), rest, link.elasticity);
  stiffen(link, above);
  collide(link);
  if (chain_.m_FreezeAxis != FreezeAxis::None) {
    const glm::vec3 axes[] = {above.bone->get_right(), above.bone->get_up(), above.bone->get_forward()};
    const glm::vec3 axis = axes[std::clamp(int(chain_.m_FreezeAxis) - 1, 0, 2)];
    link.position = glm::vec3(link.position) -
                    axis * glm::dot(glm::vec3(link.position) - glm::vec3(above.position), axis);
  }
  keepLength(link, above);
}

void Swaylen::Step::collide(Link& link) {
  if (!chain_.m_IsPlaneCollider) {
    const bool replaced{slot<SwaylenCollider, "Collide">};
    for (auto& near : near_) {
      if (!replaced)
        near.shape.collide(link.position, link.radius);
      else if (near.collider)
        near.collider->Collide(link.position, link.radius);
    }
    SwaylenCollider::CollideScene(link.position, link.radius);
    return;
  }
  Vector3 normal(0, 1, 0);
  if (const int side = int(chain_.m_PlaneNormalDirection); link.bone && side >= 0 && side < 6) {
    glm::vec3 axis(0);
    axis[side / 2] = side % 2 ? -1.f : 1.f;
    normal = link.bone->TransformDirection(axis);
  }
  const float offset = chain_.m_PlaneOffset * chain_.m_ObjectScale;
  for (auto& near : near_)
    if (near.collider) near.collider->CollidePlane(link.position, link.planeRadius, offset, normal);
  SwaylenCollider::CollideScenePlane(link.position, link.planeRadius, offset, normal);
}

void Swaylen::Step::writeBones() {
  Link& root = links_[0];
  const Transform* under = root.bone->get_parent();
  const glm::mat3 space = under ? glm::mat3(under->worldMatrix()) : glm::mat3(1);
  root.fromWorld = glm::inverse(space);
  if (!std::isfinite(root.fromWorld[0][0])) return;  // an object above the chain has a scale of 0

  // From the root down, each bone that doesn't fork turns to the joint below; then that joint is put where its particle is.
  for (std::size_t i = 1; i < links_.size(); ++i) {
    Link& link = links_[i];
    if (!link.held) continue;
    Link& above = links_[link.above];
    const glm::vec3 way = above.fromWorld * (glm::vec3(link.position) - glm::vec3(above.position));
    if (!above.forks) above.turn = turnBetween(above.turn * link.local, way) * above.turn;
    if (!link.bone) continue;
    glm::mat3 own = glm::transpose(glm::mat3_cast(above.turn));
    if (const glm::vec3& scale = above.scale; scale != glm::vec3(1)) {
      const glm::vec3 part(scale.x != 0 ? 1 / scale.x : 0, scale.y != 0 ? 1 / scale.y : 0,
                           scale.z != 0 ? 1 / scale.z : 0);
      for (int column = 0; column < 3; ++column) own[column] *= part;
    }
    link.local = own * way;
    if (i + 1 < links_.size() && links_[i + 1].above == i)
      link.fromWorld = own * above.fromWorld;  // only joints below need this, and the first of them comes next
  }
  root.bone->set_localRotation(root.turn);
  for (auto& link : links_) {
    if (!link.held || !link.bone) continue;
    link.bone->set_localPosition(link.local);
    link.bone->set_localRotation(link.turn);
  }

  // A script may have set up the chain again meanwhile.
  if (chain_.m_Particles.size() != links_.size()) return;
  for (std::size_t i = 0; i < links_.size(); ++i)
    if (auto& p = chain_.m_Particles[i])
      p->m_Position = links_[i].position, p->m_PrevPosition = links_[i].previous;
}

void Swaylen::simulate(float seconds) {
  if (!m_Root) return;
  const Transform& self = *get_transform();
  m_ObjectScale = glm::length(glm::vec3(self.worldMatrix()[0]));
  const glm::vec3 place = self.get_position(), move = place - glm::vec3(m_ObjectPrevPosition);
  const glm::quat now = self.get_rotation(), before = m_ObjectPrevRotation;
  m_ObjectMove = move;
  m_ObjectPrevPosition = place;
  m_ObjectPrevRotation = now;
  const float turned = 2 * glm::degrees(std::acos(std::min(std::abs(glm::dot(now, before)), 1.f)));
  if (!(turned <= 20 && glm::length(move) <= 0.2f)) {  // no swinging after a jump, or after a position that was NaN
    resetParticles();
    m_ObjectMove = {};
  }

  int steps = 1;
  if (m_UpdateRate > 0) {
    const float step = 1 / m_UpdateRate;
    m_Time += seconds;
    for (steps = 0; m_Time >= step && steps < 3; ++steps) m_Time -= step;
    if (steps == 3) m_Time = 0;
  }
  Step(*this).run(steps);
}

}  // namespace dance
