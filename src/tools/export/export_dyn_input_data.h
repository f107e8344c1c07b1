// Turns charts of the dynamic mode into charts of the mode whose notes fly in on four lanes. Each sliding note gets a type and
// a path, which are chosen by its time in the song. Then notes are placed on the lanes, or dropped if there is no room.
//
//   make<ExportDynInputData>(paths, curves)->BatchExport();
//
// A pass goes over the charts in a folder. A chart that fails is named in the log and left as it is, and the pass goes on.
#pragma once
#include "stage/notes/vos_curves.h"
#include "tools/export/chart_file.h"
#include "tools/export/delete_iitem_manager.h"

namespace dance {

class ExportDynInputData : public ChartFile {
  CLASS(ExportDynInputData, ChartFile)
 public:
  ExportDynInputData(Shared<DynInputDataArrayNode> dynInputDataArrayNode, VOSModelAnimationCurve* aniCurve);

  /// Only sets types and paths.
  void BatchExport();
  /// Only places notes on lanes, in charts that have been exported before.
  void BatchDeleteExport();
  /// Does both, for charts that are only being tried out.
  void OneKeyBatchExport();
  /// Places the notes of a single chart, with more in the log.
  void TestDeleteMusicalNote();

 private:
  Shared<DynInputDataArrayNode> dynInputDataArrayNode;
  Handle<VOSModelAnimationCurve> vosModelaniCurve;
  Shared<AnimationCurve> aniCurve;  // the one for the current song
  Shared<DeleteIItemManager> deleteIItemManager = make<DeleteIItemManager>();

  void SetCurve(int soundid);
  float GetPrecent(int currentTime, int totalTime);
  /// `beat`: the note's count of points, less 1.
  void GetTypeAndPath(int beat, InItem* initem, IItem* iitem);
  void SetTypeAndPath(InItem* initem, ScItem* scitem);
  /// Returns how many notes are left.
  int DeleteInValidIItem(InItem* initem, ScItem* scitem, bool isFirstInput);

  void choosePaths(MuItem& song);
  void placeNotes(MuItem& song, bool isTest);
  void exportAll(const std::vector<std::string>& files, const std::function<void(MuItem& song)>& change);
};

}  // namespace dance
