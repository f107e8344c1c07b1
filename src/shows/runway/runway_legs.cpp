/*
 * Answers questions about the signs of a leg and hands out its parts one at a time.
 * CopyToCurrLineList refills the list of parts ahead, and each NextSubLineData then takes the
 * front one off. The source list stays whole, so a leg can be walked again.
 */
#include "shows/runway/runway_legs.h"

namespace dance {

// A cue can be null or have no sign, so both are tested before the sign is read.
static bool hasSign(const LineData& leg, const auto& wanted) {
  return std::any_of(leg.mFrameNoteDataList.begin(), leg.mFrameNoteDataList.end(),
                     [&](auto& cue) { return cue && cue->mFashionShowSign && wanted(*cue->mFashionShowSign); });
}
bool LineData::IsHaveSign(FashionShowType type) {
  HOTFIX(IsHaveSign, type);
  return hasSign(*this, [&](auto& sign) { return sign.mType == type; });
}
bool LineData::IsHaveLineNumber(int lineNumber) {
  HOTFIX(IsHaveLineNumber, lineNumber);
  // The type has to match too, since signs of other types also carry a line number, -1 unless set.
  const auto wanted = [&](auto& sign) { return sign.mType == FashionShowType::LineNumber && sign.mLineNumber == lineNumber; };
  return hasSign(*this, wanted);
}

void LineData::NextSubLineData() {
  HOTFIX(NextSubLineData);
  // Null means that no part is left.
  mCurrSubLineData = mCurrLineList.empty() ? nullptr : mCurrLineList.front();
  if (!mCurrLineList.empty()) mCurrLineList.erase(mCurrLineList.begin());
}
float LineData::GetAllSubLineTime() {
  HOTFIX(GetAllSubLineTime);
  float time = 0;
  for (auto& part : mSrcLineList) time += part->mTime;
  return time;
}

MEMBERS(SubLineData) {
  return {FIELD(mStartPosition), FIELD(mDir), FIELD(mTime), FIELD(mAngle), FIELD(mNextAngle), CONSTRUCTOR()};
}
MEMBERS(FrameNoteData) {
  return {FIELD(mCurrTime), FIELD(mStartTime), FIELD(mContinueTime), FIELD(mFashionShowSign), CONSTRUCTOR()};
}
MEMBERS(LineData) {
  return {FIELD(mTime), FIELD(mStartPosition), FIELD(mDir), FIELD(mAngle), FIELD(mFrameNoteDataList), FIELD(mSrcLineList),
          FIELD(mCurrLineList), FIELD(mCurrSubLineData), FIELD(mCurrSubTime), METHOD(IsHaveSign), METHOD(IsHaveLineNumber),
          METHOD(CopyToCurrLineList), METHOD(NextSubLineData), METHOD(GetAllSubLineTime), CONSTRUCTOR()};
}

}  // namespace dance
