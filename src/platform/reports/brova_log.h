// Marks that show the game's maker how far players get. The client only says which mark it has reached; scripts replace
// ReportDot to send it to the maker's collector. What they need for that, a record of the device and the way to the collector,
// is in services/reports/client_start.cpp, and they find it among the members of this class.
#pragma once
#include "engine/binding/class_table.h"
#include "foundation/publisher_settings.h"

namespace dance {

class BrovaLog : public Object {
  CLASS(BrovaLog, Object)
 public:
  BrovaLog();
  static BrovaLog* get_Instance();
  /// Marks "0-1" to "0-8" are the steps of the boot.
  void ReportDot(std::string eid, std::optional<std::string> param = {}) { HOTFIX(ReportDot, eid, param); }

  const Shared<List<std::string>> dotIDlist = make<List<std::string>>();  // for scripts
  std::string deviceMacAddress = "No Obtained Yet";
  inline static bool m_NeedOpenNotice = true;  // whether anything is sent
  inline static std::string m_ReportURL{build_settings::collectorUrl};
};

}  // namespace dance
