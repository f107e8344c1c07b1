// A dancer's avatar. What it does is the work of its script class; host code finds an avatar by this component on an
// object or above it. In a scene file:
//
//   {"class": "DancePlayer", "PlayerSex": 1}
//
// DancePet is a pet on the stage, ControlPlayer the local player's own avatar, whose script class hears who comes into its
// trigger volumes (see engine/physics/triggers.cpp).
#pragma once
#include "foundation/scene/scene_search.h"
#include "luahost/screen_class.h"

namespace dance {

class DancePlayer : public LuaBehaviourAll {
  CLASS(DancePlayer, LuaBehaviourAll)
 public:
  DancePlayer() { HOTFIX_NEW(); }

  std::uint8_t PlayerSex = 0;  // as the scripts count
  bool mSexMaleKey = false;
  /// Only kept: scripts put the model's objects on the layer.
  ELayer get_PlayerLayer() { HOTFIX(get_PlayerLayer); return m_PlayerLayer; }
  void set_PlayerLayer(ELayer value) { HOTFIX(set_PlayerLayer, value); m_PlayerLayer = value; }
  virtual bool IsControlPlayer() { HOTFIX(IsControlPlayer); return false; }

 protected:
  std::string GetLuaScript() override { HOTFIX(GetLuaScript); return "DancePlayer"; }

 private:
  ELayer m_PlayerLayer = ELayer::Default;
};

/// What the script component ControlPlayer does itself.
class ControlledPlayer : public DancePlayer {
  CLASS(ControlledPlayer, DancePlayer)
 public:
  bool IsControlPlayer() override { HOTFIX(IsControlPlayer); return true; }
};

}  // namespace dance
