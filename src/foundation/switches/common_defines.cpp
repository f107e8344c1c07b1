/*
 * Answers what scripts and host code ask about the build, the device and a few shared limits. Some
 * answers are fixed settings; others come from the scripts' data loader, with a fallback for when
 * it gives none. Two pieces of state last between calls: the times before which messages may not
 * be repeated, and the click limit, which is kept once the loader has delivered it. The lists at
 * the end name each class's members for the binding and include the same row files as the header,
 * so a new row reaches both.
 */
#include "foundation/switches/common_defines.h"

#include <cmath>

#include "engine/clock.h"
#include "engine/log.h"
#include "foundation/calls/data_loader.h"

namespace dance {

int CommonDefines::GetVersionDefinesId(std::string szVersionBuild) {
  HOTFIX_STATIC(GetVersionDefinesId, szVersionBuild);
  // A name that contains another one has to come before it.
  static constexpr std::pair<std::string_view, int> ids[] = {
      {"VERSION_DEVELOPMENT", 1}, {"VERSION_RELEASE_ANDROID_QUENBY", 3}, {"VERSION_DEBUG_ANDROID_QUENBY", 4},
      {"VERSION_RELEASE_ANDROID_ORIGIN_ORLANE", 7}, {"VERSION_DEBUG_ANDROID_ORIGIN_ORLANE", 8},
      {"VERSION_RELEASE_ANDROID_ORIGIN", 5}, {"VERSION_DEBUG_ANDROID_ORIGIN", 6}, {"VERSION_RELEASE_ANDROID", 2}};
  // The name may stand anywhere in the text, and the first hit ends the search.
  // VERSION_RELEASE_ANDROID_ORIGIN_ORLANE gives 7, but would give 2 if VERSION_RELEASE_ANDROID
  // were tried first. An unlisted build can match too: VERSION_RELEASE_ANDROID_GOOGLEPLAY gives 2.
  for (auto& [name, id] : ids)
    if (szVersionBuild.find(name) != szVersionBuild.npos) return id;
  return 0;
}

int CommonDefines::GetRuntimeVersionDefinesId() {
  HOTFIX_STATIC(GetRuntimeVersionDefinesId);
  // For VERSION_RELEASE_ANDROID_ORIGIN this is 5, while GetVersionBuild returns the enumeration's
  // own value, 10005.
  return GetVersionDefinesId(nameOf(version));
}

bool CommonDefines::get_isPC() {
  HOTFIX_STATIC(get_isPC);
  engine_log::info(systemFacts.operatingSystem);
  return systemFacts.operatingSystem.find("Windows") != std::string::npos;
}

bool CommonDefines::onHandheld() {
  return systemFacts.onPhone() || systemFacts.platform == RunningPlatform::WindowsPhone ||
         systemFacts.platform == RunningPlatform::BlackBerry;
}

// The bracketed parts are placeholders that stay in this constant as they are; whoever uses the
// address has to replace them in a copy.
const std::string CommonHeader::GATEWAY_ACTIVE_URL_DEV =
    std::string(build_settings::developmentGatewayHost) +
    "login_gateway/advert/active.json?version=[pVersion]&fvalue=[pFvalue]&mac=[pMac]&idfa=[pIdfa]"
    "&devicedetail=[pDevicedetail]&osversion=[pOsversion]";

std::string CommonHeader::get_PUBLISH_VERSION_BUILD() {
  HOTFIX_STATIC(get_PUBLISH_VERSION_BUILD);
  // The switch is asked on each call and not remembered, because scripts may replace it. The login
  // version and the Android version name follow, since both call this method.
  if (MusicEditSwitches::IsOpenMusicEditVersion()) return MusicEditSwitches::GetOpenMusicEditBuildVersion();
  return std::string(RELEASE_VERSION_BUILD);
}

std::string CommonHeader::get_ACTIVITY_PACKAGE_NAME() {
  HOTFIX_STATIC(get_ACTIVITY_PACKAGE_NAME);
  return CommonDefines::IsTessaryVersion() ? std::string(build_settings::tessaryPackage) : "com.brova.music";
}

int CommonHeader::get_MusicTotal() {
  HOTFIX_STATIC(get_MusicTotal);
  return askDataLoader<int>("GetMusicListCount").value_or(0);
}

float CommonHeader::get_CROSS_FADE_TIME() {
  HOTFIX_STATIC(get_CROSS_FADE_TIME);
  // The 0.5 is only an argument for the loader. When the loader gives no answer at all, the result
  // is 0.
  return askDataLoader<float>("GetDefaultIniFloat", {"CommonHeader", "CROSS_FADE_TIME", 0.5f}).value_or(0);
}

float CommonHeader::get_DEFAULT_CLICK_LIMIT_TIME() {
  HOTFIX_STATIC(get_DEFAULT_CLICK_LIMIT_TIME);
  // A negative value means "not known yet". A failed request leaves -1 here, so the next call asks
  // again; an answer of 0 or more is kept and the loader is not asked any more.
  if (DefaultClickLimitTime < 0)
    DefaultClickLimitTime = askDataLoader<float>("GetDefaultIniFloat", {"UI", "DefaultClickLimit", 0.5f}).value_or(-1);
  return DefaultClickLimitTime;
}

float CommonHeader::Dis(Vector3 pos1, Vector3 pos2) {
  HOTFIX_STATIC(Dis, pos1, pos2);
  return std::hypot(pos1.x - pos2.x, pos1.y - pos2.y);
}

int CommonHeader::CalcShowPage(int nItemCount, int nPerPageCount) {
  HOTFIX_STATIC(CalcShowPage, nItemCount, nPerPageCount);
  // Rounds up, so that a partly filled page counts: 21 items at 10 per page give 2 + 1 = 3, and 20
  // give 2. The test comes first to avoid dividing by zero.
  return nPerPageCount > 0 ? nItemCount / nPerPageCount + (nItemCount % nPerPageCount != 0) : 0;
}

bool CommonHeader::CheckSendMsg(std::int16_t MsgID, float Interval) {
  HOTFIX_STATIC(CheckSendMsg, MsgID, Interval);
  // An id seen for the first time starts at 0, so its first message passes. With an interval of 2,
  // a message at 10.0 sets the entry to 12.0; one at 11.9 is refused and one at 12.0 passes. A
  // refusal leaves the entry alone, so repeated attempts don't prolong the wait.
  Any& next = gMap_SendMsgTick->items.try_emplace(std::int64_t(MsgID), 0.0).first->second;
  if (gameClock.realTime < next.as<double>()) return false;
  next = gameClock.realTime + Interval;
  return true;
}

bool CommonHeader::IsAtrribute(int iAttribute, int iBit) {
  HOTFIX_STATIC(IsAtrribute, iAttribute, iBit);
  // The mask keeps the shift within the 32 bits of an int, so bit 33 means bit 1. For the value 5,
  // bits 0 and 2 are set and bit 1 is not.
  return iAttribute >> (iBit & 31) & 1;
}

void CommonHeader::SetAttri(Ref<int> iAttribute, int iBit, bool bset) {
  HOTFIX_STATIC(SetAttri, iAttribute, iBit, bset);
  // The shift is unsigned so that bit 31 can be reached too. Starting from 5, setting bit 1 gives
  // 7 and clearing bit 0 gives 4; the result goes back through the reference.
  const int bit = int(1u << (iBit & 31));
  iAttribute.value = bset ? iAttribute.value | bit : iAttribute.value & ~bit;
}

void CommonHeader::Swap(Ref<Any> item1, Ref<Any> item2) {
  HOTFIX_STATIC(Swap, item1, item2);
  std::swap(item1.value, item2.value);
}

FACADE(CommonDefines) {
  return {HOST_CONSTRUCTOR,
#define SWITCH(name, value) METHOD(name),
#include "foundation/switches/edition_switches.inc"
#undef SWITCH
      METHOD(GetVersionBuild), METHOD(GetVersionDefinesId), METHOD(GetRuntimeVersionDefinesId), READONLY(isPC)};
}

FACADE(ExDefines) {
  return {HOST_CONSTRUCTOR, METHOD(IsOurTestVersion), METHOD(IsOurTestVersion_Online), METHOD(IsPerformanceLog),
          METHOD(GetBuildSVN)};
}

MemberList MusicEditSwitches::members() {
  return {METHOD(IsOpenMusicEditVersion), METHOD(IsMusicEditPhoneVersion),
          METHOD(GetOpenMusicEditBuildVersion)};
}

FACADE(GamePlayConfig) { return {HOST_CONSTRUCTOR, FIELD(bReflectionOnAndroid)}; }

FACADE(CommonHeader) {
  return {HOST_CONSTRUCTOR, HIDDEN_FIELD(gMap_SendMsgTick),
#define TIMING(name, field) READONLY(name), HIDDEN_FIELD(field),
#include "foundation/switches/mini_game_times.inc"
#undef TIMING
#define CONSTANT(name, value) FIELD(name),
#include "foundation/switches/common_constants.inc"
#undef CONSTANT
      FIELD(LZMA_HEADER_CONTENT), FIELD(ASSET_HEADER_CONTENT), FIELD(GAME_ID_ENV), FIELD(RKEY_ENV),
      FIELD(GATEWAY_ACTIVE_URL_DEV), FIELD(NEED_UPDATE_VERSION), FIELD(MAX_LOADING_WWW_COUNT), FIELD(BEGIN_STATE_BOSS_STEP1_TIME),
      FIELD(TOUCHHEART_MOVE_HEART_DURTIME), FIELD(TOUCHHEART_ADD_GAS_DURTIME), FIELD(STAT_UI_PLAYER_START_POS),
      FIELD(STAT_UI_PLAYER_END_POS), FIELD(STAT_UI_PLAYER_END_POS1), FIELD(STAT_UI_PLAYER_SCALE), FIELD(STAT_UI_PLAYER_SCALE1),
      FIELD(STAT_UI_PLAYER_ROT),
      READONLY(PUBLISH_VERSION_BUILD), READONLY(LoginVersion), READONLY(AndroidVersionName), READONLY(ACTIVITY_PACKAGE_NAME),
      READONLY(MusicTotal), READONLY(CROSS_FADE_TIME), READONLY(DEFAULT_CLICK_LIMIT_TIME), HIDDEN_FIELD(DefaultClickLimitTime),
      HIDDEN_FIELD(RELEASE_VERSION_BUILD),
      METHOD(Dis), METHOD(CalcShowPage), METHOD(Vibrate), METHOD(CheckSendMsg), METHOD(IsAtrribute), METHOD(SetAttri),
      METHOD(Swap)};
}

}  // namespace dance
