// A step of twenty dancers' hair: six chains of six bones each, which keep out of eight capsules. The reference does the same
// calculations on plain arrays.
#include "bench.h"
#include "engine/engine.h"
#include "stage/actors/spring/swaylen.h"

namespace dance {
namespace {

// Simulates swinging hair for dancers who move sideways, with the same dimensions and constants on
// both sides. Company builds scene objects with spring and collider components and calls their
// updates directly, without a whole engine frame. Arrays keeps its bones in one flat vector and
// goes through each chain in passes: restore the pose, integrate, constrain, then turn the bones
// to fit. dance() creates either one on its first call and returns the number of steps, so the
// times are per step of the whole company.
constexpr int dancers = 20, chains = 6, bones = 6, capsules = 8, steps = 20;
constexpr float reach = 0.1f, body = 0.08f, damping = 0.1f, elasticity = 0.05f, stiffness = 0.1f;
const glm::vec3 gravity(0, -0.001f, 0);

glm::vec3 capsuleAt(int i) { return {0, 0.2f * float(i), 0}; }
glm::vec3 hairAt(int i) { return {0.1f * float(i) - 0.25f, 1.5f, 0.1f}; }
// A triangle wave with a period of eight steps: 0, 0.02, 0.04, 0.06, 0.08, 0.06, 0.04, 0.02.
float sway(long step) { return 0.02f * float(step % 8 < 4 ? step % 4 : 4 - step % 4); }

struct Company {
  std::vector<Transform*> places;
  std::vector<Swaylen*> hair;

  Company() {
    // A preloaded module is what require finds first, so asking for this one yields an empty table
    // and no file is searched for.
    luaL_dostring(vm::open(), "package.preload['Lua.Loader.LuaClassMgr'] = function() LuaClassMgr = {} end");
    for (int d = 0; d < dancers; ++d) {
      auto& dancer = SceneObject::create("Dancer");
      places.push_back(dancer.get_transform());
      std::vector<Handle<SwaylenCollider>> shapes;
      for (int i = 0; i < capsules; ++i) {
        auto& shape = SceneObject::create("Body", &dancer).add<SwaylenCollider>();
        shape.get_transform()->set_localPosition(capsuleAt(i));
        shape.m_Radius = body, shape.m_Height = 0.4f;
        shapes.push_back(&shape);
      }
      for (int c = 0; c < chains; ++c) {
        SceneObject* bone = &dancer;
        auto& chain = dancer.add<Swaylen>();
        for (int b = 0; b < bones; ++b) {
          bone = &SceneObject::create("Hair", bone);
          // The first bone is placed relative to the dancer, each later one hangs 0.1 below its
          // parent.
          bone->get_transform()->set_localPosition(b ? glm::vec3(0, -reach, 0) : hairAt(c));
          if (b == 0) chain.m_Root = bone->get_transform();
        }
        chain.m_Elasticity = elasticity, chain.m_Gravity = gravity, chain.m_Force = gravity,
        chain.m_Colliders = shapes;
        chain.m_Radius = 0.01f, chain.m_DistantDisable = false;
        hair.push_back(&chain);
      }
    }
    Engine::runFrame(0.01);
  }
  // Advances the clock, then moves the dancers, so that the chains see the new places in this
  // step. Update() runs for all chains before the first LateUpdate().
  void step(long n) {
    gameClock.advance(0.02);
    for (auto* place : places) place->set_localPosition({sway(n), 0, 0});
    for (auto* chain : hair) chain->Update();
    for (auto* chain : hair) chain->LateUpdate();
  }
};

struct Arrays {
  // local and turn are the pose relative to the bone above, and first and firstTurn the values
  // they restart from. place and rest come from that pose in the world; position and previous
  // carry the motion from step to step.
  struct Bone {
    glm::vec3 first, local, place, rest, position, previous;
    glm::quat firstTurn{1, 0, 0, 0}, turn{1, 0, 0, 0};
  };
  struct Capsule {
    glm::vec3 from, to;
  };
  std::vector<Bone> all = std::vector<Bone>(dancers * chains * bones);

  static glm::mat4 matrix(const glm::vec3& at, const glm::quat& turn) {
    glm::mat4 m = glm::mat4_cast(turn);
    m[3] = glm::vec4(at, 1);
    return m;
  }
  Arrays() {
    for (std::size_t i = 0; i < all.size(); ++i) {
      auto& bone = all[i];
      const int b = int(i) % bones;
      // Bones are stored chain by chain and dancer by dancer. Index 45 is bone 3 of chain 45 / 6 %
      // 6 = 1, which belongs to the second dancer.
      bone.first = b ? glm::vec3(0, -reach, 0) : hairAt(int(i) / bones % chains);
      // Equal positions mean no speed at the start.
      bone.position = bone.previous = hairAt(int(i) / bones % chains) - glm::vec3(0, reach * float(b), 0);
    }
  }
  void step(long n) {
    auto* chain = all.data();
    for (int d = 0; d < dancers; ++d) {
      const glm::mat4 dancer = matrix({sway(n), 0, 0}, {1, 0, 0, 0});
      Capsule shapes[capsules];
      for (int i = 0; i < capsules; ++i) {
        const glm::mat4 at = dancer * matrix(capsuleAt(i), {1, 0, 0, 0});
        // The ends lie 0.12 from the centre along x: half the height of 0.4 less the radius of
        // 0.08, as in Company's colliders.
        shapes[i] = {at * glm::vec4(-0.12f, 0, 0, 1), at * glm::vec4(0.12f, 0, 0, 1)};
      }
      // The pointer runs on through the whole vector, so the loops must follow the order in which
      // the bones are stored.
      for (int c = 0; c < chains; ++c, chain += bones) move(chain, dancer, shapes);
    }
  }
  // Computes one step of one chain. The passes can't be merged: rest offsets need the restored
  // pose, and turning the bones needs their final positions.
  static void move(Bone* chain, const glm::mat4& dancer, const Capsule* shapes) {
    glm::mat4 world = dancer;
    for (int b = 0; b < bones; ++b) {
      auto& bone = chain[b];
      // Undoes the last step's turns, so that the rest offsets come from the original pose and
      // errors don't add up.
      bone.local = bone.first, bone.turn = bone.firstTurn;
      world = world * matrix(bone.local, bone.turn);
      bone.place = world[3];
      if (b) bone.rest = bone.place - chain[b - 1].place;
    }
    // The first bone isn't simulated; it follows the dancer and pulls the others along.
    chain->previous = chain->position;
    chain->position = chain->place;
    for (int b = 1; b < bones; ++b) {
      auto& bone = chain[b];
      // Verlet integration: the speed is the distance covered in the last step. A tenth of it is
      // lost to damping before gravity is added.
      const glm::vec3 speed = bone.position - bone.previous;
      bone.previous = bone.position;
      bone.position += speed * (1 - damping) + gravity;
    }
    // Goes from the top down, because each bone is held against the corrected position of the one
    // above.
    for (int b = 1; b < bones; ++b) constrain(chain[b], chain[b - 1], shapes);
    glm::mat3 fromWorld = glm::inverse(glm::mat3(dancer));
    for (int b = 1; b < bones; ++b) {
      auto &bone = chain[b], &above = chain[b - 1];
      // Both vectors are in the frame in which above.turn applies: way is where the bone should
      // be, now is where the present turn puts it.
      const glm::vec3 way = fromWorld * (bone.position - above.position), now = above.turn * bone.local;
      const float lengths = std::sqrt(glm::dot(now, now) * glm::dot(way, way));
      // This quaternion turns now towards way without any angle functions. For perpendicular
      // vectors of length 1 it is (1, cross) before normalizing, a quarter turn.
      above.turn = glm::normalize(
          glm::normalize(glm::quat(lengths + glm::dot(now, way), glm::cross(now, way))) * above.turn);
      // The transpose of a rotation matrix is its inverse. It takes way into the upper bone's own
      // frame, and extends fromWorld by one level for the next bone.
      const glm::mat3 own = glm::transpose(glm::mat3_cast(above.turn));
      bone.local = own * way;
      fromWorld = own * fromWorld;
    }
  }
  static void constrain(Bone& bone, const Bone& above, const Capsule* shapes) {
    const float length = glm::length(bone.rest);
    const glm::vec3 rest = above.position + bone.rest;
    bone.position = glm::mix(bone.position, rest, elasticity);
    const glm::vec3 off = rest - bone.position;
    // Limits the distance from the rest position. With a length of 0.1 it is 0.1 * 0.9 * 2 = 0.18,
    // and a bone farther off is brought back to exactly that.
    if (const float far = glm::length(off), most = length * (1 - stiffness) * 2; far > most)
      bone.position += off * ((far - most) / far);
    for (int i = 0; i < capsules; ++i) {
      const auto& [from, to] = shapes[i];
      const glm::vec3 line = to - from;
      const float along = glm::dot(bone.position - from, line), square = glm::dot(line, line);
      // The nearest point on the capsule's axis, clamped to its ends; between them, along / square
      // is the fraction of the way.
      const glm::vec3 center = along <= 0        ? from
                               : along >= square ? to
                                                 : from + line * (along / square),
                      way = bone.position - center;
      // The capsule's radius plus the hair's own 0.01, which Company sets as m_Radius.
      constexpr float distance = body + 0.01f;
      // Compares squares, so the root is taken only on contact. A bone exactly on the axis has no
      // direction to be pushed in and is left alone, which also avoids dividing by zero.
      if (const float near = glm::dot(way, way); near > 0 && near < distance * distance)
        bone.position = center + way * (distance / std::sqrt(near));
    }
    const glm::vec3 way = above.position - bone.position;
    // Restores the bone's length last, so it takes precedence over the pushes above. At a distance
    // of 0.125 and a length of 0.1 the bone moves a fifth of the way up.
    if (const float far = glm::length(way); far > 0) bone.position += way * ((far - length) / far);
  }
};

// Each type has its own static company, built in its first batch. The step count restarts at 0 in
// every batch, so each goes through the same movements.
template <class Dancers>
long dance() {
  static Dancers all;
  for (long n = 0; n < steps; ++n) all.step(n);
  return steps;
}

const bench::Row springs{"spring-bones", dance<Company>, dance<Arrays>};

}  // namespace
}  // namespace dance
