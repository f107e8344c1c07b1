// The table of track types: which script classes play a track, by the type that is stored with it.
#pragma once
#include "engine/binding/map.h"
#include "luahost/boot/timeline_bridge.h"

namespace dance {

/// The numbers of the track types; each is the index of the type's row in LuaTrackConfigs. The constructor sets up eight types.
/// LuaTrackConfigs replaces them when it has another number of rows: then each type has the name of its row's LuaTrack.
class ETimelineTrackType : public Object {
  CLASS(ETimelineTrackType, Object)
 public:
  ETimelineTrackType();
  static int GetTrackCount();
  static int GetIDByName(std::string name);
  static void OverrideTrack(std::vector<Shared<LuaTrackInfo>> rows);

 protected:
  virtual void AddTrack(std::string name, int value);

 private:
  inline static Shared<Map> m_ETimelineTrackTypes = make<Map>();
};

class LuaTrackConfigs : public Object {
  CLASS(LuaTrackConfigs, Object)
 public:
  LuaTrackConfigs() { HOTFIX_NEW(); }
  static LuaTrackConfigs* get_Instance();
  /// Takes the rows that the package launch has set.
  void Init();

  // Empty, 0 or white for a type without a row.
  std::string GetLusMixer(std::string trackType);
  std::string GetLuaClip(std::string trackType);
  std::string GetLuaTrack(std::string trackType);
  std::string GetLuaBehaviour(std::string trackType);
  int GetClipCaps(std::string trackType);
  Color GetLuaTrackColor(std::string trackType);
  std::string GetLuaMixerByClip(std::string luaBehaviour);
  std::string GetLuaTrackByClip(std::string luaBehaviour);

 private:
  /// A field of the type's row, or `otherwise` when there is no such row.
  template <class T>
  T of(const std::string& trackType, T LuaTrackInfo::*field, T otherwise = {}) const;
  std::string ofBehaviour(const std::string& luaBehaviour, std::string LuaTrackInfo::*field) const;

  std::vector<Shared<LuaTrackInfo>> m_LuaScriptNames;
};

}  // namespace dance
