// Sends script failures to the publisher's crash reports: each message once, if the filter lets it through. Scripts set the
// filter and the pace, and start the upload.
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

  /// `RealTime` sends new messages at once, but none that already wait. `Polling` sends the waiting ones, one per interval.
  static void SetUploadMode(UploadMode um);
  static void SetPollingInterval(float interval);  // game seconds
  static void SetMaxLogCount(int count);
  static void StartUpload();
  static void StopUpload();
  static void SetErrorType(std::string type);
  /// Allows messages that were sent before to be sent again.
  static void ClearSentRecord();

  /// The filter. A message passes when its type is in the set, and when it contains a text of the contains list and none of the
  /// exclusion list.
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
  inline static auto sentRecord = make<List<std::uint32_t>>();  // checksums of the messages that were sent
  inline static bool sending = false;
  inline static std::string errorType = "OTHER";

  float pollingTimer = 0;
};

}  // namespace dance
