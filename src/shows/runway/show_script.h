// A runway that a dancer walks along. Its children are the path points and a marker, which moves along the path and carries the
// dancer. The script class moves the marker along the parts of each leg. In a scene file:
//
//   {"name": "Runway", "components": [{"class": "ShowScript"}, {"class": "LineRenderer"}], "children": [
//     {"name": "Marker"},
//     {"name": "PathPoint1", "components": [{"class": "FashionShowSign"}]}, {"name": "PathPoint2", "position": [0, 0, 8]}]}
//
// The game's models face -z, and the rotations here allow for that.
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

  std::vector<Shared<LineData>> mLineDataList;  // one for each path point; nobody walks on from the last one
  float mRadius = 1;
  bool mShowLineKey = true;
  bool mUseDefaultActionKey = true;
  int mDefaultWalkAction = 621, mDefaultIdleAction = 6;
  int mSmoothNum = 5;
  MoveType mMoveType = MoveType::Line;

  /// Finds the way. A runway without a marker or a second path point stays empty, and nobody can walk there.
  void Init();
  /// Goes back to the first leg.
  void Reset();
  /// Goes on to the next leg, `time` seconds into it. The show ends after the last round.
  void NextPoint(float time);
  Shared<LineData> GetNextPoint();
  /// Jumps to the last leg that has a sign with this number.
  void GotoFashionShow(int lineNumber);
  /// Takes the next cue that is due `time` seconds into the leg; null if there is none.
  Shared<FrameNoteData> CheckFrameNode(float time);

  /// Turns the marker and the dancer to face along this leg. With `next`, they face along the next one, but only if a sign
  /// there or SetIsAutoMixRotation asks for it.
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
  /// In units per second. Takes effect with the next Init.
  void SetMoveSpeed(float speed);
  void SetIsAutoMixRotation(bool key) { HOTFIX(SetIsAutoMixRotation, key); mAutoMixRotationKey = key; }
  std::vector<int> GetAllActionId();
  /// Returns how long a round takes: in milliseconds, but cut to whole seconds.
  int GetTime();
  void SetUpdateHandler(TimeHandler handler) { HOTFIX(SetUpdateHandler, handler); mTimeHandler = std::move(handler); }
  void RegisterEventTimeHandler(TimeHandler h) { HOTFIX(RegisterEventTimeHandler, h); mEventTimeHandler = std::move(h); }
  void UnregisterEventTimeHandler() { HOTFIX(UnregisterEventTimeHandler); mEventTimeHandler = {}; }

  /// Draws the path with the object's LineRenderer, if it has one.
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
  std::vector<Shared<FrameNoteData>> mLineFrameNoteList;  // this leg's cues that are still to come
  float mRotationTime = 0, mHalfRotationTime = 0;         // how long a turn takes
  Quaternion mSrcQuaternion{0, 0, 0, 0}, mTargetQuaternion{0, 0, 0, 0};
  float mCurrRotationTime = 0;
  float mRotKeyTime = 0;  // when the script should begin to turn, so that half the turn is on each side of the corner
  Handle<DancePlayer> mDancePlayer;
  bool mKey = false, mIsEndKey = false;  // the show has begun; it is paused or has ended
  bool mMainLine = false, mInitDataKey = false;
  Handle<LineRenderer> mLineRenderer;
  std::vector<Handle<SceneObject>> mLinePosList;
  Handle<SceneObject> mFictitiousPlayer;  // stands at the beginning of the drawn path
  TimeHandler mTimeHandler, mEventTimeHandler;
  float mSpeed = 2;
  bool mAutoMixRotationKey = false;
  int mCurrLoopNum = 10;                             // rounds left, including this one
  Quaternion mStartFashionShowRotation{0, 0, 0, 0};  // the dancer's rotation before the show
};

}  // namespace dance
