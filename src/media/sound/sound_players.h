// What plays: one music and ten sounds, each on its own object below "/CommonScript/SoundPlay". The scripts' sound tools start
// them; here stand the records of both sides, and how far the music is, which the dance is judged by.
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
  /// A clip that is kept.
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
  /// The music, and the one that waits to follow it, on the same source.
  inline static Shared<SoundPlayInfo> m_MusicPlay, m_MusicCache;
  inline static std::vector<Shared<SoundClipInfo>> m_listSoundClip;  // scripts fill it
  inline static std::string m_szCurLoadMusic;                        // the load that is waited for
  inline static float m_fLoopMusicEndTime = 0;                       // real time; 0: it does not begin again

  static EMusicPlayType get_MusicPlayType() { HOTFIX_STATIC(get_MusicPlayType); return m_ePlayType; }
  static void set_MusicPlayType(EMusicPlayType value) { HOTFIX_STATIC(set_MusicPlayType, value); m_ePlayType = value; }
  static std::optional<std::string> get_CurPlayMusicName() { HOTFIX_STATIC(get_CurPlayMusicName); return playing; }
  static void set_CurPlayMusicName(std::optional<std::string> value) {
    HOTFIX_STATIC(set_CurPlayMusicName, value);
    playing = value;
  }
  /// No new sound is louder.
  static float get_SoundVolume() { HOTFIX_STATIC(get_SoundVolume); return m_fSoundVol; }
  static void set_SoundVolume(float value) { HOTFIX_STATIC(set_SoundVolume, value); m_fSoundVol = value; }

  /// Once the scene stands.
  static void Init();

  /// 1 or 0; -1 for a sound that no player holds.
  static int CheckSoundPlaying(std::string szName);
  /// In seconds; -1 when it is not known.
  static float GetSoundLength(std::string szName);
  static void StopAllLoopSound();

  // Of the music, in seconds.
  static float MusicTotalTime();
  static float GetMusicPlayTime();
  static void SetMusicPlayTime(float fTime);
  static float GetMusicPCMPerMS();

  /// Null before Init, and without the object.
  static AudioSource* musicSource() { return m_MusicPlay ? m_MusicPlay->SoundPlayer.get() : nullptr; }

  // What scripts replace.
  static std::string NameToHK(std::string szName) { HOTFIX_STATIC(NameToHK, szName); return szName; }
  /// One that is idle, or else the one that began first.
  static SoundPlayInfo* GetMaxTimeSound();
  static SoundClipInfo* GetCacheSoundClip(std::string szName);
  /// What is kept, the scripts decide.
  static void AddCacheSoundClip(Shared<AudioClip> clip, std::string szName) { HOTFIX_STATIC(AddCacheSoundClip, clip, szName); }

 private:
  inline static EMusicPlayType m_ePlayType = EMusicPlayType::Max;
  inline static std::optional<std::string> playing;
  inline static float m_fSoundVol = 1;
};

}  // namespace dance
