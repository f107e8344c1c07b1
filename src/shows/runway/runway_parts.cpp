/*
 * Gives a sign its dancer and marker, and declares the records and script classes that belong to a
 * show. The table names each script class, with the default values of its fields if it has some.
 * FashionShowSign builds on RunwaySign, so C++ code can read what it needs from the base without
 * knowing the script's own fields.
 */
#include "shows/runway/runway_parts.h"

#include "shows/runway/show_script.h"

namespace dance {

// ShowScript::begin calls this for the signs of a leg whenever that leg starts, so a sign learns
// of a new dancer when its leg next begins.
void RunwaySign::BindHero(DancePlayer* dancePlayer, SceneObject* container) {
  HOTFIX(BindHero, dancePlayer, container);
  mDancePlayer = dancePlayer, mContainer = container;
}

namespace {

// Records that the scripts hand to each other.
class FashionShowInputDataClass : public Object {
  CLASS(FashionShowInputDataClass, Object)
 public:
  FashionShowInputDataClass() { HOTFIX_NEW(); }
  float mTime = 0;
  std::vector<int> mCameraIdList, mActionIdList;
};
class FashionShowEventDataClass : public Object {
  CLASS(FashionShowEventDataClass, Object)
 public:
  FashionShowEventDataClass() { HOTFIX_NEW(); }
  EFashionShowEventType mType{};
  int mId = 0;
};
class FSSectionData : public Object {
  CLASS(FSSectionData, Object)
 public:
  FSSectionData() { HOTFIX_NEW(); }
  int mType = 0;
  float mStartTime = 0, mEndTime = 0;
};

// Only FashionShowSign has a C++ base here. The members of RunwaySign, such as mType, mOffsetTime
// and mTime, are therefore not repeated among its fields. A default also shows the kind of value a
// field holds: a number, a list, a position or a handle to something in the scene.
const ScriptClass parts[] = {
    {.name = "FashionShowSign",
     .base = extends<RunwaySign>(),
     .fields = {{"mRotation", 0.f}, {"mShowTimeLen", 10}, {"mCamereIdList", std::vector{0}}, {"mGlobalCameraId", 3}, 
                {"mTagKey", false}, {"mInterval", 1.f}, {"mEffectId", 1}, {"mUseDefaultActionKey", -1},
                {"mEventType", EFashionShowEventType::None}, {"mRotationTime", 0.3f},
                {"mOffsetPosition", Vector3()}, {"mStoryId", 0}, {"mItemId", 0}}},
    {.name = "FashionShowStartConfig", .fields = {{"mCameraId", 17}, {"mCameraName", ""}}},
    {.name = "FashionShowPackScript",
     .fields = {{"mBornPointList", std::vector<Handle<SceneObject>>()}, {"mEndPointList", std::vector<Handle<SceneObject>>()},
                {"mGlobalCameraPoint", Handle<SceneObject>()}, {"mStartConfigList", std::vector<Handle<LuaBehaviour>>()},
                {"mShowScriptList", std::vector<Handle<ShowScript>>()}, {"mInitialDataKey", false}, {"mLoopNum", 3},
                {"mRobotList", std::vector<Handle<DancePlayer>>()}, {"mMaxRobotNum", 4}, {"mTestMainLine", 0},
                {"mMoveSpeed", 1.f},
                {"mUseAutoMixRotationKey", false}}},
    {"FashionTip"},
};

MEMBERS(FashionShowInputDataClass) { return {FIELD(mTime), FIELD(mCameraIdList), FIELD(mActionIdList), CONSTRUCTOR()}; }
MEMBERS(FashionShowEventDataClass) { return {FIELD(mType), FIELD(mId), CONSTRUCTOR()}; }
MEMBERS(FSSectionData) { return {FIELD(mType), FIELD(mStartTime), FIELD(mEndTime), CONSTRUCTOR()}; }

}  // namespace

// The members that come with the C++ part of a sign; the fields that only the script class has
// stand in the table above. Unlike the records' lists, this one has no constructor entry.
MemberList RunwaySign::members() {
  return {FIELD(mType), FIELD(mOffsetTime), FIELD(mTime), FIELD(mActionIdList), FIELD(mDefaultWalkAction),
          FIELD(mDefaultIdleAction), FIELD(mLineNumber), FIELD(mDancePlayer), FIELD(mContainer), METHOD(BindHero)};
}

}  // namespace dance
