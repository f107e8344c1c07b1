// The way along a runway: a leg from each path point to the next, in straight parts. Times are in seconds.
#pragma once
#include "shows/runway/runway_parts.h"

namespace dance {

class SubLineData : public Record {
  CLASS(SubLineData, Record)
 public:
  SubLineData() { HOTFIX_NEW(); }
  Vector3 mStartPosition, mDir;  // relative to the runway; mDir reaches from the part's start to its end
  float mTime = 0;
  Quaternion mAngle, mNextAngle;  // how the dancer faces here, and on the next part
};

/// A sign's cue for the dancer.
class FrameNoteData : public Record {
  CLASS(FrameNoteData, Record)
 public:
  FrameNoteData() { HOTFIX_NEW(); }
  float mCurrTime = 0, mStartTime = 0, mContinueTime = 0;
  Handle<RunwaySign> mFashionShowSign;
};

class LineData : public Record {
  CLASS(LineData, Record)
 public:
  LineData() { HOTFIX_NEW(); }
  float mTime = 0;
  Vector3 mStartPosition, mDir;
  Quaternion mAngle{0, 0, 0, 0};  // not set for the last point, as nobody walks on from there
  std::vector<Shared<FrameNoteData>> mFrameNoteDataList;
  std::vector<Shared<SubLineData>> mSrcLineList, mCurrLineList;  // all parts, and those still ahead of the dancer
  Shared<SubLineData> mCurrSubLineData;
  float mCurrSubTime = 0;

  bool IsHaveSign(FashionShowType type);
  bool IsHaveLineNumber(int lineNumber);
  void CopyToCurrLineList() { HOTFIX(CopyToCurrLineList); mCurrLineList = mSrcLineList; }
  void NextSubLineData();
  float GetAllSubLineTime();
};

}  // namespace dance
