// The publisher's crash kit on this machine: its reports are folders, see crash_reports.h.
#include "engine/requests/url.h"
#include "foundation/bytes/open_file.h"
#include "platform/android_host.h"
#include "platform/reports/crash_reports.h"

namespace dance::android_host {

namespace {

constexpr char kitName[] = "com.quenby.androidcrashhandler.FerrowKit",
               fileName[] = "com.quenby.androidcrashhandler.other.QuenbyAssociatedFile";

/// A file of a report. Without a text, it has the content of the file at `path`.
class ReportFile : public JavaObject {
  PLAIN_CLASS(ReportFile, JavaObject)
 public:
  ReportFile(const Any& name, const Any& text, const Any& path) : JavaObject(fileName), content{name.toText(), text.toText()} {
    // The file is read right away, so the report keeps its content as of now. If there is no such
    // file, the text stays empty.
    if (content.text.empty() && isFile(path.toText())) content.text = asText(readFile(path.toText()));
  }
  crash_reports::File content;
};
MemberList ReportFile::members() { return {}; }

// Accepts the objects that initWithFile or the file class's constructor made, and throws for
// anything else.
const crash_reports::File& contentOf(const Any& file) {
  if (auto* known = file.object<ReportFile>()) return known->content;
  throw std::invalid_argument("only its own files can be in a report");
}

// Expects the main file, a list of further files and the error type, which becomes a file of its
// own at the end. Everything is gathered before the report is written, so a foreign object in the
// list throws without leaving half a report.
Any postFile(const AnyList& given) {
  std::vector<crash_reports::File> files{contentOf(given.at(0))};
  for (auto& each : given.at(1).as<AnyList>()) files.push_back(contentOf(each));
  files.push_back({"error type", given.at(2).toText()});
  crash_reports::write(std::move(files));
  return {};
}

Any attach(const AnyList& given) {
  for (auto& each : given.at(0).as<AnyList>()) crash_reports::attach(contentOf(each));
  return {};
}

// Keeps the parameters over all calls and passes on the full list each time, sorted by name.
// Setting a to 1 and then b to 2 gives the lines a=1 and b=2. An empty value takes its parameter
// out of the text.
Any describe(const AnyList& given) {
  static std::map<std::string, std::string> parameters;
  // Checked before the value is stored, so a secret doesn't get into the map or a report.
  if (secretName(given.at(0).toText())) return {};
  parameters[given[0].toText()] = given.at(1).toText();
  std::string text;
  for (auto& [name, value] : parameters)
    if (!value.empty()) text += name + "=" + value + "\n";
  crash_reports::attach({"parameters", text});
  return {};
}

Any hunt(const AnyList&) {
  crash_reports::keepLastException();
  crash_reports::keepCrashes();
  return {};
}

// For methods that have nothing to do here. They still need an entry, as calling an unknown method
// throws.
Any nothing(const AnyList&) { return {}; }

// sharedKit calls lastRunCrashed and discards the answer, so the question is put once before the
// caller has the kit in hand. isLastTimeCrash asks again and returns it.
const JavaClass kit(kitName, {
    {"sharedKit", [](auto&) { return crash_reports::lastRunCrashed(), make<JavaObject>(kitName); }},
    {"init", nothing},
    {"setUrl", nothing},
    {"setBranch", nothing},
    {"setParam", describe},
    {"setSoParam", nothing},
    {"startHuntingCrash", hunt},
    {"isLastTimeCrash", [](auto&) { return crash_reports::lastRunCrashed(); }},
    {"isLastTimeAnr", [](auto&) { return false; }},  // here, nobody ends a client that has stopped responding
    {"initWithFile", [](auto& given) { return make<ReportFile>(given.at(0), given.at(1), given.at(2)); }},
    {"postFile", postFile},
    {"addFiles", attach},
});
// The constructor takes its arguments in the opposite order to initWithFile: path, text, name.
// They are turned round here for ReportFile.
const JavaClass file(fileName, {
    {constructor, [](auto& given) { return make<ReportFile>(given.at(2), given.at(1), given.at(0)); }},
});

}  // namespace
}  // namespace dance::android_host
