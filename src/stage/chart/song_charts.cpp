/*
 * Loads the songs of a chart from XML and prints them as a Lua chunk that builds them again, with
 * one pair of templates for both games. Parsing goes from the root element through its Mu elements
 * to the rows of each record. The song queries then look into the resulting lists, where a missing
 * list or entry gives a default instead of an error.
 */
#include "stage/chart/song_charts.h"

namespace dance {

namespace {

template <class T>
void readSongs(const std::string& content, XMLParser& parser, const char* root, Shared<List<Shared<T>>>& songs) {
  // Empty content is no error and keeps the songs already loaded. The assignment comes last, so an
  // exception before it keeps them too.
  if (content.empty()) return;
  const auto document = parser.Parse(content);
  const Shared<XMLNode> top = document ? document->GetNode(std::string(root) + ">0") : nullptr;
  if (!top) throw std::invalid_argument(std::string("a chart without ") + root);
  songs = listOf(top->GetValueList<Shared<T>>("Mu", &T::ParseXMLCallback));
}

template <class T>
void writeSongs(TextWriter* sw, const Shared<List<Shared<T>>>& songs, int locals) {
  auto& to = present(sw);
  to.WriteLine("local a = {}");
  to.WriteLine("function a:Read()");
  std::string all = "local";
  // With `locals` 3 this gives "local v0, v1, v2". The count must exceed every number that the
  // rows use, or the chunk would assign globals.
  for (int i = 0; i < locals; ++i) all += " " + chart::local(i) + (i + 1 < locals ? "," : "");
  to.WriteLine(all);
  to.WriteLine("v0=System.Array(" + std::string(classOf<T>().name) + ")");
  // Each song adds itself to v0 before the next one reuses v1. The loop runs over a copy, so the
  // list may change meanwhile. Without a list, Read returns an empty array.
  if (songs)
    for (const auto& song : std::vector(songs->items)) present(song.get()).WriteToLua(sw, "v1", "v0");
  to.WriteLine("return v0");
  to.WriteLine("end");
  to.WriteLine("return a");
}

template <class T>
T* at(const Shared<List<Shared<T>>>& list, int index) {
  // A negative index turns into a huge unsigned one, so the one comparison rejects it too. The
  // entry itself may still be null.
  return list && std::size_t(index) < list->items.size() ? list->items[std::size_t(index)].get() : nullptr;
}
template <class T>
int count(const Shared<List<T>>& list) {
  return list ? list->get_Count() : 0;
}

}  // namespace

int DynInputData::GetDanceAnimId(int iAnimIndex, int iDanceDataIndex) {
  HOTFIX(GetDanceAnimId, iAnimIndex, iDanceDataIndex);
  auto* move = at(iDanceDataIndex ? vDanceData2 : vDanceData, iAnimIndex);
  return move ? move->nId : 1001;
}
int DynInputData::GetSectionCount() {
  HOTFIX(GetSectionCount);
  return count(vSection);
}
int DynInputData::GetAnimCount(int iDanceDataIndex) {
  HOTFIX(GetAnimCount, iDanceDataIndex);
  return count(iDanceDataIndex ? vDanceData2 : vDanceData);
}

// False for a missing section, whatever the type.
bool TrdInputData::isSection(int index, ESectionType type) const {
  auto* section = at(vSection, index);
  return section && section->eType == type;
}
bool TrdInputData::IsRestSection(int iIndex) {
  HOTFIX(IsRestSection, iIndex);
  return isSection(iIndex, ESectionType::ESectionType_Rest);
}
bool TrdInputData::IsShowTimeSection(int iIndex) {
  HOTFIX(IsShowTimeSection, iIndex);
  return isSection(iIndex, ESectionType::ESectionType_ShowTime);
}
// The first note of the first section answers for the whole song. 4 stands in for a missing
// section or note, but not for a note whose nBPC is 0.
int TrdInputData::GetPhaseBeats() {
  HOTFIX(GetPhaseBeats);
  auto* section = at(vSection, 0);
  auto* note = section ? at(section->vInput, 0) : nullptr;
  return note ? note->nBPC : 4;
}

void DynInputDataArray::ParseXML(std::string content) {
  HOTFIX(ParseXML, content);
  readSongs(content, *xmlParser, "DynInputDataArray", vDynInputData);
}
void DynInputDataArray::WriteToLua(TextWriter* sw) {
  HOTFIX(WriteToLua, sw);
  // Max follows the last name, so it is the number of locals: 23, v0 to v22. New names must go
  // before it, and the numbers in rows() must still match.
  writeSongs(sw, vDynInputData, int(EWriteToLuaVarIndex::Max));
}
void TrdInputDataArray::ParseXML(std::string content) {
  HOTFIX(ParseXML, content);
  readSongs(content, *xmlParser, "TrdInputDataArray", vTrdInputData);
}
void TrdInputDataArray::WriteToLua(TextWriter* sw) {
  HOTFIX(WriteToLua, sw);
  writeSongs(sw, vTrdInputData, int(EWriteToLuaVarIndexTrd::Max));
}

// The members come from rows(), so a field added there reaches scripts without a change here.
CHART_RECORD(ActiveInputPoint);
CHART_RECORD(ActiveNoteInputData);
CHART_RECORD(TradeInputPoint);
CHART_RECORD(ActiveDance);
CHART_RECORD(ActiveFunc);
CHART_RECORD(TradeFunc);
CHART_RECORD(CameraData);
CHART_RECORD(DynBossSkillData);
CHART_RECORD(TrdBossSkillData);
CHART_RECORD(ActiveMusicInfo);
CHART_RECORD(TradeMusicInfo);
CHART_RECORD(ActiveSectionInfo);
CHART_RECORD(TradeSectionInfo);
// vStateDataArray has no row, so it is named here, and neither ParseXML nor WriteToLua touches it.
CHART_RECORD(DynInputData, FIELD(vStateDataArray), METHOD(GetDanceAnimId), METHOD(GetSectionCount), METHOD(GetAnimCount));
CHART_RECORD(TrdInputData, METHOD(IsRestSection), METHOD(IsShowTimeSection), METHOD(GetPhaseBeats));

MEMBERS(StateData) { return {FIELD(nOffset), FIELD(nState), CONSTRUCTOR()}; }
MEMBERS(DynInputDataArray) {
  return {FIELD(vDynInputData), HIDDEN_FIELD(xmlParser), METHOD(ParseXML), METHOD(WriteToLua), CONSTRUCTOR()};
}
MEMBERS(TrdInputDataArray) {
  return {FIELD(vTrdInputData), HIDDEN_FIELD(xmlParser), METHOD(ParseXML), METHOD(WriteToLua), CONSTRUCTOR()};
}

}  // namespace dance
