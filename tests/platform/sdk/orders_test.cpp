/*
 * Follows orders and products between Lua, the Java SDK, JSON and a payment server. A fake host
 * records the Java calls, and a local HTTP server plays the payment service with replies chosen by
 * the user id. Further tests run scene components: order recovery advances by one coroutine step
 * per frame, and a button timer counts down. Several tests also check the log, since an order's
 * contents must stay out of it while SDK failures must show up.
 */
#include "engine/requests/fault_server.h"
#include "engine/scene_object.h"
#include "foundation/text/json_data.h"
#include "heard_log.h"
#include "platform/android/fake_host.h"
#include "script.h"

namespace dance {
namespace {

constexpr char orderClass[] = "com.quenby.pavis.base.OrderInfo";

struct Orders : testing::Test {
  FakeHost host;
  HeardLog log;
  void TearDown() override {
    // The scene's components go first, while the VM that runs their scripts is still open.
    Engine::clear();
    vm::close();
  }
  /// Runs the code, and returns its result and the calls that reached the phone.
  std::string called(const std::string& code) {
    host.calls.clear();
    // The prefix gives each snippet the locals sdk and info. The calls are appended to the result
    // with no space between, so "0.5 true true" and "hasProduct(gem)" read as one text.
    std::string all = lua("local sdk, info = ChannelSdkController, Host.QuenbyOrderInfo " + code);
    for (auto& each : host.calls) all += each;
    return all;
  }
};

TEST_F(Orders, ReachTheSdkAndStayOutOfTheLog) {
  for (auto* method : {"quenbyCheckOrder", "quenbyConsume"}) {
    host.answer("com.quenby.pavis.base.SdkEng", method, Any());
    const std::string call = std::string("local order = info() order.orderId = 'secret' sdk.quenby_") + method;
    EXPECT_TRUE(called(call + "(order)").starts_with(method + std::string(R"(({"orderId":"secret",)")));
    // A nil order fails before it gets to Java. The failure is logged with "sdkerr:" and kept from
    // the script, so the result is empty.
    EXPECT_EQ(called(call + "(nil)"), "");
    EXPECT_TRUE(log.has("sdkerr:"));
  }
  // No Java method is registered for either function, yet the script still gets a list, of length
  // 0, and no error.
  EXPECT_EQ(called("return #sdk.quenby_getCheckedOrders(), sdk.quenby_removeCheckedOrders('1')"), "0");
  EXPECT_FALSE(log.has("secret")) << log.lines;
}

TEST_F(Orders, ComeBackFromTheirJson) {
  // Holds the text fields that the rows have in common. Each row adds the numbers and the optional
  // fields that it tries out.
  const std::string required = R"("orderId": "o", "sdkOrderId": "", "pid": "p", "orderDesc": "", "orderErrReason": "", "orderEtc": "e")";
  // Numbers are read leniently: the count "x" and the status null become 0, the status "3" becomes
  // 3. A field that is absent is another matter, and leaving out orderStatus is an error. The
  // signature and the receipt may be absent, and the signature is then empty, but if present they
  // must not be a number or an object.
  const struct {
    std::string json, order;
  } cases[] = {
      {"{" + required + R"(, "productCurrentPrice": 0.5, "productCount": "x", "orderStatus": "3", "userData": "u"})", "o p 0.5 0 3 u "},
      {"{" + required + R"(, "productCurrentPrice": "6", "productCount": 2.0, "orderStatus": null})", "o p 6.0 2 0  "},
      {"{" + required + R"(, "productCurrentPrice": 1, "productCount": 2})", "there is no orderStatus"},
      {"{" + required + R"(, "productCurrentPrice": 1, "productCount": 2, "orderStatus": 1, "signature": 5})", "signature is no text"},
      {R"({"orderId": 7})", "orderId is no text"},
      {"{" + required + R"(, "productCurrentPrice": 1, "productCount": 2, "orderStatus": 1, "transactionReceipt": {"purchaseToken": "x"}})",
       "transactionReceipt is no text"},
      {"{}", "there is no orderId"},
  };
  for (auto& c : cases) {
    setGlobal("json", JsonData::read(c.json));
    EXPECT_EQ(lua("local ok, o = pcall(Host.QuenbyOrderInfo.FromJsonData, json) if not ok then return o end"
                  " return o.orderId, o.productId, o.productCurrentPrice, o.productCount, o.orderStatus, o.userData, o.signature"),
              c.order) << c.json;
  }
  // Null survives the round trip: fields set to nil come back as nil, while orderEtc, never
  // touched, comes back as the empty text.
  EXPECT_EQ(lua("local o = Host.QuenbyOrderInfo() o.orderId, o.orderDesc, o.signature = 'o', nil, nil"
                " o = Host.QuenbyOrderInfo.FromJsonData(o:ToJsonData()) return o.orderId, o.orderDesc, o.signature, o.orderEtc"),
            "o nil nil ") << "what the client wrote itself";
}

TEST_F(Orders, KnowWhichProductsTheSdkHas) {
  // No handler exists yet. hasProduct lets that error reach the script, while regProduct below
  // logs it and carries on.
  EXPECT_EQ(called("return pcall(info.hasProduct, 'gem')").substr(0, 5), "false") << "nobody catches it";
  EXPECT_EQ(called("sdk.quenby_regProduct('gem', 'Gem', 0.5, 10)"), "");
  EXPECT_TRUE(log.has("sdkerr:"));
  EXPECT_EQ(called("return info.getProduct('gem').name"), "Gem") << "the shop knows it all the same";

  host.answer(orderClass, "regProduct", Any());
  host.answer(orderClass, "hasProduct", true);
  // The product goes to the SDK now that the method exists, although the shop already knew it. The
  // repeat at 7 makes no call, and the price stays 0.5.
  EXPECT_EQ(called("sdk.quenby_regProduct('gem', 'Gem', 0.5, 10) sdk.quenby_regProduct('gem', 'Gem', 7, 10)"), "regProduct(gem, Gem, 0.5, 10)");
  EXPECT_EQ(called("return info.getProduct('gem').price, info.productList:ContainsKey('gem'), info.hasProduct('gem')"), "0.5 true truehasProduct(gem)");
  // A fifth argument, even nil, selects the JSON form, with {} for nil. Keys and values of the
  // table become texts, so [7] = 8 is sent as "7":"8".
  EXPECT_EQ(called("sdk.quenby_regProduct('box', 'Box', 1, 2, {store = 's', [7] = 8}) sdk.quenby_regProduct('egg', 'Egg', 1, 2, nil)"),
            R"(regProduct({"pid":"box","productName":"Box","productPrice":1.0,"eRatio":2,"sdkPids":{"7":"8","store":"s"}}))"
            R"(regProduct({"pid":"egg","productName":"Egg","productPrice":1.0,"eRatio":2,"sdkPids":{}}))");
  EXPECT_EQ(called("return info.getProduct('box').sdkPids:get_Item('store'), Host.Pavis.QuenbyProduct('i', 'n', 2, 3).payChannel"), "s nil");
}

TEST_F(Orders, AreAppliedForAtTheSandbox) {
  // The start of the body picks the reply: a good order, a busy server, an id of the wrong type
  // and, for other users, a page that is not JSON.
  FaultServer server([](const FaultServer::Request& request) -> FaultServer::Reply {
    if (request.body.starts_with("uid=1&")) return {.body = R"({"order": {"id": "abc", "more": 1}, "other": []})"};
    if (request.body.starts_with("uid=2&")) return {.body = "busy", .status = 503};
    if (request.body.starts_with("uid=3&")) return {.body = R"({"order": {"id": 5}})"};
    return {.body = "<html>"};
  });
  const std::string apply = "local ok, payment = pcall(Host.Pavis.OrderApply.apply, ";
  const std::string told = ") if ok then return payment.success, payment.order_id, payment.error_msg end return payment";
  // Before the service is configured, apply returns a failed payment with a reason and raises no
  // error.
  EXPECT_EQ(lua(apply + "'1', 'gem', '6'" + told), "false nil this build has no payment service for test orders");
  // The clock is pinned, so the headers checked below come out the same on each run.
  lua("shop = Host.Pavis.OrderApply Host.replace(shop, 'CurrentTimestamp', function() return 1700000000 end)"
      " shop.GameId, shop.ApiKey, shop.ApplyOrderUrl = 'g0', 'testkey', '" + server.address + "/orders'");
  EXPECT_EQ(lua(apply + "'1', 'a b&c=\xE6\xAD\x8C', '6'" + told), "true abc nil");
  // The name is escaped byte by byte as UTF-8. Without this, the & in it would start another form
  // field.
  EXPECT_EQ(server.requests().back().body, "uid=1&goods_name=a%20b%26c%3D%E6%AD%8C&price=6");
  EXPECT_EQ(lua(apply + "'2', 'gem', '6'" + told), "false nil the server answered with status 503");
  // A bad status gives a failed payment, but a reply that can't be understood raises an error,
  // which pcall catches here.
  EXPECT_EQ(lua(apply + "'3', 'gem', '6'" + told), "the order's id is no text");
  EXPECT_NE(lua(apply + "'7', 'gem', '6'" + told).find("line 1"), std::string::npos);
  const auto headers = server.requests().back().headers;
  EXPECT_NE(headers.find("Authorization: VANTLE :TJeTcGufv9miJz+ytRizoikjrN0=\r\n"), headers.npos) << headers;
  EXPECT_NE(headers.find("X-Vantle-Timestamp: 1700000000\r\n"), headers.npos) << headers;
  EXPECT_NE(headers.find("Content-Type: application/x-www-form-urlencoded; charset=utf-8\r\n"), headers.npos) << headers;
}

TEST_F(Orders, AreRecoveredByTheScriptsOverManyFrames) {
  setGlobal("orders", SceneObject::create("Orders").add(*ClassRegistry::find("IOSRecoveryOrder")));
  // The coroutine starts at once, so the first "ask " is there before any frame has run. Each
  // frame then resumes it once. It asks again while wait is true, and writes "checked " in the
  // first frame after wait turns false.
  EXPECT_EQ(lua(R"(seen = ''
    Host.replace(Host.IOSRecoveryOrder, 'DoOrderCheckFlow', function(self)
      return function()
        repeat seen = seen .. 'ask ' coroutine.yield() until not self.wait
        seen = seen .. 'checked '
      end
    end)
    orders.wait = true orders:RecoveryOrder() return seen)"), "ask ");
  Engine::runFrame(0.02);
  EXPECT_EQ(lua("orders.wait = false return seen"), "ask ask ");
  Engine::runFrame(0.02);
  EXPECT_EQ(lua("return seen"), "ask ask checked ");
}

TEST_F(Orders, AreRecoveredByOneComponentOfTheScene) {
  // The second read of Instance sees the wait set through the first, so both give the same
  // component.
  EXPECT_EQ(lua("one = Host.IOSRecoveryOrder.Instance one.wait = true return Host.IOSRecoveryOrder.Instance.wait"), "true");
  Engine::clear();
  // After the scene is cleared, Instance has to find the component placed here, and neither keep
  // the old one nor create another.
  setGlobal("placed", SceneObject::create("Orders").add(*ClassRegistry::find("IOSRecoveryOrder")));
  EXPECT_EQ(lua("return Host.IOSRecoveryOrder.Instance == placed"), "true");
}

TEST_F(Orders, LeaveTheStarButtonItsTime) {
  // Replacing with nil leaves the class's own StartTimer in place, as the rows below still start
  // the timer with it.
  lua("star = Host.ChannelCommonControl.Instance Host.replace(Host.ChannelCommonControl, 'StartTimer', nil)");
  // The rows continue from each other's state. A timer that isn't running ignores time. In the
  // second row the other StartTimer doesn't restart it: 10 - 4 - 4 leaves 2.0. The third row takes
  // 4 more, which uses up the rest, so the timer stops and goes back to 10.0. Reaching exactly 0
  // does the same.
  const struct {
    const char *code, *left;
  } cases[] = {
      {"star:UpdateTimeer(4)", "10.0 false"},
      {"star:StartTimer() star:UpdateTimeer(4) star:StartTimer() star:UpdateTimeer(4)", "2.0 true"},
      {"star:UpdateTimeer(4)", "10.0 false"},
      {"star:StartTimer() star:UpdateTimeer(10)", "10.0 false"},
      {"star:StartTimer() star:UpdateTimeer(1) star:ResetTimeer()", "10.0 false"},
  };
  for (auto& c : cases) EXPECT_EQ(lua(c.code + std::string(" return star.m_fStarBtnTimeLeft, star.m_bStarBtnStart")), c.left) << c.code;
}

}  // namespace
}  // namespace dance
