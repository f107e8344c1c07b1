/*
 * Checks which ClientLog calls reach the listeners of engine_log, and with which type.
 */
#include "foundation/log/client_log.h"

#include "script.h"

namespace dance {
namespace {

TEST(ClientLog, WritesWhatIsThereAndAllowed) {
  std::string seen;
  const Callback<void(std::string, std::string, LogType)> listener = [&](std::string message, std::string, LogType type) {
    seen += nameOf(type) + ":" + message + " ";
  };
  engine_log::messages().add(listener);
  const auto context = make<ClientLog>();
  ClientLog::Instance->LogWarningEx("a");
  ClientLog::Instance->LogError(7, context);
  ClientLog::Instance->Log(nullptr);
  // A retired context silences its message, so b is missing; the nil context given with d does the
  // same.
  context->retire();
  ClientLog::Instance->Log("b", context);
  lua("local log = Host.ClientLog.Instance log:Log('c') log:LogError('d', nil)"
      "Host.replace(Host.ClientLog, 'get_CanOutputLog', function() return false end)");
  // LogEx obeys CanOutputLog, which the script has turned off, while Log still writes f.
  ClientLog::Instance->LogEx("e");
  ClientLog::Instance->Log("f");
  // The listener refers to the local seen, so it must go before the test ends.
  engine_log::messages().remove(listener);
  EXPECT_EQ(seen, "Warning:a Error:7 Log:c Log:f ");
  vm::close();
}

}  // namespace
}  // namespace dance
