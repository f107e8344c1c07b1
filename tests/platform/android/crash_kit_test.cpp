#include <filesystem>

#include "engine/system_facts.h"
#include "foundation/bytes/open_file.h"
#include "script.h"
#include "temp_folder.h"

namespace dance {
namespace {

TEST(CrashReports, AreFoldersOfTheirFiles) {
  const TempFolder folder;
  systemFacts.persistentPath = folder.path;
  replaceFile(folder / "stored", asBytes("from a file"));
  EXPECT_EQ(lua("kit, F = Host.CrashHandlerAndroid(), Host.MinorFile"
                " kit:SetParam('uid', '7') kit:SetParam('appkey', 'secret')"
                " kit:AddFile({F('always', '', 'attached')})"
                " kit:PostFile(F('main', '', 'text'), {F('../more', '" + folder / "stored" + "', '')}, 'OTHER')"), "");
  std::map<std::string, std::string> files;
  for (auto& each : std::filesystem::recursive_directory_iterator(folder / "crashes"))
    if (each.is_regular_file()) files[each.path().filename()] = asText(readFile(each.path()));
  const std::map<std::string, std::string> want{
      {"main", "text"}, {".._more", "from a file"}, {"error type", "OTHER"}, {"always", "attached"}, {"parameters", "uid=7\n"}};
  EXPECT_EQ(files, want);
  lua("kit:SetParam('uid', '') kit:AddFile({F('always', '', '')})");
  vm::close();
  systemFacts = {};
}

}  // namespace
}  // namespace dance
