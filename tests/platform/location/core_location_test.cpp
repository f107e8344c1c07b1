/*
 * Tests how location messages reach script subscribers, and when scripts start the plug-in that
 * sends them. A message is posted to CoreLocationManager, waits for a frame and is split at its
 * bars into twelve parts; subscribers then get a place or a failure, which the script functions
 * add to the global heard. Subscribers and the last place belong to the class and not to an
 * object, so the fixture clears them between tests.
 */
#include "platform/location/core_location.h"

#include "engine/engine.h"
#include "platform/android/fake_host.h"
#include "script.h"

namespace dance {
namespace {

/// Scripts subscribe, and note places as "31.2 city" and failures as "failed" or "refused".
struct Locations : testing::Test {
  void SetUp() override {
    CoreLocationManager::lastLocationData = nullptr;
    // The name given here does not matter: messages posted to CoreLocationManager still arrive.
    SceneObject::create("Any name").add<CoreLocationManager>();
    lua("heard = ''"
        " function seen(place) heard = heard .. place.latitude .. ' ' .. tostring(place.locality) .. ';' end"
        " function failed(refused) heard = heard .. (refused and 'refused;' or 'failed;') end"
        " Host.CoreLocationManager.add_locationServicesDidUpdate(seen)"
        " Host.CoreLocationManager.add_locationServicesDidFailed(failed)");
  }
  void TearDown() override {
    // The subscribers are script functions, so they must be removed while the scripts are still
    // open.
    lua("Host.CoreLocationManager.remove_locationServicesDidUpdate(seen)"
        " Host.CoreLocationManager.remove_locationServicesDidFailed(failed)");
    Engine::clear();
    vm::close();
  }
  static std::string hear(const char* message, const char* text) {
    // Emptied first, so that the result holds what this one message caused.
    lua("heard = ''");
    android_host::post("CoreLocationManager", message, text);
    Engine::runFrame(0.1);
    return lua("return heard");
  }
};

TEST_F(Locations, ReachSubscribersAsThePlugInTellsThem) {
  constexpr auto update = "locationServicesDidUpdateLocation";
  // Altitude comes first, so the latitude is the second part, 31.25, and City is the ninth. The
  // empty seventh part reads as speed 0.
  EXPECT_EQ(hear(update, "12.5|31.25|121.5|1|2|3||Province|City|||9"), "31.25 City;");
  EXPECT_EQ(lua("return Host.CoreLocationManager.GetLocationData()"),
            "<CoreLocationData> altitude: 12.5, latitude: 31.25, longitude: 121.5, course: 1, horizontalAccuracy: 2, "
            "verticalAccuracy: 3, speed: 0,administrativeArea: Province, locality: City, subLocality: , thoroughfare: , "
            "subThoroughfare: 9");
  // An empty text, eleven parts and thirteen parts are failures, because a place needs exactly
  // twelve.
  for (const char* broken : {"", "1|2|3|4|5|6|7|8|9|10|11", "1|2|3|4|5|6|7|8|9|10|11|12|13"}) {
    EXPECT_EQ(hear(update, broken), "failed;") << broken;
    EXPECT_EQ(lua("return Host.CoreLocationManager.lastLocationData.latitude"), "31.25") << "the last fix stays";
  }
  // Parsing a broken text directly gives a place with zeros and nil names, not nil itself.
  EXPECT_EQ(lua("local none = Host.CoreLocationData.locationDataFromString('1|2') return none.latitude, none.locality"), "0.0 nil");
  // Eleven bars make twelve empty parts. The names are then empty texts instead of nil, so heard
  // shows nothing after the space.
  EXPECT_EQ(hear(update, "|||||||||||"), "0.0 ;") << "a place without details is one";
  EXPECT_EQ(hear("didFailWithError", "no signal"), "failed;");
  EXPECT_EQ(hear("didFailWithErrorDisallowed", ""), "refused;");
}

TEST_F(Locations, LetSubscribersGoWhileTheyHear) {
  lua("function once(place) heard = heard .. 'once;' Host.CoreLocationManager.remove_locationServicesDidUpdate(once) end"
      " Host.CoreLocationManager.add_locationServicesDidUpdate(once)");
  // The subscriber once removes itself while it is being called, after seen had its turn. The
  // second message then reaches seen alone.
  EXPECT_EQ(hear("locationServicesDidUpdateLocation", "0|1|2|||||||||"), "1.0 ;once;");
  EXPECT_EQ(hear("locationServicesDidUpdateLocation", "0|2|2|||||||||"), "2.0 ;");
}

TEST_F(Locations, AreAskedOfThePlugInOnceThePlayerAllowsIt) {
  const std::string plugIn = "com.pelvo.AndroidLocationPlugin", support = "com.brova.music.GameReport";
  FakeHost host;
  // The preloaded module stands in for the game's own: it supplies the map key and notes which
  // permission is asked for. Passing nil to Host.replace takes a replacement away, so
  // startUpdatingLocation runs its own code.
  lua("package.preload['Lua.Loader.LuaClassMgr'] = function() LuaClassMgr = {"
      "  GetDataLoader = function() return {GetGDApiKey = function() return 'mapkey' end} end,"
      "  GetAndroidPermissionGranter = function() return {ShowPermissionMsgBox = function(what) asked = what end} end} end"
      " Host.replace(Host.CoreLocationAndroid, 'startUpdatingLocation', nil)");
  const auto start = [&](bool afresh) {
    host.calls.clear();
    // The class keeps what its search for the plug-in gave, so this makes it search again.
    if (afresh) lua("Host.CoreLocationAndroid.plugIn = nil");
    std::string all = lua("Host.CoreLocationAndroid.startUpdatingLocation() Host.CoreLocationAndroid.stopUpdatingLocation()");
    for (auto& each : host.calls) all += each + " ";
    return all;
  };
  EXPECT_EQ(start(true), "");
  host.answer(plugIn, "instance", make<android_host::JavaObject>(plugIn));
  host.answer(plugIn, "startUpdatingLocation", Any());
  host.answer(support, "getInstance", make<android_host::JavaObject>(support));
  host.answer(support, "hasUserAuthorization", false);
  EXPECT_EQ(start(false), "") << "what is missing is not looked for again";
  // Without the permission the plug-in is obtained but not started, and the script is asked to
  // show the box for Location.
  EXPECT_EQ(start(true), "instance(mapkey) getInstance() hasUserAuthorization(Location) ");
  EXPECT_EQ(lua("return asked"), "Location");
  host.answer(support, "hasUserAuthorization", true);
  // The plug-in is still held from the last start, so instance is not called again, and updating
  // now begins.
  EXPECT_EQ(start(false), "getInstance() hasUserAuthorization(Location) startUpdatingLocation() ");
}

}  // namespace
}  // namespace dance
