/*
 * Picks where a released turntable settles, and swings a camera around a point in small steps.
 * OnRelease leaves a target angle and a speed in fields for the script, which does the turning;
 * ForceToPos sets the angle and then goes through the same choice. UpdateCameraAngle advances its
 * angle and the camera together, and takes both back if the camera leaves its range.
 */
#include "stage/cameras/scene_drag.h"

#include "engine/clock.h"

namespace dance {

void SceneDragRotate::OnRelease() {
  HOTFIX(OnRelease);
  if (!NeedRecenter || !mCenterAngleArray || mCenterAngleArray->items.empty()) return;
  const auto& rest = mCenterAngleArray->items;
  // Momentum shifts the choice: at -4, with a momentum of 12 and an amount of 10, `heading` is 8,
  // so of the rest angles -10, 0 and 10 the nearest is 10.
  const float now = mCurRotaAngle, heading = now + mCurAngularMomentum * AngularMomentumAmount * 0.1f;
  const float nearest = *std::ranges::min_element(rest, {}, [=](float angle) { return std::abs(angle - heading); });

  // The target is the next rest angle on the way to `nearest`. The speed is the one that would reach `nearest` itself in
  // RecenterDuration.
  mEnableRecenter = true;
  // From -4 with `nearest` 10, the target is 0 and the speed 14 for a duration of 1. The searches
  // below always find an angle, because `nearest` itself meets their condition, but they rely on
  // the ascending order.
  mTargetRotaAngle = nearest;
  if (nearest < now)
    mTargetRotaAngle = *std::find_if(rest.rbegin(), rest.rend(), [=](float angle) { return angle < now; });
  else if (nearest > now)
    mTargetRotaAngle = *std::find_if(rest.begin(), rest.end(), [=](float angle) { return angle > now; });
  // Used for a duration of 0, which would divide by zero.
  constexpr float atOnce = 0.01f;  // seconds
  mRencenterSpeed = std::max(MinSpeed, std::abs(nearest - now) / (RecenterDuration != 0 ? RecenterDuration : atOnce));
}

void SceneDragRotate::ForceToPos(int diType) {
  HOTFIX(ForceToPos, diType);
  // Left-over momentum would shift the choice away from the requested place. Without it, a right
  // end of 11 settles at 10 if that is the nearest rest angle.
  ResetAngularMomentum();
  mCurRotaAngle = diType < 0 ? mRotaRangeLeft : diType > 0 ? mRotaRangeRight : 0;
  OnRelease();
}

void SceneDragMove::UpdateCameraAngle(float endAngleX) {
  HOTFIX(UpdateCameraAngle, endAngleX);
  const float before = m_CurRotaAngleX, step = (endAngleX - before) * m_RotaTimeLR * gameClock.delta, after = before + step;
  // A step that would pass the angle is dropped, not shortened. That happens when m_RotaTimeLR
  // times the frame time is above 1.
  if (!(before < endAngleX ? after <= endAngleX : after >= endAngleX)) return;
  m_CurRotaAngleX = after;
  if (!mCachedTransform || !m_RotaCenterPoint) return;
  const Vector3 center = m_RotaCenterPoint->get_transform()->get_position();
  mCachedTransform->RotateAround(center, mAxis, step);
  // The new place is known only after the swing, so leaving the range is undone with the opposite
  // step. The angle goes back too, or it would no longer match the camera.
  if (const float x = mCachedTransform->get_position().x; x < mMinValue || x > mMaxValue) {
    mCachedTransform->RotateAround(center, mAxis, -step);
    m_CurRotaAngleX = before;
  }
}

MEMBERS(SceneDragRotate::RotateCenter) { return {FIELD(AngleArray), CONSTRUCTOR()}; }
MEMBERS(SceneDragRotate) {
  return {FIELD(ScreenAspectType), FIELD(RotaRangeLeftFit), FIELD(RotaRangeRightFit), FIELD(CenterAngleArrayFit),
          FIELD(RotaSpeed), FIELD(NeedRecenter), FIELD(RecenterDuration), FIELD(MinSpeed), FIELD(AngularMomentumAmount),
          READONLY(ScreenRatesCount), PROPERTY(RotationAngle), METHOD(OnRelease), METHOD(ResetAngularMomentum),
          METHOD(ForceToPos), HIDDEN(GetLuaScript), BASE_CALL(GetLuaScript), HIDDEN_FIELD(ScreenRates),
          HIDDEN_FIELD(SCREEN_RATES_COUNT), HIDDEN_FIELD(THRESHOLD), HIDDEN_FIELD(mRotaRangeLeft),
          HIDDEN_FIELD(mRotaRangeRight), HIDDEN_FIELD(mCenterAngleArray), HIDDEN_FIELD(mCachedTransform),
          HIDDEN_FIELD(mCachedRotation), HIDDEN_FIELD(mCurRotaAngle), HIDDEN_FIELD(mEnableRecenter),
          HIDDEN_FIELD(mTargetRotaAngle), HIDDEN_FIELD(mRencenterSpeed), HIDDEN_FIELD(mCurAngularMomentum), HOST_CONSTRUCTOR};
}
MEMBERS(SceneDragMove) {
  return {FIELD(Range3_2), FIELD(Range4_3), FIELD(Range16_9), FIELD(Range16_10), FIELD(Range16_96), FIELD(Speed),
          FIELD(DragType), HIDDEN(UpdateCameraAngle), HIDDEN(GetLuaScript), BASE_CALL(GetLuaScript), HIDDEN_FIELD(ScreenRates),
          HIDDEN_FIELD(SCREEN_RATES_COUNT), HIDDEN_FIELD(mPressPosX), HIDDEN_FIELD(mDeltaPos), HIDDEN_FIELD(mPressed),
          HIDDEN_FIELD(mMinValue), HIDDEN_FIELD(mMaxValue), HIDDEN_FIELD(mAxis), HIDDEN_FIELD(mUI2DLayer),
          HIDDEN_FIELD(mUI3DLayer), HIDDEN_FIELD(mHit), HIDDEN_FIELD(mCachedTransform), HIDDEN_FIELD(mDragRotate),
          HIDDEN_FIELD(mCameraPosRang), HIDDEN_FIELD(m_RotaRangeLeft), HIDDEN_FIELD(m_RotaRangeRight),
          HIDDEN_FIELD(m_RotaTimeLR), HIDDEN_FIELD(m_RotaRadius), HIDDEN_FIELD(m_CurRotaAngleX),
          HIDDEN_FIELD(m_RotaCenterPoint), HIDDEN_FIELD(m_CenterPointName), HOST_CONSTRUCTOR};
}

}  // namespace dance
