// A turntable and a camera that the player can drag. The script classes of both components follow the finger, and turn the
// turntable. The methods here choose its rest angle, and swing the camera.
#pragma once
#include "engine/physics/queries.h"
#include "luahost/lua_behaviour_update.h"

namespace dance {

/// The aspect ratios of the displays that designers lay out scenes for, in the order of AspectType.
struct ScreenShapes {
  inline static std::vector<float> ScreenRates{1.5f, 1.3333f, 1.7777f, 1.6f, 1.666f};
  static constexpr int SCREEN_RATES_COUNT = 5;
};

/// A turntable. With NeedRecenter, it settles on one of its rest angles when the finger is lifted.
class SceneDragRotate : public LuaBehaviourAll, public ScreenShapes {
  CLASS(SceneDragRotate, LuaBehaviourAll)
 public:
  NESTED_ENUM(SceneDragRotate, AspectType, P3_2, P4_3, P16_9, P16_10, P16_96);
  class RotateCenter : public Record {
    CLASS(RotateCenter, Record)
   public:
    RotateCenter() { HOTFIX_NEW(); }
    Shared<List<float>> AngleArray = make<List<float>>(std::vector<float>{-10, 0, 10});
  };

  SceneDragRotate() { HOTFIX_NEW(); }
  // The lists have an entry for each AspectType. Angles are in degrees.
  AspectType ScreenAspectType = AspectType::P16_9;
  std::vector<float> RotaRangeLeftFit = std::vector<float>(SCREEN_RATES_COUNT, -11.f);
  std::vector<float> RotaRangeRightFit = std::vector<float>(SCREEN_RATES_COUNT, 11.f);
  std::vector<Shared<RotateCenter>> CenterAngleArrayFit = std::vector<Shared<RotateCenter>>(SCREEN_RATES_COUNT);

  float RotaSpeed = 1;  // degrees per unit that the finger moves
  bool NeedRecenter = false;
  float RecenterDuration = 1;
  float MinSpeed = 0.3f;
  float AngularMomentumAmount = 10;  // the higher, the farther momentum carries the turntable

  int get_ScreenRatesCount() { HOTFIX(get_ScreenRatesCount); return SCREEN_RATES_COUNT; }
  float get_RotationAngle() { HOTFIX(get_RotationAngle); return mCurRotaAngle; }
  void set_RotationAngle(float value) { HOTFIX(set_RotationAngle, value); mCurRotaAngle = value; }
  /// Called when the finger is lifted: chooses the rest angle.
  void OnRelease();
  void ResetAngularMomentum() { HOTFIX(ResetAngularMomentum); mCurAngularMomentum = 0; }
  /// Jumps to the left end (`diType` < 0), the right end (> 0) or the middle (0), as if a finger had let go there.
  void ForceToPos(int diType);

 protected:
  std::string GetLuaScript() override { HOTFIX(GetLuaScript); return "SceneDragRotate"; }

 private:
  static constexpr float THRESHOLD = 0.001f;
  float mRotaRangeLeft = -5, mRotaRangeRight = 5;
  Shared<List<float>> mCenterAngleArray;  // the rest angles, in ascending order
  Handle<Transform> mCachedTransform;
  Vector3 mCachedRotation;
  float mCurRotaAngle = 0, mTargetRotaAngle = 0;
  bool mEnableRecenter = false;
  float mRencenterSpeed = 0, mCurAngularMomentum = 0;
};

/// A camera that is moved sideways or swung around a point.
class SceneDragMove : public LuaBehaviourAll, public ScreenShapes {
  CLASS(SceneDragMove, LuaBehaviourAll)
 public:
  NESTED_ENUM(SceneDragMove, DragMoveType, Move, Rotate);

  SceneDragMove() { HOTFIX_NEW(); }
  Vector2 Range3_2{-6, 9.25f}, Range4_3{-6, 9.25f}, Range16_9{-6, 9.25f}, Range16_10{-6, 9.25f}, Range16_96{-6, 9.25f};
  float Speed = 1;
  DragMoveType DragType = DragMoveType::Move;

 protected:
  std::string GetLuaScript() override { HOTFIX(GetLuaScript); return "SceneDragMove"; }

 private:
  /// Swings the camera on towards the angle, but neither beyond it nor out of the camera's range.
  void UpdateCameraAngle(float endAngleX);

  float mPressPosX = 0, mDeltaPos = 0;
  bool mPressed = false;
  float mMinValue = 0, mMaxValue = 0;
  Vector3 mAxis{0, 1, 0};
  int mUI2DLayer = 0, mUI3DLayer = 0;
  RayHit mHit;
  Handle<Transform> mCachedTransform;
  Handle<SceneDragRotate> mDragRotate;
  Vector3 mCameraPosRang;
  float m_RotaRangeLeft = 5, m_RotaRangeRight = 5;
  float m_RotaTimeLR = 1;
  float m_RotaRadius = 30;
  float m_CurRotaAngleX = 0;
  Handle<SceneObject> m_RotaCenterPoint;
  std::string m_CenterPointName = "RotaCenterPoint";
};

}  // namespace dance
