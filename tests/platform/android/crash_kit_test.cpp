/*
 * Tests the reports that the Android crash handler leaves in the crashes folder under the
 * persistent path. One test posts a report from a script, the other lets a child process die by a
 * signal. Both point the system facts at a temporary folder before the kit is used, and reset them
 * at the end.
 */
#include <csignal>
#include <cstring>
#include <filesystem>

#include "engine/system_facts.h"
#include "foundation/bytes/open_file.h"
#include "script.h"
#include "temp_folder.h"

namespace dance {
namespace {

/// Returns all files of the reports, by name.
std::map<std::string, std::string> reported(const TempFolder& folder) {
  // The key is the bare file name, so files of the same name in two reports would replace each
  // other. The tests therefore read one report at a time.
  std::map<std::string, std::string> files;
  for (auto& each : std::filesystem::recursive_directory_iterator(folder / "crashes"))
    if (each.is_regular_file()) files[each.path().filename()] = asText(readFile(each.path()));
  return files;
}

TEST(CrashReports, AreFoldersOfTheirFiles) {
  const TempFolder folder;
  systemFacts.persistentPath = folder.path;
  replaceFile(folder / "stored", asBytes("from a file"));
  EXPECT_EQ(lua("kit, F = Host.CrashHandlerAndroid(), Host.MinorFile"
                " kit:SetParam('uid', '7') kit:SetParam('APPKEY', 'secret') kit:SetParam('access_token', 'secret')"
                " kit:AddFile({F('always', '', 'attached')})"
                " kit:PostFile(F('main', '', 'text'), {F('../more', '" + folder / "stored" + "', ''),"
                " F('main', '', 'second')}, 'OTHER')"), "");
  // The second "main" gets a plus sign instead of replacing the first, and the slash in "../more"
  // becomes an underscore. Of the three parameters, just uid is written.
  const std::map<std::string, std::string> want{
      {"main", "text"}, {"main+", "second"}, {".._more", "from a file"}, {"error type", "OTHER"}, {"always", "attached"},
      {"parameters", "uid=7\n"}};
  EXPECT_EQ(reported(folder), want);
  lua("kit:SetParam('uid', '') kit:AddFile({F('always', '', '')})");
  vm::close();
  systemFacts = {};
}

TEST(CrashReports, TellOfNativeCrashes) {
  const TempFolder folder;
  systemFacts.persistentPath = folder.path;
  const auto ask = [] { return lua("return Host.CrashHandlerAndroid():IsLastTimeCrash()"); };
  const auto crash = [](int signal) {
    lua("kit = Host.CrashHandlerAndroid() kit:AddFile({Host.MinorFile('../more', '', 'attached')}) kit:StartFerrow()");
    std::raise(signal);
  };
  EXPECT_EQ(ask(), "false");
  for (const int signal : {SIGSEGV, SIGABRT}) {
    // A death test runs its statement in a child process, so the signal ends the child while its
    // files stay for this process to read.
    EXPECT_DEATH(crash(signal), "");
    auto files = reported(folder);
    EXPECT_TRUE(files["crash"].starts_with(::strsignal(signal))) << files["crash"];
    EXPECT_EQ(files[".._more"], "attached");
    std::filesystem::remove_all(folder / "crashes");
  }
  // The crashes folder is gone by now, so this answer does not rest on it.
  EXPECT_EQ(ask(), "true");
  vm::close();
  systemFacts = {};
}

}  // namespace
}  // namespace dance
