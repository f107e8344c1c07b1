// The players for one piece of music and ten sounds, each on its own object below "/CommonScript/SoundPlay". The scripts' sound
// tools start them. This class has the records that both sides use, and the music's time, by which the dance is judged.
#pragma once
#include "engine/sound/audio_source.h"

namespace dance {

struct SoundPlayers {
  CLASS(SoundPlayers, void)
 public:
  NESTED_ENUM(SoundTools, MusicInfo_Type, None, Sound_Normal, Music_Normal, Music_Cache)
  NESTED_ENUM(SoundTools, EMusicPlayType, Login, Athletics, Traditional, Background, Max)

  class SoundPlayInfo : public Object {
    CLASS(SoundPlayInfo, Object)
   public:
    explicit SoundPlayInfo(MusicInfo_Type type);
    std::string szName;
    float fTime = 0;  // when it began
    float fVolume = 1;
    float fFrequency = 44100;
    Shared<AudioClip> SoundObj;
    Handle<AudioSource> SoundPlayer;
    MusicInfo_Type eMusicType;

    void Clear();
    void StopSound();
  };
  /// A clip that is kept in memory to be played again.
  class SoundClipInfo : public Object {
    CLASS(SoundClipInfo, Object)
   public:
    SoundClipInfo() { HOTFIX_NEW(); }
    std::string szName;
    Shared<AudioClip> SoundClip;
    float LastVisitTime = 0;
  };

  static constexpr int MAX_KEEP_SOUND = 10;
  inline static std::vector<Shared<SoundPlayInfo>> m_SoundPlayers;
  /// The current music, and the one that waits to follow it on the same source.
  inline static Shared<SoundPlayInfo> m_MusicPlay, m_MusicCache;
  inline static std::vector<Shared<SoundClipInfo>> m_listSoundClip;  // scripts fill it
  inline static std::string m_szCurLoadMusic;                        // the music that plays as soon as it is loaded
  inline static float m_fLoopMusicEndTime = 0;                       // when looped music starts again, in real time; 0: never

  static EMusicPlayType get_MusicPlayType() { HOTFIX_STATIC(get_MusicPlayType); return m_ePlayType; }
  static void set_MusicPlayType(EMusicPlayType value) { HOTFIX_STATIC(set_MusicPlayType, value); m_ePlayType = value; }
  static std::optional<std::string> get_CurPlayMusicName() { HOTFIX_STATIC(get_CurPlayMusicName); return playing; }
  static void set_CurPlayMusicName(std::optional<std::string> value) {
    HOTFIX_STATIC(set_CurPlayMusicName, value);
    playing = value;
  }
  /// The highest volume for new sounds.
  static float get_SoundVolume() { HOTFIX_STATIC(get_SoundVolume); return m_fSoundVol; }
  static void set_SoundVolume(float value) { HOTFIX_STATIC(set_SoundVolume, value); m_fSoundVol = value; }

  /// Finds the players in the scene, which has to be loaded by then.
  static void Init();

  /// Returns 1 while the sound plays, 0 when it has ended, and -1 when no player has it.
  static int CheckSoundPlaying(std::string szName);
  /// Returns the length in seconds, or -1 when it is not known.
  static float GetSoundLength(std::string szName);
  static void StopAllLoopSound();

  // For the music. Times are in seconds.
  static float MusicTotalTime();
  static float GetMusicPlayTime();
  static void SetMusicPlayTime(float fTime);
  static float GetMusicPCMPerMS();

  /// Null before Init, and when the scene has no music player.
  static AudioSource* musicSource() { return m_MusicPlay ? m_MusicPlay->SoundPlayer.get() : nullptr; }

  // Scripts may replace these.
  static std::string NameToHK(std::string szName) { HOTFIX_STATIC(NameToHK, szName); return szName; }
  /// Returns an idle player, or if there is none, the one that started first.
  static SoundPlayInfo* GetMaxTimeSound();
  static SoundClipInfo* GetCacheSoundClip(std::string szName);
  /// Does nothing itself: scripts decide what is kept.
  static void AddCacheSoundClip(Shared<AudioClip> clip, std::string szName) { HOTFIX_STATIC(AddCacheSoundClip, clip, szName); }

 private:
  inline static EMusicPlayType m_ePlayType = EMusicPlayType::Max;
  inline static std::optional<std::string> playing;
  inline static float m_fSoundVol = 1;
};

}  // namespace dance
