/*
 * Finds the script classes of a timeline track in two steps: ETimelineTrackType turns a type's
 * name into a number, and LuaTrackConfigs uses that number as an index into its rows. The names
 * are in one static map, shared by everything that asks. LuaTrackConfigs::Init reads the rows from
 * BrovaTimelineBridge, so they must be set there before it runs; until then the lookups give their
 * defaults. The two lookups by behaviour search the rows directly and need no number.
 */
#include "luahost/boot/lua_track_configs.h"

namespace dance {

ETimelineTrackType::ETimelineTrackType() {
  // Constructing an object replaces the shared map, and with it any types that were added or
  // overridden before.
  m_ETimelineTrackTypes = make<Map>();
  // Starting at -1 gives "None" the number that also means an unknown name, and the real types 0
  // (TransformTrack) to 7 (LightTrack).
  int id = -1;
  for (const char* name : {"None", "TransformTrack", "ActivationTrack", "ParticleTrack", "AnimationTrack", "VircamTrack",
                           "CriAtomTrack", "BGMTrack", "LightTrack"})
    m_ETimelineTrackTypes->set_Item(name, id++);
  HOTFIX_NEW();
}
int ETimelineTrackType::GetTrackCount() {
  HOTFIX_STATIC(GetTrackCount);
  // "None" is not counted: the constructor's nine names make eight types. Without a map the result
  // is -1.
  return (m_ETimelineTrackTypes ? m_ETimelineTrackTypes->get_Count() : 0) - 1;
}
int ETimelineTrackType::GetIDByName(std::string name) {
  HOTFIX_STATIC(GetIDByName, name);
  const Any id = m_ETimelineTrackTypes ? m_ETimelineTrackTypes->find(name) : Any();
  return id ? id.to<int>() : -1;
}
void ETimelineTrackType::AddTrack(std::string name, int value) {
  HOTFIX(AddTrack, name, value);
  if (m_ETimelineTrackTypes->ContainsKey(name)) return;
  // Raises the value above every number in use, in whatever order the map is walked: with -1 to 7
  // taken, 3 becomes 8, while 20 stays 20. The test for INT_MAX prevents a signed overflow.
  for (auto& [known, id] : m_ETimelineTrackTypes->items)
    if (const int taken = id.to<int>(); value <= taken) value = taken == INT_MAX ? taken : taken + 1;
  m_ETimelineTrackTypes->set_Item(name, value);
}
void ETimelineTrackType::OverrideTrack(std::vector<Shared<LuaTrackInfo>> rows) {
  HOTFIX_STATIC(OverrideTrack, rows);
  if (!m_ETimelineTrackTypes) m_ETimelineTrackTypes = make<Map>();
  m_ETimelineTrackTypes->Clear();
  // An empty row is skipped but still uses up its number, so the others keep matching their row's
  // index: of A, nothing, B, the last gets 2.
  for (int i = 0; i < int(rows.size()); ++i)
    if (auto& row = rows[std::size_t(i)]) m_ETimelineTrackTypes->set_Item(row->LuaTrack, i);
}

LuaTrackConfigs* LuaTrackConfigs::get_Instance() {
  HOTFIX_STATIC(get_Instance);
  static const auto instance = make<LuaTrackConfigs>();
  return instance;
}
void LuaTrackConfigs::Init() {
  HOTFIX(Init);
  // Cleared before the check below, so that without a table no rows of an earlier one remain.
  m_LuaScriptNames.clear();
  auto* const rows = BrovaTimelineBridge::CurLuaTrackInfos.get();
  if (!rows) return;
  // With equal counts the present names stay, and the rows are then matched by position alone: row
  // 0 serves the type numbered 0, whatever its LuaTrack says.
  if (int(rows->LuaTrackInfos.size()) != ETimelineTrackType::GetTrackCount())
    ETimelineTrackType::OverrideTrack(rows->LuaTrackInfos);
  m_LuaScriptNames = rows->LuaTrackInfos;
}

template <class T>
T LuaTrackConfigs::of(const std::string& trackType, T LuaTrackInfo::*field, T otherwise) const {
  const int id = ETimelineTrackType::GetIDByName(trackType);
  // Covers unknown names and "None", both -1, types numbered past the last row, and empty rows.
  if (id < 0 || id >= int(m_LuaScriptNames.size()) || !m_LuaScriptNames[std::size_t(id)]) return otherwise;
  return (*m_LuaScriptNames[std::size_t(id)]).*field;
}
std::string LuaTrackConfigs::GetLusMixer(std::string trackType) {
  HOTFIX(GetLusMixer, trackType);
  return of(trackType, &LuaTrackInfo::LuaMixer);
}
std::string LuaTrackConfigs::GetLuaClip(std::string trackType) {
  HOTFIX(GetLuaClip, trackType);
  return of(trackType, &LuaTrackInfo::LuaClip);
}
std::string LuaTrackConfigs::GetLuaTrack(std::string trackType) {
  HOTFIX(GetLuaTrack, trackType);
  return of(trackType, &LuaTrackInfo::LuaTrack);
}
std::string LuaTrackConfigs::GetLuaBehaviour(std::string trackType) {
  HOTFIX(GetLuaBehaviour, trackType);
  return of(trackType, &LuaTrackInfo::LuaBehaviour);
}
int LuaTrackConfigs::GetClipCaps(std::string trackType) {
  HOTFIX(GetClipCaps, trackType);
  return of(trackType, &LuaTrackInfo::ClipCaps);
}
Color LuaTrackConfigs::GetLuaTrackColor(std::string trackType) {
  HOTFIX(GetLuaTrackColor, trackType);
  Color color = of(trackType, &LuaTrackInfo::TrackColor, Color(1, 1, 1));
  // The row's alpha is ignored; track colors are always opaque.
  color.a = 1;
  return color;
}

// Returns the field of the first row with this behaviour, so when several rows share one, their
// order decides. No match gives an empty text.
std::string LuaTrackConfigs::ofBehaviour(const std::string& luaBehaviour, std::string LuaTrackInfo::*field) const {
  for (auto& row : m_LuaScriptNames)
    if (row && row->LuaBehaviour == luaBehaviour) return (*row).*field;
  return {};
}
// Despite the method's name, the argument is compared with the row's LuaBehaviour and not with its
// LuaClip.
std::string LuaTrackConfigs::GetLuaMixerByClip(std::string luaBehaviour) {
  HOTFIX(GetLuaMixerByClip, luaBehaviour);
  return ofBehaviour(luaBehaviour, &LuaTrackInfo::LuaMixer);
}
std::string LuaTrackConfigs::GetLuaTrackByClip(std::string luaBehaviour) {
  HOTFIX(GetLuaTrackByClip, luaBehaviour);
  return ofBehaviour(luaBehaviour, &LuaTrackInfo::LuaTrack);
}

MEMBERS(ETimelineTrackType) {
  return {METHOD(GetTrackCount), METHOD(GetIDByName), METHOD(OverrideTrack), HIDDEN(AddTrack),
          HIDDEN_FIELD(m_ETimelineTrackTypes), CONSTRUCTOR()};
}
MEMBERS(LuaTrackConfigs) {
  return {READONLY(Instance), METHOD(Init), METHOD(GetLusMixer), METHOD(GetLuaClip), METHOD(GetLuaTrack),
          METHOD(GetLuaBehaviour), METHOD(GetClipCaps), METHOD(GetLuaTrackColor), METHOD(GetLuaMixerByClip),
          METHOD(GetLuaTrackByClip), HIDDEN_FIELD(m_LuaScriptNames), HOST_CONSTRUCTOR};
}

}  // namespace dance
