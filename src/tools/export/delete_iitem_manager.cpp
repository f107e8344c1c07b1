/*
 * Decides for one section which notes stay and on which lane each flies in. Delete takes the notes
 * in the order of the list, turns the first point into a preferred lane, looks for a free one and
 * applies the rules for the first section and for the section's end. Each note it keeps is entered
 * in musicalNotes with the time until which it blocks its lane, and later notes are checked
 * against these entries. Chart times are in milliseconds, and the reckoning is done in seconds.
 */
#include "tools/export/delete_iitem_manager.h"

#include "engine/log.h"
#include "foundation/text/number_text.h"

namespace dance {

namespace {

float secondsOf(int milliseconds) { return float(milliseconds) * 0.001f; }
PItem& firstPoint(const IItem& note) {
  if (note.Ps.empty()) throw std::invalid_argument("the note at " + std::to_string(note.O) + " has no points");
  return *note.Ps.front();
}

}  // namespace

int DeleteIItemManager::GetAreaIndex(IItem* iitem) {
  HOTFIX(GetAreaIndex, iitem);
  // Widened to 64 bits so that the multiplication can't overflow for a large x.
  const std::int64_t x = firstPoint(present(iitem)).x;
  // Lanes are 256 wide and x = 0 is the middle: -512 gives 0, -256 gives 1, 0 gives 2 and 256
  // gives 3. An x further out is clamped to the outer lane.
  return int(std::clamp<std::int64_t>((x * VOS_INPUT_AREA_COUNT + 2048) / 1024, 0, VOS_INPUT_AREA_COUNT - 1));
}

float DeleteIItemManager::GetMaxHeightPrecent(int beat, int type, int pathIndex) {
  HOTFIX(GetMaxHeightPrecent, beat, type, pathIndex);
  // The beat is a count of points from 1, so 3 points use beatNames[2]. Other counts give an empty
  // name, which throws below.
  const std::string name(beat > 0 && beat <= int(std::size(beatNames)) ? beatNames[beat - 1] : "");
  // Uses the tree that Delete stored, so that has to be set before this is called by itself.
  auto& beats = dynInputDataArrayNode->rootNode->beats;
  const auto node = std::ranges::find_if(beats, [&](auto& each) { return each->name == name; });
  if (name.empty() || node == beats.end())
    throw std::out_of_range("there are no note paths for " + std::to_string(beat) + " points");
  auto& path = numbered(numbered((*node)->types, type, "type").paths, pathIndex, "path");
  if (path.points.empty()) throw std::invalid_argument("a path of " + name + " has no points");
  // Heights are in hundredths: a last point with y = 50 gives 0.5.
  return float(path.points.back()->y) / 100;
}

bool DeleteIItemManager::IsInsideSafeArea(int areaIndex, float createTime) {
  HOTFIX(IsInsideSafeArea, areaIndex, createTime);
  // A note that starts exactly at safeTime still finds the lane taken.
  return std::ranges::any_of(
      musicalNotes, [=](auto& each) { return each->areaIndex == areaIndex && each->safeTime >= createTime; });
}
int DeleteIItemManager::GetSafeAreaIndex(int areaIndex, float createTime) {
  HOTFIX(GetSafeAreaIndex, areaIndex, createTime);
  const auto isLane = [](int lane) { return lane >= 0 && lane < VOS_INPUT_AREA_COUNT; };
  if (!isLane(areaIndex)) return -1;
  // The outer lanes have one neighbour only; isLane skips -1 and 4.
  for (const int lane : {areaIndex, areaIndex - 1, areaIndex + 1})
    if (isLane(lane) && IsInsideSafeArea(lane, createTime)) return -1;
  return areaIndex;
}
int DeleteIItemManager::CheckSafeAreaIndex(int areaIndex, float createTime) {
  HOTFIX(CheckSafeAreaIndex, areaIndex, createTime);
  int next = areaIndex;
  // Tries the preferred lane first, then goes up and around: from 2 the order is 2, 3, 0, 1. The
  // inner remainder keeps the addition from overflowing for a huge index.
  for (int i = 0; i < VOS_INPUT_AREA_COUNT; ++i, next = (next % VOS_INPUT_AREA_COUNT + 1) % VOS_INPUT_AREA_COUNT)
    if (const int lane = GetSafeAreaIndex(next, createTime); lane >= 0) return lane;
  return -1;
}

// Sliding notes last longer with the height of their path and the number of points. With O = 1000,
// 3 points, a height of 0.5 and a pause of 1.2, the end is 1 + 0.5 * 3 * 0.3 + 1.2 = 2.65 seconds.
float DeleteIItemManager::endOf(IItem& note, float pause) {
  const float start = secondsOf(note.O);
  if (note.slides()) {
    const int points = int(note.Ps.size());
    return start + GetMaxHeightPrecent(points, note.get_TN(), note.get_PN()) * float(points) * beatTime + pause;
  }
  // A click lasts as long as the note needs to fly the height of the input area, 120 / 414.375 or
  // about 0.29 seconds, and gets no pause.
  if (note.S == "EAIT_Click") return start + float(VOS_INPUT_AREA_HEIGHT) / flySpeedNormal;
  if (note.S == "EAIT_Press") return start + firstPoint(note).T * beatTime + pause;
  return 0;
}

bool DeleteIItemManager::FirstInput_Ruler(IItem* iitem) {
  HOTFIX(FirstInput_Ruler, iitem);
  auto& note = present(iitem);
  // With the default flyTimeNormal of 5.7582, a note at 5758 is dropped and one at 5759 is kept.
  if (secondsOf(note.O) >= flyTimeNormal) return false;
  engine_log::info(note.S + "iitem.O:" + std::to_string(note.O) + " flyTimeNormal:" + Number(flyTimeNormal).toText() +
                   "this.isFirstInput:" + (isFirstInput ? "True" : "False"));
  return true;
}
bool DeleteIItemManager::TailInput_Ruler(IItem* iitem, int endtime) {
  HOTFIX(TailInput_Ruler, iitem, endtime);
  // A note may end exactly with the section. The pause of 1.2 seconds is longer than the one
  // Delete uses for blocking a lane, so the two ends of a note differ.
  return endOf(present(iitem), 1.2f) > secondsOf(endtime);
}
void DeleteIItemManager::Hold_Ruler(int areaIndex, bool isCrossArea, float safeTime) {
  HOTFIX(Hold_Ruler, areaIndex, isCrossArea, safeTime);
  if (!isCrossArea) return;
  const auto taken = make<MusicalNote>();
  // Flips the lowest bit, which pairs lane 0 with 1 and 2 with 3. A slide on lane 0 also takes
  // lane 1, and lane 2 is then blocked as a neighbour of 1.
  taken->areaIndex = areaIndex ^ 1;
  taken->safeTime = safeTime;
  taken->isOccupy = true;
  musicalNotes.push_back(taken);
}

std::vector<Shared<IItem>> DeleteIItemManager::Delete(Shared<DynInputDataArrayNode> dynInputDataArrayNode, ScItem* scitem,
                                                      bool isFirstInput) {
  HOTFIX(Delete, dynInputDataArrayNode, scitem, isFirstInput);
  this->dynInputDataArrayNode = dynInputDataArrayNode;
  this->isFirstInput = isFirstInput;
  // Every section starts with all lanes free.
  musicalNotes.clear();
  std::vector<Shared<IItem>> kept;
  for (auto& each : std::vector(present(scitem).iitems)) {
    auto& note = *each;
    const int lane = CheckSafeAreaIndex(GetAreaIndex(&note), secondsOf(note.O));
    // Dropped notes leave before anything is recorded, so they block no lane and keep their old
    // index.
    if (lane < 0 || (isFirstInput && FirstInput_Ruler(&note)) || TailInput_Ruler(&note, scitem->E)) continue;
    note.index = lane;
    const auto taken = make<MusicalNote>();
    taken->areaIndex = lane;
    taken->iitem = &note;
    // The pause here is 170 / 414.375, about 0.41 seconds, as the gap before the next note.
    taken->safeTime = endOf(note, float(EAIT_ConsecutiveHits_IntervalHeight) / flySpeedNormal);
    if (note.slides()) Hold_Ruler(lane, true, taken->safeTime);
    musicalNotes.push_back(taken);
    kept.push_back(&note);
  }
  return kept;
}

MEMBERS_AS(MusicalNote, "MusicNoteEditorSpace.MusicalNote") {
  return {FIELD(areaIndex), FIELD(iitem), FIELD(safeTime), FIELD(isOccupy), CONSTRUCTOR()};
}
MEMBERS_AS(DeleteIItemManager, "MusicNoteEditorSpace.DeleteIItemManager") {
  return {FIELD(flySpeedNormal), FIELD(flyTimeNormal), METHOD(Delete), METHOD(GetAreaIndex), METHOD(GetMaxHeightPrecent),
          HIDDEN(CheckSafeAreaIndex), HIDDEN(GetSafeAreaIndex), HIDDEN(IsInsideSafeArea), HIDDEN(FirstInput_Ruler),
          HIDDEN(TailInput_Ruler), HIDDEN(Hold_Ruler), HIDDEN_FIELD(VOS_INPUT_AREA_COUNT), HIDDEN_FIELD(VOS_INPUT_AREA_HEIGHT),
          HIDDEN_FIELD(EAIT_ConsecutiveHits_IntervalHeight), HIDDEN_FIELD(beatTime), HIDDEN_FIELD(dynInputDataArrayNode),
          HIDDEN_FIELD(isFirstInput), HIDDEN_FIELD(musicalNotes), CONSTRUCTOR()};
}

}  // namespace dance
