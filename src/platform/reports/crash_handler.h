// Reports to the publisher's crash kit. The phone's kit is a Java library, the desktop's a native one; the client runs with
// the phone's:
//
//   CrashHandler::GetInstance()->PostFile(make<MinorFile>("report.log", "", text), {}, "OTHER");
//
// When the kit can't do what it is asked, the exception reaches the caller.
#pragma once
#include "platform/android_host.h"

namespace dance {

/// One file of a report, given by its text or its path.
class MinorFile : public Object {
  CLASS(MinorFile, Object)
 public:
  MinorFile(std::string name, std::string path, std::string content)
      : minorFileName(std::move(name)), minorFilePath(std::move(path)), minorFileContent(std::move(content)) {
    HOTFIX_NEW(minorFileName, minorFilePath, minorFileContent);
  }
  std::string minorFileName, minorFilePath, minorFileContent;
};

class CrashHandler : public Object {
  CLASS(CrashHandler, Object)
 public:
  using CrashCallback = Callback<void()>;
  using Files = std::vector<Shared<MinorFile>>;

  CrashHandler() { HOTFIX_NEW(); }
  static CrashHandler* GetInstance();

  // A kit that lacks one of these says so in the log, or does nothing.
  virtual void init() { HOTFIX(init); }
  /// Adds a fact about this client to every report. Scripts find the names in Ferrow.ConstProp.
  virtual void SetParam(std::string paramName, std::string value);
  virtual void SetCrashCallback(CrashCallback callback);
  virtual void StartFerrow();
  virtual void SetDebugMode(bool debug);
  virtual void PostFile(Shared<MinorFile> mainFile, Files minorFileList, std::string errorType);
  virtual bool SafelyBindCondition(std::string key, std::string value);
  virtual bool SafelyUnbindCondition(std::string key, std::string value);
  virtual bool IsLastTimeCrash();
  virtual void setSoParam(std::string key, std::string value) { HOTFIX(setSoParam, key, value); }
  virtual bool isLastTimeAnr() { HOTFIX(isLastTimeAnr); return false; }
  virtual void DebugMakeCrash() { HOTFIX(DebugMakeCrash); }
  /// Adds the files to later reports, such as that of a crash.
  virtual void AddFile(Files fileList) { HOTFIX(AddFile, fileList); }

  /// The kit's texts end at their first zero byte.
  static std::string IntPtrToString(std::string text) { HOTFIX_STATIC(IntPtrToString, text); return text.c_str(); }
  static void log(std::string text);

 private:
  inline static Shared<CrashHandler> s_inst;
};

class CrashHandlerAndroid : public CrashHandler {
  PLAIN_CLASS(CrashHandlerAndroid, CrashHandler)
 public:
  static constexpr char CH_JAVA_CLASS[] = "com.quenby.androidcrashhandler.FerrowKit";

  void init() override;
  void SetParam(std::string paramName, std::string value) override;
  void StartFerrow() override;
  void PostFile(Shared<MinorFile> mainFile, Files minorFileList, std::string errorType) override;
  bool SafelyBindCondition(std::string key, std::string value) override;
  bool SafelyUnbindCondition(std::string key, std::string value) override;
  bool IsLastTimeCrash() override;
  void setSoParam(std::string key, std::string value) override;
  bool isLastTimeAnr() override;
  void AddFile(Files fileList) override;

 private:
  Any tell(const char* method, const AnyList& arguments = {});
  /// Like `tell`, but for calls that return something. It also logs the method.
  Any ask(const char* method, const AnyList& arguments = {});
  Any fileOf(const Shared<MinorFile>& file);

  Shared<android_host::JavaObject> kit_;
};

/// The desktop's library is not part of this client, so whatever needs it fails.
class CrashHandlerWindows : public CrashHandler {
  CLASS(CrashHandlerWindows, CrashHandler)
 public:
  CrashHandlerWindows() { HOTFIX_NEW(); }
  void init() override { HOTFIX(init); }
  void SetParam(std::string paramName, std::string value) override;
  void SetCrashCallback(CrashCallback callback) override;
  void StartFerrow() override;
  void SetDebugMode(bool debug) override;
  void PostFile(Shared<MinorFile> mainFile, Files minorFileList, std::string errorType) override;
  bool SafelyBindCondition(std::string key, std::string value) override;
  bool SafelyUnbindCondition(std::string key, std::string value) override;
  bool IsLastTimeCrash() override;
  void AddFile(Files fileList) override;
};

}  // namespace dance
