/*
 * Holds static values for the whole client: a running estimate of the server's time, the day
 * counts based on it, and the addresses and identifiers the client works with. The server's time
 * is stored as an offset to the local real-time clock, so set_RecvServerTime has to run before the
 * times and day counts mean anything. The setters for text ignore absent and empty values, so a
 * bad update keeps the former one. Paths and times are partly kept in fields, which the getters
 * fill.
 */
#include "foundation/state/global_value.h"

#include <cmath>

#include "engine/clock.h"
#include "foundation/bytes/open_file.h"
#include "foundation/calls/data_loader.h"
#include "foundation/device/ip_manager.h"
#include "foundation/math_utility.h"
#include "foundation/text/replace.h"

namespace dance {

namespace {

constexpr int daySeconds = 86400;

// Counts as 0 days when the data loader gives no value.
int beginnerDays() { return askDataLoader<int>("GetNewPlayerDays").value_or(0); }

bool missing(const std::optional<std::string>& text) { return !text || text->empty(); }

// Lets callers append a relative path directly. An empty text would become a lone slash, so both
// callers check with missing first.
std::string withSlash(std::string url) {
  if (!url.ends_with('/')) url += '/';
  return url;
}

}  // namespace

// ---- the server's clock

void GlobalValue::set_RecvServerTime(int value) {
  HOTFIX_STATIC(set_RecvServerTime, value);
  // What is stored is the server's time at the moment the local clock stood at zero. If 1000
  // arrives after 40 seconds, 960 is kept, and at 100 seconds the getters give 1060. A value not
  // above the elapsed time is ignored, so a stored offset is positive.
  const int elapsed = int(gameClock.realTime);
  if (value > elapsed) m_RecvServerTime = value - elapsed;
}

void GlobalValue::CheckServerSysTime() {
  HOTFIX_STATIC(CheckServerSysTime);
  // Rounding down keeps whole seconds, and saturate keeps the sum within the range of int.
  m_ServerSysTime = saturate<int>(m_RecvServerTime + std::floor(gameClock.realTime));
}

int GlobalValue::get_ServerSysTime() {
  HOTFIX_STATIC(get_ServerSysTime);
  // The time is worked out anew on each read, so anything else written to m_ServerSysTime is
  // replaced here.
  CheckServerSysTime();
  return m_ServerSysTime;
}

double GlobalValue::get_ServerSysTime_F() {
  HOTFIX_STATIC(get_ServerSysTime_F);
  // Keeps the fraction of a second and leaves the stored whole seconds alone.
  return m_RecvServerTime + gameClock.realTime;
}

DateTime GlobalValue::get_ServerSysDateTime() {
  HOTFIX_STATIC(get_ServerSysDateTime);
  // Refreshes the seconds first, as the conversion reads the field and would otherwise use the
  // time of an earlier call.
  CheckServerSysTime();
  m_ServerSysDateTime = MathUtility::TransSrvTimeStampToLocalTime(m_ServerSysTime);
  return m_ServerSysDateTime;
}

// ---- activity and beginner's days

bool GlobalValue::IsShowButton() {
  HOTFIX_STATIC(IsShowButton);
  const int now = get_ServerSysTime();
  // Both ends belong to the period.
  return now <= m_ActivityEndTime && now >= m_CreateRoleTime;
}

int GlobalValue::GetRemainTime() {
  HOTFIX_STATIC(GetRemainTime);
  // An end time of 0 or less counts as none and gives 0. After a real end the result is negative:
  // an end of 5000 at time 5600 gives -600. Subtracting as double keeps int from overflowing.
  return m_ActivityEndTime <= 0 ? 0 : saturate<int>(double(m_ActivityEndTime) - get_ServerSysTime());
}

int GlobalValue::GetCountDownTime() {
  HOTFIX_STATIC(GetCountDownTime);
  // The seconds until the beginner's days, counted from m_CreateRoleTime, are over; negative
  // afterwards.
  return saturate<int>(double(beginnerDays()) * daySeconds + m_CreateRoleTime - get_ServerSysTime());
}

int GlobalValue::GetCurDay() {
  HOTFIX_STATIC(GetCurDay);
  // Counts from 0. With 7 days and 100000 seconds gone, 504800 seconds remain, which hold 5 full
  // days, and 7 - 5 - 1 gives 1, the second day.
  return saturate<int>(double(beginnerDays()) - GetCountDownTime() / daySeconds - 1);
}

int GlobalValue::GetCurrentDay() {
  HOTFIX_STATIC(GetCurrentDay);
  // Counts from 1 and doesn't need the number of beginner's days: after 100000 seconds it gives 2,
  // where GetCurDay gives 1. The wider type keeps the subtraction from overflowing.
  return int((std::int64_t(get_ServerSysTime()) - m_CreateRoleTime) / daySeconds + 1);
}

// ---- where the client comes from, and its servers

void GlobalValue::set_PlatformId(Text value) {
  HOTFIX_STATIC(set_PlatformId, value);
  if (!missing(value)) m_szPlatformId = value;
}

void GlobalValue::set_Domain(Text value) {
  HOTFIX_STATIC(set_Domain, value);
  if (!missing(value)) m_szDomain = value;
}

void GlobalValue::SetRegionURL(Text szURL) {
  HOTFIX_STATIC(SetRegionURL, szURL);
  if (!missing(szURL)) m_szRegionURL = withSlash(*szURL);
}

void GlobalValue::SetVersionRegionURL(Text szVer, Text szURL) {
  HOTFIX_STATIC(SetVersionRegionURL, szVer, szURL);
  // Both texts are needed; if either is missing, the map stays unchanged.
  if (!missing(szVer) && !missing(szURL)) m_VersionRegionURL->set_Item(*szVer, withSlash(*szURL));
}

// ---- the device

int GlobalValue::GetFrameCount() {
  HOTFIX_STATIC(GetFrameCount);
  return int(gameClock.frame);
}

bool GlobalValue::GetThePhoneIsConnectNetWork() {
  HOTFIX_STATIC(GetThePhoneIsConnectNetWork);
  return reachability() != Reachability::NotReachable;
}

std::string GlobalValue::GetRunDataPath() {
  HOTFIX_STATIC(GetRunDataPath);
  // An empty field means that the path hasn't been worked out yet. For example, /game/Assets
  // becomes /game/RunData.
  if (m_RunDataPath.empty()) m_RunDataPath = replaced(std::string_view(systemFacts.dataPath), "Assets", "") + "RunData";
  return m_RunDataPath;
}

bool GlobalValue::IsArtEditorRunGame() {
  HOTFIX_STATIC(IsArtEditorRunGame);
  // True only off the phone, and only if the main loop's script isn't among the data.
  return !systemFacts.onPhone() && !isFile(systemFacts.dataPath + "/Scripts/Lua/MainLoop/MainLoopScript.lua");
}

FACADE(GlobalValue) {
  // The included list is expanded with the two macros defined just before it, so a value added
  // there is registered here as well. RecvServerTime is written out by hand because it can be set,
  // but has no value to read.
  return {HOST_CONSTRUCTOR,
#define PAIR(type, field, first, getter, setter) METHOD(getter), METHOD(setter), HIDDEN_FIELD(field),
#define VALUE(type, field, first, name) PROPERTY(name), HIDDEN_FIELD(field),
#include "foundation/state/plain_values.inc"
#undef PAIR
#undef VALUE
      Member{.name = "RecvServerTime", .kind = Member::Value, .isStatic = true, .call = &thunks::noValue,
             .set = &thunks::call<&Self::set_RecvServerTime>, .setSlot = SLOT_("set_RecvServerTime")},
      METHOD(CheckServerSysTime), PROPERTY(ServerSysTime), READONLY(ServerSysTime_F), PROPERTY(ServerSysDateTime),
      METHOD(IsShowButton), METHOD(GetRemainTime), METHOD(GetCountDownTime), METHOD(GetCurDay), METHOD(GetCurrentDay),
      METHOD(GetPlatform), PROPERTY(PlatformId), PROPERTY(Domain),
      METHOD(SetRegionURL), METHOD(SetVersionRegionURL), METHOD(ClearVersionRegionURL), METHOD(GetFrameCount),
      METHOD(GetThePhoneIsConnectNetWork), METHOD(GetRunDataPath), METHOD(IsArtEditorRunGame),
      METHOD(GetRecordToGuideFinishRes), FIELD(systemDateAtGameStart), FIELD(m_AndroidAspectRatio),
      HIDDEN_FIELD(m_RecvServerTime), HIDDEN_FIELD(m_ServerSysTime), HIDDEN_FIELD(m_ServerSysDateTime),
      HIDDEN_FIELD(m_szRegionURL), HIDDEN_FIELD(m_VersionRegionURL), HIDDEN_FIELD(m_RunDataPath),
      HIDDEN_FIELD(m_szPlatformId), HIDDEN_FIELD(m_szDomain), HIDDEN_FIELD(m_RecordToGuideFinish)};
}

}  // namespace dance
