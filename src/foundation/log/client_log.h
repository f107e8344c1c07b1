// The log that the program and the scripts write to: ClientLog::Instance->LogError("no such song"). Worker threads write to
// engine_log instead, because scripts can replace the methods here.
#pragma once
#include "engine/log.h"
#include "foundation/singleton.h"

namespace dance {

class ClientLog : public Object {
  CLASS(ClientLog, Object)
 public:
  ClientLog() { HOTFIX_NEW(); }
  static ClientLog* get_Instance();
  static constexpr InstanceOf<ClientLog> Instance{};

  /// Nothing is written if the message is null, or if `context` is given but null or destroyed.
#define LINE(name)         \
  void name(Any message);  \
  void name(Any message, Object* context);
  LINE(Log)
  LINE(LogWarning)
  LINE(LogError)
  // The same lines, only while the log is switched on.
  LINE(LogEx)
  LINE(LogWarningEx)
  LINE(LogErrorEx)
#undef LINE

  bool get_CanOutputLog() { HOTFIX(get_CanOutputLog); return switchedOn(); }
  bool get_CanOutputWarning() { HOTFIX(get_CanOutputWarning); return switchedOn(); }
  bool get_CanOutputError() { HOTFIX(get_CanOutputError); return switchedOn(); }

  /// Called with every line before it is written. Scripts can replace it to keep a file.
  void LogToFile(Any message) { HOTFIX(LogToFile, message); }
  void InitLogPath();

 private:
  bool switchedOn() const;
  void write(LogType type, const Any& message);

  bool m_EnableLog = true;
  std::string m_LogFilePath;
};

}  // namespace dance
