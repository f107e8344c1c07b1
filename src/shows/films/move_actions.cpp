// Actions that place, move and turn the players of a film.
#include "foundation/log/client_log.h"
#include "shows/films/base_action.h"

namespace dance {

class Action_Rotation : public BaseAction {
  CLASS(Action_Rotation, BaseAction)
 public:
  Action_Rotation() { HOTFIX_NEW(); }
  float angle = 0, rotationTime = 0;
  Handle<Transform> cacheTargetTran;
  // Both ends of the turn are local rotations, fixed by Play and only read by Update.
  Quaternion targetQuaternion, srcQuaternion;

  bool Play(Data data) override {
    HOTFIX(Play, data);
    Super::Play(data);
    if (!targetObj) return false;
    cacheTargetTran = targetObj->get_transform();
    // The goal is built from angle alone and isn't added to the present rotation: a player who
    // stands at 30 and gets an angle of 90 ends at 90, not at 120. A tilt about another axis is
    // gone at the end too.
    targetQuaternion = Quaternion::aroundAxis(angle, {0, 1, 0});
    // Kept from the start because Update blends from it each time. Blending from the current
    // rotation instead would add up the steps and make the turn depend on the frame rate.
    srcQuaternion = cacheTargetTran->get_localRotation();
    return true;
  }
  bool Update(float moviePassTime) override {
    HOTFIX(Update, moviePassTime);
    Super::Update(moviePassTime);
    // The target can disappear during the turn, so it is tested before the cached transform is
    // used, and its absence ends the action.
    if (!targetObj) return true;
    // With rotationTime 2 and mCurTime 0.5 the blend is at 0.25. With rotationTime 0 and a clock
    // at 0, turns is false, so the goal is set directly and no division takes place.
    const bool turns = mCurTime < rotationTime;
    cacheTargetTran->set_localRotation(turns ? lerp(srcQuaternion, targetQuaternion, mCurTime / rotationTime)
                                             : targetQuaternion);
    return !turns;
  }

 protected:
  void ReadField(Data data) override {
    HOTFIX(ReadField, data);
    Super::ReadField(data);
    angle = data->rotationValue;
    rotationTime = data->rotationTime;
  }
};

class Action_PlayAction : public BaseAction {
  CLASS(Action_PlayAction, BaseAction)
 public:
  Action_PlayAction() { HOTFIX_NEW(); }
  int mActionID = 0;

  bool Play(Data data) override {
    HOTFIX(Play, data);
    Super::Play(data);
    // An id of 0 means that there is no action to play, the same rule by which
    // ActionData::GetActionIDList leaves out zeros.
    if (targetObj && mActionID != 0) PlayAction(targetObj, mActionID);
    return false;
  }

 protected:
  void ReadField(Data data) override {
    HOTFIX(ReadField, data);
    Super::ReadField(data);
    mActionID = data->actionID;
  }
};

class Action_MoveToTarget : public BaseAction {
  CLASS(Action_MoveToTarget, BaseAction)
 public:
  Action_MoveToTarget() { HOTFIX_NEW(); }
  float mMoveSpeed = 0.5f, mArriveTime = 0;
  Handle<Transform> mStartPoint, mEndPoint, mCachDancerTran;
  Vector3 mDir;
  int mActionId = 0, moveEndActionID = 0;
  bool isUseRotation = false;

  bool Play(Data data) override {
    HOTFIX(Play, data);
    Super::Play(data);
    if (!targetObj) return false;
    if (!mStartPoint || !mEndPoint) return ClientLog::Instance->LogError("严重错误，Action_MoveToTarget没有开始点或结束点"), false;
    // This is the whole way from start to end, not a unit vector. Its length gives the travel time
    // below, and Update scales it by the part already covered.
    mDir = glm::vec3(mEndPoint->get_position()) - glm::vec3(mStartPoint->get_position());
    // A way of length 6 at speed 2 takes 3. A speed of 0 or less gives 0, so the first update with
    // a clock at 0 or later puts the dancer at the end.
    mArriveTime = mMoveSpeed > 0 ? glm::length(glm::vec3(mDir)) / mMoveSpeed : 0;
    mCachDancerTran = targetObj->get_transform();
    // Places the dancer before the first update, which may come only in a later frame. The
    // rotation is left as it is until then.
    mCachDancerTran->set_position(mStartPoint->get_position());
    PlayAction(targetObj, mActionId);
    return true;
  }
  bool Update(float moviePassTime) override {
    HOTFIX(Update, moviePassTime);
    Super::Update(moviePassTime);
    if (!targetObj) return true;
    // Update reads both markers anew each time, so either one vanishing ends the move. The dancer
    // stays where the last update left it.
    if (!mStartPoint || !mEndPoint) return complain("an end of its way is gone"), true;
    const bool goes = mCurTime < mArriveTime;
    if (goes) {
      // At mCurTime 1.5 of 3 the part is 0.5. The clock is below 0 when the film's time is still
      // before the action's start; the part is then held at 0, so the dancer doesn't step back
      // behind the start point.
      const float part = std::max(mCurTime, 0.f) / mArriveTime;
      mCachDancerTran->set_position(glm::vec3(mStartPoint->get_position()) + glm::vec3(mDir) * part);
      if (isUseRotation) mCachDancerTran->set_rotation(slerp(mStartPoint->get_rotation(), mEndPoint->get_rotation(), part));
    } else {
      if (isUseRotation) mCachDancerTran->set_rotation(mEndPoint->get_rotation());
      // Uses the end point itself and not a part of the way, so an update that comes late, say at
      // 3.4 of 3, doesn't carry the dancer past it.
      mCachDancerTran->set_position(mEndPoint->get_position());
      // Done only on arrival; the return value below then reports the end.
      PlayAction(targetObj, moveEndActionID);
    }
    return !goes;
  }

 protected:
  void ReadField(Data data) override {
    HOTFIX(ReadField, data);
    Super::ReadField(data);
    mMoveSpeed = data->moveSpeed;
    mStartPoint = data->startPoint;
    mEndPoint = data->endPoint;
    mActionId = data->actionID;
    moveEndActionID = data->moveEndActionID;
    isUseRotation = data->isUseRotation;
  }
};

class Action_Init : public BaseAction {
  CLASS(Action_Init, BaseAction)
 public:
  Action_Init() { HOTFIX_NEW(); }
  Handle<Transform> initTran;

  bool Play(Data data) override {
    HOTFIX(Play, data);
    Super::Play(data);
    if (!targetObj) return false;
    // A missing marker is a gap in the film and gets logged, while a missing target just skips the
    // action.
    if (!initTran) return complain("it has no marker"), false;
    auto& player = *targetObj->get_transform();
    player.set_position(initTran->get_position());
    player.set_rotation(initTran->get_rotation());
    // The player is placed in one go, so no update is needed.
    return false;
  }

 protected:
  void ReadField(Data data) override {
    HOTFIX(ReadField, data);
    Super::ReadField(data);
    initTran = data->initTran;
  }
};

MEMBERS(Action_Rotation) {
  return {FIELD(angle), FIELD(rotationTime), FIELD(cacheTargetTran), FIELD(targetQuaternion), FIELD(srcQuaternion),
          METHOD(Play), METHOD(Update), HIDDEN(ReadField), BASE_CALL(Play), BASE_CALL(Update), BASE_CALL(ReadField),
          CONSTRUCTOR()};
}
MEMBERS(Action_PlayAction) {
  return {FIELD(mActionID), METHOD(Play), HIDDEN(ReadField), BASE_CALL(Play), BASE_CALL(ReadField), CONSTRUCTOR()};
}
MEMBERS(Action_MoveToTarget) {
  return {FIELD(mMoveSpeed), FIELD(mArriveTime), FIELD(mStartPoint), FIELD(mEndPoint), FIELD(mCachDancerTran), FIELD(mDir),
          FIELD(mActionId), FIELD(moveEndActionID), FIELD(isUseRotation), METHOD(Play), METHOD(Update), HIDDEN(ReadField),
          BASE_CALL(Play), BASE_CALL(Update), BASE_CALL(ReadField), CONSTRUCTOR()};
}
MEMBERS(Action_Init) {
  return {FIELD(initTran), METHOD(Play), HIDDEN(ReadField), BASE_CALL(Play), BASE_CALL(ReadField), CONSTRUCTOR()};
}

}  // namespace dance
