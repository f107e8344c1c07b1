/*
 * Opens web pages through the script object CommonWebView and checks which page results, whether
 * it is shown, and with what margins. A test asks through open(), which runs one frame before
 * seen() describes the WebView components on root objects as text. The window is opened once for
 * the suite; TearDown closes the page, clears engine and scripts and resets systemFacts, because
 * these outlive a single test.
 */
#include "engine/drawing/window.h"
#include "engine/system_facts.h"
#include "heard_log.h"
#include "ui/script_side.h"
#include "widgets/web_view.h"

namespace dance {
namespace {

struct WebPage : testing::Test {
  static void SetUpTestSuite() { window::open(320, 180, false); }
  void SetUp() override { lua("page = Host.CommonWebView._Instance"); }
  void TearDown() override {
    lua("page:BackCurrentWeb()");
    Engine::clear();
    vm::close();
    systemFacts = {};
  }
  /// Describes all open pages: their addresses, whether they are shown, and their margins.
  static std::string seen() {
    std::string all;
    for (auto* object : Engine::roots())
      if (auto* view = object->component<WebView>())
        all += view->url + (view->shown() ? " shown " : " hidden ") + Any(view->margins).toText() + ";";
    return all;
  }
  static std::string open(const char* arguments) {
    EXPECT_EQ(lua("page:OpenWeb(" + std::string(arguments) + ") page:OpenWebDelay(nil)"), "");
    Engine::runFrame(0.01);
    return seen();
  }
  HeardLog log;
};

TEST_F(WebPage, OpensWhatWasAskedForLast) {
  const std::string first = open("'https://a.example/rules?token=secret', {10.9, 20, 30, 40}");
  // The margins lose their fractions and swap within each pair: 10.9, 20 becomes 20, 10.
  EXPECT_EQ(first, "https://a.example/rules?token=secret shown " + Any(Vector4{20, 10, 40, 30}).toText() + ";");
  EXPECT_TRUE(log.has("https://a.example/rules"));
  EXPECT_FALSE(log.has("secret"));
  EXPECT_EQ(open("'https://b.example', {1, 2, 3}"), first) << "margins are missing";
  lua("page:BackCurrentWeb() page:BackCurrentWeb()");
  Engine::runFrame(0.01);
  EXPECT_EQ(seen(), "");
  // The request without margins is not taken up, so the page recorded before the closing opens
  // again, at its old address.
  EXPECT_EQ(open("'https://b.example', nil"), first) << "it stays recorded";
  EXPECT_TRUE(open("'HTTP://c.example', {1e30, -1e30, 0/0, 0, 5}").starts_with("HTTP://c.example shown"));
  EXPECT_TRUE(open("'file:///etc/passwd', {0, 0, 0, 0}").starts_with("file:///etc/passwd hidden"));
  EXPECT_TRUE(log.has("Something wrong in webview loading: "));
}

TEST_F(WebPage, ClosesForThePlayer) {
  open("'https://a.example', {0, 0, 0, 0}");
  auto* view = SceneObject::find("CommonWebView")->component<WebView>();
  // Swapping the sides plays a turned phone, and the next frame has to adapt the margins.
  std::swap(systemFacts.screenWidth, systemFacts.screenHeight);
  Engine::runFrame(0.01);
  EXPECT_EQ(view->margins, (Vector4{5, 5, 5, 5})) << "the screen was turned";
  // The view closes without the script's help. It is gone after the next frame, so the pointer
  // must not be used below.
  view->close();
  Engine::runFrame(0.01);
  EXPECT_EQ(seen(), "");
  EXPECT_NE(open("'https://a.example', {0, 0, 0, 0}"), "") << "another one";
}

}  // namespace
}  // namespace dance
