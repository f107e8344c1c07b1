/*
 * Checks the facts about device, network, player and time that Host.QuenbyLog gives to reports. A
 * fake Android host answers getSysInfo from the map known, so a test can change what the phone
 * tells between two questions to the same report. A report keeps the answers it has got, so tests
 * make a new one where an old answer would hide the new.
 */
#include "engine/system_facts.h"
#include "heard_log.h"
#include "platform/android/fake_host.h"
#include "script.h"
#include "time_zone.h"

namespace dance {
namespace {

struct DataReports : testing::Test {
  FakeHost host;
  HeardLog log;
  void SetUp() override {
    // A fact that is missing from known gets an empty text as its answer.
    host.answer("com.quenby.pavis.pavis4EnginePlugin.AndroidPlugin", "getSysInfo", [this](const AnyList& asked) -> Any {
      const auto found = known.find(asked.at(0).toText());
      return found == known.end() ? "" : found->second;
    });
    lua("report = Host.QuenbyLog()");
  }
  void TearDown() override {
    // Both values are reset by a script, so this has to run before the vm is closed.
    lua("Host.ClientNetwork.MyOutNetIP = '' GlobalValue.SetAccountId('')");
    vm::close();
    systemFacts = {};
  }
  std::map<std::string, std::string> known;
};

TEST_F(DataReports, AskForEachFactUntilItIsKnown) {
  const struct {
    const char *question, *fact, *first, *second;
  } cases[] = {{"GetOsVer", "getMobileVersion", "12", "13"},
               {"GetMac", "getMacAddress", "00:01", ""},
               {"GetNetworkISP", "getMobileIMSI", "460", "461"},
               {"GetIsRoot", "getRoot", "1", "0"}};
  for (auto& c : cases) {
    const std::string ask = std::string("return report:") + c.question + "()";
    // An empty answer isn't kept, so the same report asks again. The first real answer is: the
    // version stays 12 after the phone says 13, and the address stays 00:01 after it says nothing.
    EXPECT_EQ(lua(ask), "") << c.question;
    known[c.fact] = c.first;
    EXPECT_EQ(lua(ask), c.first);
    known[c.fact] = c.second;
    EXPECT_EQ(lua(ask), c.first);
  }
  EXPECT_EQ(lua("return report:GetIsRootInt(), report:GetDeviceModel()"), "1 ");
  known = {{"getRoot", "yes"}, {"getMobileManufacturer", "m"}, {"getMobileModel", "o"}, {"getCpu", "c"}};
  // The root state needs a new report, as the old one keeps its 1. The device model was still
  // empty in the old one, which therefore finds it now.
  EXPECT_EQ(lua("return Host.QuenbyLog():GetIsRootInt(), report:GetDeviceModel(), report:GetOsName()"), "0 m#o#c android");
  lua("Host.replace(ChannelSdkController, 'quenby_getsysinfo', function() error('offline') end)");
  EXPECT_EQ(lua("return Host.QuenbyLog():GetOsVer()"), "");
  EXPECT_TRUE(log.has("quenbylog Error : ") && log.has("offline")) << log.lines;
  systemFacts.platform = RunningPlatform::Linux;
  EXPECT_EQ(lua("report = Host.QuenbyLog() return report:GetDeviceModel(), report:GetOsName()"), "pc pc");
}

TEST_F(DataReports, NameTheNetwork) {
  known["quenbyNettype"] = "5g";
  const auto type = [] { return lua("return report:GetNetType()"); };
  systemFacts.reachability = Reachability::NotReachable;
  EXPECT_EQ(type(), "");
  systemFacts.reachability = Reachability::CarrierData;
  EXPECT_EQ(type(), "5g");
  // The phone would still say 5g, but on other versions the answer is 4g.
  lua("report = Host.QuenbyLog() Host.replace(Host.CommonDefines, 'isQuenbyAndroidVersion', function() return false end)");
  EXPECT_EQ(type(), "4g");
  systemFacts.reachability = Reachability::LocalNetwork;
  EXPECT_EQ(lua("Host.ClientNetwork.MyOutNetIP = '1.2.3.4' report = Host.QuenbyLog() return report:GetNetType(), report:GetIp4()"),
            "wifi 1.2.3.4");
}

TEST_F(DataReports, KnowThePlayerAndTheTime) {
  const std::pair<const char*, const char*> accounts[] = {{"7@quenby@x", "7"}, {"7", ""}, {"", ""}};
  for (auto& [account, uid] : accounts)
    EXPECT_EQ(lua("GlobalValue.SetAccountId('" + std::string(account) + "') return report:GetUid()"), uid) << account;
  const TimeZone zone("Europe/London");  // was an hour ahead all through 1970
  // Taken before the script asks, so the script's time can't be smaller. A mistake of one hour
  // would be 3600 seconds, far beyond the 5 allowed.
  const auto now = std::time(nullptr);
  const std::string told = lua("return report:GetTimeStamp()");
  EXPECT_LE(std::stoll(told) - now, 5);
  EXPECT_GE(std::stoll(told), now);
}

}  // namespace
}  // namespace dance
