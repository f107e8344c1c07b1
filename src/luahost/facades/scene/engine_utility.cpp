// Input, boxes, colliders, materials and rays as plain numbers for scripts.
#include "engine/animation/animation.h"
#include "engine/animation/animator.h"
#include "engine/drawing/input.h"
#include "engine/drawing/renderer.h"
#include "engine/physics/character_controller.h"
#include "engine/physics/queries.h"
#include "luahost/facades/scene/flat.h"

namespace dance {

using flat::read, flat::write;

// Defines the class in place. Including engine_utility.h here as well would define it a second
// time.
FLAT_CLASS(LuaEngineUtility);

namespace {

// Takes a plain pointer, so null gets through instead of raising an error as a reference would.
// The result is the number 1 or 0, and since Lua treats 0 as true, scripts must compare it.
template <class T>
int isNull(T* object) {
  return !object;
}

Vector3 acceleration() { return input.acceleration; }
// The pointer has only two coordinates, but scripts still get three numbers.
Vector3 pointer() { return {input.pointer.x, input.pointer.y}; }

// ---- bounding boxes

template <auto Get, float Vector3::*Part>
float part(const Bounds& b) {
  return (b.*Get)().*Part;
}
// Setting one corner keeps the other and so moves the centre, while setSize keeps the centre. For
// a box from 0 to 2 on one axis, a max of 6 gives 0 to 6, but a size of 6 gives -2 to 4.
void setMax(Bounds& b, Vector3 v) { b = Bounds::between(b.get_min(), v); }
void setMin(Bounds& b, Vector3 v) { b = Bounds::between(v, b.get_max()); }
void setSize(Bounds& b, Vector3 v) { b = Bounds(b.center, v); }

// ---- physics

bool meets(Vector3 from, Vector3 along, float distance) {
  // rayCast needs somewhere to put the hit, which is dropped here.
  RayHit hit;
  return physics::rayCast({from, along}, hit, distance);
}
std::tuple<bool, RayHit> cast(Vector3 from, Vector3 along, float distance, Bits layers) {
  RayHit hit;
  const bool met = physics::rayCast({from, along}, hit, distance, layers);
  // The hit is returned even when nothing was met, so scripts have to look at the first result
  // before they use it.
  return {met, hit};
}
std::tuple<Vector3, int> castForPoint(Vector3 from, Vector3 along, float distance, Bits layers) {
  const auto [met, hit] = cast(from, along, distance, layers);
  // The flag comes last and as a number: x, y, z, then 1 or 0.
  return {hit.point, met};
}

}  // namespace

// The signature of an operation settles how scripts call it. RaycastOutPoint takes three numbers
// for the origin, three for the direction, the distance and the layers, and returns four numbers.
FACADE(LuaEngineUtility) {
  return {
      CONSTRUCTOR(),
      FLAT(IsNull_Animation, isNull<Animation>),
      FLAT(IsNull_Animator, isNull<Animator>),
      FLAT(IsNull_AnimationClip, isNull<AnimationClip>),
      FLAT(IsNull_Material, isNull<Material>),
      FLAT(IsNull_Renderer, isNull<Renderer>),
      FLAT(GetInput_acceleration, acceleration),
      FLAT(GetInput_mousePosition, pointer),
      FLAT(GetBounds_max, &Bounds::get_max),
      FLAT(GetBounds_max_x, part<&Bounds::get_max, &Vector3::x>),
      FLAT(GetBounds_max_y, part<&Bounds::get_max, &Vector3::y>),
      FLAT(GetBounds_max_z, part<&Bounds::get_max, &Vector3::z>),
      FLAT(GetBounds_min, &Bounds::get_min),
      FLAT(GetBounds_min_x, part<&Bounds::get_min, &Vector3::x>),
      FLAT(GetBounds_min_y, part<&Bounds::get_min, &Vector3::y>),
      FLAT(GetBounds_min_z, part<&Bounds::get_min, &Vector3::z>),
      FLAT(GetBounds_size, &Bounds::get_size),
      FLAT(GetBounds_size_x, part<&Bounds::get_size, &Vector3::x>),
      FLAT(GetBounds_size_y, part<&Bounds::get_size, &Vector3::y>),
      FLAT(GetBounds_size_z, part<&Bounds::get_size, &Vector3::z>),
      FLAT(SetBounds_max, setMax),
      FLAT(SetBounds_min, setMin),
      FLAT(SetBounds_size, setSize),
      FLAT(SetCharacterController_Move, &CharacterController::Move),
      FLAT(SetCharacterController_center, write<&CharacterController::center>),
      FLAT(GetCharacterController_center, read<&CharacterController::center>),
      FLAT(Physics_Raycast, meets),
      FLAT(OverlapSphere, physics::overlapSphere),
      FLAT(SetBoxCollider_size, write<&BoxCollider::size>),
      FLAT(GetBoxCollider_size, read<&BoxCollider::size>),
      FLAT(SetBoxCollider_center, write<&BoxCollider::center>),
      FLAT(GetBoxCollider_center, read<&BoxCollider::center>),
      FLAT(SetMaterial_mainTextureOffset, write<&Material::offset>),
      FLAT(GetMaterial_mainTextureOffset, read<&Material::offset>),
      FLAT(SetMaterial_mainTextureScale, write<&Material::scale>),
      FLAT(GetMaterial_mainTextureScale, read<&Material::scale>),
      FLAT(RaycastOutHitInfo, cast),
      FLAT(RaycastOutPoint, castForPoint),
      FLAT(GetRaycastHit_point, read<&RayHit::point>),
      FLAT(SetRaycastHit_point, write<&RayHit::point>),
  };
}

}  // namespace dance
