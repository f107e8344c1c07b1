// What the publisher's data reports say about the device, its network and the player. Scripts replace the two Send functions,
// and get the contents from the other ones. Answers that take time to find are kept as long as the program runs.
#pragma once
#include "engine/binding/map.h"
#include "foundation/singleton.h"
#include "foundation/text/date_time.h"

namespace dance {

/// How far a player has got.
ENUM(ELomax_Type, EnableApp, QuenbyLogo, BrovaLogo, ShowUpdateTip, ClickFullDown, ClickPlayTest, ShowCG, SkipCG, CheckRes,
     BeginDownLoadRes, DownLoadRes, DownLoadResOver, LoadRes, ShowNotice, ClickNoticeContent, CloseNotice, ShowLoginUI,
     QuickGame, QuickGameTip, ClickAccountLogin, ClickQuickGame, ShowUseragreement, AccetUseragreement, RejectUseragreement,
     ClickEnterGame);

class QuenbyLog : public Object {
  CLASS(QuenbyLog, Object)
 public:
  QuenbyLog() { HOTFIX_NEW(); }
  static QuenbyLog* get_instance();

  void Send_Lomax(ELomax_Type type, std::string downSpeed, std::string residue_ressize) {
    HOTFIX(Send_Lomax, type, downSpeed, residue_ressize);
  }
  void Send_Performance(bool pIsPerformance) { HOTFIX(Send_Performance, pIsPerformance); }

  std::string GetAcountID();
  /// Returns the part of the account before its "@", or an empty text if it has none.
  std::string GetUid();
  std::string GetOsName();
  bool IsIPhoneHomeisLine() { HOTFIX(IsIPhoneHomeisLine); return false; }
  // These are empty when the device doesn't say.
  std::string GetDeviceModel();
  std::string GetOsVer();
  std::string GetMac();
  std::string GetNetworkISP();
  std::string GetIsRoot();
  std::int16_t GetIsRootInt();
  std::string GetNetType();
  std::string GetIp4();
  std::string GetIPV6();

  /// Seconds since 1970, UTC.
  std::int64_t ConvertDateTimeInt(DateTime time);
  std::string GetTimeStamp();
  void SetBeforRechGameMainTime();
  void SetProp(std::string pProp, std::string pValue);
  /// Resolves the escapes of a text.
  std::string GetJsonStr(std::string pJson);

  // For scripts, which measure the update and the tutorial.
  std::int64_t Update_Time_Start = 0, Update_Time_End = 0, Guide_Time_Start = 0, Guide_Time_End = 0;
  int Guide_Lv_Start = 0, Guide_Lv_End = 0;

 private:
  std::string m_source_adlog = "adlog", m_source_quenby_p1 = "quenby_p1";
  std::int64_t m_beforRechGameMainTime = 0;
  bool m_bNeedSendActive = false;
  const Shared<Map> m_propDic = make<Map>();
  std::string model_, systemVersion_, mac_, operator_, rooted_, network_, ip4_;  // empty: not known yet
};

}  // namespace dance
