// Where an object stands, local or in the world. Rotations are Euler angles in degrees.
#pragma once
#include "engine/transform.h"

namespace dance {

struct TransformEx {
  CLASS(TransformEx, void)
 public:
  static Vector3 GetPosition(Transform* pTrans, bool pIsLocal);
  static Vector3 GetRotation(Transform* pTrans, bool pIsLocal);
  static Vector3 GetScale(Transform* pTrans);
  /// `pDefault` is returned when there is no object.
  static Vector3 GetPosition(Transform* pTrans, bool pIsLocal, Vector3 pDefault);
  static Vector3 GetRotation(Transform* pTrans, bool pIsLocal, Vector3 pDefault);
  static Vector3 GetScale(Transform* pTrans, Vector3 pDefault);
  static void GetTransformProperty(Transform* pTrans, bool pIsLocal, Out<Vector3> pPosition, Out<Vector3> pRotation,
                                   Out<Vector3> pScale);

  static void SetPosition(Transform* pTrans, Vector3 pPosition, bool pIsLocal);
  static void SetRotation(Transform* pTrans, Vector3 pRotation, bool pIsLocal);
  static void SetScale(Transform* pTrans, Vector3 pScale);
  static void SetTransformProperty(Transform* pTrans, bool pIsLocal, Vector3 pPosition, Vector3 pRotation, Vector3 pScale);
};

}  // namespace dance
