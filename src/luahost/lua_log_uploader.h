// Sends what fails in scripts to the publisher's crash reports: every message once, as far as the filter lets it
// through. The scripts set the filter and the pace, and start it.
#pragma once
#include "engine/component.h"

namespace dance {

class LuaLogUploader : public Component {
  CLASS(LuaLogUploader, Component)
 public:
  NESTED_ENUM(LuaLogUploader, UploadMode, None, RealTime, Polling)
  class Log : public Object {
    CLASS(Log, Object)
   public:
    Log() { HOTFIX_NEW(); }
    std::string message, stackTrace;
    LogType type = LogType::Error;
  };

  LuaLogUploader() { HOTFIX_NEW(); }

  /// In real time only new messages leave; those that waited leave by polling, one an interval.
  static void SetUploadMode(UploadMode um);
  static void SetPollingInterval(float interval);  // game seconds
  static void SetMaxLogCount(int count);
  static void StartUpload();
  static void StopUpload();
  static void SetErrorType(std::string type);
  /// Lets messages leave that left before.
  static void ClearSentRecord();

  /// A message passes when its type is in the set and it contains one text of the first list and none of the second.
  static void ClearLogTypeSet();
  static void AddLogType(LogType logType);
  static void ClearLogContainsList();
  static void AddLogContains(std::string contains);
  static void ClearLogExclusionList();
  static void AddLogExclusion(std::string exclusion);

  static void InitDefaultFilter();
  static void UploadMessage(Shared<Log> log);

  void OnEnable() override;
  void OnDisable() override;
  void Update() override;

 private:
  void HandleLog(std::string message, std::string stackTrace, LogType type);

  inline static UploadMode uploadMode = UploadMode::None;
  inline static float pollingInterval = 2;
  inline static int MAX_LOGS = 100;
  inline static auto LogTypeSet = make<List<LogType>>();
  inline static auto LogContainsList = make<List<std::string>>(), LogExclusionList = make<List<std::string>>();
  inline static auto logs = make<List<Shared<Log>>>();  // waiting, the oldest first
  inline static auto sentRecord = make<List<std::uint32_t>>();  // checksums of what left
  inline static bool sending = false;
  inline static std::string errorType = "OTHER";

  float pollingTimer = 0;
};

}  // namespace dance
