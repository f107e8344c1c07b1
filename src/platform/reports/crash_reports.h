// Crash reports as this machine keeps them: each is a folder of files under "crashes" in the data folder. The newest 20 are
// kept. Any thread may write one, even in a dying process, as neither scripts nor their objects are touched.
#pragma once
#include <string>
#include <vector>

namespace dance::crash_reports {

struct File {
  std::string name, text;
};
void write(const std::vector<File>& files);
/// Adds the file to every report from now on, in place of an earlier one of that name. A file without a text only removes the
/// earlier one.
void attach(const File& file);

/// From now on, a std::runtime_error that ends the process leaves a report. After keepCrashes(), any exception does.
void keepLastException();
/// From now on, crashes such as segmentation faults leave a report, too.
void keepCrashes();
/// Whether the last run ended in such a crash. Only the run right after it is told.
bool lastRunCrashed();

}  // namespace dance::crash_reports
