// A dancer's avatar. Its script class does the work. C++ code finds an object's avatar by this component, on the object itself
// or above it. In a scene file:
//
//   {"class": "DancePlayer", "PlayerSex": 1}
//
// DancePet is a pet on the stage. ControlPlayer is the local player's own avatar, whose script class gets the messages of
// trigger volumes (see engine/physics/triggers.cpp).
#pragma once
#include "foundation/scene/scene_search.h"
#include "luahost/script_class.h"

namespace dance {

class DancePlayer : public LuaBehaviourAll {
  CLASS(DancePlayer, LuaBehaviourAll)
 public:
  DancePlayer() { HOTFIX_NEW(); }

  std::uint8_t PlayerSex = 0;  // numbered as in the scripts
  bool mSexMaleKey = false;
  /// Only stored here: scripts put the model's objects on that layer.
  ELayer get_PlayerLayer() { HOTFIX(get_PlayerLayer); return m_PlayerLayer; }
  void set_PlayerLayer(ELayer value) { HOTFIX(set_PlayerLayer, value); m_PlayerLayer = value; }
  virtual bool IsControlPlayer() { HOTFIX(IsControlPlayer); return false; }

 protected:
  std::string GetLuaScript() override { HOTFIX(GetLuaScript); return "DancePlayer"; }

 private:
  ELayer m_PlayerLayer = ELayer::Default;
};

/// The C++ part of the script component ControlPlayer.
class ControlledPlayer : public DancePlayer {
  CLASS(ControlledPlayer, DancePlayer)
 public:
  bool IsControlPlayer() override { HOTFIX(IsControlPlayer); return true; }
};

}  // namespace dance
