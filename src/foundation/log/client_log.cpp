/*
 * Passes messages to the engine's log with their severity. The public methods drop a null message
 * or a dead context, and the Ex variants also ask their getter, which scripts can replace. What
 * remains goes through write, which hands it to LogToFile first.
 */
#include "foundation/log/client_log.h"

#include "foundation/paths/asset_path.h"
#include "foundation/switches/common_defines.h"

namespace dance {

ClientLog* ClientLog::get_Instance() {
  HOTFIX_STATIC(get_Instance);
  static const auto instance = make<ClientLog>();
  return instance;
}

void ClientLog::InitLogPath() {
  HOTFIX(InitLogPath);
  m_LogFilePath = AssetPath::GetInstance()->GetAssetDownloadSavePath("ClientLog", EAssetType::ASSET_DOWNCONFIG);
}

bool ClientLog::switchedOn() const {
  // Development and test versions write regardless of the flag. Elsewhere it decides alone, and it
  // starts as true.
  return CommonDefines::IsDevVersion() || ExDefines::IsOurTestVersion() || m_EnableLog;
}

void ClientLog::write(LogType type, const Any& message) {
  LogToFile(message);
  // LogToFile gets the message as it came. Only the engine's log needs text, and a plain string is
  // used without conversion.
  const auto* plain = message.exactly<std::string>();
  engine_log::write(type, plain ? *plain : message.toText());
}

// `allowed` is pasted in as an expression, so the getter is asked again on each call, and only for
// a message that isn't null.
#define LINE(name, type, allowed)                         \
  void ClientLog::name(Any message) {                     \
    HOTFIX(name, message);                                \
    if (message && allowed) write(type, message);         \
  }                                                       \
  void ClientLog::name(Any message, Object* context) {    \
    HOTFIX(name, message, context);                       \
    if (!context || !context->alive()) return;            \
    if (message && allowed) write(type, message);         \
  }
LINE(Log, LogType::Log, true)
LINE(LogWarning, LogType::Warning, true)
LINE(LogError, LogType::Error, true)
LINE(LogEx, LogType::Log, get_CanOutputLog())
LINE(LogWarningEx, LogType::Warning, get_CanOutputWarning())
LINE(LogErrorEx, LogType::Error, get_CanOutputError())
#undef LINE

#define BOTH(name) OVERLOAD(name, Any), OVERLOAD(name, Any, Object*)
MEMBERS(ClientLog) {
  return {READONLY(Instance), BOTH(Log), BOTH(LogWarning), BOTH(LogError), BOTH(LogEx), BOTH(LogWarningEx), BOTH(LogErrorEx),
          READONLY(CanOutputLog), READONLY(CanOutputWarning), READONLY(CanOutputError), METHOD(LogToFile), METHOD(InitLogPath),
          HIDDEN_FIELD(m_EnableLog), HIDDEN_FIELD(m_LogFilePath), CONSTRUCTOR()};
}

}  // namespace dance
