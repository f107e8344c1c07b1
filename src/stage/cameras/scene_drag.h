// What a player can drag in a scene. The script classes of both components hear the finger and turn or move things; the
// decisions below are made here.
#pragma once
#include "engine/physics/queries.h"
#include "luahost/lua_behaviour_update.h"

namespace dance {

/// Width by height of the displays that designers lay scenes out for, in the order of AspectType.
struct ScreenShapes {
  inline static std::vector<float> ScreenRates{1.5f, 1.3333f, 1.7777f, 1.6f, 1.666f};
  static constexpr int SCREEN_RATES_COUNT = 5;
};

/// A turntable. When the finger is lifted it settles on one of its rest angles.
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
  // For each display, in degrees.
  AspectType ScreenAspectType = AspectType::P16_9;
  std::vector<float> RotaRangeLeftFit = std::vector<float>(SCREEN_RATES_COUNT, -11.f);
  std::vector<float> RotaRangeRightFit = std::vector<float>(SCREEN_RATES_COUNT, 11.f);
  std::vector<Shared<RotateCenter>> CenterAngleArrayFit = std::vector<Shared<RotateCenter>>(SCREEN_RATES_COUNT);

  float RotaSpeed = 1;  // degrees for each unit of the finger's way
  bool NeedRecenter = false;
  float RecenterDuration = 1;
  float MinSpeed = 0.3f;
  float AngularMomentumAmount = 10;  // how far it would go on by itself

  int get_ScreenRatesCount() { HOTFIX(get_ScreenRatesCount); return SCREEN_RATES_COUNT; }
  float get_RotationAngle() { HOTFIX(get_RotationAngle); return mCurRotaAngle; }
  void set_RotationAngle(float value) { HOTFIX(set_RotationAngle, value); mCurRotaAngle = value; }
  /// The finger is lifted.
  void OnRelease();
  void ResetAngularMomentum() { HOTFIX(ResetAngularMomentum); mCurAngularMomentum = 0; }
  /// To the left end, to the right one for more than 0, or to the middle.
  void ForceToPos(int diType);

 protected:
  std::string GetLuaScript() override { HOTFIX(GetLuaScript); return "SceneDragRotate"; }

 private:
  static constexpr float THRESHOLD = 0.001f;
  float mRotaRangeLeft = -5, mRotaRangeRight = 5;
  Shared<List<float>> mCenterAngleArray;  // the rest angles, in their order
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
  /// Swings on towards the angle, not beyond it, and not out of the camera's range.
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
