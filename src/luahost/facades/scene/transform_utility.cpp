// Scripts read and change where scene objects are, with plain numbers. The two classes share most of their members: one takes
// scene objects, the other transforms.
#include "luahost/facades/scene/flat.h"

namespace dance {

FLAT_CLASS(LuaGameObjectUtility);
FLAT_CLASS(LuaTransformUtility);
// Makes the shared member list below take scene objects for this class. The specialization has to
// stand before the first use of the flag for this class, which C++ requires of explicit
// specializations.
template <>
constexpr bool flat::byObject<LuaGameObjectUtility> = true;

namespace {

// Compares identity, not position or content, and two missing objects count as the same. The
// result is the int 1 or 0. Lua treats the number 0 as true, so a script has to compare the result
// with a number instead of testing it directly.
int same(Object* x, Object* y) { return x == y; }
int isMissing(Object* object) { return !object; }
// This function and the next two give scripts the short forms. A pointer to a member function
// carries no default arguments, so the table can't offer both forms from the member itself.
void moveAlongOwn(Transform& t, Vector3 by) { t.Translate(by); }
void turnInOwn(Transform& t, Vector3 eulerAngles) { t.Rotate(eulerAngles); }
void lookAt(Transform& t, Vector3 point) { t.LookAt(point); }
// The part is a template argument, so each of x, y and z becomes a function of its own that the
// table can name.
template <float Vector3::*Part>
float worldScale(const Transform& t) {
  return t.get_lossyScale().*Part;
}
float ownTurnAroundY(const Transform& t) { return t.get_localEulerAngles().y; }
// Parents are linked between the owning scene objects, not between transforms. Without a parent,
// nullptr is passed on; the test also keeps owner() from being called on a null pointer.
void setParent(Transform& t, Transform* parent) { t.owner().setParent(parent ? &parent->owner() : nullptr); }

// The parameter has to be called Self, since the table macros refer to the class by that name. One
// list thus serves both classes, and a member added here appears in both.
template <class Self>
MemberList transformMembers() {
  return {
      CONSTRUCTOR(),
      FLAT(Equality, same),
      FLAT(IsNull, isMissing),
      FLAT(GetWorldPosition, &Transform::get_position),
      FLAT(SetWorldPosition, &Transform::set_position),
      FLAT(GetLocalPosition, &Transform::get_localPosition),
      FLAT(SetLocalPosition, &Transform::set_localPosition),
      FLAT(GetWorldRotation, &Transform::get_rotation),
      FLAT(SetWorldRotation, &Transform::set_rotation),
      FLAT(GetLocalRotation, &Transform::get_localRotation),
      FLAT(SetLocalRotation, &Transform::set_localRotation),
      FLAT(GetWorldEulerAngles, &Transform::get_eulerAngles),
      FLAT(SetWorldEulerAngles, &Transform::set_eulerAngles),
      FLAT(GetLocalEulerAngles, &Transform::get_localEulerAngles),
      FLAT(SetLocalEulerAngles, &Transform::set_localEulerAngles),
      FLAT(GetLocalScale, &Transform::get_localScale),
      FLAT(SetLocalScale, &Transform::set_localScale),
      FLAT(Right, &Transform::get_right),
      FLAT(Up, &Transform::get_up),
      FLAT(Forward, &Transform::get_forward),
      FLAT(Translate1, moveAlongOwn),
      FLAT(Translate2, &Transform::Translate),
      FLAT(Translate3, &Transform::TranslateAlong),
      FLAT(Rotate1, turnInOwn),
      FLAT(Rotate2, &Transform::Rotate),
      FLAT(Rotate3, &Transform::RotateAxis),
      FLAT(RotateAround, &Transform::RotateAround),
      FLAT(LookAt1, lookAt),
      FLAT(LookAt2, &Transform::LookAt),
      FLAT(TransformDirection, &Transform::TransformDirection),
      FLAT(InverseTransformDirection, &Transform::InverseTransformDirection),
      FLAT(TransformVector, &Transform::TransformVector),
      FLAT(InverseTransformVector, &Transform::InverseTransformVector),
      FLAT(TransformPoint, &Transform::TransformPoint),
      FLAT(InverseTransformPoint, &Transform::InverseTransformPoint),
      FLAT(LossyScale, &Transform::get_lossyScale),
      FLAT(LossyScale_x, worldScale<&Vector3::x>),
      FLAT(LossyScale_y, worldScale<&Vector3::y>),
      FLAT(LossyScale_z, worldScale<&Vector3::z>),
  };
}

}  // namespace

FACADE(LuaGameObjectUtility) { return transformMembers<Self>(); }

FACADE(LuaTransformUtility) {
  // These three members exist for transforms only, so they are added to this class's own copy of
  // the shared list.
  MemberList all = transformMembers<Self>();
  all.insert(all.end(), {FLAT(GetLocalEulerAnglesY, ownTurnAroundY), FLAT(SetForward, &Transform::set_forward),
                         FLAT(SetParent, setParent)});
  return all;
}

}  // namespace dance
