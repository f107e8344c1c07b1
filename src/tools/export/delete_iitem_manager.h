// Distributes a section's notes over the four lanes on which they fly in, and drops those that can't be played: the lane and
// its neighbours have to be free, and the note has to be over before the section ends.
#pragma once
#include "tools/export/chart_items.h"
#include "tools/paths/path_tree.h"

namespace dance {

/// Charts refer to a node by its place in the list. Throws when there is no such node.
template <class Node>
Node& numbered(const std::vector<Shared<Node>>& nodes, int number, const std::string& place) {
  if (number < 0 || std::size_t(number) >= nodes.size())
    throw std::out_of_range(place + " " + std::to_string(number) + " is not among the note paths");
  return *nodes[std::size_t(number)];
}

/// Something that takes up a lane until `safeTime`, in seconds.
class MusicalNote : public Object {
  CLASS(MusicalNote, Object)
 public:
  MusicalNote() { HOTFIX_NEW(); }
  int areaIndex = 0;      // the lane
  Shared<IItem> iitem;
  float safeTime = 0;
  bool isOccupy = false;  // it only takes up the lane, and has no note
};

class DeleteIItemManager : public Object {
  CLASS(DeleteIItemManager, Object)
 public:
  DeleteIItemManager() { HOTFIX_NEW(); }
  float flySpeedNormal = 414.375f;
  float flyTimeNormal = 5.7582f;

  /// Returns the notes to keep, each with its lane. In the first section, notes that would have to set off before the song
  /// begins are dropped as well.
  std::vector<Shared<IItem>> Delete(Shared<DynInputDataArrayNode> dynInputDataArrayNode, ScItem* scitem, bool isFirstInput);
  /// Returns the lane below the note's first point.
  int GetAreaIndex(IItem* iitem);
  /// Returns how high the path ends, as a fraction of the whole height.
  float GetMaxHeightPrecent(int beat, int type, int pathIndex);

 private:
  static constexpr int VOS_INPUT_AREA_COUNT = 4, VOS_INPUT_AREA_HEIGHT = 120, EAIT_ConsecutiveHits_IntervalHeight = 170;
  float beatTime = 0.3f;
  Shared<DynInputDataArrayNode> dynInputDataArrayNode;
  bool isFirstInput = false;
  std::vector<Shared<MusicalNote>> musicalNotes;

  // The first two return a free lane, or -1.
  int CheckSafeAreaIndex(int areaIndex, float createTime);
  int GetSafeAreaIndex(int areaIndex, float createTime);
  bool IsInsideSafeArea(int areaIndex, float createTime);
  // These return whether the note has to be dropped.
  bool FirstInput_Ruler(IItem* iitem);
  bool TailInput_Ruler(IItem* iitem, int endtime);
  /// With `isCrossArea`, the note takes up the lane beside it as well.
  void Hold_Ruler(int areaIndex, bool isCrossArea, float safeTime);

  /// Returns when the note is over, in seconds, or 0 for kinds that take up no lane. `pause` is added for notes that last.
  float endOf(IItem& note, float pause);
};

}  // namespace dance
