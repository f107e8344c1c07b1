/*
 * Runs Lua snippets against the channel SDK controller and the EngineEx facade, and compares the
 * exact Java calls that come out. The fixture puts recording lambdas into the shared table of
 * android_host::classes(), and each lambda appends its method name and arguments to one string.
 * The table-driven tests clear that string before a snippet and read it after. As the class table
 * outlives a test, it is copied before the first change and put back at the end.
 */
#include "platform/sdk/publisher/channel_sdk.h"

#include "platform/android_host.h"
#include "script.h"

namespace dance {
namespace {

/// Writes down what reaches the outside services.
struct ChannelSdk : testing::Test {
  std::string calls;
  // This initializer runs while the fixture is built, before SetUp adds its handlers, so the copy
  // holds the table as the test found it.
  std::map<std::string, android_host::Methods, std::less<>> before = android_host::classes();

  // The lambda keeps the bare pointer to the method name, so callers have to pass a string that
  // outlives the handler, such as a literal.
  void listen(const char* javaClass, const char* method) {
    android_host::classes()[javaClass][method] = [this, method](const AnyList& arguments) -> Any {
      calls += method;
      for (auto& each : arguments) {
        auto* list = each.object<List<Any>>();
        // A list is written by its length, so "pay 1 x;" proves that callSdkApi spread {1, 'x'}
        // into two arguments. Passed on whole, it would read "pay list of 2;".
        calls += " " + (list ? "list of " + std::to_string(list->get_Count()) : each ? each.toText() : "null");
      }
      calls += ";";
      return method + std::string("!");
    };
  }
  void SetUp() override {
    listen("com.quenby.pavis.base.SdkEng", "quenbyCheckOrder");
    listen("com.quenby.pavis.base.OrderInfo", "regProduct");
    listen("com.quenby.vantle", "pay");
  }
  void TearDown() override {
    // The handlers capture this fixture, so they have to leave the shared table before the fixture
    // is destroyed.
    android_host::classes() = before;
    vm::close();
  }
};

TEST_F(ChannelSdk, PassesOrdersAndProductsOn) {
  // The rows share one VM, so their order matters. The last two replace isQuenbyAndroidVersion for
  // good, and a 'pay' row after them would record nothing. 'test1' is first registered at 0.5, and
  // the repeat at 7 makes no call. A fifth argument turns the four plain values into one JSON
  // record.
  const std::pair<const char*, const char*> cases[] = {
      {"ChannelSdkController.quenby_quenbyCheckOrder('p', 'o', 'e', 'secret')", "quenbyCheckOrder p o e;"},
      {"ChannelSdkController.quenby_quenbyCheckOrder('{}')", "quenbyCheckOrder {};"},
      {"local o = Host.QuenbyOrderInfo() o.orderId = 'o' o.productCurrentPrice = 6 o.sdkOrderId = nil"
       " ChannelSdkController.quenby_quenbyCheckOrder(o)",
       R"(quenbyCheckOrder {"orderId":"o","sdkOrderId":null,"pid":"","productCurrentPrice":6.0,"productCount":1,"orderDesc":"","orderStatus":0,)"
       R"("orderErrReason":"","orderEtc":"","signature":"","orderChannel":"","transactionReceipt":"","userData":""};)"},
      {"ChannelSdkController.quenby_regProduct('test1', 'n', 0.5, 10)", "regProduct test1 n 0.5 10;"},
      {"ChannelSdkController.quenby_regProduct('test1', 'n', 7, 10)", ""},
      {"ChannelSdkController.quenby_regProduct('test2', 'n', 0.5, 10, {store = 's'})",
       R"(regProduct {"pid":"test2","productName":"n","productPrice":0.5,"eRatio":10,"sdkPids":{"store":"s"}};)"},
      {"ChannelSdkController.callSdkApi('pay', {1, 'x'})", "pay 1 x;"},
      {"ChannelSdkController.callSdkApi('none', {})", ""},
      {"Host.replace(CommonDefines, 'isQuenbyAndroidVersion', function() return false end)"
       " ChannelSdkController.callSdkApi('pay', {})", ""},
      {"Host.replace(CommonDefines, 'isQuenbyAndroidVersion', function() error('unknown') end)"
       " ChannelSdkController.callSdkApi('pay', {})", ""},
  };
  for (auto& [code, want] : cases) {
    calls.clear();
    EXPECT_EQ(lua(code), "");
    EXPECT_EQ(calls, want) << code;
  }
}

TEST_F(ChannelSdk, NamesTheChannelOnceItCan) {
  std::string channel;
  auto& sdk = android_host::classes()["com.quenby.pavis.base.SdkEng"];
  sdk["getInst"] = [](auto&) { return make<android_host::JavaObject>("com.quenby.pavis.base.SdkEng"); };
  // Throws until the test fills in the channel, which stands for an SDK that is still starting.
  sdk["getChannel"] = [&](auto&) -> Any {
    if (channel.empty()) throw std::runtime_error("not ready");
    return channel;
  };
  const auto known = [] { return lua("return GlobalValue.GetChannelName(), GlobalValue.isQuenbyVersion()"); };
  // The failed question gives an empty name, hence the leading space, and is not remembered: the
  // next call asks again and gets "quenby".
  EXPECT_EQ(known(), " false");
  channel = "quenby";
  EXPECT_EQ(known(), "quenby true");
  channel = "other";
  EXPECT_EQ(known(), "quenby false") << "the name is kept";
}

TEST_F(ChannelSdk, ServesTheFacadeOfScripts) {
  listen("com.brova.Tool", "open");
  const char* order =
      R"(quenbyCheckOrder {"orderId":"o","sdkOrderId":null,"pid":"1001","productCurrentPrice":0.5,"productCount":2,"orderDesc":null,)"
      R"("orderStatus":0,"orderErrReason":"","orderEtc":null,"signature":"","orderChannel":null,"transactionReceipt":"",)"
      R"("userData":null};)";
  // Numbers may come as text: '2' and '0.5' give the same order as 2 and 0.5, and productId 1001
  // becomes "1001". A productCount that is nil or 'two' raises an error before anything reaches
  // Java. An unknown Java method or an empty class name, by contrast, ends quietly.
  const struct {
    const char *code, *answer, *want;
  } cases[] = {
      {"EngineEx.quenby_quenbyCheckOrder1({orderId = 'o', productId = 1001, productCount = 2, productCurrentPrice = 0.5})", "", order},
      {"EngineEx.quenby_quenbyCheckOrder1({orderId = 'o', productId = '1001', productCount = '2', productCurrentPrice = '0.5'})", "", order},
      {"return select(2, pcall(EngineEx.quenby_quenbyCheckOrder1, {productCurrentPrice = 0.5}))", "can not assign nil to int", ""},
      {"return select(2, pcall(EngineEx.quenby_quenbyCheckOrder1, {productCount = 'two', productCurrentPrice = 0.5}))",
       "can not read a string as int", ""},
      {"EngineEx.callSdkApi1('pay', 'x')", "", "pay x;"},
      {"EngineEx.CallJNISdkApi('com.brova.Tool', 'open', 1, true)", "", "open 1 True;"},
      {"EngineEx.CallJNISdkApi('com.brova.Tool', 'close')", "", ""},
      {"EngineEx.CallJNISdkApi('', 'close')", "", ""},
  };
  for (auto& c : cases) {
    calls.clear();
    EXPECT_EQ(lua(c.code), c.answer);
    EXPECT_EQ(calls, c.want) << c.code;
  }
}

}  // namespace
}  // namespace dance
