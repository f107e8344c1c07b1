/*
 * Filters the engine's log messages and hands those that pass to the crash handler. OnEnable sets
 * the default filter and subscribes HandleLog, which drops a message, uploads it at once or puts
 * it in the waiting list. In polling mode Update takes the oldest waiting message after each
 * interval. Both ways end in UploadMessage, which records the checksum that HandleLog later uses
 * to refuse repeats. The filter, the settings, the waiting list and the record are static, so they
 * outlive a component; only the polling timer belongs to an instance.
 */
#include "luahost/lua_log_uploader.h"

#include "engine/clock.h"
#include "foundation/bytes/crc_utility.h"
#include "luahost/log_consoles.h"
#include "platform/reports/crash_handler.h"

namespace dance {

namespace {
// Keeps a list free of duplicates, so that it serves as a set that remembers the order of
// insertion.
template <class T>
void addOnce(List<T>& list, T value) {
  if (!list.Contains(value)) list.Add(std::move(value));
}
// A plain, case-sensitive substring search. An empty list gives false, so an empty contains list
// lets no message through, while an empty exclusion list blocks none.
bool containsOneOf(const List<std::string>& texts, std::string_view message) {
  return std::ranges::any_of(texts.items, [&](auto& text) { return message.find(text) != message.npos; });
}
}  // namespace

void LuaLogUploader::SetUploadMode(UploadMode um) { HOTFIX_STATIC(SetUploadMode, um); uploadMode = um; }
void LuaLogUploader::SetPollingInterval(float interval) {
  HOTFIX_STATIC(SetPollingInterval, interval);
  pollingInterval = interval;
}
// The new limit takes effect when the next message is queued; until then the list may be longer.
void LuaLogUploader::SetMaxLogCount(int count) { HOTFIX_STATIC(SetMaxLogCount, count); MAX_LOGS = count; }
void LuaLogUploader::StartUpload() { HOTFIX_STATIC(StartUpload); sending = true; }
// Messages that pass the filter are still collected while sending is off.
void LuaLogUploader::StopUpload() { HOTFIX_STATIC(StopUpload); sending = false; }
void LuaLogUploader::SetErrorType(std::string type) { HOTFIX_STATIC(SetErrorType, type); errorType = std::move(type); }
// Messages that still wait are not affected: HandleLog goes on refusing their repeats by text.
void LuaLogUploader::ClearSentRecord() { HOTFIX_STATIC(ClearSentRecord); sentRecord->Clear(); }
void LuaLogUploader::ClearLogTypeSet() { HOTFIX_STATIC(ClearLogTypeSet); LogTypeSet->Clear(); }
void LuaLogUploader::AddLogType(LogType logType) { HOTFIX_STATIC(AddLogType, logType); addOnce(*LogTypeSet, logType); }
void LuaLogUploader::ClearLogContainsList() { HOTFIX_STATIC(ClearLogContainsList); LogContainsList->Clear(); }
void LuaLogUploader::AddLogContains(std::string contains) {
  HOTFIX_STATIC(AddLogContains, contains);
  // Every string contains the empty text, so an empty entry would satisfy this part of the filter
  // for every message.
  if (!contains.empty()) addOnce(*LogContainsList, std::move(contains));
}
void LuaLogUploader::ClearLogExclusionList() { HOTFIX_STATIC(ClearLogExclusionList); LogExclusionList->Clear(); }
void LuaLogUploader::AddLogExclusion(std::string exclusion) {
  HOTFIX_STATIC(AddLogExclusion, exclusion);
  // Here an empty entry would exclude every message.
  if (!exclusion.empty()) addOnce(*LogExclusionList, std::move(exclusion));
}

// Replaces all three lists, so whatever was added to the filter before is gone.
void LuaLogUploader::InitDefaultFilter() {
  HOTFIX_STATIC(InitDefaultFilter);
  LogTypeSet->items = {LogType::Exception};
  LogContainsList->items = {"LuaException"};
  LogExclusionList->items.assign(std::begin(harmlessScriptFailures), std::end(harmlessScriptFailures));
}

// Runs whenever the component is enabled, so enabling it again also resets a filter that scripts
// have set.
void LuaLogUploader::OnEnable() {
  HOTFIX(OnEnable);
  InitDefaultFilter();
  engine_log::messages().add(engine_log::Listener::to<&LuaLogUploader::HandleLog>(this));
}
void LuaLogUploader::OnDisable() {
  HOTFIX(OnDisable);
  // Must name the same method and object as in OnEnable, since that pair is what identifies the
  // listener.
  engine_log::messages().remove(engine_log::Listener::to<&LuaLogUploader::HandleLog>(this));
}

void LuaLogUploader::HandleLog(std::string message, std::string stackTrace, LogType type) {
  HOTFIX(HandleLog, message, stackTrace, type);
  if (!LogTypeSet->Contains(type)) return;
  // An exclusion wins over a match: a message with a text from each list is dropped.
  if (message.empty() || !containsOneOf(*LogContainsList, message) || containsOneOf(*LogExclusionList, message)) return;
  // Waiting messages are not in sentRecord yet, so they are compared here by text. The stack trace
  // does not count: the same message from another place is still a repeat.
  if (std::ranges::any_of(logs->items, [&](auto& log) { return log->message == message; })) return;
  if (sentRecord->Contains(CRCUtility::GetStrCrcInt(message))) return;
  auto log = make<Log>();
  log->message = std::move(message);
  log->stackTrace = std::move(stackTrace);
  log->type = type;
  // Goes past the waiting list, so what was collected earlier stays there. The text has been moved
  // into the log by now, and message must not be read any more.
  if (sending && uploadMode == UploadMode::RealTime) return UploadMessage(log);
  // The oldest make room: with a limit of 100, the 101st message pushes out the first. A negative
  // limit counts as 0, which empties the list; unclamped, the loop below could never reach it.
  logs->Add(std::move(log));
  while (logs->get_Count() > std::max(MAX_LOGS, 0)) logs->RemoveAt(0);
}

void LuaLogUploader::Update() {
  HOTFIX(Update);
  // The timer stands still while nothing waits or sending is off, and goes on from its old value
  // afterwards.
  if (uploadMode != UploadMode::Polling || !sending || !logs->get_Count()) return;
  pollingTimer += gameClock.delta;
  if (pollingTimer < pollingInterval) return;
  // Starts again from 0 and drops the excess, so one Update sends one message at most, however
  // long the frame was.
  pollingTimer = 0;
  const auto oldest = logs->get_Item(0);
  // The message leaves the list whether or not the upload succeeds, so a failed one is not tried
  // again.
  logs->RemoveAt(0);
  UploadMessage(oldest);
}

// Checks neither the filter, the sending switch nor the record, so a direct call sends even a
// message that was sent before.
void LuaLogUploader::UploadMessage(Shared<Log> log) {
  HOTFIX_STATIC(UploadMessage, log);
  if (!log || log->message.empty()) return;
  const std::uint32_t checksum = CRCUtility::GetStrCrcInt(log->message);
  // Recorded before the post, so that the same text logged during the post is refused by
  // HandleLog.
  addOnce(*sentRecord, checksum);
  const std::string type = nameOf(log->type);
  try {
    CrashHandler::GetInstance()->PostFile(
        make<MinorFile>(type + "-" + std::to_string(checksum), "", log->message),
        {make<MinorFile>("stackTrace", "", log->stackTrace), make<MinorFile>("type", "", type)}, errorType);
  } catch (const std::exception& failure) {  // reporting a failure must not cause another
    engine_log::warning(std::string("no crash report: ") + failure.what());
  }
}

MEMBERS(LuaLogUploader::Log) { return {FIELD(message), FIELD(stackTrace), FIELD(type), CONSTRUCTOR()}; }
MEMBERS(LuaLogUploader) {
  return {METHOD(SetUploadMode), METHOD(SetPollingInterval), METHOD(SetMaxLogCount), METHOD(StartUpload), METHOD(StopUpload),
          METHOD(SetErrorType), METHOD(ClearSentRecord), METHOD(ClearLogTypeSet), METHOD(AddLogType),
          METHOD(ClearLogContainsList), METHOD(AddLogContains), METHOD(ClearLogExclusionList), METHOD(AddLogExclusion),
          HIDDEN(OnEnable), HIDDEN(OnDisable), HIDDEN(Update), HIDDEN(InitDefaultFilter), HIDDEN(HandleLog),
          HIDDEN(UploadMessage), HIDDEN_FIELD(uploadMode), HIDDEN_FIELD(pollingInterval), HIDDEN_FIELD(MAX_LOGS),
          HIDDEN_FIELD(LogTypeSet), HIDDEN_FIELD(LogContainsList), HIDDEN_FIELD(LogExclusionList), HIDDEN_FIELD(logs),
          HIDDEN_FIELD(sentRecord), HIDDEN_FIELD(sending), HIDDEN_FIELD(errorType), HIDDEN_FIELD(pollingTimer),
          HOST_CONSTRUCTOR};
}

}  // namespace dance
