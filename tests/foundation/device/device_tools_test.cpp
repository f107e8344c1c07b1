/*
 * Fills folders with small files whose times of last access are set by hand, lets
 * DeleteOldestFilesInPath clear them, and compares the names that are left.
 */
#include "foundation/device/device_tools.h"

#include <fcntl.h>
#include <sys/stat.h>

#include <fstream>

#include "script.h"
#include "temp_folder.h"

namespace dance {
namespace {

TEST(DeviceTools, TheLeastUsedFilesGo) {
  // Nothing goes while no more than keep files match. Otherwise the larger of the surplus and
  // atLeast goes: of 10 files with keep 8 and atLeast 5, max(2, 5) = 5 go.
  const struct {
    std::vector<int> used;  // when the files a, b, c ... were last used
    int keep, atLeast;
    const char* left;
  } cases[] = {
      {{1, 2, 3, 4, 5, 6, 7, 8, 9, 10}, 8, 5, "fghij"}, {{1, 2, 3, 4, 5, 6, 7, 8, 9, 10}, 8, 0, "cdefghij"},
      {{1, 2}, 2, 5, "ab"},                             {{1, 2, 3}, 2, 5, ""},
      {{30, 10, 20}, 1, 0, "a"},
  };
  for (auto& c : cases) {
    const TempFolder folder;
    std::string name = "a.x";
    for (const int time : c.used) {
      std::ofstream(folder / name) << "1";
      // The first entry is the last access, and the time of the last change stays as it is.
      const timespec times[] = {{time, 0}, {0, UTIME_OMIT}};
      ::utimensat(AT_FDCWD, (folder / name).c_str(), times, 0);
      ++name[0];
    }
    // Brackets in a pattern stand for themselves, unlike in a shell.
    std::ofstream(folder / "[x].y") << "1";
    DeviceTools::DeleteOldestFilesInPath(folder.path, "?.x", c.keep, c.atLeast);
    DeviceTools::DeleteOldestFilesInPath(folder.path, "[x].*", 0, 0);
    std::string left;
    for (char n = 'a'; n < 'z'; ++n)
      if (std::filesystem::exists(folder / (std::string(1, n) + ".x"))) left += n;
    EXPECT_EQ(left, c.left);
    EXPECT_FALSE(std::filesystem::exists(folder / "[x].y"));
  }
  EXPECT_THROW(DeviceTools::DeleteOldestFilesInPath("/no/folder", "*", 1, 1), std::exception);
}

}  // namespace
}  // namespace dance
