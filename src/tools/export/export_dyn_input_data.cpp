/*
 * Runs the export passes over whole folders of charts. Each pass lists its files and gives
 * exportAll a change to make to every song; exportAll reads a chart through the ChartFile methods,
 * applies the change and writes the result to the export folder. There are two changes:
 * choosePaths picks a type and a path for sliding notes from the song's curve, and placeNotes
 * drops notes and assigns lanes. Paths have to be chosen before notes are placed, because the
 * length of a sliding note depends on its path.
 */
#include "tools/export/export_dyn_input_data.h"

#include <cmath>
#include <filesystem>

#include "engine/guard_call.h"
#include "engine/system_facts.h"
#include "foundation/text/replace.h"

namespace dance {

namespace {

// Ends with a slash, so that file names can be appended directly.
std::string chartFolder(const char* name) { return systemFacts.dataPath + "/ResData/ResTxtData/" + name + "/"; }
std::string exportFolder() { return chartFolder("VosMusicData"); }

// The list is complete before the export starts, so files written to the same folder during a pass
// aren't picked up by it. Subfolders aren't searched.
std::vector<std::string> chartsIn(const std::string& folder) {
  std::vector<std::string> files;
  guardCall([&] {
    for (auto& entry : std::filesystem::directory_iterator(folder))
      if (entry.is_regular_file() && entry.path().extension() == ".txt") files.push_back(entry.path());
  });
  return files;
}

/// Maps `part`, from 0 to 1, to the nearest of `count` indices. A tie goes to the even one.
int nearest(float part, std::size_t count) { return int(std::nearbyint(part * float(count - 1))); }

}  // namespace

ExportDynInputData::ExportDynInputData(Shared<DynInputDataArrayNode> dynInputDataArrayNode, VOSModelAnimationCurve* aniCurve)
    : dynInputDataArrayNode(dynInputDataArrayNode), vosModelaniCurve(aniCurve) {
  HOTFIX_NEW(dynInputDataArrayNode, aniCurve);
}

// ---- type and path

void ExportDynInputData::SetCurve(int soundid) {
  HOTFIX(SetCurve, soundid);
  const auto& curves = vosModelaniCurve->curves->items;
  // Songs share the curves in turn: with 10 curves, song 2048 uses number 8. The test for an empty
  // list avoids a division by zero, and a negative remainder is refused below.
  const int number = curves.empty() ? -1 : soundid % int(curves.size());
  if (number < 0) throw std::invalid_argument("there is no curve for song " + std::to_string(soundid));
  aniCurve = curves[std::size_t(number)];
}

// Needs the curve that SetCurve chose. A note at 1000 in a song of 4000 is looked up at 0.25, and
// a song without length at 0.
float ExportDynInputData::GetPrecent(int currentTime, int totalTime) {
  HOTFIX(GetPrecent, currentTime, totalTime);
  const float value = aniCurve->Evaluate(totalTime ? float(currentTime) / float(totalTime) : 0);
  // Keeps the result within 0 to 1, as nearest expects. The comparison is false for a NaN, which
  // therefore becomes 0 too.
  return value > 0 ? std::min(value, 1.f) : 0;
}

void ExportDynInputData::GetTypeAndPath(int beat, InItem* initem, IItem* iitem) {
  HOTFIX(GetTypeAndPath, beat, initem, iitem);
  auto& note = present(iitem);
  // Set first so that both numbers count as set and are written, even when there are no types or
  // paths to choose from.
  note.set_TN(0);
  note.set_PN(0);
  const float part = GetPrecent(note.O, present(initem).TL);
  // Here the beat is a place in the list, one less than the number of points. The node is held
  // because a replaced set_TN could change the tree.
  const Shared<BeatNode> node = &numbered(dynInputDataArrayNode->rootNode->beats, beat, "beat");
  const auto& types = node->types;
  // Has to come before nearest, which subtracts 1 from an unsigned count.
  if (types.empty()) return;
  // With 4 types, a part of 0.4 gives 1.2 and so type 1, while 0.5 gives 1.5, a tie that goes to
  // 2.
  note.set_TN(nearest(part, types.size()));
  const auto& paths = numbered(types, note.get_TN(), "type").paths;
  if (!paths.empty()) note.set_PN(nearest(part, paths.size()));
}

void ExportDynInputData::SetTypeAndPath(InItem* initem, ScItem* scitem) {
  HOTFIX(SetTypeAndPath, initem, scitem);
  for (auto& note : std::vector(present(scitem).iitems)) {
    SetCurve(present(initem).Id);
    // Other notes, and slides with a single point, keep the numbers they were read with.
    if (note->slides() && note->Ps.size() > 1) GetTypeAndPath(int(note->Ps.size()) - 1, initem, note);
  }
}

void ExportDynInputData::choosePaths(MuItem& song) {
  const auto information = song.inItem;  // a replacement may remove it from the song
  for (auto& section : std::vector(song.scItems)) SetTypeAndPath(information, section);
}

// ---- lanes

int ExportDynInputData::DeleteInValidIItem(InItem* initem, ScItem* scitem, bool isFirstInput) {
  HOTFIX(DeleteInValidIItem, initem, scitem, isFirstInput);
  auto& notes = present(scitem).iitems;
  engine_log::info("OriginalCount:" + std::to_string(notes.size()));
  const auto manager = deleteIItemManager;  // a replacement may clear the field
  // Replaces the section's list, so dropped notes are gone from the chart that is written next.
  notes = manager->Delete(dynInputDataArrayNode, scitem, isFirstInput);
  engine_log::info("NormalCount:" + std::to_string(notes.size()));
  return int(notes.size());
}

void ExportDynInputData::placeNotes(MuItem& song, bool isTest) {
  int count = 0;
  bool isFirst = true;
  for (auto& section : std::vector(song.scItems)) {
    if (isTest) engine_log::info(std::string(50, '='));
    // Only the first section gets true, even if it has no notes.
    count += DeleteInValidIItem(song.inItem, section, std::exchange(isFirst, false));
  }
  // The count in the song's information has to match the notes that are left over all sections.
  song.inItem->CN = count;
}

// ---- the passes

void ExportDynInputData::exportAll(const std::vector<std::string>& files, const std::function<void(MuItem& song)>& change) {
  std::size_t written = 0;
  for (auto& file : files) {
    const std::string name = std::filesystem::path(file).filename();
    engine_log::info(exportFolder() + name);
    guardCall([&] {
      Read(file);
      // The file is written after all its songs have been changed, so an exception in one of them
      // leaves the target file as it was.
      for (auto& song : std::vector(dynInputDataArray->muItems)) change(*song);
      // A name with "Dynamic" becomes one with "Vos". Names from the export folder itself normally
      // lack it, and those files are overwritten in place.
      Write(exportFolder() + replaced<char>(name, "Dynamic", "Vos"));
      // Comes last, so that a chart that failed on the way isn't counted in the final message.
      ++written;
    }, file);
  }
  engine_log::info(std::to_string(written) + " of " + std::to_string(files.size()) + " charts are exported");
}

void ExportDynInputData::BatchExport() {
  HOTFIX(BatchExport);
  exportAll(chartsIn(chartFolder("DynamicMusicData")), [this](MuItem& song) { choosePaths(song); });
}
void ExportDynInputData::BatchDeleteExport() {
  HOTFIX(BatchDeleteExport);
  // Works on the charts that BatchExport wrote, which already have their types and paths.
  exportAll(chartsIn(exportFolder()), [this](MuItem& song) { placeNotes(song, false); });
}
void ExportDynInputData::OneKeyBatchExport() {
  HOTFIX(OneKeyBatchExport);
  // Does both steps in one pass, from a folder of its own.
  exportAll(chartsIn(chartFolder("DynamicMusicDataTemp")), [this](MuItem& song) {
    choosePaths(song);
    placeNotes(song, false);
  });
}
void ExportDynInputData::TestDeleteMusicalNote() {
  HOTFIX(TestDeleteMusicalNote);
  // Handles one fixed chart in the export folder and replaces it there, as BatchDeleteExport
  // would. The flag only adds a dividing line to the log before each section.
  exportAll({exportFolder() + "VosMusicData_2048_TxtPKG.txt"}, [this](MuItem& song) { placeNotes(song, true); });
}

MEMBERS_AS(ExportDynInputData, "MusicNoteEditorSpace.ExportDynInputData") {
  return {METHOD(BatchExport), METHOD(BatchDeleteExport), METHOD(OneKeyBatchExport), METHOD(TestDeleteMusicalNote),
          HIDDEN(SetCurve), HIDDEN(GetPrecent), HIDDEN(GetTypeAndPath), HIDDEN(SetTypeAndPath), HIDDEN(DeleteInValidIItem),
          HIDDEN_FIELD(dynInputDataArrayNode), HIDDEN_FIELD(vosModelaniCurve), HIDDEN_FIELD(aniCurve),
          HIDDEN_FIELD(deleteIItemManager), CONSTRUCTOR(Shared<DynInputDataArrayNode>, VOSModelAnimationCurve*)};
}

}  // namespace dance
