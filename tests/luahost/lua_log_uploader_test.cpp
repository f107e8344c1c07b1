/*
 * Raises log entries and records what the uploader would post, with the crash handler's PostFile
 * replaced by a script that appends each report to the global sent. Filters, limits and mode are
 * set on the uploader class, while a component in the scene drives it frame by frame. One test
 * sends at once, the other by polling.
 */
#include "luahost/lua_log_uploader.h"

#include "engine/engine.h"
#include "script.h"

namespace dance {
namespace {

struct Uploader : testing::Test {
  void SetUp() override {
    lua(R"(U, kit, sent = Host.LuaLogUploader, Host.CrashHandler(), ''
      U.SetMaxLogCount(3)
      Host.replace(Host.CrashHandler, 'GetInstance', function() return kit end)
      Host.replace(Host.CrashHandler, 'PostFile', function(_, main, others, kind)
        sent = sent .. main.minorFileName .. ':' .. main.minorFileContent
        for i = 0, others.Count - 1 do sent = sent .. ' ' .. others[i].minorFileName .. '=' .. others[i].minorFileContent end
        sent = sent .. ' ' .. kind .. ';'
      end))");
    SceneObject::create("Loop").add<LuaLogUploader>();
  }
  void TearDown() override {
    // These settings belong to the class, so destroying the component would not undo them, and the
    // next test would start with them.
    lua("U.StopUpload() U.SetUploadMode(U.UploadMode.None) U.SetMaxLogCount(0) U.AddLogContains('flush') U.ClearSentRecord()");
    engine_log::exception(ScriptError("flush"));
    Engine::clear();
    vm::close();
  }
  static void fail(const std::string& what) { engine_log::write(LogType::Exception, "LuaException: " + what, "at 1"); }
  static std::string take() { return lua("local s = sent sent = '' return s"); }
};

TEST_F(Uploader, SendsEachFailureOfScriptsOnce) {
  lua("U.SetUploadMode(U.UploadMode.RealTime) U.StartUpload()");
  // Of these five entries one is sent: the repeat is a duplicate, and the other three are a
  // sharing violation, an ordinary error and a host exception.
  fail("a");
  fail("a");
  fail("Sharing violation on path");
  engine_log::error("LuaException: no exception");
  engine_log::exception(std::runtime_error("of the host"));
  // The checksum has its top bit set: it must not come out negative.
  EXPECT_EQ(take(), "Exception-4171975167:LuaException: a stackTrace=at 1 type=Exception OTHER;");
  lua("U.ClearSentRecord() U.SetErrorType('LUA') U.ClearLogContainsList()");
  fail("a");
  EXPECT_EQ(take(), "") << "no text is wanted, so no message passes";
  // The empty text must not match everything: the first warning stays unsent and the second passes
  // because it contains 'full'.
  lua("U.AddLogContains('') U.AddLogContains('full') U.AddLogType(LogType.Warning)");
  engine_log::warning("empty");
  engine_log::warning("full");
  EXPECT_EQ(take(), "Warning-3766473888:full stackTrace= type=Warning LUA;");
}

TEST_F(Uploader, KeepsTheNewestAndSendsOneAnInterval) {
  // Nothing is sent yet, so the entries queue up. The second b is not stored again, and with a
  // limit of 3 the arrival of d pushes out a, leaving b, c and d.
  for (auto* what : {"a", "b", "b", "c", "d"}) fail(what);
  lua("U.SetPollingInterval(1) U.SetUploadMode(U.UploadMode.Polling) U.StartUpload()");
  std::string order;
  const auto seconds = [&](int count) {
    for (int i = 0; i < 4 * count; ++i) Engine::runFrame(0.25);
    return lua("local s = '' for what in sent:gmatch('LuaException: (%a)') do s = s .. what end return s");
  };
  EXPECT_EQ(seconds(1), "b");
  // With the game's time stopped, no interval passes, so two seconds of frames send nothing.
  gameClock.timeScale = 0;
  EXPECT_EQ(seconds(2), "b");
  gameClock.timeScale = 1;
  // Four seconds would allow four reports, but just c and d are left and nothing is sent twice.
  EXPECT_EQ(seconds(4), "bcd");
}

}  // namespace
}  // namespace dance
