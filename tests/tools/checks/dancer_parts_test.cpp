/*
 * Builds small scenes of dancers, calls the script tool's Close and Open methods through Lua, and
 * compares the names of the switched-off objects with what is expected. The Lua global `tool`, set
 * anew before each test, is the one way to the tool. Names come in scene order, so the order in
 * which dancers and parts are created is part of each expected string.
 */
#include "engine/drawing/particles/particle_system.h"
#include "stage/actors/dance_player.h"
#include "ui/script_side.h"

namespace dance {
namespace {

struct DancerParts : ScriptSide {
  static SceneObject& dancer(const char* name, const char* kind, std::initializer_list<const char*> parts) {
    auto& object = SceneObject::create(name);
    object.add(*ClassRegistry::find(kind));
    for (const char* each : parts) SceneObject::create(each, &object);
    return object;
  }
  /// Returns the names of all objects that are switched off.
  static std::string off() {
    std::string names;
    for (auto* top : Engine::roots())
      for (auto* each : top->tree())
        if (!each->get_activeSelf()) names += each->get_name() + " ";
    return names;
  }
  void SetUp() override {
    ScriptSide::SetUp();
    lua("tool = Host.GroundRommTool.Insance");
  }
};

TEST_F(DancerParts, AreHiddenAndShownOnAllDancers) {
  // CreatePlayer_2 is off from the start and so appears in each result, yet its hair is switched
  // too. Statue has the component but not the name, and its s_hair_3 stays on.
  dancer("CreatePlayer_1", "DancePlayer", {"g_hair_1", "g_ub_1", "g_ubl_1", "g_db_1", "g_foot_1", "root_hip", "top_1", "parpkg_1"});
  dancer("CreatePlayer_2", "DancePlayer", {"b_hair_2"}).SetActive(false);
  dancer("CreatePlayer_me", "ControlPlayer", {"Bip01 L Hand"});
  dancer("Statue", "DancePlayer", {"s_hair_3"});
  const std::pair<const char*, const char*> cases[] = {
      {"Hair", "g_hair_1 CreatePlayer_2 b_hair_2 "},
      {"Body", "g_ub_1 CreatePlayer_2 "},
      {"Hand", "g_ubl_1 CreatePlayer_2 Bip01 L Hand "},
      {"Leg", "g_db_1 CreatePlayer_2 "},
      {"Shoes", "g_foot_1 CreatePlayer_2 "},
      {"Wing", "root_hip CreatePlayer_2 "},
      {"Head", "top_1 CreatePlayer_2 "},
      {"AllAvatarEffect", "parpkg_1 CreatePlayer_2 "},
  };
  for (auto& [part, want] : cases) {
    EXPECT_EQ(lua("tool:Close" + std::string(part) + "()"), "");
    EXPECT_EQ(off(), want);
    lua("tool:Open" + std::string(part) + "()");
    EXPECT_EQ(off(), "CreatePlayer_2 ") << part;
  }
  lua("tool:CloseAllModel()");
  EXPECT_EQ(off(), "CreatePlayer_1 CreatePlayer_2 ") << "never the player's own";
  // This also switches on CreatePlayer_2, which was off before CloseAllModel.
  lua("tool:OpenAllModel()");
  EXPECT_EQ(off(), "");
}

TEST_F(DancerParts, ParticlesGoOneByOne) {
  EXPECT_EQ(lua("return tool:GetParticleSystemCount(), tool:CloseOneParticle(), tool:OpenOneParticle()"), "0 0 0");
  for (auto* each : dancer("CreatePlayer_1", "DancePlayer", {"parpkg_1", "parpkg_2", "parpkg_3"}).children()) each->add<ParticleSystem>();
  // Closing returns how many are still on: 3, then 2, then 1.
  EXPECT_EQ(lua("return tool:GetParticleSystemCount(), tool:CloseOneParticle(), tool:CloseOneParticle()"), "3 2 1");
  EXPECT_EQ(off(), "parpkg_1 parpkg_2 ");
  EXPECT_EQ(lua("return tool:OpenOneParticle()"), "2");
  EXPECT_EQ(off(), "parpkg_1 ") << "from the back";
}

}  // namespace
}  // namespace dance
