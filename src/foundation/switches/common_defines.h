// What this build is, and the numbers and texts that host code and scripts share. Both come from tables: each row of
// edition_switches.inc is a method here, and each row of common_constants.inc a constant.
#pragma once
#include "engine/binding/map.h"
#include "engine/math.h"
#include "engine/system_facts.h"
#include "foundation/build_settings.h"

namespace dance {

struct CommonDefines {
  CLASS(CommonDefines, void)
 public:
  NESTED_ENUM(CommonDefines, EVersionDefines, VERSION_DEVELOPMENT, VERSION_NO_UPDATE, VERSION_DEV_TEST2,
              VERSION_RELEASE_IOS_CRACK, VERSION_DEMO_RELEASE, VERSION_OF_DEPARTMENT_AUDIT, VERSION_RELEASE_ANDROID,
              VERSION_RELEASE_PC, VERSION_RELEASE_IOS, VERSION_SDK_BEGIN = 1001, VERSION_QUENBY_BEGIN = 10000,
              VERSION_RELEASE_IOS_QUENBY, VERSION_DEBUG_IOS_QUENBY, VERSION_RELEASE_ANDROID_QUENBY,
              VERSION_DEBUG_ANDROID_QUENBY, VERSION_RELEASE_ANDROID_ORIGIN, VERSION_DEBUG_ANDROID_ORIGIN,
              VERSION_RELEASE_ANDROID_ORIGIN_BEGIN, VERSION_RELEASE_ANDROID_ORIGIN_ORLANE, VERSION_RELEASE_ANDROID_ORIGIN_END,
              VERSION_DEBUG_ANDROID_ORIGIN_BEGIN, VERSION_DEBUG_ANDROID_ORIGIN_ORLANE, VERSION_DEBUG_ANDROID_ORIGIN_END,
              VERSION_QUENBY_END, VERSION_DEBUG_ANDROID_GOOGLEPLAY, VERSION_RELEASE_ANDROID_GOOGLEPLAY,
              VERSION_DEBUG_IOS_APPSTORE, VERSION_RELEASE_IOS_APPSTORE, VERSION_DEBUG_ANDROID_VIETNAM,
              VERSION_RELEASE_ANDROID_VIETNAM, VERSION_DEBUG_IOS_VIETNAM, VERSION_RELEASE_IOS_VIETNAM, VERSION_MAX)
  static constexpr EVersionDefines version = EVersionDefines::VERSION_RELEASE_ANDROID_ORIGIN;

#define SWITCH(name, value) \
  static bool name() { HOTFIX_STATIC(name); return value; }
#include "foundation/switches/edition_switches.inc"
#undef SWITCH

  static int GetVersionBuild() { HOTFIX_STATIC(GetVersionBuild); return int(version); }
  /// The small number that scripts use for a build name.
  static int GetVersionDefinesId(std::string szVersionBuild);
  static int GetRuntimeVersionDefinesId();
  static bool get_isPC();

 private:
  static bool onHandheld();
};

/// Switches of the makers' own test builds.
struct ExDefines {
  CLASS(ExDefines, void)
 public:
  static bool IsOurTestVersion() { HOTFIX_STATIC(IsOurTestVersion); return IsOurTestVersion_Online(); }
  static bool IsOurTestVersion_Online() { HOTFIX_STATIC(IsOurTestVersion_Online); return false; }
  static bool IsPerformanceLog() { HOTFIX_STATIC(IsPerformanceLog); return false; }
  static std::string GetBuildSVN() { HOTFIX_STATIC(GetBuildSVN); return "71229"; }
};

/// The edition in which makers write charts. Scripts know these methods as OpenMusicEdit's, and replace them to switch it on.
struct MusicEditSwitches {
  CLASS(MusicEditSwitches, void)
 public:
  static bool IsOpenMusicEditVersion() { HOTFIX_STATIC(IsOpenMusicEditVersion); return false; }
  static bool IsMusicEditPhoneVersion() { HOTFIX_STATIC(IsMusicEditPhoneVersion); return false; }
  static std::string GetOpenMusicEditBuildVersion() { HOTFIX_STATIC(GetOpenMusicEditBuildVersion); return "0.0.0"; }
};

struct GamePlayConfig {
  CLASS(GamePlayConfig, void)
 public:
  inline static bool bReflectionOnAndroid = true;
};

template <class T>
constexpr T constantOf(T value) { return value; }
constexpr std::string_view constantOf(const char* text) { return text; }

struct CommonHeader {
  CLASS(CommonHeader, void)
 public:
  NESTED_ENUM(CommonHeader, EVOICE_TYPE, NONE, COMMON, KEEP, MAX)

#define CONSTANT(name, value) static constexpr auto name = constantOf(value);
#include "foundation/switches/common_constants.inc"
#undef CONSTANT
  /// The first bytes of the program's compressed containers, and of the engine's bundles: archives whose first file is not
  /// compressed.
  static constexpr std::string_view LZMA_HEADER_CONTENT{"\x64\xa8\xd2\x63\x58\x42", 6},
      ASSET_HEADER_CONTENT{"PK\3\4\12\0\0\0", 8};
  inline static const std::string_view GAME_ID_ENV = build_settings::publisherGameCode, RKEY_ENV = build_settings::reviewKey;
  static const std::string GATEWAY_ACTIVE_URL_DEV;

  inline static bool NEED_UPDATE_VERSION = false;
  inline static int MAX_LOADING_WWW_COUNT = 10;
  inline static float BEGIN_STATE_BOSS_STEP1_TIME = 2, TOUCHHEART_MOVE_HEART_DURTIME = 0.5f, TOUCHHEART_ADD_GAS_DURTIME = 0.2f;
  // The player's model on the statistics screen.
  inline static Vector3 STAT_UI_PLAYER_START_POS{-628, -280, -100}, STAT_UI_PLAYER_END_POS{-300, -340, -300},
      STAT_UI_PLAYER_END_POS1{-300, -270, -300}, STAT_UI_PLAYER_SCALE{350, 350, 350}, STAT_UI_PLAYER_SCALE1{300, 300, 300};
  inline static Quaternion STAT_UI_PLAYER_ROT;

  static std::string get_PUBLISH_VERSION_BUILD();
  static std::string get_LoginVersion() { HOTFIX_STATIC(get_LoginVersion); return get_PUBLISH_VERSION_BUILD(); }
  static std::string get_AndroidVersionName() { HOTFIX_STATIC(get_AndroidVersionName); return get_PUBLISH_VERSION_BUILD(); }
  static std::string get_ACTIVITY_PACKAGE_NAME();

  // Values from the scripts' data loader; 0 when it has none.
  static int get_MusicTotal();
  static float get_CROSS_FADE_TIME();
  /// How many seconds have to pass between two clicks of a button; -1 until the loader has answered once.
  static float get_DEFAULT_CLICK_LIMIT_TIME();

  // Times of the two mini games, which scripts supply.
#define TIMING(name, field) \
  static float get_##name() { HOTFIX_STATIC(get_##name); return field; }
#include "foundation/switches/mini_game_times.inc"
#undef TIMING

  /// The distance in x and y; z is ignored.
  static float Dis(Vector3 pos1, Vector3 pos2);
  static int CalcShowPage(int nItemCount, int nPerPageCount);
  static void Vibrate() { HOTFIX_STATIC(Vibrate); }
  /// Whether a message with this id may go out now. If so, the next one has to wait `Interval` seconds.
  static bool CheckSendMsg(std::int16_t MsgID, float Interval);
  static bool IsAtrribute(int iAttribute, int iBit);
  static void SetAttri(Ref<int> iAttribute, int iBit, bool bset);
  static void Swap(Ref<Any> item1, Ref<Any> item2);

 private:
  static constexpr std::string_view RELEASE_VERSION_BUILD = "3.3.0";
  inline static const auto gMap_SendMsgTick = make<Map>();  // by message id: when the next may go out
  inline static float DefaultClickLimitTime = -1;
#define TIMING(name, field) inline static float field = 0;
#include "foundation/switches/mini_game_times.inc"
#undef TIMING
};

}  // namespace dance
