/*
 * Checks three components that take results from the phone's side and pass them to their scripts.
 * Results are posted by object and method name, delivered in the next frame, turned into numbers,
 * JsonData or lists where needed, and given to the script. One recording script serves all three,
 * so a test compares the text in heard with what should have arrived. The log is checked as well,
 * both for what it must say and for private text it must not repeat. The last test runs a
 * screenshot routine and reads back the picture.
 */
#include "engine/drawing/picture_files.h"
#include "engine/drawing/window.h"
#include "engine/engine.h"
#include "engine/routine.h"
#include "engine/system_facts.h"
#include "foundation/bytes/open_file.h"
#include "heard_log.h"
#include "luahost/lua_mgr.h"
#include "platform/android/fake_host.h"
#include "script.h"
#include "temp_folder.h"

namespace dance {
namespace {

/// Each receiver has a script that writes down everything it is told.
struct Receivers : testing::Test {
  FakeHost host;
  HeardLog log;
  void SetUp() override {
    LuaBehaviourMgr::get_Instance()->m_IsInit = true;
    // Calling one of the globals creates an object that answers nearly any member name with a
    // function noting its own name and arguments. Three names give nil, as if the script lacked
    // them, and OnDoctorCallback raises an error. The loop counts with select, so that a nil
    // argument is written down too.
    lua(R"(heard = ''
      local all = setmetatable({}, {__call = function() return setmetatable({}, {__index = function(_, name)
        if name == 'OnLeaveSdk' or name == 'reLogoin' or name == 'Start' then return nil end
        if name == 'OnDoctorCallback' then return function() error 'broken' end end
        return function(self, ...)
          local values = {...}
          for i = 1, select('#', ...) do values[i] = tostring(values[i]) end
          heard = heard .. name .. '(' .. table.concat(values, ', ') .. ') '
        end
      end}) end})
      SdkCallbackMessage, TessaryEventHandle, PlatformToolsUIEvent = all, all, all)");
  }
  void TearDown() override {
    Engine::clear();
    vm::close();
    systemFacts = {};
  }
  // Whatever the script heard while the component was created is thrown away, so that tests start
  // from an empty text.
  void show(const char* type) {
    setGlobal("receiver", SceneObject::create("Receiver").add(*ClassRegistry::find(type)));
    lua("Host.replace(Host." + std::string(type) + ", 'GetLuaScript', nil) heard = ''");  // opens members that aren't public
  }
  // Puts the result or error text of the code before what was heard, so an unexpected error spoils
  // the comparison. With empty code it just collects and clears.
  static std::string after(const std::string& code) {
    const std::string failure = lua(code);
    return failure + lua("local all = heard heard = '' return all");
  }
};

TEST_F(Receivers, HandTheResultsOfThePublisherOver) {
  show("SdkCallbackMessage");
  const std::pair<const char*, const char*> cases[] = {
      {"receiver:OnSdkMsgCallback('{}')", "OnSdkMsgCallback({}) "},
      {"receiver:OnLoginDone(0, 'ok')", "OnLoginDone(0, ok) "},
      {"receiver:OnApplyFriend(7, false)", "OnApplyFriend(7, false) "},
      {"receiver:checkRedPoint(nil)", "checkRedPoint(nil) "},
      {"receiver:showLoginErr(47249)", "showLoginErr(MESSAGEBOX_BTNOK_SURE) "},
      {"receiver:OnLeaveSdk(0, '')", ""},
      {"receiver:reLogoin()", ""},
  };
  for (auto& [code, want] : cases) EXPECT_EQ(after(code), want) << code;

  // The second message fails in the script and the fourth has no object. The third must still
  // arrive.
  android_host::post("Receiver", "QUENBY_NOTIFICATION_LOGIN", "");
  android_host::post("Receiver", "OnDoctorCallback", "x");
  android_host::post("Receiver", "OnExtendFuncCall", "{}");
  android_host::post("No Receiver", "OnSdkMsgCallback", "{}");
  log.lines.clear();
  Engine::runFrame(0.01);
  EXPECT_EQ(after("return ''"), "QUENBY_NOTIFICATION_LOGIN() OnExtendFuncCall({}) ");
  EXPECT_TRUE(log.has("broken") && log.has("no object No Receiver")) << log.lines;
}

/// A message that the phone's side sends by name brings a single text. Taken for the code 0, it would mean success.
TEST_F(Receivers, TakeNothingElseForACode) {
  show("SdkCallbackMessage");
  const struct {
    const char *message, *text, *heard;
  } cases[] = {
      {"OnLoginDone", R"({"code":7,"msg":"wrong password"})", ""},
      {"OnLoginDone", "", ""},
      {"OnOrderCheck", R"({"orderId":"secret"})", ""},
      {"OnRealnameVerifyDone", "refused", ""},
      {"OnRealnameVerifyDone", "7", "OnRealnameVerifyDone(7) "},
      {"showLoginErr", "refused", ""},
      {"showLoginErr", "474", "showLoginErr(ANDROID_BACK) "},
  };
  for (auto& c : cases) {
    log.lines.clear();
    android_host::post("Receiver", c.message, c.text);
    Engine::runFrame(0.01);
    EXPECT_EQ(after(""), c.heard) << c.message << c.text;
    // A message is either passed on or logged as refused, never both: the log line is expected
    // exactly when the heard column is empty.
    EXPECT_EQ(log.has(std::string(c.message) + " takes a number"), !*c.heard) << log.lines;
    // An empty text is left out, because it would be found in any log.
    EXPECT_FALSE(*c.text && log.has(c.text)) << log.lines;
  }
}

TEST_F(Receivers, HandTheResultsOfTheAggregatorOver) {
  // getInstance has to return an object, as init and setListener are called on it.
  const std::string sdk = "com.brova.music.TessarySdk";
  host.answer(sdk, "getInstance", make<android_host::JavaObject>(sdk));
  host.answer(sdk, "init", Any());
  host.answer(sdk, "setListener", Any());
  show("TessaryEventHandle");
  Engine::runFrame(0.01);
  // The SDK is set up in the first frame, with init before setListener. The listener is given by
  // the name of the scene object, to which results are later posted.
  EXPECT_EQ(host.calls, (std::vector<std::string>{"getInstance()", "init()", "getInstance()", "setListener(Receiver)"}));
  // A text that isn't a JSON object, such as "network error" or 404, becomes the msg of the data.
  // The login row has a token that its expected log line leaves out.
  const struct {
    const char *result, *text, *heard, *message;
  } cases[] = {
      {"_onInitSuccess", "", "onInitSuccess()", "onInitSuccess, message: "},
      {"_onInitFailed", R"({"msg":"offline"})", "onInitFailed(JsonData)", "onInitFailed, message: msg: offline"},
      {"_onLoginFailed", "", "onLoginFailed(JsonData)", "onLoginFailed, message: msg: "},
      {"_onLoginFailed", "network error", "onLoginFailed(JsonData)", "onLoginFailed, message: msg: network error"},
      {"_onLoginFailed", "404", "onLoginFailed(JsonData)", "onLoginFailed, message: msg: 404"},
      {"_onLoginSuccess", R"({"userId":"7","userName":"n","token":"secret","isGuest":true})", "onLoginSuccess(JsonData)",
       "onLoginSuccess, message: userId: 7, userName: n, openType: , isGuest: True, msg: "},
      {"_onPayCancel", R"({"orderId":"o","extra":"e"})", "onPayCancel(JsonData)", "onPayCancel, message: orderId: o, extra: e"},
      {"_onQueryGoogleSkuResult", "[]", "onQueryGoogleSkuResult(List)", "onQueryGoogleSkuResult, message: Count: 0"},
      {"onShareSuccess", "", "onShareSuccess(true)", "onShareSuccess..., message: Success"},
      {"onShareCancel", "", "onShareCancel(false)", "onShareCancel..., message: Cancel"},
      {"onShareFailed", "full", "onShareFailed(full)", "onShareFailed..., message: full"},
  };
  for (auto& c : cases) {
    after("");
    log.lines.clear();
    android_host::post("Receiver", c.result, c.text);
    Engine::runFrame(0.01);
    EXPECT_EQ(after(""), std::string(c.heard) + " ");
    // Compares the whole log, so an additional line or a printed token would fail here.
    EXPECT_EQ(log.lines, "title: Tessary " + std::string(c.message) + "\n");
  }
  EXPECT_EQ(after("receiver:_onSubsSkuCallback('sku', 'order')"), "onSubsSkuCallback(sku, order) ");

  // The text sent for these is a JSON object cut off in the middle. The script still gets its data
  // or list, while the log names the message and not its content.
  const std::pair<const char*, const char*> unreadable[] = {{"_onPaySuccess", "onPaySuccess(JsonData) "},
                                                            {"_onLoginFailed", "onLoginFailed(JsonData) "},
                                                            {"_onQueryAppleSkuResult", "onQueryAppleSkuResult(List) "}};
  for (auto& [result, heard] : unreadable) {
    log.lines.clear();
    android_host::post("Receiver", result, R"({"orderId":"secr)");
    Engine::runFrame(0.01);
    EXPECT_EQ(after(""), heard) << "the script may wait for it";
    EXPECT_TRUE(log.has(std::string(result) + " came with a text that can't be read") && !log.has("secr")) << log.lines;
  }
}

TEST_F(Receivers, WriteAPartOfTheScreen) {
  // The window and the system facts are given the same size, 64 by 48, which the expected pictures
  // rely on.
  window::open(64, 48, false);
  systemFacts.screenWidth = 64, systemFacts.screenHeight = 48;
  show("PlatformToolsUIEvent");
  // The two returned values come first, the empty address leaving only a blank after the type.
  // CaptureScreen hands nothing of its argument to the script.
  EXPECT_EQ(after("receiver:OpenRechargeUrl(5) receiver:CaptureScreen('x') return receiver.PlatformType, receiver.WebUrl"),
            "OpenPlatform_SinaWeibo OpenRechargeUrl(5) CaptureScreen() ");
  const TempFolder folder;
  const std::string file = folder / "screen.png";
  // The rows change the same receiver one after another. From x = 60, only 64 - 60 = 4 columns are
  // left. From y = -8, a height of 48 ends at row 40, which leaves 40 rows. Starting at 64 or
  // having a negative width leaves no picture, and no file is written.
  const struct {
    const char* part;
    int width, height;  // 0: no file
  } cases[] = {
      {"", 64, 48}, {"receiver.capx, receiver.capy = 60, -8", 4, 40}, {"receiver.capx = 64", 0, 0}, {"receiver.capx, receiver.capwidth = 0, -1", 0, 0}};
  for (auto& c : cases) {
    // A picture left by the row before would otherwise pass for a new one.
    std::filesystem::remove(file);
    lua(c.part);
    lua("routine = receiver:getScreenTexture('" + file + "')");
    auto* component = SceneObject::find("Receiver")->component<Component>();
    // The script only creates the routine; the component has to run it. It is read from the Lua
    // stack, and the pop afterwards keeps the stack level from row to row.
    lua_getglobal(vm::open(), "routine");
    component->startRoutine(Any(vm::open(), -1).object<Routine>());
    lua_pop(vm::open(), 1);
    // The routine goes on from frame to frame, so it is given a few before its file is looked for.
    for (int i = 0; i < 3; ++i) Engine::runFrame(0.01);
    ASSERT_EQ(std::filesystem::exists(file), c.width > 0) << c.part;
    if (!c.width) continue;
    const auto picture = make<Picture>();
    decodePicture(readFile(file), *picture);
    EXPECT_EQ(picture->get_width(), c.width) << c.part;
    EXPECT_EQ(picture->get_height(), c.height);
  }
}

}  // namespace
}  // namespace dance
