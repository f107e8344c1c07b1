// The game's sounds and music, from the scripts' side.
#include "media/sound/sound_tools.h"

#include <fstream>

#include "engine/requests/fault_server.h"
#include "engine/system_facts.h"
#include "heard_log.h"
#include "sound_files.h"
#include "temp_folder.h"
#include "ui/script_side.h"

namespace dance {
namespace {

// SoundTools is tested between two fakes: script tools that say which function was called with
// what, and real AudioSource components in a small scene. take() then gives the calls, the sounds
// that were started and the load events in the order they came.
struct GameSound : ScriptSide {
  void SetUp() override {
    ScriptSide::SetUp();
    gameClock = {};
    auto& players = SceneObject::create("SoundPlay", &SceneObject::create("CommonScript"));
    // The players must exist before S.Init() runs at the end of the script below. Only entries 1
    // and 2 of m_SoundPlayers get an AudioSource to play with.
    for (const char* name : {"MusicPlayer", "SoundPlayer1", "SoundPlayer2"}) SceneObject::create(name, &players).add<AudioSource>();
    // tell counts its arguments with select('#'), so a trailing nil is written too.
    // PlaySoundInternal is the one tool that acts: it stores name and clip, adds 1 to fTime,
    // starts the player if there is one and says the name with its index, such as "a1". Music has
    // no index in m_SoundPlayers and so says nothing there. load(kind, file, name, values) calls
    // the matching callback as if a file had arrived, and a load event is said as "!" and the
    // name.
    lua(R"(
      H, S = Host, Host.SoundTools
      volumes = {}
      package.preload['Lua.Loader.LuaClassMgr'] = function()
        local function tell(name)
          return function(...)
            local all = {name}
            for i = 1, select('#', ...) do all[#all + 1] = tostring((select(i, ...))) end
            say(table.concat(all, ','))
          end
        end
        local tools = setmetatable({}, {__index = function(_, name) return tell(name) end})
        function tools.PlaySoundInternal(info, clip, name, loop, volume)
          info.szName, info.SoundObj, info.fTime = name, clip, info.fTime + 1
          if info.SoundPlayer then info.SoundPlayer.clip, info.SoundPlayer.loop, info.SoundPlayer.volume = clip, loop, volume end
          if info.SoundPlayer then info.SoundPlayer:Play() end
          for i = 0, 9 do if S.m_SoundPlayers[i] == info then say(name .. i) end end
        end
        local data = {GetMusicVolumeCfg = function(_, why) return volumes[tostring(why)] end}
        LuaClassMgr = {GetSoundTools = function() return tools end, GetDataLoader = function() return data end}
      end
      function loaded(name) say('!' .. name) end
      H.EventMgr.Instance:RegisterEvent(EEventType.LoadSoundOK, loaded)
      H.EventMgr.Instance:RegisterEvent(EEventType.LoadCacheMusicOK, loaded)
      function load(kind, file, name, values)
        local param = H.ParamData.Empty
        param.szAssetName = name
        for k, v in pairs(values) do param[k] = v end
        S['Play' .. kind .. 'CallBack2'](file, param, true)
      end
      S.Init())");
    // short lasts one second, 1000 samples at 1000 a second. song lasts two, 96,000 at 48,000.
    // text is no sound at all.
    setGlobal("short", answer(wavFile(1000, countedSamples(1000))));
    setGlobal("song", answer(mpegFile(48000, countedSamples(96'000))));
    setGlobal("text", answer(Bytes(2000, 'a')));
  }
  void TearDown() override {
    systemFacts.platform = RunningPlatform::Android;
    // The events, the name of the current music and the platform outlive a test, so each is put
    // back.
    lua("for _, event in ipairs {EEventType.LoadSoundOK, EEventType.LoadCacheMusicOK} do H.EventMgr.Instance:UnRegisterEvent(event, loaded) end");
    lua("S.CurPlayMusicName = nil");
    ScriptSide::TearDown();
  }
  static Shared<WebRequest> answer(const Bytes& bytes) {
    const TempFolder folder;
    std::ofstream(folder / "sound", std::ios::binary).write(reinterpret_cast<const char*>(bytes.data()), std::streamsize(bytes.size()));
    const auto request = WebRequest::send({.url = "file://" + folder / "sound"});
    // The folder goes away when this function returns, so the file must have been read by then.
    EXPECT_TRUE(framesUntil([&] { return request->done(); }));
    return request;
  }
};

TEST_F(GameSound, IsAskedForByIdAndName) {
  // A number or enum value goes to the functions for ids, a text to those for names, and an empty
  // text nowhere. Left-out arguments become 1.0 and false, and 14 / 2, a float in Lua, still
  // arrives as 7.
  lua(R"(
    S.PlaySound(H.SOUND_ID.SOUND_ID_NONE, 0.5, true) S.PlaySound(7, 1, false) S.PlaySound('bell', 1, true) S.PlaySound('', 1, true) S.PlaySound('tick')
    S.PlaySound3(7, 0.5, true) S.StopSound(14 / 2) S.StopSound('bell') S.StopSound('')
    S.PlayMusic(3, 1.5, true, S.EMusicPlayType.Login, false) S.MusicPause(true) S.StopMusic() S.PlayInitLoginMusic())");
  EXPECT_EQ(take(), "PlaySound,SOUND_ID_NONE,0.5,true,nil PlaySound,7,1.0,false,nil PlaySound2,bell,1.0,true,nil "
                    "PlaySound2,tick,1.0,false,nil "
                    "PlaySound3,7,0.5,true StopSound,7 StopSound2,bell PlayMusic,3,1.5,true,Login,false MusicPause,true StopMusic "
                    "PlayInitLoginMusic");
}

TEST_F(GameSound, TakesAnIdlePlayerOrTheOldest) {
  // The volume is the lower of the asked one and SoundVolume: 0.75 is held down to 0.25, while
  // 0.125 stays. iParam2 = 1 makes 'a' a loop, which StopAllLoopSound ends further down.
  lua("S.SoundVolume = 0.25 load('Sound', short, 'a', {fParam = 0.75, iParam2 = 1}) load('Sound', song, 'b', {fParam = 0.125})");
  EXPECT_EQ(take(), "a1 !a b2 !b");
  EXPECT_EQ(lua("return S.m_SoundPlayers[1].SoundPlayer.volume, S.m_SoundPlayers[2].SoundPlayer.volume"), "0.25 0.125");
  EXPECT_EQ(lua("return S.CheckSoundPlaying('a'), S.CheckSoundPlaying('c'), S.CheckSoundPlaying(''), S.GetSoundLength('b')"), "1 -1 -1 2.0");
  // With no player idle, the lowest fTime is taken, and of the equal 4 and 6 the first, so 'c'
  // goes to 4. Stopping the loop then frees player 1 for 'd'. The unreadable file, the missing one
  // and the missing parameter start nothing.
  lua(R"(
    for i = 0, 9 do S.m_SoundPlayers[i].fTime = 9 end
    S.m_SoundPlayers[4].fTime, S.m_SoundPlayers[6].fTime = 3, 3
    load('Sound', short, 'c', {}) S.StopAllLoopSound() load('Sound', short, 'd', {})
    load('Sound', text, 'x', {}) S.PlaySoundCallBack2(nil, nil, false) S.PlaySoundCallBack2(short, nil, false))");
  EXPECT_EQ(take(), "c4 !c d1 !d");
}

TEST_F(GameSound, MusicPlaysWhileItIsWaitedFor) {
  systemFacts.platform = RunningPlatform::Windows;
  const HeardLog log;
  // 'old' is no longer the music being waited for, so it is dropped without a word. The unreadable
  // 'new' is logged and its event still comes, but nothing becomes the current music.
  lua("S.m_szCurLoadMusic = 'new' load('Music', song, 'old', {iParam2 = 2}) load('Music', text, 'new', {iParam2 = 2})");
  EXPECT_TRUE(log.has("new: the MPEG sound can not be read")) << log.lines;
  EXPECT_EQ(take(), "!new");
  EXPECT_EQ(lua("return S.CurPlayMusicName, S.GetMusicPlayTime(), S.MusicTotalTime(), S.GetMusicPCMPerMS()"), "nil 0.0 0.0 0.0");
  // iParam = 1 is the second at which the song starts. 48.0 is its samples per millisecond, 48,000
  // / 1000.
  lua("load('Music', song, 'new', {iParam2 = 2, iParam = 1, szParam = 'Loop'})");
  EXPECT_EQ(lua("return S.CurPlayMusicName, S.GetMusicPlayTime(), S.MusicTotalTime(), S.GetMusicPCMPerMS()"), "new 1.0 2.0 48.0");
  wait(11);
  // Begun at 1.0 in a song of two seconds, a position of 0.25 means that it has passed the end and
  // looped.
  EXPECT_EQ(lua("return math.floor(S.GetMusicPlayTime() * 1000 + 0.5)"), "250");
  lua("S.m_MusicPlay.fFrequency = 0.5 S.SetMusicPlayTime(0.5)");
  EXPECT_EQ(lua("return S.GetMusicPlayTime()"), "0.5");
  // The time of a clip that a script has set itself is counted at the clip's own rate.
  lua("load('Sound', short, 'a', {}) music = S.m_MusicPlay.SoundPlayer music.clip = S.m_SoundPlayers[1].SoundObj music:Play()");
  wait(5);
  EXPECT_EQ(lua("return math.floor(S.GetMusicPlayTime() * 1000 + 0.5)"), "500");

  // iParam2 = 3 loads into the cache. The clip is put into the player without being started, and
  // the current name stays 'new'. With iParam3 = 1 the same load also plays, from second 1.
  lua("S.m_MusicCache.szName = 'next' load('Music', song, 'next', {iParam2 = 3, iParam = 1})");
  EXPECT_EQ(take(), "!new a1 !a !next");
  EXPECT_EQ(lua("return music.isPlaying, music.clip == S.m_MusicCache.SoundObj, S.CurPlayMusicName, S.GetMusicPlayTime()"), "false true new 0.0");
  lua("load('Music', song, 'next', {iParam2 = 3, iParam = 1, iParam3 = 1})");
  EXPECT_EQ(lua("return music.isPlaying, S.GetMusicPlayTime()"), "true 1.0");
  EXPECT_EQ(lua("S.StopMusic() return music.clip, S.m_MusicPlay.SoundObj, S.GetMusicPlayTime()"), "nil nil 0.0");
}

TEST_F(GameSound, PhonesBeginTheMusicAgainByTime) {
  // Here the platform is still Android, where the AudioSource does not loop. UpdateLoopMusic does
  // nothing while the song runs, and asks the scripts to play it from 0.0 once its two seconds are
  // over.
  lua("S.m_szCurLoadMusic = 'new' load('Music', song, 'new', {iParam2 = 2, szParam = 'Loop'}) S.UpdateLoopMusic()");
  EXPECT_EQ(take(), "!new");
  wait(17);
  EXPECT_EQ(lua("S.UpdateLoopMusic() return S.m_MusicPlay.SoundPlayer.loop"), "false");
  EXPECT_EQ(take(), "PlayMusic1,new,0.0,true,true");
  lua("S.StopMusic() S.UpdateLoopMusic()");
  EXPECT_EQ(take(), "StopMusic") << "and not one that was stopped";
}

TEST_F(GameSound, MusicStepsBackForTheStrongestReason) {
  // 'Common' has no row on purpose, so it shows the volume used without a setting, 0.5.
  // TouchPlayer asks for 1.5, to show that the volume ends at 1.0.
  lua(R"(
    local function row(volume, seconds) local r = H.MusicVolumeCfg() r.Volume, r.Time = volume, seconds return r end
    volumes = {SoundRecord = row(0.125, 0.25), PlayStory = row(0.25, 0), TouchPlayer = row(1.5, 0.001), Dancing = row(0.75, 0)}
    V, music = S.EMusicVolumeType, S.m_MusicPlay.SoundPlayer
    function down(why) S.TweenMusicVolume(V[why], true) end
    function up(why, all) S.TweenMusicVolume(V[why], false, all) end)");
  HeardLog log;
  // The cases build on each other, so their order matters. Reasons are counted and sorted by
  // strength, and the first sets the volume: TouchPlayer changes nothing while PlayStory leads.
  // One 'up' takes one count off, with true it takes them all, and one too many is harmless.
  // SoundRecord lowers the sounds as well, and Dancing pushes out the other reasons. The nil entry
  // is dropped along with the rest, and without a music player nothing is entered.
  const struct {
    const char *script, *expected;  // the music's and the sounds' volume after half a second, and the reasons
  } cases[] = {
      {"down 'Common' down 'Common'", "0.5 1.0 Common2"},
      {"up('Common', false)", "0.5 1.0 Common1"},
      {"down 'PlayStory'", "0.25 1.0 PlayStory1 Common1"},
      {"down 'TouchPlayer'", "0.25 1.0 PlayStory1 TouchPlayer1 Common1"},
      {"up 'PlayStory' up 'PlayStory'", "1.0 1.0 TouchPlayer1 Common1"},
      {"down 'SoundRecord' up 'TouchPlayer'", "0.125 0.125 SoundRecord1 Common1"},
      {"S.SetMusicVolumeBySysSetting(0.75)", "0.125 0.125 SoundRecord1 Common1"},
      {"down 'Dancing'", "0.75 1.0 Dancing1"},
      {"down 'SoundRecord' up 'SoundRecord' up 'Dancing'", "1.0 1.0"},
      {"down 'Common' S.SetMusicVolumeBySysSetting(0.25)", "0.25 1.0 Common1"},  // the setting ends the fade
      {"S.m_listMusicVolume:Insert(0, nil) down 'Common' up('Common', true)", "1.0 1.0"},
      {"S.Init() S.m_MusicPlay = nil down 'Common' S.ClearAllTweenVolume() S.SetMusicVolumeBySysSetting(0)", "1.0 1.0"},
  };
  for (auto& c : cases) {
    lua(c.script);
    wait(4);
    EXPECT_EQ(lua(R"(
      local all = {music.volume, S.SoundVolume}
      for i = 0, S.m_listMusicVolume.Count - 1 do
        local each = S.m_listMusicVolume[i]
        all[#all + 1] = tostring(each.eType) .. each.iRefCount
      end
      return table.unpack(all))"),
              c.expected)
        << c.script;
  }
  // 0.25 is the Time of the SoundRecord row, so the length of the fade does come from the table.
  EXPECT_TRUE(log.has("android logcat pVolData.fTweenTime:0.25"));
}

}  // namespace
}  // namespace dance
