/*
 * Runs the script side of the device classes against a fake Java host and compares what scripts
 * get back, what reaches Java and what is logged. Calls go from a Lua snippet through the Host
 * classes to the methods registered with host.answer, and come back as text. In the other
 * direction, posted messages wait for a frame and then reach a component and its script. The
 * fixture's Lua stubs stand in for the game's own scripts and write to one shared text, which
 * heard() empties.
 */
#include "engine/engine.h"
#include "engine/system_facts.h"
#include "heard_log.h"
#include "luahost/lua_mgr.h"
#include "platform/android/fake_host.h"
#include "platform/device/device_facts.h"
#include "script.h"

namespace dance {
namespace {

const std::string activity = "com.brova.music.MainActivity", support = "com.brova.music.GameReport";

/// Defines the script functions that the device's classes call. They read `settings`, and note in `heard` what they are told.
struct Device : testing::Test {
  FakeHost host;
  HeardLog log;
  void SetUp() override {
    LuaBehaviourMgr::get_Instance()->m_IsInit = true;
    // The stubs are put in package.preload, so they are used when the module is first required.
    // hear joins its arguments with table.concat, which takes only strings and numbers; other
    // values must go through tostring first.
    lua(R"(heard, settings = '', {}
      function hear(...) heard = heard .. table.concat({...}, ' ') .. ';' end
      local loader = {GetDefaultIniString = function(_, section, key) hear(section, key) return settings[key] end}
      local control = {AndroidCheckUpdateCallBack = function(self) hear('updated') end,
                       GetDeviceModelNameByDeviceString = function(text) return 'model ' .. text end}
      local granter = {ShowPermissionMsgBox = function(permission)
        hear('question', permission)
        Host.GameReport.ShowPermissionMsgBoxFinish(permission)
      end}
      package.preload['Lua.Loader.LuaClassMgr'] = function()
        LuaClassMgr = {GetDataLoader = function() return loader end, PlatformControl = function() return control end,
                       GetAndroidPermissionGranter = function() return granter end,
                       GetBusinessCardMgr = function() return {RegisterLBSFunc = function() hear('locate') end} end}
      end
      device, report, voice, permission = Host.PlatformControl, Host.GameReport, Host.OrvoRealTimeVoiceMgr, Host.AndroidPermissionGranter
      Host.replace(device, 'PopupMessageBox', function() end)  -- opens what is not public)");
    // Has to follow the script above, which defines the global device and opens its members.
    forgetNotch();
  }
  // forgetNotch runs script, so it has to come before the virtual machine is closed.
  void TearDown() override {
    forgetNotch();
    Engine::clear();
    vm::close();
    systemFacts = {};
  }
  // Two of the flags say that the question was already asked and two keep the answers. Clearing
  // them all makes the next question go to the settings or the phone again.
  static void forgetNotch() {
    lua("for _, name in ipairs{'isInitAndroidDeviceInfo', 'isAndroidAlign', 'isInitAutoAndroidDeviceInfo', 'isAutoAndroidAlign'} do"
        "  device[name] = false"
        " end");
  }
  // Empties the notes as it returns them, so each check sees only what came since the last one.
  std::string heard() { return lua("local all = heard heard = '' return all"); }
};

TEST_F(Device, AnswersFromThePhoneOrSaysWhyNot) {
  // Some rows also pin conversions. 1 << 33 is 8589934592, which needs more than 32 bits to come
  // through. ControlMini is given 2.5 and passes 2 on to Java. The clipboard row logs the length
  // of the text, 6 bytes for "secret", in place of the text.
  const struct {
    std::string javaClass, method;
    Any given;
    std::string code, called, answer, otherwise, log;  // in `log`, "{}" stands for the reason
  } cases[] = {
      {activity, "GetFreeMemory", std::int64_t(1) << 33, "return device.GetFreeMemory()", "()", "8589934592", "0", "GetFreeMemory error ! {}"},
      {activity, "GetBundleId", "a.b", "return device.GetBundleId()", "()", "a.b", "", "GetBundleId error ! {}"},
      {activity, "getDiskFilesDir", "/data", "return device.getDiskFilesDir()", "()", "/data", "",
       "getDiskFilesDir 1\ngetDiskFilesDir 2\ngetDiskFilesDir error ! {}"},
      {activity, "CopyTextToClipboard", {}, "device.CopyTextToClipboard('secret')", "(secret)", "", "", "{}"},
      {activity, "GetTextFromClipboard", "secret", "return device.GetTextFromClipboard()", "()", "secret", "", "{}"},
      {activity, "reboot", {}, "device.ReBootApplication()", "()", "", "", "android logcat Call reboot\nreboot error ! {}"},
      {support, "getMAC", "00:01", "return report.GetMacAddr()", "()", "00:01", "nil", ""},
      {support, "getNotchHeight", 80, "return report.GetDeviceNotchHeight()", "()", "80", "0", ""},
      {support, "hasUserAuthorization", true, "return permission.HasUserAuthorization('Write')", "(Write)", "true", "false", ""},
      {support, "copyTextToClipboard", {}, "report.SetClipBoardContent('secret')", "(secret)", "", "", "SetClipBoardContent:6 bytes\n调用报错 ：{}"},
      {activity, "RealTimeVoiceStart", {}, "voice.StartInit()", "()", "", "",
       "android logcat Call RealTimeVoiceStart\nRealTimeVoiceStart error ! {}"},
      {activity, "RealTimeVoiceClose", 3, "return voice.CloseAudioService()", "()", "3", "0", "android logcat Call RealTimeVoiceClose\n{}"},
      {activity, "RealTimeVoiceControlMini", "{}", "return voice.ControlMini('[1]', 2.5)", "([1], 2)", "{}", "",
       "android logcat Call RealTimeVoiceControlMini\nRealTimeVoiceControlMini error ! {}"},
      {activity, "GetJsonData", "[]", "return voice.GetJsonData()", "()", "[]", "", "android logcat Call GetJsonData\n{}"},
  };
  // Each row runs twice. Without the Java method, the script must get the fallback value and the
  // log must match exactly, an empty column meaning that nothing is logged. With the method
  // answered, the script must get its value by exactly one call with the expected arguments.
  for (auto& c : cases) {
    SCOPED_TRACE(c.code);
    android_host::classes()[c.javaClass].erase(c.method);
    log.lines.clear();
    EXPECT_EQ(lua(c.code), c.otherwise);
    std::string expected = c.log.empty() ? "" : c.log + "\n";
    // For GetFreeMemory the line ends in "GetFreeMemory error ! no Java method", followed by the
    // class, a dot and GetFreeMemory.
    if (const auto at = expected.find("{}"); at != expected.npos) expected.replace(at, 2, "no Java method " + c.javaClass + "." + c.method);
    EXPECT_EQ(log.lines, expected);

    host.answer(c.javaClass, c.method, c.given);
    host.calls.clear();
    log.lines.clear();
    EXPECT_EQ(lua(c.code), c.answer);
    EXPECT_EQ(host.calls, std::vector{c.method + c.called});
    // The clipboard rows carry this word as their text, which must not get into the log even when
    // the call succeeds.
    EXPECT_FALSE(log.has("secret")) << log.lines;
  }
}

TEST_F(Device, KnowsTheRestItself) {
  // The 4 comes back as 4096, so the script is given a figure 1024 times as large.
  systemFacts.memoryMegabytes = 4;
  EXPECT_EQ(lua("return device.GetTotalMemory(), device.GetIPv6('a.b', '80'), device.GetNetworkPermission(), device.GetiOSDeviceModelName()"),
            "4096 a.b&&ipv4 true iOSUnknown");
  EXPECT_EQ(lua("return device.GetDeviceModelNameByDeviceString('x1'), report.GetOpenUDID(), report.GetDetailDeviceType(), report.IOSAppRate()"),
            "model x1 unknow iosunknow false");
  // The replacement returns the method's name and the number of its arguments, so "getCpu0" means
  // that getCpu was called with none. The notch height gets such a text too, and comes out as 0.
  EXPECT_EQ(lua("Host.replace(report, 'CallAndroidAPI', function(name, arguments) return name .. #arguments end)"
                " return report.GetCpu(), device.GetAndroidDeviceBrand(), report.GetDeviceNotchHeight()"),
            "getCpu0 getdevicebrand0 0");
}

TEST_F(Device, IsAskedOnceForItsNotch) {
  // Static, because a lambda that captures nothing can still reach it.
  static int made;
  made = 0;
  // Adds the answers that are already true at the moment room is made. If the callback ran before
  // the answer was stored, the sum would stay too low.
  const auto before = std::exchange(DeviceFacts::makeRoom, [] { made += DeviceFacts::IsAndroidAlign() + DeviceFacts::IsAutoAndroidAlign(); });
  host.answer(support, "getDeviceBrand", "Zento");
  host.answer(support, "getDeviceModel", "ZX-20");
  // Commas part the entries, and "&#" parts a brand from a piece of a model. The last list fits a
  // Zento ZX-20 by "zento&#x-2", since x-2 lies in the lower-cased zx-20. The capital in the
  // second list and the missing or additional piece in the third keep those from fitting.
  const std::pair<const char*, const char*> lists[] = {
      {"", "false"}, {"Zento&#zx", "false"}, {"zento,zento&#zx&#20", "false"}, {"other&#zx,,zento&#x-2", "true"}};
  for (auto& [list, known] : lists) {
    forgetNotch();
    lua("settings.AndroidUIAlign = '" + std::string(list) + "'");
    // Asked twice, yet the setting is read once, as the next check shows. A false answer is kept
    // just like a true one.
    EXPECT_EQ(lua("return device.IsAndroidAlign()") + lua("return device.IsAndroidAlign()"), std::string(known) + known) << list;
    EXPECT_EQ(heard(), "syssettings AndroidUIAlign;");
  }
  EXPECT_EQ(made, 1) << "the question was answered before room was made";

  forgetNotch();
  lua("settings.AndroidUIAlign = ''");
  host.answer(support, "getisAutoAlign", true);
  EXPECT_EQ(lua("return device.IsAutoAndroidAlign()"), "true");
  // The empty list adds nothing and the phone's own answer adds one, so the sum goes from 1 to 2.
  EXPECT_EQ(made, 2);
  // The first false is the answer after '0' was sent. The second is pcall reporting that 'no'
  // raised an error, whose text follows.
  EXPECT_EQ(lua("device.AndroidSendEngineIsAlign('0') return device.IsAutoAndroidAlign(), pcall(device.AndroidSendEngineIsAlign, 'no')"),
            "false false \"no\" does not say whether there is a notch");
  // The callback is shared beyond this test, so the former one is put back.
  DeviceFacts::makeRoom = before;
}

TEST_F(Device, AsksForPermissionsAfterTheScripts) {
  // The question goes to the script first. Its stub calls ShowPermissionMsgBoxFinish at once, and
  // only then is the phone asked. Without a Java method to ask, the player gets a tip.
  lua("Host.replace(Host.MessageBox, 'CreateTipIdBox', function(_, id, time) hear('tip', id, time) end)");
  lua("permission.RequestUserAuthorization(permission.PERMISSION_WEBCAM)");
  EXPECT_EQ(heard(), "question Webcam;tip 44063 2.0;") << "the phone knows nothing of permissions";
  host.answer(support, "requestUserAuthorization", true);
  // Once granted, the camera needs nothing more, while the location also makes the script register
  // for places.
  lua("permission.RequestUserAuthorization('Webcam') permission.RequestUserAuthorization('Location')");
  EXPECT_EQ(heard(), "question Webcam;question Location;locate;");
}

TEST_F(Device, ReportsToItsComponent) {
  lua(R"(PlatformControl = setmetatable({}, {__call = function() return {
      OnApplicationPause = function(_, paused) hear('paused', tostring(paused)) end,
      OnApplicationQuit = function() hear('quit') error('broken') end} end})
    Host.replace(Host.ClientDataLoader, 'CloseAllTxtFormatterStream', function() hear('closed') end))");
  // Set before the component is added, because the name is expected in GlobalValue right after
  // that.
  systemFacts.renderer = "Volcano 2";
  auto& object = SceneObject::create("Device");
  auto* control = object.add(*ClassRegistry::find("PlatformControl"));
  setGlobal("control", control);
  EXPECT_EQ(lua("return GlobalValue.AndroidGLString"), "Volcano 2");
  control->OnApplicationPause(true);
  // The script notes the call and then raises an error. The streams must be closed all the same.
  control->OnApplicationQuit();
  EXPECT_EQ(heard(), "paused true;quit;closed;");
  EXPECT_TRUE(log.has("broken"));

  // Messages find their object and method by name, and are handed over in the next frame. The
  // empty renderer name sent last must not wipe out "Volcano 3".
  android_host::post("Device", "AndroidCheckUpdateCallBack", "done");
  android_host::post("Device", "GetGPUInfo", "Volcano 3");
  android_host::post("Device", "GetGPUInfo", "");
  Engine::runFrame(0.01);
  EXPECT_EQ(heard(), "updated;");
  EXPECT_EQ(lua("return GlobalValue.AndroidGLString"), "Volcano 3");

  // Nothing answers in Java yet, so the first of the calls fails and is logged.
  lua("update = device.AndroidUpdateBundle() update.exitDownloadProcessTitle = 'leave?' device.AndroidCheckUpdateBundle(update)");
  EXPECT_TRUE(log.has("_______________________no Java method com.brova.music.MainActivity.downloadLink"));
  for (auto* field : {"downloadLink", "downloadfilePath", "errorTitle", "errorMessage", "errorPositiveMsg", "errorNegativeMsg", "downloadProcessTitle",
                      "exitDownloadProcessTips", "exitDownloadTitle", "exitDownloadBTOK", "exitDownloadBTCance", "downloadBTCance", "update"})
    host.answer(activity, field, Any());
  host.calls.clear();
  lua("device.AndroidCheckUpdateBundle(update)");
  // Stops here on another count, since the lines below index into the calls. Twelve texts are
  // passed one by one and update() comes last, when they are all set. The text of
  // exitDownloadProcessTitle travels by the Java method exitDownloadProcessTips.
  ASSERT_EQ(host.calls.size(), 13u);
  EXPECT_EQ(host.calls[7], "exitDownloadProcessTips(leave?)");
  EXPECT_EQ(host.calls.back(), "update()");
}

}  // namespace
}  // namespace dance
