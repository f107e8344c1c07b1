/*
 * Tests which Java calls the crash handler makes for a script, in what order and with which
 * arguments, and what it logs. The fixture gives FerrowKit and its file class fake answers, then
 * makes the handler that most rows use as kit. Each row runs a piece of script and compares its
 * answer, the noted calls and the log. Some rows use the plain and the Windows handler, which make
 * no Java calls.
 */
#include "platform/reports/crash_handler.h"

#include "heard_log.h"
#include "platform/android/fake_host.h"
#include "script.h"

namespace dance {
namespace {

/// A crash kit that writes down its calls.
struct CrashKit : testing::Test {
  FakeHost host;
  HeardLog log;
  void SetUp() override {
    const std::string kit = "com.quenby.androidcrashhandler.FerrowKit";
    host.answer(kit, "sharedKit", make<android_host::JavaObject>(kit));
    const auto answer = [&](const std::string& javaClass, const char* method, const Any& value) {
      host.answer(javaClass, method, [this, method, value](const AnyList& given) {
        // The fake host has already noted the call in its own form, so this replaces that note
        // with the method name, and the arguments follow.
        host.calls.back() = method;
        for (auto& each : given) {
          auto* list = each.object<List<Any>>();
          // A list shows its count, another object the word object, and a missing value null,
          // which keeps it apart from an empty text. A list of one file thus reads as "1".
          host.calls.back() += " " + (list ? std::to_string(list->get_Count()) : each.object() ? "object" : each ? each.toText() : "null");
        }
        return value;
      });
    };
    for (auto* method : {"init", "setUrl", "setBranch", "setParam", "setSoParam", "startHuntingCrash", "postFile", "addFiles"})
      answer(kit, method, {});
    for (auto* method : {"safelyBindCondition", "isLastTimeCrash", "isLastTimeAnr"}) answer(kit, method, true);
    answer(kit, "initWithFile", "file");
    // Files for AddFile are made by this constructor, while those for PostFile come from
    // initWithFile of the kit.
    answer("com.quenby.androidcrashhandler.other.QuenbyAssociatedFile", android_host::constructor, "file");
    lua("kit, F = Host.CrashHandlerAndroid(), Host.MinorFile");
  }
  void TearDown() override { vm::close(); }
  std::string called() {
    std::string all;
    // Takes the notes and leaves the list empty, so a second call tells just what came after the
    // first.
    for (auto& each : std::exchange(host.calls, {})) all += each + ";";
    return all;
  }
};

TEST_F(CrashKit, GetsEachCallInItsOwnOrder) {
  EXPECT_EQ(lua("kit:init()"), "");
  // The shared kit is fetched once; the rows below use kit again without another sharedKit.
  EXPECT_EQ(called(), "sharedKit();init object;");
  // A MinorFile takes name, path and text, but initWithFile gets name, text, path and the
  // constructor gets path, text, name. Parameter names are matched by case: "branch" has its own
  // setter, while "Branch" goes through setParam. PostFile refuses a nil main file before it calls
  // Java. No answer is set up for safelyUnbindCondition, so that row shows the log line written
  // before the failing call.
  const struct {
    const char *code, *answer, *called, *log;
  } cases[] = {
      {"kit:SetParam('url', 'http://x')", "", "setUrl http://x;", ""},
      {"kit:SetParam('branch', 'b')", "", "setBranch b;", ""},
      {"kit:SetParam('Branch', 'b')", "", "setParam Branch b;", ""},
      {"kit:StartFerrow()", "", "startHuntingCrash;", ""},
      {"return kit:SafelyBindCondition('k', 'v')", "true", "safelyBindCondition k v;", "safelyBindCondition\n"},
      {"return kit:isLastTimeAnr()", "true", "isLastTimeAnr;", "isLastTimeAnr\n"},
      {"kit:PostFile(F('main', '/path', 'text'), {F('more', '', '')}, 'OTHER')", "",
       "initWithFile main text /path null;initWithFile more   null;postFile file 1 OTHER;", "initWithFile\ninitWithFile\n"},
      {"kit:PostFile(F('main', '', 'text'), {}, 'OTHER')", "", "initWithFile main text  null;postFile file 0 OTHER;", "initWithFile\n"},
      {"kit:AddFile({F('name', '/path', 'text')})", "", "<init> /path text name;addFiles 1;", ""},
      {"kit:SetDebugMode(true) kit:SetCrashCallback(print)", "", "",
       "[CrashHandler] unimplemented SetDebugMode\n[CrashHandler] unimplemented SetCrashCallback\n"},
      {"return Host.CrashHandler():SafelyBindCondition('k', 'v')", "false", "", "[CrashHandler] unimplemented SafelyBindCondition\n"},
      {"return pcall(kit.PostFile, kit, nil, {}, 'OTHER')", "false there is no MinorFile", "", ""},
      {"return select(2, pcall(kit.SafelyUnbindCondition, kit, 'k', 'v'))",
       "no Java method com.quenby.androidcrashhandler.FerrowKit.safelyUnbindCondition", "", "safelyUnbindCondition\n"},
      {"local desktop = Host.CrashHandlerWindows() return select(2, pcall(desktop.SetParam, desktop, 'uid', 'secret'))", "no library Ferrow_PC3 for setParam", "",
       "[CrashHandler] SetParam uid\n"},
      {"return Host.Ferrow.ConstProp.KEY_APP_KEY, Host.Ferrow.ErrorType.ERRTYPE_UE_FATAL", "appkey UE_FATAL", "", ""},
      {"return Host.Ferrow.CrashHandler == Host.CrashHandler, Host.Ferrow.MinorFile('a', '', '').minorFileName", "true a", "", ""},
  };
  for (auto& c : cases) {
    // The log gathers over the whole test, so it is emptied before each row.
    log.lines.clear();
    EXPECT_EQ(lua(c.code), c.answer) << c.code;
    EXPECT_EQ(called(), c.called) << c.code;
    EXPECT_EQ(log.lines, c.log) << c.code;
  }
}

}  // namespace
}  // namespace dance
