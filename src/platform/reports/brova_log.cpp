/*
 * Sets up the boot marks' log and lists its members for scripts.
 */
#include "platform/reports/brova_log.h"

#include "foundation/switches/common_defines.h"

namespace dance {

BrovaLog::BrovaLog() {
  // The address is static, so even a development version holds the ordinary one until the first
  // object is built.
  if (CommonDefines::IsDevVersion() || CommonDefines::IsTessaryVersion()) m_ReportURL = build_settings::testCollectorUrl;
  HOTFIX_NEW();
}

BrovaLog* BrovaLog::get_Instance() {
  HOTFIX_STATIC(get_Instance);
  static const auto instance = make<BrovaLog>();
  return instance;
}

MEMBERS(BrovaLog) {
  return {READONLY(Instance), METHOD(ReportDot, std::nullopt), FIELD(dotIDlist), FIELD(deviceMacAddress),
          FIELD(m_NeedOpenNotice), FIELD(m_ReportURL), CONSTRUCTOR()};
}

}  // namespace dance
