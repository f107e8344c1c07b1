// A chart says what happens in its songs, and when: the sections with their notes, and what dancers and cameras do meanwhile.
// There are two kinds, for the dynamic and for the traditional game, which differ in little more than their notes. In scripts:
//
//   local chart = Host.DynInputDataArray()
//   chart:ParseXML(text)
//   for i = 0, chart.vDynInputData.Count - 1 do ... chart.vDynInputData[i].vSection ... end
//
// A text that can't be read is a script error, and the chart stays as it was.
#pragma once
#include "stage/chart/chart_parts.h"

namespace dance {

// Numbers the locals of the Lua chunk that a chart is written as. Most kinds of records have two: the list, and the new entry.
ENUM(EWriteToLuaVarIndex, DynInputDataArray_Mu_1, DynInputDataArray_Mu_2, DynInputData_In, DynInputData_Sc_1, DynInputData_Sc_2,
     DynInputData_DD_1, DynInputData_DD_2, DynInputData_DD2_1, DynInputData_DD2_2, DynInputData_DF_1, DynInputData_DF_2,
     DynInputData_ED_1, DynInputData_ED_2, DynInputData_GF_1, DynInputData_GF_2, DynInputData_CM_1, DynInputData_CM_2,
     DynInputData_BOSS_1, DynInputData_BOSS_2, ActiveNoteInputData_1, ActiveNoteInputData_2, ActiveSectionInfo_1,
     ActiveSectionInfo_2, Max);
ENUM(EWriteToLuaVarIndexTrd, TrdInputDataArray_Mu_1, TrdInputDataArray_Mu_2, TrdInputData_In, TrdInputData_Sc_1,
     TrdInputData_Sc_2, TrdInputData_DD_1, TrdInputData_DD_2, TrdInputData_DD2_1, TrdInputData_DD2_2, TrdInputData_DF_1,
     TrdInputData_DF_2, TrdInputData_ED_1, TrdInputData_ED_2, TrdInputData_GF_1, TrdInputData_GF_2, TrdInputData_CM_1,
     TrdInputData_CM_2, TrdInputData_BOSS_1, TrdInputData_BOSS_2, TradeSectionInfo_1, TradeSectionInfo_2, Max);

class ActiveMusicInfo : public ChartPart<ActiveMusicInfo> {
  CLASS(ActiveMusicInfo, ChartPart)
 public:
  ActiveMusicInfo() { HOTFIX_NEW(); }
  int nID = 0, nLevel = 0, nReady = 0, nGo = 0, nEndingIdle = 0, nStartOffset = 0, nTimeLenMS = 0, nPerfectScore = 0;
  int InputCountMax = 0;
  static ChartRows rows() {
    return {ROW("Id", nID), ROW("Lv", nLevel), ROW("Rd", nReady), ROW("Go", nGo), ROW("EI", nEndingIdle),
            ROW("SO", nStartOffset), ROW("TL", nTimeLenMS), ROW("PS", nPerfectScore), ROW("CN", InputCountMax)};
  }
};
class TradeMusicInfo : public ChartPart<TradeMusicInfo> {
  CLASS(TradeMusicInfo, ChartPart)
 public:
  TradeMusicInfo() { HOTFIX_NEW(); }
  int nID = 0, nLevel = 0, nReady = 0, nGo = 0, nEndingIdle = 0, nStartOffset = 0, nTimeLenMS = 0, nPerfectScore = 0;
  static ChartRows rows() {
    return {ROW("Id", nID),          ROW("Lv", nLevel),       ROW("Rd", nReady),     ROW("Go", nGo),
            ROW("EI", nEndingIdle), ROW("SO", nStartOffset), ROW("TL", nTimeLenMS), ROW("PS", nPerfectScore)};
  }
};

template <class T, class Note, auto list>
class ChartSection : public ChartRecord<T> {
  PLAIN_CLASS(ChartSection, ChartRecord<T>)
 public:
  ESectionType eType{};
  int nEndTime = 0;
  float nBPM = 0;
  int nEvent = 0;
  Shared<List<Shared<Note>>> vInput;
  static ChartRows rows() {
    return {ROW("T", eType), ROW("E", nEndTime), ROW("B", nBPM), ROW("V", nEvent), ROW("I", vInput, int(list))};
  }
};
template <class T, class Note, auto list>
MemberList ChartSection<T, Note, list>::members() {
  return {};
}
class ActiveSectionInfo
    : public ChartSection<ActiveSectionInfo, ActiveNoteInputData, EWriteToLuaVarIndex::ActiveSectionInfo_1> {
  CLASS(ActiveSectionInfo, ChartSection)
 public:
  ActiveSectionInfo() { HOTFIX_NEW(); }
};
class TradeSectionInfo : public ChartSection<TradeSectionInfo, TradeInputPoint, EWriteToLuaVarIndexTrd::TradeSectionInfo_1> {
  CLASS(TradeSectionInfo, ChartSection)
 public:
  TradeSectionInfo() { HOTFIX_NEW(); }
};

/// A song of either game. The template arguments are the record types in which the two games differ.
template <class T, class Info, class Section, class Cue, class BossSkill>
class ChartSong : public ChartRecord<T> {
  PLAIN_CLASS(ChartSong, ChartRecord<T>)
 public:
  Shared<Info> sMusicInfo;
  Shared<List<Shared<Section>>> vSection;
  Shared<List<Shared<ActiveDance>>> vDanceData, vDanceData2;
  Shared<List<Shared<ActiveFunc>>> vDanceFunc;
  Shared<List<Shared<ActiveDance>>> vEndingDance;
  Shared<List<Shared<Cue>>> vGlobalFunc;
  Shared<List<Shared<CameraData>>> vCameraArray;
  Shared<List<Shared<BossSkill>>> vBossSkill;
  static ChartRows rows() {
    return {ROW("In", sMusicInfo, 2),    ROW("Sc", vSection, 3),      ROW("DD", vDanceData, 5),
            ROW("DD2", vDanceData2, 7),  ROW("DF", vDanceFunc, 9),    ROW("ED", vEndingDance, 11),
            ROW("GF", vGlobalFunc, 13), ROW("CM", vCameraArray, 15), ROW("BOSS", vBossSkill, 17)};
  }
  static constexpr bool holdsOthers = true;
};
template <class T, class Info, class Section, class Cue, class BossSkill>
MemberList ChartSong<T, Info, Section, Cue, BossSkill>::members() {
  return {};
}

class DynInputData : public ChartSong<DynInputData, ActiveMusicInfo, ActiveSectionInfo, ActiveFunc, DynBossSkillData> {
  CLASS(DynInputData, ChartSong)
 public:
  DynInputData() { HOTFIX_NEW(); }
  Shared<List<Shared<StateData>>> vStateDataArray;

  /// `iDanceDataIndex` is 0 for the first list of moves, anything else for the second. Returns 1001 if there is no such move.
  int GetDanceAnimId(int iAnimIndex, int iDanceDataIndex);
  int GetSectionCount();
  int GetAnimCount(int iDanceDataIndex);
};
class TrdInputData : public ChartSong<TrdInputData, TradeMusicInfo, TradeSectionInfo, TradeFunc, TrdBossSkillData> {
  CLASS(TrdInputData, ChartSong)
 public:
  TrdInputData() { HOTFIX_NEW(); }
  bool IsRestSection(int iIndex);
  bool IsShowTimeSection(int iIndex);
  int GetPhaseBeats();

 private:
  bool isSection(int index, ESectionType type) const;
};

/// Reads the songs from a text, and writes them as a Lua chunk whose function Read creates them again.
class DynInputDataArray : public Object {
  CLASS(DynInputDataArray, Object)
 public:
  DynInputDataArray() { HOTFIX_NEW(); }
  Shared<List<Shared<DynInputData>>> vDynInputData;
  void ParseXML(std::string content);
  void WriteToLua(TextWriter* sw);

 private:
  const Shared<XMLParser> xmlParser = make<XMLParser>();
};
class TrdInputDataArray : public Object {
  CLASS(TrdInputDataArray, Object)
 public:
  TrdInputDataArray() { HOTFIX_NEW(); }
  Shared<List<Shared<TrdInputData>>> vTrdInputData;
  void ParseXML(std::string content);
  void WriteToLua(TextWriter* sw);

 private:
  const Shared<XMLParser> xmlParser = make<XMLParser>();
};

}  // namespace dance
