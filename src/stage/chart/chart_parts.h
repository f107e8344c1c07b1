// The smaller records of charts, see song_charts.h.
#pragma once
#include "stage/chart/chart_record.h"

namespace dance {

// The numbers follow the order from ESectionType_Input at 0, so ESectionType_Max is 8, the count
// of real types. Adding a type right before it leaves the other types' numbers alone.
ENUM(ESectionType, ESectionType_Input, ESectionType_ShowTime, ESectionType_Rest, ESectionType_Photo, ESectionType_Game,
     ESectionType_EmptyWait, ESectionType_PhotoAction, ESectionType_SmallResult, ESectionType_Max);
ENUM(EActiveInputType, EAIT_NONE, EAIT_Click, EAIT_Press, EAIT_Slide, EAIT_LongSlide, EAIT_DJ, EAIT_ConsecutiveHits, EAIT_MAX);
ENUM(EInputDataExtendsState, NONE, ACTION_EFF, PLAY_ACTION, READY_PRINT_SCREEN, ALLOW_PRINT_SCREEN, END_PRINT_SCREEN,
     MUSIC_END);

/// Where and when a finger is expected.
class ActiveInputPoint : public ChartRecord<ActiveInputPoint> {
  CLASS(ActiveInputPoint, ChartRecord)
 public:
  ActiveInputPoint() { HOTFIX_NEW(); }
  int x = 0, y = 0;
  float nTime = 0;
  int nDirection = 0;
  // Pairs the short names in chart files with the fields. A letter has its meaning only within its
  // record: T is a float here but an int in ActiveDance, and S is a style, a solo flag or a focus
  // subtype, depending on the class.
  static ChartRows rows() { return {ROW("x", x), ROW("y", y), ROW("T", nTime), ROW("D", nDirection)}; }
};

/// A note of the dynamic game.
class ActiveNoteInputData : public ChartRecord<ActiveNoteInputData> {
  CLASS(ActiveNoteInputData, ChartRecord)
 public:
  ActiveNoteInputData() { HOTFIX_NEW(); }
  int nOffset = 0, nID = 0;
  // Starts as EAIT_NONE, the enum's zero.
  EActiveInputType eStyle{};
  int nPointNumber = 0, areaIndex = 0, type = 0, path = 0;
  // No list is made here, so a new note has none until one is set. Nothing in this class keeps
  // nPointNumber equal to the list's length.
  Shared<List<Shared<ActiveInputPoint>>> vInputPoint;
  // Not all names are single letters: areaIndex goes with index, type with TN and path with PN.
  static ChartRows rows() {
    return {ROW("O", nOffset),      ROW("I", nID),   ROW("S", eStyle), ROW("N", nPointNumber),
            ROW("index", areaIndex), ROW("TN", type), ROW("PN", path),  ROW("P", vInputPoint, 19)};
  }
};
/// A note of the traditional game.
class TradeInputPoint : public ChartRecord<TradeInputPoint> {
  CLASS(TradeInputPoint, ChartRecord)
 public:
  TradeInputPoint() { HOTFIX_NEW(); }
  int nOffset = 0;
  int nBPC = 0;  // beats per phase
  int nLevel = 0;
  static ChartRows rows() { return {ROW("O", nOffset), ROW("B", nBPC), ROW("L", nLevel)}; }
};

class ActiveDance : public ChartRecord<ActiveDance> {
  CLASS(ActiveDance, ChartRecord)
 public:
  ActiveDance() { HOTFIX_NEW(); }
  int nOffset = 0, nTime = 0;
  int nId = 0;  // the dancers' move
  bool bDanceSolo = false;
  int nBlendingTime = 0;
  bool bFacetoface = false;
  // An int, although its prefix is that of the two bools above.
  int bHoldMIC = 0;
  static ChartRows rows() {
    return {ROW("O", nOffset),       ROW("T", nTime),       ROW("I", nId),     ROW("S", bDanceSolo),
            ROW("B", nBlendingTime), ROW("F", bFacetoface), ROW("H", bHoldMIC)};
  }
};

/// A function that is called at a certain time.
template <class T>
class ChartCue : public ChartRecord<T> {
  PLAIN_CLASS(ChartCue, ChartRecord<T>)
 public:
  int nOffset = 0, nLimitId = 0, nFuncId = 0;
  static ChartRows rows() { return {ROW("O", nOffset), ROW("L", nLimitId), ROW("F", nFuncId)}; }
};
// Defined in the header because it is a template's method, whose body must be visible wherever it
// is instantiated.
template <class T>
MemberList ChartCue<T>::members() {
  return {};
}
// Differs from TradeFunc only in its type. The fields and rows of both come from ChartCue, so a
// change there affects both.
class ActiveFunc : public ChartCue<ActiveFunc> {
  CLASS(ActiveFunc, ChartCue)
 public:
  ActiveFunc() { HOTFIX_NEW(); }
};
class TradeFunc : public ChartCue<TradeFunc> {
  CLASS(TradeFunc, ChartCue)
 public:
  TradeFunc() { HOTFIX_NEW(); }
};

// Direction goes with R here, although ActiveInputPoint uses D for its own, and N is the distance,
// not a number of points as in ActiveNoteInputData.
class CameraData : public ChartRecord<CameraData> {
  CLASS(CameraData, ChartRecord)
 public:
  CameraData() { HOTFIX_NEW(); }
  int nOffset = 0, nTime = 0, nDirection = 0, nDistance = 0, nId = 0, nFocusType = 0, nFocusSubType = 0;
  static ChartRows rows() {
    return {ROW("O", nOffset), ROW("T", nTime),      ROW("R", nDirection),   ROW("N", nDistance),
            ROW("I", nId),     ROW("F", nFocusType), ROW("S", nFocusSubType)};
  }
};

/// When the boss uses a skill.
template <class T>
class ChartBossSkill : public ChartRecord<T> {
  PLAIN_CLASS(ChartBossSkill, ChartRecord<T>)
 public:
  int nTime = 0;
  // A skill has only a time, without the offset that cues have. Both boss classes below use this
  // row.
  static ChartRows rows() { return {ROW("T", nTime)}; }
};
template <class T>
MemberList ChartBossSkill<T>::members() {
  return {};
}
class DynBossSkillData : public ChartBossSkill<DynBossSkillData> {
  CLASS(DynBossSkillData, ChartBossSkill)
 public:
  DynBossSkillData() { HOTFIX_NEW(); }
};
class TrdBossSkillData : public ChartBossSkill<TrdBossSkillData> {
  CLASS(TrdBossSkillData, ChartBossSkill)
 public:
  TrdBossSkillData() { HOTFIX_NEW(); }
};

/// A state that scripts add to a loaded chart; chart files have no element for it.
class StateData : public Object {
  // Derives from Object and not from ChartRecord, so it has no rows to keep in step with its
  // fields.
  CLASS(StateData, Object)
 public:
  StateData() { HOTFIX_NEW(); }
  int nOffset = 0;
  EInputDataExtendsState nState{};
};

}  // namespace dance
