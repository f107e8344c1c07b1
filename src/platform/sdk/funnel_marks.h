// Marks that show how far players get, for the maker's and the publisher's collectors. The client only says where it
// stands; scripts replace the calls to send something.
#pragma once
#include "engine/binding/class_table.h"

namespace dance {

ENUM(ELomax_Type, EnableApp, QuenbyLogo, BrovaLogo, ShowUpdateTip, ClickFullDown, ClickPlayTest, ShowCG, SkipCG, CheckRes,
     BeginDownLoadRes, DownLoadRes, DownLoadResOver, LoadRes, ShowNotice, ClickNoticeContent, CloseNotice, ShowLoginUI, QuickGame,
     QuickGameTip, ClickAccountLogin, ClickQuickGame, ShowUseragreement, AccetUseragreement, RejectUseragreement, ClickEnterGame);

class BrovaLog : public Object {
  CLASS(BrovaLog, Object)
 public:
  BrovaLog() { HOTFIX_NEW(); }
  static BrovaLog* get_Instance();
  /// Marks "0-1" to "0-8" are the steps of the boot.
  void ReportDot(std::string eid, std::optional<std::string> param = {}) { HOTFIX(ReportDot, eid, param); }
};

class QuenbyLog : public Object {
  CLASS(QuenbyLog, Object)
 public:
  QuenbyLog() { HOTFIX_NEW(); }
  static QuenbyLog* get_instance();
  void Send_Lomax(ELomax_Type type, std::string downSpeed, std::string residue_ressize) {
    HOTFIX(Send_Lomax, type, downSpeed, residue_ressize);
  }
};

}  // namespace dance
