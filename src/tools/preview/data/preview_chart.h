// The chart of the dance preview: what the two dancers do in a song. The authors' tools write it as an XML document, with an
// element for each of the rows below.
#pragma once
#include "stage/chart/chart_parts.h"
#include "stage/chart/document_row.h"

namespace dance {

class DanceEditorMusicInfo : public Object {
  CLASS(DanceEditorMusicInfo, Object)
 public:
  DanceEditorMusicInfo() { HOTFIX_NEW(); }
  int nID = 0, nLevel = 0, nTimeLenMS = 0;
  static ChartRows rows() { return {DOCUMENT_ROW("Id", nID), DOCUMENT_ROW("Lv", nLevel), DOCUMENT_ROW("TL", nTimeLenMS)}; }
};

class DanceEditorActiveSectionInfo : public Object {
  CLASS(DanceEditorActiveSectionInfo, Object)
 public:
  DanceEditorActiveSectionInfo() { HOTFIX_NEW(); }
  float nBPM = 0;
  static ChartRows rows() { return {DOCUMENT_ROW("B", nBPM)}; }
};

class DanceEditorDance : public Object {
  CLASS(DanceEditorDance, Object)
 public:
  DanceEditorDance() { HOTFIX_NEW(); }
  int nOffset = 0, nTime = 0;  // in milliseconds
  int nId = 0;                 // in the list of animations
  bool bDanceSolo = false;
  int nBlendingTime = 0;
  bool bFaceToFace = false;
  int bHoldMIC = 0;  // 1: the dancer holds the microphone
  static ChartRows rows() {
    return {DOCUMENT_ROW("O", nOffset),     DOCUMENT_ROW("T", nTime),         DOCUMENT_ROW("I", nId),
            DOCUMENT_ROW("S", bDanceSolo),  DOCUMENT_ROW("B", nBlendingTime), DOCUMENT_ROW("F", bFaceToFace),
            DOCUMENT_ROW("H", bHoldMIC)};
  }
};

class BattleDanceData : public Object {
  CLASS(BattleDanceData, Object)
 public:
  BattleDanceData() { HOTFIX_NEW(); }
  Shared<List<Shared<DanceEditorDance>>> vDanceArray;
  static ChartRows rows() { return {DOCUMENT_ROW("DD", vDanceArray)}; }
};

/// A song. Its dances and cameras are in order of time.
class DanceEditorInputData : public Object {
  CLASS(DanceEditorInputData, Object)
 public:
  DanceEditorInputData() { HOTFIX_NEW(); }
  Shared<DanceEditorMusicInfo> sMusicInfo;
  Shared<List<Shared<DanceEditorActiveSectionInfo>>> vSection;
  Shared<List<Shared<DanceEditorDance>>> vDanceData, vDanceData2, vEndingDance;
  Shared<List<Shared<BattleDanceData>>> vBattleDataArray;
  Shared<List<Shared<CameraData>>> vCameraArray;
  static ChartRows rows() {
    return {DOCUMENT_ROW("In", sMusicInfo),   DOCUMENT_ROW("Sc", vSection),      DOCUMENT_ROW("DD", vDanceData),
            DOCUMENT_ROW("DD2", vDanceData2), DOCUMENT_ROW("ED", vEndingDance),  DOCUMENT_ROW("MusicData", vBattleDataArray),
            DOCUMENT_ROW("CM", vCameraArray)};
  }
};

class DanceEditorInputDataArray : public Object {
  CLASS(DanceEditorInputDataArray, Object)
 public:
  DanceEditorInputDataArray() { HOTFIX_NEW(); }
  Shared<List<Shared<DanceEditorInputData>>> vDynInputData;
  static ChartRows rows() { return {DOCUMENT_ROW("Mu", vDynInputData)}; }
};

}  // namespace dance
