// Crash reports as this machine keeps them: each is a folder of files under "crashes" in the data folder, the newest 20 stay.
// Any thread may write one, also that of a dying process: neither scripts nor their objects are touched.
#pragma once
#include <string>
#include <vector>

namespace dance::crash_reports {

struct File {
  std::string name, text;
};
void write(const std::vector<File>& files);
/// Goes into every report from now on, in place of an earlier one of its name; without a text there is none any more.
void attach(const File& file);

/// From now on an exception that ends the process leaves a report.
void keepLastException();
/// The same for whatever else ends it, such as a wrong address.
void keepCrashes();
/// Whether the run before this one left such a report. Only its next run hears of it.
bool lastRunCrashed();

}  // namespace dance::crash_reports
