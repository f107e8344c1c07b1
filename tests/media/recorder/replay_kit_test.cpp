// A script stands in for the phone's recorder: it notes the calls, and reports how they went.
#include "media/recorder/replay_kit.h"

#include "engine/drawing/input.h"
#include "engine/drawing/window.h"
#include "engine/engine.h"
#include "engine/system_facts.h"
#include "heard_log.h"
#include "script.h"

namespace dance {
namespace {

// Two ways of recording are tried, chosen by the static ReplayKit::IsUseEngineApi: the phone's
// plug-in, and the engine's own. Each plug-in function is replaced by one that writes its name and
// arguments into heard, so an empty take() means that the plug-in was not called and no event was
// raised.
struct ScreenRecording : testing::Test {
  void SetUp() override {
    systemFacts.platform = RunningPlatform::IPhone;
    // hears(name) makes such a recording function. For a table among the arguments it writes only
    // the entry 'how'. _SetOverUIButton has its own version, as its first argument is a whole PNG
    // file: it writes the letters of the signature and whether the given size is the true length.
    // The callback that the kit hands over is kept as tell, through which a test speaks as the
    // phone. The event listeners are kept as well, because removing one takes the same function
    // that was added.
    lua(R"(
      Kit, heard, available = Host.ReplayKit, '', true
      function hears(name)
        return function(...)
          heard = heard .. name
          for _, value in ipairs {...} do heard = heard .. ' ' .. (type(value) == 'table' and value:get_Item('how') or tostring(value)) end
          heard = heard .. ';'
        end
      end
      function take() local all = heard heard = '' return all end
      for _, name in ipairs {'_StartRec', '_StopRec', '_ShowPreview', '_DiscardRecord', '_SetShowOverUIButton', '_UpdateUIButtonXY'} do
        Host.replace(Kit, name, hears(name))
      end
      Host.replace(Kit, '_SetOverUIButton', function(png, size, x, y, shows)
        heard = heard .. 'button ' .. png:sub(2, 4) .. ' ' .. tostring(#png == size) .. ' ' .. x .. ' ' .. y .. ' ' .. tostring(shows) .. ';'
      end)
      for _, name in ipairs {'_IsAvailableReplayKit', '_IsAvailablePreview', '_IsRecording', '_IsShowingUIButton'} do
        Host.replace(Kit, name, function() return available end)
      end
      Host.replace(Kit, '_set_msg_callback', function(callback) tell = callback end)
      listeners = {}
      for _, event in ipairs {'OnStarted', 'OnStartFailed', 'OnStoped', 'OnStopFailed', 'OnPreviewDidAppear', 'OnPreviewDidDisappear', 'OnDiscard'} do
        listeners[event] = hears(event)
        Kit['add_' .. event](listeners[event])
      end)");
  }
  void TearDown() override {
    // The listeners are script functions held by the kit, so they are removed while the script
    // machine is still open.
    lua("for event, listener in pairs(listeners) do Kit['remove_' .. event](listener) end");
    Engine::clear();
    vm::close();
    ReplayKit::IsUseEngineApi = true;
    systemFacts.platform = RunningPlatform::Android;
  }
  static ReplayKit& start() {
    // The fields are set before the frame runs, because the component starts in that frame and
    // passes them on. stopButtonY is left alone, so the button is placed at 8.0 0.0.
    auto& kit = SceneObject::create("Recorder").add<ReplayKit>();
    kit.withMicrophone = kit.showPreviewAfterStop = kit.showStopButton = true;
    kit.stopButtonTexture = make<Picture>(4, 4);
    kit.stopButtonX = 8;
    Engine::runFrame(0.1);
    return kit;
  }
};

TEST_F(ScreenRecording, ThePlugInRecordsAndTellsHowItGoes) {
  ReplayKit::IsUseEngineApi = false;
  start();
  EXPECT_EQ(lua("return take()"), "button PNG true 8.0 0.0 true;_SetShowOverUIButton true;");
  // Without an argument, StartRec and StopRec pass true here. CheckPreviewClose makes no plug-in
  // call, so it is missing from the expected text.
  lua("Kit.StartRec() Kit.StartRec(false) Kit.StopRec() Kit.StopRec(false) Kit.ShowPreview() Kit.CheckPreviewClose() Kit.DiscardRecord()");
  EXPECT_EQ(lua("return take(), Kit.IsAvailableReplayKit(), Kit.IsAvailablePreview(), Kit.IsRecording(), Kit.IsShowingUIButton()"),
            "_StartRec true;_StartRec false;_StopRec true;_StopRec false;_ShowPreview;_DiscardRecord; true true true true");

  // Each row is one report from the phone, with the event that scripts should hear and the lines
  // that should be logged. A failed start or stop hands over the errorCode of its JSON message:
  // "-5801" gives "OnStartFailed -5801;". If the message is no JSON, the event still comes, with
  // an empty code. A preview that fails to open is only logged, a failed closing or discard raises
  // no event, and an unknown key is ignored.
  const struct {
    const char *key, *type, *message, *heard, *logged;
  } cases[] = {
      {"OnKeyStarted", "ResponseTypeSuccess", "", "OnStarted;", ""},
      {"OnKeyStarted", "Failed", R"({"errorCode": "-5801"})", "OnStartFailed -5801;", "Error in StartRecDelegate: -5801\n"},
      {"OnKeyStarted", "Failed", "no memory", "OnStartFailed ;", "can not be read: no memory\n"},
      {"OnKeyStoped", "ResponseTypeSuccess", "", "OnStoped;", ""},
      {"OnKeyStoped", "Failed", R"({"why": "full", "errorCode": "7"})", "OnStopFailed 7;", "Error in StopRecDelegate\nerror: full\nerror: 7\n"},
      {"OnKeyPreviewOpened", "ResponseTypeSuccess", "", "OnPreviewDidAppear;", ""},
      {"OnKeyPreviewOpened", "Failed", "busy", "", "Error in ShowPreviewDidAppearDelegate: busy\n"},
      {"OnKeyPreviewClosed", "Failed", "{}", "", ""},
      {"OnKeyDiscard", "ResponseTypeSuccess", "", "OnDiscard;", ""},
      {"OnKeyDiscard", "Failed", "", "", ""},
      {"OnKeyUnknown", "ResponseTypeSuccess", "", "", ""},
  };
  for (auto& c : cases) {
    HeardLog log;
    // The message goes in as a global, so its quotes need no escaping inside the Lua text.
    setGlobal("message", c.message);
    lua(std::string("tell('") + c.key + "', '" + c.type + "', message)");
    EXPECT_EQ(lua("return take()"), c.heard) << c.key << " " << c.message;
    EXPECT_TRUE(log.has(c.logged)) << log.lines;
  }

  // Keeps the whole table, since the other listener notes only one entry. An empty message gives
  // an empty table rather than nil.
  lua("Kit.add_OnPreviewDidDisappear(function(done) shared = done end)");
  EXPECT_EQ(lua(R"(tell('OnKeyPreviewClosed', 'ResponseTypeSuccess', '') local none = #shared
                   tell('OnKeyPreviewClosed', 'ResponseTypeSuccess', '{"save": "album"}') return none, #shared, shared:get_Item('save'))"),
            "0 1 album");
  SceneObject::create("Sample").add(*ClassRegistry::find("SampleScript"));
  // The sample must have started before the phone reports, or it would not be listening yet.
  Engine::runFrame(0.1);
  HeardLog log;
  lua(R"(tell('OnKeyPreviewClosed', 'ResponseTypeSuccess', '{"how": "album", "to": "friends"}') take())");
  EXPECT_TRUE(log.lines.ends_with("Activity[how] = album\nActivity[to] = friends\n")) << log.lines;
  // The callback registered for a key takes the place of the kit's own handling, so "ab" is heard
  // without "OnDiscard;".
  lua("Kit.RegisterMsgCallback('OnKeyDiscard', function(type, text) heard = heard .. type .. text end) take() tell('OnKeyDiscard', 'a', 'b')");
  EXPECT_EQ(lua("return take()"), "ab") << "a script hears it in place of the game";
}

TEST_F(ScreenRecording, TheEnginesWayStopsAfterASecondAndKeepsThePreviewUntilAClick) {
  lua("Kit.StopRec() Kit.RegisterMsgCallback('OnKeyDiscard', print)");  // has no effect, as no component has started
  start();
  lua("Kit.StartRec() Kit.StopRec()");
  // Eight frames make 0.8 s, which is too early. The next four bring it to 1.2 s, past the second
  // after which the recording counts as stopped.
  for (int i = 0; i < 8; ++i) Engine::runFrame(0.1);
  EXPECT_EQ(lua("return take()"), "");
  for (int i = 0; i < 4; ++i) Engine::runFrame(0.1);
  EXPECT_EQ(lua("return take(), Kit.isOpenPreview"), "OnStoped; true");
  // Two of the three results are empty texts, which leaves the two spaces after "false".
  EXPECT_EQ(lua("Kit.CheckPreviewClose() return Kit.isOpenPreview, take(), Kit.lastError()"), "false  ");
  // The replaced plug-in functions would answer true to all four questions, so the two false
  // answers are the engine way's own.
  EXPECT_EQ(lua("return Kit.IsAvailableReplayKit(), Kit.IsAvailablePreview(), Kit.IsRecording(), Kit.IsShowingUIButton()"), "false true false true");
}

TEST_F(ScreenRecording, TheSampleHasAButtonForWhatCanBeDone) {
  window::open(640, 480, false);
  // The script side works with the size in systemFacts, so it has to match the window.
  systemFacts.screenWidth = 640, systemFacts.screenHeight = 480;
  ReplayKit::IsUseEngineApi = false;
  start();
  SceneObject::create("Sample").add(*ClassRegistry::find("SampleScript"));
  // Presses and releases at a height counted from the top, while input counts from the bottom, so
  // 150 becomes 330. Frames run before and after each half, so that both are noticed separately.
  const auto press = [](float fromTop) {
    for (const auto does : {&Input::press, &Input::release}) {
      Engine::runFrame(0.1);
      (input.*does)(1, {100, 480 - fromTop});
      Engine::runFrame(0.1);
    }
    Engine::runFrame(0.1);
    return lua("return take()");
  };
  Engine::runFrame(0.1);  // a new window needs a frame to find its size
  lua("take()");
  EXPECT_EQ(press(150) + press(270), "_ShowPreview;_DiscardRecord;");
  // With no stop button showing and no preview to offer, the recording state alone decides what
  // the sample offers: stopping while _IsRecording is true, and starting once it is false.
  lua("Host.replace(Kit, '_IsShowingUIButton', function() return false end) Host.replace(Kit, '_IsAvailablePreview', function() return false end)");
  EXPECT_EQ(press(150) + press(270), "_StopRec true;");
  lua("Host.replace(Kit, '_IsRecording', function() return false end)");
  EXPECT_EQ(press(150) + press(270), "_StartRec true;");
  input = {};
}

TEST_F(ScreenRecording, OtherPhonesHaveNone) {
  systemFacts.platform = RunningPlatform::Android;
  // Whichever way is chosen, each call must pass silently and each question be answered with
  // false. That includes the button that start() would otherwise set.
  for (const bool engine : {true, false}) {
    ReplayKit::IsUseEngineApi = engine;
    start();
    EXPECT_EQ(lua("Kit.StartRec() Kit.StartRec(true) Kit.StopRec() Kit.StopRec(true) Kit.ShowPreview() Kit.CheckPreviewClose() Kit.DiscardRecord()"
                  " Kit.SetOverUIButton('', 0, 1, 1, true) Kit.UpdateUIButtonXY(1, 1)"
                  " return take(), Kit.IsAvailableReplayKit(), Kit.IsAvailablePreview(), Kit.IsRecording(), Kit.IsShowingUIButton()"),
              " false false false false");
    // These 1.2 s outlast the second that the engine's way takes to stop, so a late OnStoped would
    // show up.
    for (int i = 0; i < 12; ++i) Engine::runFrame(0.1);
    EXPECT_EQ(lua("return take()"), "");
  }
}

}  // namespace
}  // namespace dance
