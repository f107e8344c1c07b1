// What the client knows about the running game: the account, the server's clock, the device. Values that are merely stored are
// in plain_values.inc.
#pragma once
#include "engine/binding/map.h"
#include "foundation/text/date_time.h"

namespace dance {

struct GlobalValue {
  CLASS(GlobalValue, void)
 public:
  using Text = std::optional<std::string>;  // scripts tell a missing text from an empty one
  using Texts = Shared<List<std::string>>;

#define PAIR(type, field, first, getter, setter)                                               \
  static type getter() { HOTFIX_STATIC(getter); return field; }                                \
  static void setter(type value) { HOTFIX_STATIC(setter, value); field = std::move(value); }
#define VALUE(type, field, first, name) PAIR(type, field, first, get_##name, set_##name)
#include "foundation/state/plain_values.inc"
#undef PAIR
#undef VALUE

  // The server's clock: seconds since 1970, UTC. It keeps running from the last time received.
  static void set_RecvServerTime(int value);
  static void CheckServerSysTime();
  static int get_ServerSysTime();
  static void set_ServerSysTime(int value) { HOTFIX_STATIC(set_ServerSysTime, value); m_ServerSysTime = value; }
  static double get_ServerSysTime_F();
  static DateTime get_ServerSysDateTime();
  static void set_ServerSysDateTime(DateTime value) {
    HOTFIX_STATIC(set_ServerSysDateTime, value);
    m_ServerSysDateTime = value;
  }

  // For the current activity: whether it still runs, and the seconds left. For a new player: the seconds left as a beginner,
  // and which day it is, counted from 0.
  static bool IsShowButton();
  static int GetRemainTime();
  static int GetCountDownTime();
  static int GetCurDay();
  /// Which day it is since the role was created, counted from 1.
  static int GetCurrentDay();

  static std::string GetPlatform() { HOTFIX_STATIC(GetPlatform); return "android"; }
  static Text get_PlatformId() { HOTFIX_STATIC(get_PlatformId); return m_szPlatformId; }
  static void set_PlatformId(Text value);
  static Text get_Domain() { HOTFIX_STATIC(get_Domain); return m_szDomain; }
  static void set_Domain(Text value);

  static void SetRegionURL(Text szURL);
  static void SetVersionRegionURL(Text szVer, Text szURL);
  static void ClearVersionRegionURL() { HOTFIX_STATIC(ClearVersionRegionURL); m_VersionRegionURL->Clear(); }

  static int GetFrameCount();
  static bool GetThePhoneIsConnectNetWork();
  static std::string GetRunDataPath();
  /// Whether the program runs on a desktop without script sources beside it, as in the art editor.
  static bool IsArtEditorRunGame();
  static Texts GetRecordToGuideFinishRes() { HOTFIX_STATIC(GetRecordToGuideFinishRes); return m_RecordToGuideFinish; }

  inline static DateTime systemDateAtGameStart;

 private:
#define PAIR(type, field, first, getter, setter) inline static type field = first;
#define VALUE(type, field, first, name) inline static type field = first;
#include "foundation/state/plain_values.inc"
#undef PAIR
#undef VALUE

  inline static int m_RecvServerTime = 0;  // the server's clock when the process started
  inline static int m_ServerSysTime = 0;
  inline static DateTime m_ServerSysDateTime;
  inline static std::string m_szRegionURL, m_RunDataPath;
  inline static Text m_szPlatformId = "", m_szDomain = "";
  inline static const Shared<Map> m_VersionRegionURL = make<Map>();  // by build version
  inline static Texts m_RecordToGuideFinish;  // the scripts may keep a list here
};

}  // namespace dance
