/*
 * Tests two ways in which exceptions are told: to scripts through reportException, and to files
 * when an exception ends the process. The fixture replaces reportException with a function that
 * adds name and stack to heard, and points the persistent path at a temporary folder. What the
 * main thread logs reaches the script at once, while what a worker logs waits for deliver.
 */
#include "platform/reports/except_handler.h"

#include <filesystem>
#include <thread>

#include "engine/system_facts.h"
#include "foundation/bytes/open_file.h"
#include "platform/reports/crash_reports.h"
#include "script.h"
#include "temp_folder.h"

namespace dance {
namespace {

struct Exceptions : testing::Test {
  TempFolder folder;
  void SetUp() override {
    systemFacts.persistentPath = folder.path;
    lua("H, heard = Host.ExceptHandler, ''"
        " Host.replace(ChannelSdkController, 'reportException', function(name, stack) heard = heard .. name .. '@' .. stack .. ';' end)");
  }
  void TearDown() override {
    // Init changes nothing once this is set, so a value left over would spoil the next test.
    lua("H.isInitialized = false");
    vm::close();
    systemFacts = {};
  }
  static std::string heard() { return lua("local all = heard heard = '' return all"); }
};

TEST_F(Exceptions, AreReportedUnlessTheSameCameLast) {
  const auto say = [](LogType type, const char* message) { engine_log::write(type, message, "at 1"); };
  // Logged before Init, so it must not turn up in heard below.
  say(LogType::Exception, "early");
  // While the version switch is on, Init leaves the handler uninitialized.
  lua("Host.replace(Host.CommonDefines, 'CloseExceptionHandlerVersion', function() return true end) H.Init('off')");
  EXPECT_EQ(lua("return H.isInitialized"), "false");
  lua("Host.replace(Host.CommonDefines, 'CloseExceptionHandlerVersion', nil) H.Init('app') H.Init('other')");
  EXPECT_EQ(lua("return H.appid"), "app");
  say(LogType::Exception, "a");
  say(LogType::Exception, "a");
  say(LogType::Error, "b");
  say(LogType::Warning, "b");
  say(LogType::Assert, "b");
  std::thread([&] { say(LogType::Exception, "a"); }).join();
  EXPECT_EQ(heard(), "a@at 1;b@at 1;") << "a worker never enters the scripts";
  // The worker's "a" was told before, but "b" came in between, so it counts as new and is reported
  // again.
  engine_log::deliver();
  EXPECT_EQ(heard(), "a@at 1;");
  lua("Host.replace(ChannelSdkController, 'reportException', function() heard = heard .. '!' error('offline') end)");
  // A single mark shows that the error raised inside the report did not start another report.
  say(LogType::Exception, "c");
  EXPECT_EQ(heard(), "!") << "a report that fails is not reported";
}

/// Returns the files of the only report.
std::string reported(const std::string& folder) {
  std::string all;
  for (auto& each : std::filesystem::recursive_directory_iterator(folder))
    if (each.is_regular_file()) all += each.path().filename().string() + ":" + std::string(asText(readFile(each.path())));
  return all;
}

TEST_F(Exceptions, ThatEndTheProcessLeaveAReport) {
  const auto die = [](const auto& failure) {
    crash_reports::keepLastException();
    // An exception that leaves the function of a thread ends the process through std::terminate,
    // so the join does not return.
    std::thread([&] { throw failure; }).join();
  };
  // This exception ends the process too but leaves no report, unlike the runtime_error below.
  EXPECT_DEATH(die(std::invalid_argument("special")), "");
  EXPECT_EQ(reported(folder.path), "");
  EXPECT_DEATH(die(std::runtime_error("plain")), "");
  EXPECT_TRUE(reported(folder.path).starts_with("Exception:plain\n")) << reported(folder.path);
}

TEST_F(Exceptions, StayInTheirFolder) {
  // The slashes in the name become underscores, so "../../out" is written as ".._.._out" inside
  // the folder of its report.
  for (int i = 0; i < 22; ++i) crash_reports::write({{"../../out", std::to_string(i)}, {"..", ""}});
  const std::string all = reported(folder.path);
  // With two files in each of 22 reports there would be 44 colons; 40 means that 20 reports are
  // kept, the last one, number 21, among them.
  EXPECT_EQ(std::ranges::count(all, ':'), 40);
  EXPECT_NE(all.find(".._.._out:21"), all.npos);
  EXPECT_EQ(all.find("out:1_"), all.npos);
}

}  // namespace
}  // namespace dance
