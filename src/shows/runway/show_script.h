// A dancer walks along a runway. Its children are the path points and a marker, which goes along the path and carries the
// dancer; its script class moves the marker by the parts of the legs. In a scene file:
//
//   {"name": "Runway", "components": [{"class": "ShowScript"}, {"class": "LineRenderer"}], "children": [
//     {"name": "Marker"},
//     {"name": "PathPoint1"}, {"name": "PathPoint2", "position": [0, 0, 8], "components": [{"class": "FashionShowSign"}]}]}
//
// The game's models look towards -z, and so do the facings.
#pragma once
#include "shows/runway/draw_line_tools.h"
#include "shows/runway/runway_legs.h"

namespace dance {

class ShowScript : public LuaBehaviour {
  CLASS(ShowScript, LuaBehaviour)
 public:
  NESTED_ENUM(ShowScript, LoopType, NONE, MAIN, STOP, HANDUP);
  NESTED_ENUM(ShowScript, MoveType, Line, Bezier, CatmullRomSpline);
  using TimeHandler = Callback<void(float)>;

  ShowScript() { HOTFIX_NEW(); }

  std::vector<Shared<LineData>> mLineDataList;  // for each path point; nobody leaves the last one
  float mRadius = 1;
  bool mShowLineKey = true;
  bool mUseDefaultActionKey = true;
  int mDefaultWalkAction = 621, mDefaultIdleAction = 6;
  int mSmoothNum = 5;
  MoveType mMoveType = MoveType::Line;

  /// Finds the way. A runway without a marker or a second point stays empty, and all that follows does nothing.
  void Init();
  /// Back to the first leg.
  void Reset();
  /// On to the next leg, and so many seconds into it. The last round ends the show.
  void NextPoint(float time);
  Shared<LineData> GetNextPoint();
  /// To the last leg that has this number on a sign.
  void GotoFashionShow(int lineNumber);
  /// Takes the next sign that is due after so many seconds of the leg.
  Shared<FrameNoteData> CheckFrameNode(float time);

  /// Turns marker and dancer to how they face on this leg, or else on the next when a sign there asks for it.
  void StartRotation(bool next);
  void StopRotation();

  void StartFashionShow();
  void StopFashionShow() { HOTFIX(StopFashionShow); mIsEndKey = true; }
  void ContinueFashionShow() { HOTFIX(ContinueFashionShow); mIsEndKey = false; }
  void EndFashionShow();

  void BindHero(DancePlayer* dancePlayer);
  DancePlayer* get_DancePlayer() { HOTFIX(get_DancePlayer); return mDancePlayer; }
  void set_DancePlayer(DancePlayer* value) { HOTFIX(set_DancePlayer, value); mDancePlayer = value; }

  LoopType getCurrState() { HOTFIX(getCurrState); return mCurrState; }
  void ChangeState();
  void StopHandUp();
  bool isHandUp() { HOTFIX(isHandUp); return mCurrState == LoopType::HANDUP; }

  void Show() { HOTFIX(Show); owner().SetActive(true); }
  void Hide() { HOTFIX(Hide); owner().SetActive(false); }
  bool isInitialData() { HOTFIX(isInitialData); return mInitDataKey; }
  void SetMainLine(bool key) { HOTFIX(SetMainLine, key); mMainLine = key; }
  bool IsMainLine() { HOTFIX(IsMainLine); return mMainLine; }
  /// For the next Init; in units a second.
  void SetMoveSpeed(float speed);
  void SetIsAutoMixRotation(bool key) { HOTFIX(SetIsAutoMixRotation, key); mAutoMixRotationKey = key; }
  std::vector<int> GetAllActionId();
  /// Milliseconds, in whole seconds.
  int GetTime();
  void SetUpdateHandler(TimeHandler handler) { HOTFIX(SetUpdateHandler, handler); mTimeHandler = std::move(handler); }
  void RegisterEventTimeHandler(TimeHandler h) { HOTFIX(RegisterEventTimeHandler, h); mEventTimeHandler = std::move(h); }
  void UnregisterEventTimeHandler() { HOTFIX(UnregisterEventTimeHandler); mEventTimeHandler = {}; }

  /// With the object's LineRenderer, if it has one.
  void DrawPathLine();
  void ClearPathLine();

  void Awake() override;
  void OnDestroy() override;

 protected:
  std::string GetLuaScript() override { HOTFIX(GetLuaScript); return "ShowScript"; }

 private:
  void updateRotation(float delta);
  void HideCube();

  Shared<DrawLineTools::Groups> way(LineRenderer* line, const std::vector<Vector3>& points) const;
  void layParts(const std::vector<Vector3>& points);
  void begin(int leg, float time);
  void become(LoopType state);
  void placeMarker();
  LineRenderer* line();

  LoopType mCurrState = LoopType::MAIN, mHandUpState = LoopType::NONE;
  std::vector<Handle<SceneObject>> mChildList;  // the path points
  Handle<SceneObject> mCube;                    // the marker
  int mCurrLineIndex = 0;
  float mCurrLineTime = 0;
  Shared<LineData> mCurrLineData;
  std::vector<Shared<FrameNoteData>> mLineFrameNoteList;  // of this leg, still to come
  float mRotationTime = 0, mHalfRotationTime = 0;         // how long a turn takes
  Quaternion mSrcQuaternion{0, 0, 0, 0}, mTargetQuaternion{0, 0, 0, 0};
  float mCurrRotationTime = 0;
  float mRotKeyTime = 0;  // when the script should begin to turn, so that half the turn is on each side of the corner
  Handle<DancePlayer> mDancePlayer;
  bool mKey = false, mIsEndKey = false;  // the show has begun; it pauses or has ended
  bool mMainLine = false, mInitDataKey = false;
  Handle<LineRenderer> mLineRenderer;
  std::vector<Handle<SceneObject>> mLinePosList;
  Handle<SceneObject> mFictitiousPlayer;  // stands at the beginning of the drawn path
  TimeHandler mTimeHandler, mEventTimeHandler;
  float mSpeed = 2;
  bool mAutoMixRotationKey = false;
  int mCurrLoopNum = 10;                             // rounds to come
  Quaternion mStartFashionShowRotation{0, 0, 0, 0};  // of the dancer before the show
};

}  // namespace dance
