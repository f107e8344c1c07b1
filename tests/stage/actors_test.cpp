// Avatars as the scripts know them, and who comes into their trigger volumes.
#include "engine/physics/character_controller.h"
#include "luahost/lua_mgr.h"
#include "stage/actors/dance_player.h"
#include "ui/script_side.h"

namespace dance {
namespace {

// Puts colliders with small Lua classes on them into a scene, moves them, and compares what the
// scripts said with the expected words. shape() builds an object and makes it a Lua global under
// its name, and step() runs one frame and takes the words spoken since the last take. The order of
// words is part of the expectation. Other tests cover the local player, presses on pets, scripts
// made on request and asset requests.
struct Actors : ScriptSide {
  void SetUp() override {
    ScriptSide::SetUp();
    LuaBehaviourMgr::get_Instance()->m_IsInit = true;
    // Calling a class gives a new empty table that looks its functions up in the shared one. A
    // function that is left out is therefore nil, which is how tests make scripts that don't react
    // to an event.
    lua(R"(
      H = Host
      function class(functions) return setmetatable({}, {__call = function() return setmetatable({}, {__index = functions}) end}) end
      ControlPlayer = class{OnTriggerEnter = function(self, other) say('+' .. other.sceneObject.name) end,
                            OnTriggerExit = function(self, other) say('-' .. other.sceneObject.name) end}
      DancePlayer, DancePet = class{}, class{})");
  }
  void TearDown() override {
    ScriptSide::TearDown();
    // The flag sits on the shared manager and not on the fixture, so it is put back for the tests
    // that follow.
    LuaBehaviourMgr::get_Instance()->m_IsInit = false;
  }
  template <class Shape>
  static Shape& shape(const char* name, const char* actor, Vector3 place, bool trigger) {
    auto& object = SceneObject::create(name);
    object.get_transform()->set_localPosition(place);
    auto& shape = object.add<Shape>();
    shape.isTrigger = trigger;
    // The script comes last, when the place and the trigger flag are already set. A null actor
    // leaves a bare collider that takes part in events but says nothing itself.
    if (actor) object.add(*ClassRegistry::find(actor));
    setGlobal(name, &object);
    return shape;
  }
  static std::string step() {
    Engine::runFrame(0.021);
    return take();
  }
};

TEST_F(Actors, HearWhoComesIntoATriggerVolume) {
  auto& me = shape<CharacterController>("me", "ControlPlayer", {0, 0, 0}, false);
  auto& zone = shape<BoxCollider>("zone", nullptr, {5, 0, 0}, true);
  auto& aura = shape<BoxCollider>("aura", "ControlPlayer", {0, 0, 9}, true);
  // Turned by 45 degrees, the unit box points an edge at the aura: 12 - 0.707 = 11.29. Its
  // bounding box would be wider than the box itself, which the move past the edge below relies on.
  shape<BoxCollider>("wall", nullptr, {0, 0, 12}, false).get_transform()->set_localEulerAngles({0, 45, 0});
  shape<BoxCollider>("button", nullptr, {0, 0, 9}, true).owner().set_layer(5);
  shape<BoxCollider>("floor", nullptr, {0, -0.5f, 0}, false);
  const auto move = [](Collider& c, Vector3 to) {
    c.get_transform()->set_localPosition(to);
    return step();
  };
  // Two overlaps stay silent here: the button shares the aura's place but is on layer 5, and the
  // floor touches a controller when neither of them is a trigger.
  EXPECT_EQ(step(), "");
  EXPECT_EQ(move(me, {4.1f, 0, 0}), "+zone");
  // The controller stays inside the zone while it is switched off and on again, and neither change
  // may count as leaving or entering.
  for (const bool walks : {false, true}) {
    me.set_enabled(walks);
    EXPECT_EQ(step(), "");
  }
  // The aura reaches half a unit ahead, to 11.2 here and to 11.4 in the next move, on either side
  // of 11.29.
  EXPECT_EQ(move(aura, {0, 0, 10.7f}), "") << "the wall's nearest edge is at 11.29";
  EXPECT_EQ(move(aura, {0, 0, 10.9f}), "+wall");
  // The aura now spans x from 0.2 and reaches z 11.4, where the turned wall is only 0.107 wide to
  // each side. A test against the wall's bounding box, 0.707 to each side, would still report
  // contact.
  EXPECT_EQ(move(aura, {0.7f, 0, 10.9f}), "-wall") << "past the edge";
  // The aura hears "me" and the zone, and "me" hears the aura. The zone isn't announced to "me"
  // again, as it has been inside since the first move. Aura and zone merely touch, at x 4.5, and
  // that counts.
  EXPECT_EQ(move(aura, {4, 0, 0}), "+me +aura +zone");
  // Both visitors are told when the zone is switched off, hence two words. Destroying the aura
  // afterwards tells nobody.
  zone.owner().SetActive(false);
  EXPECT_EQ(step(), "-zone -zone");
  SceneObject::destroyAtOnce(&aura.owner());
  EXPECT_EQ(step(), "");
}

TEST_F(Actors, MayEndTheirVisitorsAndThemselves) {
  shape<BoxCollider>("guest", "ControlPlayer", {0, 0, 0}, true);
  // The guest already has its script from the earlier class, so only the host gets this one.
  // Redefining the global doesn't change objects that were made before.
  lua("ControlPlayer = class{OnTriggerEnter = function(self, other) say('+') H.GlobalFunction.DestroyObject(guest, true, false) end}");
  shape<BoxCollider>("host", "ControlPlayer", {0.5f, 0, 0}, true);
  shape<BoxCollider>("zone", nullptr, {0, 0, 0}, true);
  // The guest says "+host", and the host says "+" once for the guest and once for the zone. The
  // guest's own "+zone" is missing because it is destroyed while the events are still being given
  // out.
  EXPECT_EQ(step(), "+host + +");
  EXPECT_FALSE(SceneObject::find("guest"));
}

TEST_F(Actors, SayWhoIsTheLocalPlayer) {
  // The cast needs all three classes to derive from DancePlayer. Only ControlPlayer answers true,
  // both to Lua and to C++.
  for (auto& [kind, mine] : {std::pair{"DancePlayer", "false"}, {"DancePet", "false"}, {"ControlPlayer", "true"}}) {
    auto& actor = static_cast<DancePlayer&>(*SceneObject::create("actor").add(*ClassRegistry::find(kind)));
    setGlobal("actor", &actor);
    EXPECT_EQ(lua("actor.PlayerLayer = H.ELayer.UI3D actor:InitPlayerBones() actor:IsControlPlayer()"
                  "return actor:IsControlPlayer(), actor:GetLuaScriptTypeName(), actor.PlayerLayer"),
              std::string(mine) + " " + kind + " UI3D");
    EXPECT_EQ(actor.IsControlPlayer(), std::string_view(mine) == "true");
  }
  // The actor is the ControlPlayer from the loop's last round. The new IsControlPlayer negates
  // what H.base gives, so the expected true means that H.base gave false, unlike the class's own
  // answer. Replacing a get_ function also changes what the property of that name reads.
  EXPECT_EQ(lua("p = H.PlayerControl.GetInstance() before = p.ControlPlayer == nil "
                "H.replace(H.PlayerControl, 'get_ControlPlayer', function() return actor end) "
                "H.replace(H.ControlPlayer, 'IsControlPlayer', function(self) return not H.base(H.ControlPlayer, 'IsControlPlayer')(self) end) "
                "H.replace(H.AnimationClipManager, 'get_Instance', function() end) "  // as if there were no manager
                "return before, p.ControlPlayer == actor, p:GetControlPlayerCharId(), actor:IsControlPlayer(), H.AnimationClipManager.Instance"),
            "true true 0 true nil");
}

TEST_F(Actors, PetsComeIntoZonesAndUnderHands) {
  lua(R"(
    PetTriggerEvent = class{OnTriggerEnter = function(self, other) say('+' .. other.sceneObject.name) end}
    PetPlay_ThrowBall = class{OnPress = function(self, pressed) say('throw' .. tostring(pressed)) end}
    TouchPetPress = class{OnReleasePet = function(self, pressed) say('release' .. tostring(pressed)) end})");
  auto& pet = shape<BoxCollider>("pet", "DancePet", {5, 0, 0}, false);
  auto& zone = shape<BoxCollider>("zone", "PetTriggerEvent", {0, 0, 0}, true).owner();
  EXPECT_EQ(step(), "");
  pet.get_transform()->set_localPosition({});
  EXPECT_EQ(step(), "+pet");
  pet.get_transform()->set_localPosition({5, 0, 0});
  // Leaving calls for OnTriggerExit, which this class lacks, and a missing function is passed over
  // without an error.
  EXPECT_EQ(step(), "") << "its script has nothing for that";
  setGlobal("event", zone.component(*ClassRegistry::find("PetTriggerEvent")));
  // The number is 2^53 + 1, which a double can't hold, so it comes back whole only if it stays an
  // integer all the way.
  EXPECT_EQ(lua("event.CharId = 9007199254740993 return event.CharId"), "9007199254740993");

  zone.add(*ClassRegistry::find("PetPlay_ThrowBall"));
  setGlobal("hand", zone.add(*ClassRegistry::find("TouchPetPress")));
  zone.send("OnPress", true);
  zone.send("OnPress", false);
  // TouchPetPress has no OnPressPet in its script, so only the release is heard.
  lua("hand:OnPressPet(true) hand:OnReleasePet(false)");
  EXPECT_EQ(take(), "throwtrue throwfalse releasefalse");
}

TEST_F(Actors, GuidesOfPetsHaveAScriptOnlyWhenAsked) {
  lua(R"(
    PetTaskGuideUIItem = class{Awake = function() say('awake') end, Start = function() say('start') end,
                               OnDestroy = function() say('end') end}
    H.replace(H.PetTaskGuideUIItem, 'Dispose', function() say('released') end))");
  // Without the call the item has no script, and even its end is silent. With it, Awake runs
  // before Start, and the replaced Dispose speaks in place of the script's OnDestroy.
  for (auto& [code, says] : {std::pair{"", ""}, {"item:InitFromLuaGet()", "awake start released"}}) {
    auto& item = *SceneObject::create("Item").add(*ClassRegistry::find("PetTaskGuideUIItem"));
    setGlobal("item", &item);
    lua(code);
    Engine::runFrame(0.021);
    SceneObject::destroyAtOnce(&item);
    EXPECT_EQ(take(), says);
  }
}

TEST_F(Actors, WaitForBundlesInEitherWay) {
  // The wrapper first answers from the request it holds, and with none it is not done and has no
  // assets. Once isSync is set it looks only at its own isSyncDone and allSyncAssets, so a
  // finished request no longer counts. Lua's first element is read back at index 0.
  EXPECT_EQ(lua(R"(
    local x, asked = H.AssetBundleRequestX(), H.AssetRequest()
    local a, b = x.isDone, x.allAssets
    x.assetBundleRequest = asked
    local c = x.isDone
    asked.isDone, asked.allAssets = true, {'model'}
    local d, e = x.isDone, x.allAssets[0]
    x.isSync = true
    local f, g = x.isDone, x.allAssets
    x.isSyncDone, x.allSyncAssets = true, {1, 2}
    return a, b, c, d, e, f, g, x.isDone, x.allAssets.Count)"),
            "false nil false true model false nil true 2");
}

}  // namespace
}  // namespace dance
