// The city on the player's card, from the phone's answer to the scripts.
#include "engine/engine.h"
#include "engine/system_facts.h"
#include "luahost/lua_mgr.h"
#include "platform/android/fake_host.h"
#include "script.h"

namespace dance {
namespace {

// Lets the CityEditorCtrl component ask a faked phone for its place. What the component hands to
// the scripts is gathered in the global `sent`, and what it keeps for itself is read back from the
// static fields of its class. The phone's answer is posted while the request is being made and
// arrives with the next frame, so a test can look at the state in between.
struct CityOfTheCard : testing::Test {
  void SetUp() override {
    vm::close();
    LuaBehaviourMgr::get_Instance()->m_IsInit = true;
    // say() puts a space after each value, which is why expected texts end in one. It walks its
    // values with ipairs, so a nil would cut off whatever follows it.
    lua(R"(sent = ''
      function say(...)
        for _, value in ipairs{...} do sent = sent .. tostring(value) .. ' ' end
      end
      package.preload['Lua.Loader.LuaClassMgr'] = function() LuaClassMgr = {
        GetBusinessCardMgr = function() return {SendBusinessCardLoacationMsg = function(...) say('send', ...) end} end,
        GetDataLoader = function() return {GetGDApiKey = function() return 'key' end} end} end
      CityEditorCtrl = setmetatable({}, {__call = function() return {ServiceDisallowed = function() say('not here') end} end})
      Host.replace(Host.ClientNetwork, 'IsConnected', function() return connected end)
      Host.replace(Host.PlayerControl, {
        get_ControlPlayer = function() return player end, GetControlPlayerCharId = function() return id end})
      Host.replace(Host.CityEditorCtrl, 'get_isBusinessCardEditNow', function() return editing end)
      Host.replace(Host.MessageBox, 'CreateTipIdBox', function(_, ...) say('tip', ...) end)
      Host.CoreLocationAndroid.plugIn = nil)");
    SceneObject::create("ClientNetwork", &SceneObject::create("CommonScript")).add(*ClassRegistry::find("ClientNetwork"));
    setGlobal("player", SceneObject::create("Me").add(*ClassRegistry::find("DancePlayer")));
    setGlobal("card", SceneObject::create("Card").add(*ClassRegistry::find("CityEditorCtrl")));
    setGlobal("waiting", &SceneObject::create("Waiting"));
    SceneObject::create("").add(*ClassRegistry::find("CoreLocationManager"));
    // The id is larger than 32 bits can hold, so a card that narrowed it would be noticed. The
    // waiting sign starts hidden, so that seeing it active later proves the request showed it.
    lua("Host.CityEditorCtrl.objWaiting, connected, id, editing = waiting, true, 5000000000, true waiting:SetActive(false)");

    const std::string plugIn = "com.pelvo.AndroidLocationPlugin", support = "com.brova.music.GameReport";
    phone.answer(plugIn, "instance", make<android_host::JavaObject>(plugIn));
    phone.answer(plugIn, "stopUpdatingLocation", Any());
    // Reads `message` and `text` when the request comes, not now, so a test sets these fields
    // before it asks for the place.
    phone.answer(plugIn, "startUpdatingLocation", [this](auto&) { return post(message, text), Any(); });
    phone.answer(support, "getInstance", make<android_host::JavaObject>(support));
    phone.answer(support, "hasUserAuthorization", true);
  }
  // The two static fields outlast the scene, and clearing them takes Lua, so this comes before the
  // machine is closed. The platform is put back because one of the tests changes it.
  void TearDown() override {
    lua("Host.CityEditorCtrl.locationData = nil Host.CoreLocationAndroid.plugIn = nil");
    Engine::clear();
    vm::close();
    systemFacts.platform = RunningPlatform::Android;
  }
  static void post(const char* message, const char* text) { android_host::post("CoreLocationManager", message, text); }
  FakeHost phone;
  const char *message = found, *text = "";
  static constexpr char found[] = "locationServicesDidUpdateLocation";
};

// The second and third parts of an answer are latitude and longitude. The eighth part is taken as
// the city if it has text, otherwise the ninth: `Land|City` gives Land, `|City` gives City. With
// id 0 or no connection the place is kept but not sent. A failure sets the place back to -1.0 and
// 0.0, and only the disallowed one shows a tip, and only while the card is edited.
TEST_F(CityOfTheCard, IsWhatThePhoneAnswers) {
  const std::string place = "send City 31.25 121.5 ";
  const struct {
    const char *before, *message, *text;
    std::string sent;
    const char* after;  // whether there is a place, its city and where it is
  } cases[] = {
      {"", found, "4|31.25|121.5|0|1|1|0|Land|City|||", "send Land 31.25 121.5 ", "true Land 31.25 121.5"},
      {"", found, "4|31.25|121.5|0|1|1|0||City|||", place, "true City 31.25 121.5"},
      {"card:ManualStartUpdatingLocation()", found, "4|31.25|121.5|0|1|1|0||City|||", place + place, "true City 31.25 121.5"},
      {"", found, "4|31.25|121.5|0|1|1|0|||||", "send  31.25 121.5 ", "true  31.25 121.5"},
      {"id = 0", found, "4|1|2|0|1|1|0||City|||", "", "true City 1.0 2.0"},
      {"id, connected = 5, false", found, "4|1|2|0|1|1|0||City|||", "", "true City 1.0 2.0"},
      {"", "didFailWithErrorDisallowed", "", "tip CORE_LOCATION_SERVICE_DISALLOWED 3.0 ", "false  -1.0 0.0"},
      {"editing = false", "didFailWithErrorDisallowed", "", "", "false  -1.0 0.0"},
      {"editing = true", "didFailWithError", "", "", "false  -1.0 0.0"},
  };
  for (auto& each : cases) {
    SCOPED_TRACE(std::string(each.before) + each.message + each.text);
    message = each.message, text = each.text;
    // What a row sets stays set for the rows after it: `connected` is false from the sixth row on.
    // A row that makes a request of its own here has two under way in the same frame, and its city
    // is sent twice.
    lua(std::string("sent = '' ") + each.before + " card:ManualStartUpdatingLocation()");
    EXPECT_EQ(lua("return waiting.activeSelf"), "true");
    Engine::runFrame(0.1);
    EXPECT_EQ(lua("return sent"), each.sent);
    EXPECT_EQ(lua("local C = Host.CityEditorCtrl return C.isDetect, C.City, C.Latitude, C.Longitude"), each.after);
    EXPECT_EQ(lua("return waiting.activeSelf"), "false");
    // An answer that nobody asked for must not be sent on, though its place is a valid one.
    post(found, "4|7|7|0|1|1|0||Later|||");
    Engine::runFrame(0.1);
    EXPECT_EQ(lua("return sent"), each.sent) << "nobody listens between requests";
  }
}

TEST_F(CityOfTheCard, IsRefusedAwayFromPhones) {
  systemFacts.platform = RunningPlatform::Linux;
  lua("card:ManualStartUpdatingLocation()");
  // The refusal comes after two seconds. 19 frames of 0.1 end at 1.9 and two more at 2.1, so
  // neither look falls on the limit itself, where rounding would decide.
  for (int frame = 0; frame < 19; ++frame) Engine::runFrame(0.1);
  EXPECT_EQ(lua("return sent, waiting.activeSelf"), " true");
  for (int frame = 0; frame < 2; ++frame) Engine::runFrame(0.1);
  // Two spaces, one from say() and one between the two results. The waiting sign is still up after
  // the refusal.
  EXPECT_EQ(lua("return sent, waiting.activeSelf"), "not here  true");
}

}  // namespace
}  // namespace dance
