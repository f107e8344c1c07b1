/*
 * Checks the start mark that the game reports over HTTP, against a server that runs inside the
 * test. Scripts replace ReportDot with a function that takes the log's own record, adds the mark
 * and its parameter and posts the result as JSON; the test then reads what the server received.
 * The server's address has to be set before a mark is posted, and a request only arrives while
 * HttpUtil is updated.
 */
#include "engine/requests/fault_server.h"
#include "engine/system_facts.h"
#include "net/http/http_util.h"
#include "script.h"

namespace dance {
namespace {

struct Collector : testing::Test {
  FaultServer server{[](const FaultServer::Request&) { return FaultServer::Reply(); }};
  void SetUp() override {
    HttpUtil::Instance->set_IsUseNativeHttp(false);
    // The old address is kept in the Lua global before, so TearDown has to put it back while the
    // vm is still open.
    lua("marks = Host.BrovaLog.Instance before = marks.m_ReportURL Host.BrovaLog.m_ReportURL = '" + server.address + "/log'");
  }
  void TearDown() override {
    lua("Host.BrovaLog.m_ReportURL, Host.BrovaLog.m_NeedOpenNotice = before, true");
    HttpUtil::Instance->set_IsUseNativeHttp(true);
    Engine::clear();
    vm::close();
    systemFacts = {};
  }
};

TEST_F(Collector, GetsWhatScriptsMakeOfAMark) {
  systemFacts.platform = RunningPlatform::Linux;
  lua("marks:ReportDot('0-1')");  // isn't sent, as no script has replaced ReportDot yet
  lua("Host.replace(Host.BrovaLog, 'ReportDot', function(log, mark, param)"
      "  local record = log:InitClientStartParam()"
      "  record:set_Item('dot_id', mark) record:set_Item('param', param)"
      "  log:HttpPostReportDot(record:ToJson())"
      "end)");
  lua("Host.BrovaLog.m_NeedOpenNotice = false marks:ReportDot('0-2') Host.BrovaLog.m_NeedOpenNotice = true");
  lua("marks:ReportDot('0-3', '星海')");
  ASSERT_TRUE(framesUntil([&] {
    HttpUtil::Instance->Update();
    return !server.requests().empty();
  }));
  const auto sent = server.requests();
  // Neither 0-1 nor 0-2 may leave a request, so 0-3 is the only one here.
  ASSERT_EQ(sent.size(), 1u);
  EXPECT_EQ(sent[0].method + sent[0].target, "POST/log");
  EXPECT_NE(sent[0].headers.find("Content-Type: application/json;charset=UTF-8"), std::string::npos) << sent[0].headers;
  const std::string& body = sent[0].body;
  EXPECT_TRUE(body.starts_with(R"({"type":"ClientStart","project":")")) << body;
  EXPECT_TRUE(body.ends_with(R"(","dot_id":"0-3","param":"星海"})")) << body;
  for (auto* part : {R"("device_model":"pc","os_name":"pc")", R"("mac_addr":"No Obtained Yet","udid":")"})
    EXPECT_NE(body.find(part), body.npos) << body;
}

}  // namespace
}  // namespace dance
