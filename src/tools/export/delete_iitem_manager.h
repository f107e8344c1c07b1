// Places the notes of a section on the four lanes that they fly in on, and drops those that can't be played: a lane and its
// neighbours have to be free, and a note needs its time before the section ends.
#pragma once
#include "tools/export/chart_items.h"
#include "tools/paths/path_tree.h"

namespace dance {

/// Where a node stands is what charts know it by. One that isn't there is a failure.
template <class Node>
Node& numbered(const std::vector<Shared<Node>>& nodes, int number, const std::string& place) {
  if (number < 0 || std::size_t(number) >= nodes.size())
    throw std::out_of_range(place + " " + std::to_string(number) + " is not among the note paths");
  return *nodes[std::size_t(number)];
}

/// What takes a lane up to a time, in seconds.
class MusicalNote : public Object {
  CLASS(MusicalNote, Object)
 public:
  MusicalNote() { HOTFIX_NEW(); }
  int areaIndex = 0;      // the lane
  Shared<IItem> iitem;
  float safeTime = 0;
  bool isOccupy = false;  // it only takes the lane, and has no note
};

class DeleteIItemManager : public Object {
  CLASS(DeleteIItemManager, Object)
 public:
  DeleteIItemManager() { HOTFIX_NEW(); }
  float flySpeedNormal = 414.375f;
  float flyTimeNormal = 5.7582f;

  /// The notes that are kept, each with its lane. In the first section those go that would have to fly before the song begins.
  std::vector<Shared<IItem>> Delete(Shared<DynInputDataArrayNode> dynInputDataArrayNode, ScItem* scitem, bool isFirstInput);
  /// The lane below the note's first point.
  int GetAreaIndex(IItem* iitem);
  /// Where the path ends, as a part of the whole height.
  float GetMaxHeightPrecent(int beat, int type, int pathIndex);

 private:
  static constexpr int VOS_INPUT_AREA_COUNT = 4, VOS_INPUT_AREA_HEIGHT = 120, EAIT_ConsecutiveHits_IntervalHeight = 170;
  float beatTime = 0.3f;
  Shared<DynInputDataArrayNode> dynInputDataArrayNode;
  bool isFirstInput = false;
  std::vector<Shared<MusicalNote>> musicalNotes;

  // These answer -1 where there is no free lane.
  int CheckSafeAreaIndex(int areaIndex, float createTime);
  int GetSafeAreaIndex(int areaIndex, float createTime);
  bool IsInsideSafeArea(int areaIndex, float createTime);
  // Whether the note is to be dropped.
  bool FirstInput_Ruler(IItem* iitem);
  bool TailInput_Ruler(IItem* iitem, int endtime);
  /// Takes the lane beside it as well.
  void Hold_Ruler(int areaIndex, bool isCrossArea, float safeTime);

  /// When the note is over, with a pause behind those that last. 0 for kinds that take no lane.
  float endOf(IItem& note, float pause);
};

}  // namespace dance
