// Arithmetic of vectors and rotations with plain numbers, for scripts.
#include "luahost/facades/scene/flat.h"

namespace dance {

FLAT_CLASS(LuaVector2Utility);
FLAT_CLASS(LuaVector3Utility);
FLAT_CLASS(LuaVector4Utility);
FLAT_CLASS(LuaQuaternionUtility);

namespace {

// slerp is overloaded for vectors and rotations. A pointer with a full signature picks one of
// them, which the bare name in the table could not do.
constexpr Vector3 (*vectorSlerp)(Vector3, Vector3, float) = slerp;
constexpr Quaternion (*rotationSlerp)(Quaternion, Quaternion, float) = slerp;
// Leaves the second argument of lookRotation at its default, for the form with one argument.
Quaternion look(Vector3 forward) { return lookRotation(forward); }
Vector3 eulerAngles(Quaternion q) { return q.toEuler(); }
// The order matters: the product turns by b first and then by a.
Quaternion product(Quaternion a, Quaternion b) { return glm::quat(a) * glm::quat(b); }

}  // namespace

FACADE(LuaVector2Utility) { return {CONSTRUCTOR()}; }
FACADE(LuaVector4Utility) { return {CONSTRUCTOR()}; }
FACADE(LuaVector3Utility) { return {CONSTRUCTOR(), FLAT(Angle, angleBetween), FLAT(Slerp, vectorSlerp)}; }
FACADE(LuaQuaternionUtility) {
  return {CONSTRUCTOR(), FLAT(AngleAxis, Quaternion::aroundAxis), FLAT(LookRotation1, look), FLAT(LookRotation2, lookRotation),
          FLAT(RotateTowards, rotateTowards), FLAT(Slerp, rotationSlerp), FLAT(EulerAngles, eulerAngles),
          FLAT(MulQuat, product)};
}

}  // namespace dance
