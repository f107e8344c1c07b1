/*
 * Makes the one shared object of each collector at its first use and lists their members for
 * scripts; the marks do nothing until a script replaces them.
 */
#include "platform/sdk/funnel_marks.h"

namespace dance {

BrovaLog* BrovaLog::get_Instance() {
  HOTFIX_STATIC(get_Instance);
  static const auto instance = make<BrovaLog>();
  return instance;
}

QuenbyLog* QuenbyLog::get_instance() {
  HOTFIX_STATIC(get_instance);
  static const auto instance = make<QuenbyLog>();
  return instance;
}

MEMBERS(BrovaLog) { return {READONLY(Instance), METHOD(ReportDot, std::nullopt), CONSTRUCTOR()}; }
MEMBERS(QuenbyLog) { return {READONLY(instance), METHOD(Send_Lomax), CONSTRUCTOR()}; }

}  // namespace dance
