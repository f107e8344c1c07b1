/*
 * Passes crash-report calls on to a kit. The base class mostly just logs that an operation is
 * unimplemented, the Android handler calls a Java object, and the desktop handler throws for
 * nearly everything. GetInstance makes the Android handler on first use; that handler fetches its
 * Java object with its first call and sends requests through `tell`, or through `ask` where it
 * wants a result. The tables at the end give scripts the members and the constants that go with
 * SetParam and PostFile.
 */
#include "platform/reports/crash_handler.h"

#include "engine/binding/constants.h"
#include "engine/log.h"

namespace dance {

namespace {
void unimplemented(const char* operation) { engine_log::info(std::string("[CrashHandler] unimplemented ") + operation); }
}  // namespace

CrashHandler* CrashHandler::GetInstance() {
  HOTFIX_STATIC(GetInstance);
  // The choice doesn't depend on the platform: the desktop handler is never made here. s_inst owns
  // the handler, so callers only borrow the pointer. If s_inst is cleared, the next call makes a
  // new handler, which fetches its Java object again.
  if (!s_inst) s_inst = make<CrashHandlerAndroid>();
  return s_inst.get();
}

void CrashHandler::SetParam(std::string paramName, std::string value) {
  HOTFIX(SetParam, paramName, value);
  unimplemented("SetParam");
}
void CrashHandler::SetCrashCallback(CrashCallback callback) {
  HOTFIX(SetCrashCallback, callback);
  unimplemented("SetCrashCallback");
}
void CrashHandler::StartFerrow() { HOTFIX(StartFerrow); unimplemented("StartFerrow"); }
void CrashHandler::SetDebugMode(bool debug) { HOTFIX(SetDebugMode, debug); unimplemented("SetDebugMode"); }
void CrashHandler::PostFile(Shared<MinorFile> mainFile, Files minorFileList, std::string errorType) {
  HOTFIX(PostFile, mainFile, minorFileList, errorType);
  unimplemented("PostFile");
}
bool CrashHandler::SafelyBindCondition(std::string key, std::string value) {
  HOTFIX(SafelyBindCondition, key, value);
  // The comma logs first and then yields false, so a kit without this operation reports the
  // condition as not bound.
  return unimplemented("SafelyBindCondition"), false;
}
bool CrashHandler::SafelyUnbindCondition(std::string key, std::string value) {
  HOTFIX(SafelyUnbindCondition, key, value);
  return unimplemented("SafelyUnbindCondition"), false;
}
bool CrashHandler::IsLastTimeCrash() { HOTFIX(IsLastTimeCrash); return unimplemented("IsLastTimeCrash"), false; }

// The lines of `ask` and of the desktop handler come through here, so a script that replaces `log`
// gets them too. Those of `unimplemented` go straight to the engine's log.
void CrashHandler::log(std::string text) { HOTFIX_STATIC(log, text); engine_log::info(text); }

// ---- the phone's kit

namespace {
/// The kit has separate methods for two of the parameters.
const char* setterOf(std::string_view paramName) {
  // Both names must equal the values of KEY_URL and KEY_BRANCH in the table below. Any other name,
  // such as "uid", goes to setParam.
  return paramName == "url" ? "setUrl" : paramName == "branch" ? "setBranch" : "setParam";
}
}  // namespace

Any CrashHandlerAndroid::tell(const char* method, const AnyList& arguments) {
  // If sharedKit throws, kit_ stays null and the next call tries again.
  if (!kit_)
    kit_ = android_host::call(CH_JAVA_CLASS, "sharedKit").object<android_host::JavaObject>();
  return android_host::call(kit_.get(), method, arguments);
}
Any CrashHandlerAndroid::ask(const char* method, const AnyList& arguments) {
  // Logging comes first, so that the method's name is in the log even when the call throws.
  log(method);
  return tell(method, arguments);
}

void CrashHandlerAndroid::init() { tell("init", {android_host::call(android_host::player, "currentActivity")}); }
void CrashHandlerAndroid::SetParam(std::string paramName, std::string value) {
  const std::string_view setter = setterOf(paramName);
  // The special setters take the value alone: "url" with x becomes setUrl(x), while "uid" with 7
  // becomes setParam("uid", "7"). The view covers a whole literal, so data() ends with a zero byte
  // as `tell` needs.
  tell(setter.data(), setter == "setParam" ? AnyList{paramName, value} : AnyList{value});
}
void CrashHandlerAndroid::StartFerrow() { tell("startHuntingCrash"); }
bool CrashHandlerAndroid::SafelyBindCondition(std::string key, std::string value) {
  return ask("safelyBindCondition", {key, value}).to<bool>();
}
bool CrashHandlerAndroid::SafelyUnbindCondition(std::string key, std::string value) {
  return ask("safelyUnbindCondition", {key, value}).to<bool>();
}
bool CrashHandlerAndroid::IsLastTimeCrash() { return ask("isLastTimeCrash").to<bool>(); }
void CrashHandlerAndroid::setSoParam(std::string key, std::string value) { tell("setSoParam", {key, value}); }
bool CrashHandlerAndroid::isLastTimeAnr() { return ask("isLastTimeAnr").to<bool>(); }

Any CrashHandlerAndroid::fileOf(const Shared<MinorFile>& file) {
  // The order differs from MinorFile's constructor and from AddFile. A file with name n, path p
  // and content c is passed here as n, c, p and a null, but in AddFile as p, c, n. All are texts,
  // so the compiler wouldn't notice a swap. The file itself must not be null.
  return ask("initWithFile", {file->minorFileName, file->minorFileContent, file->minorFilePath, nullptr});
}

void CrashHandlerAndroid::PostFile(Shared<MinorFile> mainFile, Files minorFileList, std::string errorType) {
  // All files are converted before postFile is called, so an exception for one of them means that
  // nothing is posted. Without minor files the kit gets an empty list, not null.
  const Any main = fileOf(mainFile);
  const auto others = make<List<Any>>();
  for (auto& file : minorFileList) others->Add(fileOf(file));
  tell("postFile", {main, others, errorType});
}

void CrashHandlerAndroid::AddFile(Files fileList) {
  // These objects are built directly from their Java class, not by the kit's initWithFile. They
  // are handed over in one call, so if one can't be built, none is added.
  const auto files = make<List<Any>>();
  for (auto& file : fileList)
    files->Add(android_host::call("com.quenby.androidcrashhandler.other.QuenbyAssociatedFile", android_host::constructor,
                                  {file->minorFilePath, file->minorFileContent, file->minorFileName}));
  tell("addFiles", {files});
}

// ---- the desktop's kit

namespace {
// The bool methods below end with this call and return nothing themselves, which [[noreturn]]
// makes valid.
[[noreturn]] void callLibrary(const std::string& function) {
  throw std::runtime_error("no library Ferrow_PC3 for " + function);
}
}  // namespace

void CrashHandlerWindows::SetParam(std::string paramName, std::string value) {
  // HOTFIX stands first in each of these methods, so that a script's replacement comes before the
  // log line and the exception.
  HOTFIX(SetParam, paramName, value);
  log("[CrashHandler] SetParam " + paramName);  // the players' names stay out of the log
  // The setter's name only ends up in the exception's text: for "branch" it ends in "for
  // setBranch".
  callLibrary(setterOf(paramName));
}
void CrashHandlerWindows::SetCrashCallback(CrashCallback callback) {
  HOTFIX(SetCrashCallback, callback);
  log("[CrashHandler] SetCrashCallback");
  callLibrary("setCrashCallback");
}
void CrashHandlerWindows::StartFerrow() {
  HOTFIX(StartFerrow);
  log("[CrashHandler] StartFerrow");
  callLibrary("startFerrow");
}
void CrashHandlerWindows::SetDebugMode(bool debug) {
  HOTFIX(SetDebugMode, debug);
  log("[CrashHandler] SetDebugMode " + Any(debug).toText());
  callLibrary("setDebugMode");
}
void CrashHandlerWindows::PostFile(Shared<MinorFile> mainFile, Files minorFileList, std::string errorType) {
  HOTFIX(PostFile, mainFile, minorFileList, errorType);
  // The exception names initWithFile, the kit's method that PostFile on the phone also needs
  // first, for the main file.
  callLibrary("initWithFile");
}
bool CrashHandlerWindows::SafelyBindCondition(std::string key, std::string value) {
  HOTFIX(SafelyBindCondition, key, value);
  callLibrary("safelyBindCondition");
}
bool CrashHandlerWindows::SafelyUnbindCondition(std::string key, std::string value) {
  HOTFIX(SafelyUnbindCondition, key, value);
  callLibrary("safelyUnbindCondition");
}
bool CrashHandlerWindows::IsLastTimeCrash() { HOTFIX(IsLastTimeCrash); callLibrary("isLastTimeCrash"); }
void CrashHandlerWindows::AddFile(Files fileList) { HOTFIX(AddFile, fileList); callLibrary("addFiles"); }

MEMBERS(MinorFile) {
  return {FIELD(minorFileName), FIELD(minorFilePath), FIELD(minorFileContent),
          CONSTRUCTOR(std::string, std::string, std::string)};
}
MEMBERS(CrashHandler) {
  return {METHOD(GetInstance), METHOD(init), METHOD(SetParam), METHOD(SetCrashCallback), METHOD(StartFerrow),
          METHOD(SetDebugMode), METHOD(PostFile), METHOD(SafelyBindCondition), METHOD(SafelyUnbindCondition),
          METHOD(IsLastTimeCrash), METHOD(setSoParam), METHOD(isLastTimeAnr), METHOD(DebugMakeCrash), METHOD(AddFile),
          METHOD(IntPtrToString), HIDDEN(log), HIDDEN_FIELD(s_inst), CONSTRUCTOR()};
}
// The phone handler's methods have no HOTFIX of their own, so only its constructor is listed. The
// desktop handler lists each of its methods twice, as METHOD and as BASE_CALL; keep both halves in
// step.
MEMBERS(CrashHandlerAndroid) { return {CONSTRUCTOR()}; }
MEMBERS(CrashHandlerWindows) {
  return {METHOD(init), METHOD(SetParam), METHOD(SetCrashCallback), METHOD(StartFerrow), METHOD(SetDebugMode), METHOD(PostFile),
          METHOD(SafelyBindCondition), METHOD(SafelyUnbindCondition), METHOD(IsLastTimeCrash), METHOD(AddFile),
          BASE_CALL(init), BASE_CALL(SetParam), BASE_CALL(SetCrashCallback), BASE_CALL(StartFerrow), BASE_CALL(SetDebugMode),
          BASE_CALL(PostFile), BASE_CALL(SafelyBindCondition), BASE_CALL(SafelyUnbindCondition), BASE_CALL(IsLastTimeCrash),
          BASE_CALL(AddFile), CONSTRUCTOR()};
}

// ---- the kit's constants

/// Scripts find the constants under this name, and the classes that go with them.
struct Ferrow {
  CLASS(Ferrow, void)
 public:
  // The fields hold the class descriptions themselves. The prefix dance:: is needed because each
  // field's own name already hides the class of that name in its initializer.
  static constexpr const ClassInfo *CrashHandler = &classOf<dance::CrashHandler>(), *MinorFile = &classOf<dance::MinorFile>();
  struct ConstProp {
    CLASS(ConstProp, void)
  };
  struct ErrorType {
    CLASS(ErrorType, void)
  };
};
MEMBERS(Ferrow) { return {FIELD(CrashHandler), FIELD(MinorFile)}; }

// Each pair is the name for scripts and its value: KEY_UID stands for "uid", which goes to
// SetParam as the parameter's name. Changing "url" or "branch" here alone would send those
// parameters to setParam instead of their own setters.
static const Constants parameters{
    {"KEY_USER_NAME", "username"}, {"KEY_URS", "urs"}, {"KEY_UID", "uid"}, {"KEY_SERVER_VER", "server_v"},
    {"KEY_SERVER_NAME", "server_name"}, {"KEY_RES_VER", "res_version"}, {"KEY_PROJECT", "project"}, {"KEY_OS_TYPE", "os_type"},
    {"KEY_ERROR_TYPE", "error_type"}, {"KEY_ENGINE_VER", "engine_version"}, {"KEY_CLIENT_VER", "client_v"},
    {"KEY_APP_KEY", "appkey"}, {"KEY_APP_CHANNEL", "channel"}, {"KEY_URL", "url"}, {"KEY_BRANCH", "branch"},
    {"KEY_TARGET", "target"}};
// Values for PostFile's errorType; ERRTYPE_OTHER, for example, is "OTHER".
static const Constants kinds{
    {"ERRTYPE_WINDOWS_NATIVE_ERROR", "WINDOWS_NATIVE_ERROR"}, {"ERRTYPE_SCRIPT_ERROR", "SCRIPT_ERROR"},
    {"ERRTYPE_SCRIPT_WARN", "SCRIPT_WARN"}, {"ERRTYPE_OTHER", "OTHER"}, {"ERRTYPE_ENG_ERROR", "ENG_ERROR"},
    {"ERRTYPE_UE_FATAL", "UE_FATAL"}};

// The members come from the tables, so a new constant needs only its pair there.
MEMBERS(Ferrow::ConstProp) { return parameters.members(); }
MEMBERS(Ferrow::ErrorType) { return kinds.members(); }

}  // namespace dance
