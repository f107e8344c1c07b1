// Turns charts of the dynamic mode into charts of the mode whose notes fly in on four lanes. Sliding notes get type and path
// from the note paths, by how far the song has gone; then notes are placed on the lanes, or dropped where there is no room.
//
//   make<ExportDynInputData>(paths, curves)->BatchExport();
//
// A pass goes over the charts of a folder. One that fails is named in the log, stays as it is, and the pass goes on.
#pragma once
#include "stage/notes/vos_curves.h"
#include "tools/export/chart_file.h"
#include "tools/export/delete_iitem_manager.h"

namespace dance {

class ExportDynInputData : public ChartFile {
  CLASS(ExportDynInputData, ChartFile)
 public:
  ExportDynInputData(Shared<DynInputDataArrayNode> dynInputDataArrayNode, VOSModelAnimationCurve* aniCurve);

  /// Types and paths alone.
  void BatchExport();
  /// Lanes alone, for what was exported before.
  void BatchDeleteExport();
  /// Both, of the charts that are only tried out.
  void OneKeyBatchExport();
  /// The lanes of a single chart, with more in the log.
  void TestDeleteMusicalNote();

 private:
  Shared<DynInputDataArrayNode> dynInputDataArrayNode;
  Handle<VOSModelAnimationCurve> vosModelaniCurve;
  Shared<AnimationCurve> aniCurve;  // of the song
  Shared<DeleteIItemManager> deleteIItemManager = make<DeleteIItemManager>();

  void SetCurve(int soundid);
  float GetPrecent(int currentTime, int totalTime);
  /// `beat`: the note's count of points, less 1.
  void GetTypeAndPath(int beat, InItem* initem, IItem* iitem);
  void SetTypeAndPath(InItem* initem, ScItem* scitem);
  /// Answers how many notes are left.
  int DeleteInValidIItem(InItem* initem, ScItem* scitem, bool isFirstInput);

  void choosePaths(MuItem& song);
  void placeNotes(MuItem& song, bool isTest);
  void exportAll(const std::vector<std::string>& files, const std::function<void(MuItem& song)>& change);
};

}  // namespace dance
