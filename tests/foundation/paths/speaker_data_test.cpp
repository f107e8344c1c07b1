/*
 * Checks through Lua how SpeakerData splits, changes and builds the keys that name voice
 * recordings. A key joins six fields with underscores: date, time, player, type, server and
 * length.
 */
#include "foundation/state/global_value.h"
#include "script.h"

namespace dance {
namespace {

TEST(SpeakerData, KeysAreReadAndChanged) {
  // Type 2 means KEEP, while 3 counts as COMMON. A key with only five fields is returned
  // unchanged, and a length of "nan" counts as 0. Equality looks at the key and not at the second
  // argument. 95 is the code of the underscore.
  const struct {
    std::string code, result;
  } cases[] = {
      {"Speaker.ParseSoundNameKey(key, Key.LENGTH), Speaker.ParseSoundNameKey(key, Key.COUNT_MAX) == key",
       "4.50 true"},
      {"Speaker.GetSoundTypeFromName(key) == Host.CommonHeader.EVOICE_TYPE.KEEP", "true"},
      {"Speaker.GetSoundTypeFromName('a_b_c_3_1_2') == Host.CommonHeader.EVOICE_TYPE.COMMON", "true"},
      {"Speaker.ReplaceSoundNameKey(key, '7', Key.SERVERID)", "20240105_213004_100200300_2_7_4.50"},
      {"Speaker.ReplaceSoundNameKey('a_b_c_d_e', '7', Key.SERVERID)", "a_b_c_d_e"},
      {"#Speaker.SOUND_FILE_INFO_SPLITTER, Speaker.SOUND_FILE_INFO_SPLITTER[0]", "1 95"},
      {"Speaker.MakeAudioFileName(key)", "20240105_213004_100200300_2_3_4.50.bytes"},
      {"Speaker.MakeAudioFileName('../../a')", ""},
      {"Speaker(key, 1).TimeLen, Speaker('', 0).TimeLen, Speaker('a_b_c_1_1_nan', 0).TimeLen", "4.5 0.0 0.0"},
      {"Speaker(key, 1):Equals(Speaker(key, 0)), Speaker(key, 1):Equals(Speaker('', 1))", "true false"},
  };
  lua("Speaker = Host.SpeakerData Key = Speaker.SOUND_NAME_KEY key = '20240105_213004_100200300_2_3_4.50'");
  for (auto& each : cases) EXPECT_EQ(lua("return " + each.code), each.result) << each.code;
}

TEST(SpeakerData, TheLastKeysStaySplit) {
  // The comparison asks whether the very same object came back. It does after 20 other keys, but
  // not after 21, although first_1 was asked for just before: a hit doesn't renew its place.
  EXPECT_EQ(lua(R"(
    local split = Host.SpeakerData.SplitNameKey
    local first = split('first_1')
    for i = 1, 20 do split('other_' .. i) end
    local kept = split('first_1') == first
    split('one more')
    return kept, split('first_1') == first)"),
            "true false");
}

TEST(SpeakerData, NewKeysNameThePlayer) {
  GlobalValue::set_ServerSysTime(1'704'490'204);
  // Only the form of the date and time is checked, 8 + 1 + 6 characters, not the digits. The
  // length gets two decimals.
  EXPECT_EQ(lua(R"(
    Host.replace(Host.PlayerControl, 'GetControlPlayerCharId', function() return 100200300 end)
    local key = Host.SpeakerData.MakeSoundNameKey(4.5, 1)
    Host.replace(Host.PlayerControl, 'GetControlPlayerCharId')
    return #key:match('^%d+_%d+'), key:sub(16))"),
            "15 _100200300_1_1_4.50");
}

}  // namespace
}  // namespace dance
