/*
 * Checks how a position is turned into a province and a city by a web service, here a local server
 * that picks its reply by latitude. A request starts in Lua, travels through HttpUtil, and its
 * result comes back while HttpUtil and EventMgr are updated in turn. The callback must come even
 * when the reply is useless, and a place that could not be looked up keeps its old locality.
 */
#include "services/location/location_geocode.h"

#include "engine/requests/fault_server.h"
#include "foundation/events/event_mgr.h"
#include "heard_log.h"
#include "script.h"

namespace dance {
namespace {

/// Chooses the reply by the requested latitude.
FaultServer::Reply answer(const FaultServer::Request& request) {
  const auto body = [&]() -> std::string {
    if (request.target.ends_with("=1,2.5")) return R"({"status": 0, "result": {"addressComponent": {"province": "P", "city": "C"}}})";
    if (request.target.ends_with("=2,2.5")) return R"({"status": "0", "result": {"addressComponent": {"city": ""}}})";
    if (request.target.ends_with("=3,2.5")) return R"({"status": 0, "result": {}})";
    if (request.target.ends_with("=4,2.5")) return R"({"status": 240, "result": 0})";
    if (request.target.ends_with("=5,2.5")) return R"({"status": 0})";
    if (request.target.ends_with("=6,2.5")) return "[1]";
    return "<html>";
  };
  return {.body = body()};
}

struct Geocoding : testing::Test {
  FaultServer server{answer};
  HeardLog log;
  void SetUp() override {
    HttpUtil::Instance->set_IsUseNativeHttp(false);
    // The address ends in "location=" followed by latitude and longitude, such as 1,2.5, which the
    // server's replies go by. The callback adds 1 to told for the same place object and 10 for
    // another, so "1" means exactly one answer with the right object.
    lua("package.preload['Lua.Loader.LuaClassMgr'] = function() LuaClassMgr = {GetDataLoader = function() return {"
        "  GetDefaultIniString = function(self, section, key, otherwise) return section == 'OrlaneMapWebService' and map[key] or otherwise end"
        "} end} end"
        " map = {Request = '" + server.address + "/geo?', Key = 'ak=abc&', Location = 'location='}"
        " function ask(latitude)"
        "   place, told = Host.CoreLocationData(), 0 place.latitude, place.longitude, place.locality = latitude, 2.5, 'old'"
        "   Host.LocationGeocode.GetInstance():ConvertLocationData(place, function(same) told = told + (same == place and 1 or 10) end)"
        " end");
  }
  void TearDown() override {
    // The setting belongs to a shared instance and would otherwise stay changed for later tests.
    HttpUtil::Instance->set_IsUseNativeHttp(true);
    Engine::clear();
    vm::close();
  }
  std::string ask(const std::string& latitude, double step = 0) {
    // Lets the two seconds between requests pass, or the request would be turned down.
    Engine::runFrame(2);
    log.lines.clear();
    lua("ask(" + latitude + ")");
    framesUntil([&] {
      // Without a step the engine's time stands still, so the answer has to come from the reply
      // and not from a time limit.
      if (step) Engine::runFrame(step);
      HttpUtil::Instance->Update();
      EventMgr::get_Instance()->Update();
      return lua("return told") != "0";
    });
    return lua("return told, place.administrativeArea, place.locality");
  }
};

TEST_F(Geocoding, CompletesThePlaceAndAlwaysAnswers) {
  // Row 2 has its status as a text, which is accepted. Its missing province stays nil and its
  // empty city doesn't replace 'old'.
  const struct {
    const char *latitude, *place, *said;
  } cases[] = {
      {"1", "1 P C", "Get location result: P C"},
      {"2", "1 nil old", "Get location result"},
      {"3", "1 nil old", "Location Geocode Error: Wrong data format"},
      {"4", "1 nil old", "Location Geocode Error: Status 240"},
      {"5", "1 nil old", "Location Geocode Error: Wrong data format"},
      {"6", "1 nil old", "Location Geocode Error: Wrong data format"},
  };
  for (auto& c : cases) {
    EXPECT_EQ(ask(c.latitude), c.place) << c.latitude;
    EXPECT_TRUE(log.has(c.said)) << log.lines;
    EXPECT_FALSE(log.has("abc") || log.has("2.5")) << "neither key nor place: " << log.lines;
  }
  EXPECT_EQ(ask("7", 0.3), "1 nil old") << "nobody tells of a reply that can't be read, but time passes";
  lua("map = {Request = 'http://127.0.0.1:1/'}");
  EXPECT_EQ(ask("1", 0.3), "1 nil old");
  lua("map = {}");
  EXPECT_EQ(ask("1"), "1 nil old");
  EXPECT_TRUE(log.has("Location Geocode Error: Empty Request"));
}

TEST_F(Geocoding, AcceptsOneRequestInTwoSeconds) {
  // Without an address a request is answered at once and nothing is sent, which leaves only the
  // time limit to be tested.
  lua("map = {}");
  Engine::runFrame(2);
  EXPECT_EQ(lua("ask(1) return told"), "1");
  Engine::runFrame(1);
  // A request that comes too early is dropped without calling back, so told stays 0.
  EXPECT_EQ(lua("ask(1) return told"), "0");
  EXPECT_TRUE(log.has("Time limit"));
  // 2.1 seconds after the accepted request but only 1.1 after the refused one, so a refusal
  // doesn't start the wait anew.
  Engine::runFrame(1.1);
  EXPECT_EQ(lua("ask(1) return told"), "1");
  EXPECT_EQ(lua("return Host.LocationGeocode.GetInstance():ConvertLocationData(nil, nil)"), "");
  EXPECT_EQ(lua("return Host.LocationGeocode.GetInstance():ParseResult({status = 0, result = {addressComponent = {city = 'C'}}}).city"), "C");
}

}  // namespace
}  // namespace dance
