/*
 * Reads and writes the position, rotation and scale of a transform, with a flag that chooses
 * between local and world values. The short getters and the setters pass the pointer through
 * present before they use it, while the getters with a default test it themselves and then call
 * the short ones. The two functions for whole sets of properties are built from the single getters
 * and setters, so a change to one of those reaches them too. No state is kept here.
 */
#include "luahost/facades/scene/transform_ex.h"

namespace dance {

Vector3 TransformEx::GetPosition(Transform* pTrans, bool pIsLocal) {
  HOTFIX_STATIC(GetPosition, pTrans, pIsLocal);
  const Transform& at = present(pTrans);
  return pIsLocal ? at.get_localPosition() : at.get_position();
}
Vector3 TransformEx::GetRotation(Transform* pTrans, bool pIsLocal) {
  HOTFIX_STATIC(GetRotation, pTrans, pIsLocal);
  const Transform& at = present(pTrans);
  return pIsLocal ? at.get_localEulerAngles() : at.get_eulerAngles();
}
// Takes no pIsLocal, because the scale read here is the local one. SetScale writes the same value.
Vector3 TransformEx::GetScale(Transform* pTrans) {
  HOTFIX_STATIC(GetScale, pTrans);
  return present(pTrans).get_localScale();
}

Vector3 TransformEx::GetPosition(Transform* pTrans, bool pIsLocal, Vector3 pDefault) {
  HOTFIX_STATIC(GetPosition, pTrans, pIsLocal, pDefault);
  // The call with two arguments selects the short overload, so this doesn't call itself. Testing
  // pTrans first keeps a null pointer away from present.
  return pTrans ? GetPosition(pTrans, pIsLocal) : pDefault;
}
Vector3 TransformEx::GetRotation(Transform* pTrans, bool pIsLocal, Vector3 pDefault) {
  HOTFIX_STATIC(GetRotation, pTrans, pIsLocal, pDefault);
  return pTrans ? GetRotation(pTrans, pIsLocal) : pDefault;
}
Vector3 TransformEx::GetScale(Transform* pTrans, Vector3 pDefault) {
  HOTFIX_STATIC(GetScale, pTrans, pDefault);
  return pTrans ? GetScale(pTrans) : pDefault;
}

// pIsLocal governs position and rotation; the scale is local either way. To restore the values
// later, pass the same flag to SetTransformProperty.
void TransformEx::GetTransformProperty(Transform* pTrans, bool pIsLocal, Out<Vector3> pPosition, Out<Vector3> pRotation,
                                       Out<Vector3> pScale) {
  HOTFIX_STATIC(GetTransformProperty, pTrans, pIsLocal, pPosition, pRotation, pScale);
  pPosition.value = GetPosition(pTrans, pIsLocal);
  pRotation.value = GetRotation(pTrans, pIsLocal);
  pScale.value = GetScale(pTrans);
}

void TransformEx::SetPosition(Transform* pTrans, Vector3 pPosition, bool pIsLocal) {
  HOTFIX_STATIC(SetPosition, pTrans, pPosition, pIsLocal);
  pIsLocal ? present(pTrans).set_localPosition(pPosition) : present(pTrans).set_position(pPosition);
}
void TransformEx::SetRotation(Transform* pTrans, Vector3 pRotation, bool pIsLocal) {
  HOTFIX_STATIC(SetRotation, pTrans, pRotation, pIsLocal);
  pIsLocal ? present(pTrans).set_localEulerAngles(pRotation) : present(pTrans).set_eulerAngles(pRotation);
}
void TransformEx::SetScale(Transform* pTrans, Vector3 pScale) {
  HOTFIX_STATIC(SetScale, pTrans, pScale);
  present(pTrans).set_localScale(pScale);
}
void TransformEx::SetTransformProperty(Transform* pTrans, bool pIsLocal, Vector3 pPosition, Vector3 pRotation, Vector3 pScale) {
  HOTFIX_STATIC(SetTransformProperty, pTrans, pIsLocal, pPosition, pRotation, pScale);
  SetPosition(pTrans, pPosition, pIsLocal);
  SetRotation(pTrans, pRotation, pIsLocal);
  SetScale(pTrans, pScale);
}

// The getters are listed with their parameter types because the name alone would not tell C++
// which overload is meant.
FACADE(TransformEx) {
  return {OVERLOAD(GetPosition, Transform*, bool), OVERLOAD(GetPosition, Transform*, bool, Vector3),
          OVERLOAD(GetRotation, Transform*, bool), OVERLOAD(GetRotation, Transform*, bool, Vector3),
          OVERLOAD(GetScale, Transform*), OVERLOAD(GetScale, Transform*, Vector3), HIDDEN(GetTransformProperty),
          HIDDEN(SetPosition), HIDDEN(SetRotation), HIDDEN(SetScale), HIDDEN(SetTransformProperty)};
}

}  // namespace dance
