/*
 * Holds the players for music and sounds, and answers questions about what they play. Init has to
 * come first: it finds the audio sources in the scene and fills m_MusicPlay, m_MusicCache and the
 * list of sound players. Sounds are looked up by the name that NameToHK returns, among the kept
 * clips or the players.
 */
#include "media/sound/sound_players.h"

#include "engine/clock.h"
#include "engine/scene_object.h"

namespace dance {

SoundPlayers::SoundPlayInfo::SoundPlayInfo(MusicInfo_Type type) : eMusicType(type) {
  Clear();
  HOTFIX_NEW(type);
}
// Leaves SoundPlayer and eMusicType alone, so the entry can be used again for another sound. It
// doesn't stop the source; StopSound does that, and in turn keeps the name and SoundObj.
void SoundPlayers::SoundPlayInfo::Clear() {
  HOTFIX(Clear);
  szName.clear();
  fTime = 0;
  fVolume = 1;
  fFrequency = 44100;
  SoundObj = nullptr;
}
void SoundPlayers::SoundPlayInfo::StopSound() {
  HOTFIX(StopSound);
  if (!SoundPlayer) return;
  SoundPlayer->Stop();
  SoundPlayer->clip = nullptr;
}

void SoundPlayers::Init() {
  HOTFIX_STATIC(Init);
  // An object that isn't in the scene leaves SoundPlayer null, but the entry still exists, so code
  // that uses an entry has to test both.
  const auto player = [](MusicInfo_Type type, const std::string& name) {
    auto info = make<SoundPlayInfo>(type);
    if (const auto* object = SceneObject::find("/CommonScript/SoundPlay/" + name))
      info->SoundPlayer = object->component<AudioSource>();
    return info;
  };
  set_SoundVolume(1);
  m_MusicPlay = player(MusicInfo_Type::Music_Normal, "MusicPlayer");
  // Both music entries share one audio source, so StopSound on either silences the other.
  m_MusicCache = player(MusicInfo_Type::Music_Cache, "MusicPlayer");
  m_SoundPlayers.clear();
  for (int i = 0; i < MAX_KEEP_SOUND; ++i)
    m_SoundPlayers.push_back(player(MusicInfo_Type::Sound_Normal, "SoundPlayer" + std::to_string(i)));
}

SoundPlayers::SoundPlayInfo* SoundPlayers::GetMaxTimeSound() {
  HOTFIX_STATIC(GetMaxTimeSound);
  // A player that isn't playing is taken first. When all are busy, the one with the smallest fTime
  // is: with 12, 7 and 9, the second. The result is null only when the list has no entries.
  for (auto& each : m_SoundPlayers)
    if (each && each->SoundPlayer && !each->SoundPlayer->get_isPlaying()) return each;
  SoundPlayInfo* first = nullptr;
  for (auto& each : m_SoundPlayers)
    if (each && (!first || each->fTime < first->fTime)) first = each;
  return first;
}

SoundPlayers::SoundClipInfo* SoundPlayers::GetCacheSoundClip(std::string szName) {
  HOTFIX_STATIC(GetCacheSoundClip, szName);
  const std::string name = NameToHK(szName);
  for (auto& each : m_listSoundClip)
    if (each && each->szName == name) {
      // Looking counts as a visit, so GetSoundLength renews the time too.
      each->LastVisitTime = float(gameClock.time);
      return each;
    }
  return nullptr;
}

int SoundPlayers::CheckSoundPlaying(std::string szName) {
  HOTFIX_STATIC(CheckSoundPlaying, szName);
  if (szName.empty()) return -1;
  const std::string name = NameToHK(szName);
  // The first player with the name decides, even if a later one has it too. The result is 1 when
  // it plays, 0 when it doesn't, and -1 when no player has the name.
  for (auto& each : m_SoundPlayers)
    if (each && each->SoundPlayer && each->szName == name) return each->SoundPlayer->get_isPlaying();
  return -1;
}
float SoundPlayers::GetSoundLength(std::string szName) {
  HOTFIX_STATIC(GetSoundLength, szName);
  if (szName.empty()) return -1;
  // A kept clip is enough; no player has to hold the sound. Otherwise a player's SoundObj is
  // asked, and -1 means that neither has it.
  if (const auto* kept = GetCacheSoundClip(szName); kept && kept->SoundClip) return kept->SoundClip->get_length();
  const std::string name = NameToHK(szName);
  for (auto& each : m_SoundPlayers)
    if (each && each->SoundObj && each->szName == name) return each->SoundObj->get_length();
  return -1;
}
void SoundPlayers::StopAllLoopSound() {
  HOTFIX_STATIC(StopAllLoopSound);
  // Goes through a copy, since scripts can replace StopSound and may change the list during the
  // loop.
  for (auto& each : std::vector(m_SoundPlayers))
    if (each && each->SoundPlayer && each->SoundPlayer->loop && each->SoundPlayer->get_isPlaying()) each->StopSound();
}

float SoundPlayers::MusicTotalTime() {
  HOTFIX_STATIC(MusicTotalTime);
  return m_MusicPlay && m_MusicPlay->SoundObj ? m_MusicPlay->SoundObj->get_length() : 0;
}
float SoundPlayers::GetMusicPlayTime() {
  HOTFIX_STATIC(GetMusicPlayTime);
  // m_MusicPlay is used below without a test, which relies on musicSource() returning null when
  // there is none.
  const auto* source = musicSource();
  if (!source || !source->clip) return 0;
  // A script may have put another clip there. Then that clip's own rate counts, or the notes would drift away from their song.
  const float rate = source->clip == m_MusicPlay->SoundObj ? m_MusicPlay->fFrequency : float(source->clip->get_frequency());
  // Sample 88200 at a rate of 44100 gives 2 seconds. A rate below 1 is no use as a divisor, so the
  // source's own time is taken.
  return rate < 1 ? source->get_time() : float(source->get_sample()) / rate;
}
void SoundPlayers::SetMusicPlayTime(float fTime) {
  HOTFIX_STATIC(SetMusicPlayTime, fTime);
  if (auto* source = musicSource()) source->set_time(fTime);
}
float SoundPlayers::GetMusicPCMPerMS() {
  HOTFIX_STATIC(GetMusicPCMPerMS);
  // A clip with 44100 samples per second gives 44.1. This is the clip's own rate, not fFrequency,
  // and 0 means that there is no music.
  return m_MusicPlay && m_MusicPlay->SoundObj ? float(m_MusicPlay->SoundObj->get_frequency()) / 1000 : 0;
}

// The constructor needs a type, so scripts have to give one.
MEMBERS_AS(SoundPlayers::SoundPlayInfo, "SoundTools.SoundPlayInfo") {
  return {FIELD(szName),      FIELD(fTime),      FIELD(fVolume), FIELD(fFrequency),  FIELD(SoundObj),
          FIELD(SoundPlayer), FIELD(eMusicType), METHOD(Clear),  METHOD(StopSound), CONSTRUCTOR(MusicInfo_Type)};
}
MEMBERS_AS(SoundPlayers::SoundClipInfo, "SoundTools.SoundClipInfo") {
  return {FIELD(szName), FIELD(SoundClip), FIELD(LastVisitTime), CONSTRUCTOR()};
}
MemberList SoundPlayers::members() {
  return {FIELD(MAX_KEEP_SOUND),
          FIELD(m_SoundPlayers),
          FIELD(m_MusicPlay),
          FIELD(m_MusicCache),
          FIELD(m_listSoundClip),
          FIELD(m_szCurLoadMusic),
          FIELD(m_fLoopMusicEndTime),
          PROPERTY(MusicPlayType),
          PROPERTY(CurPlayMusicName),
          PROPERTY(SoundVolume),
          METHOD(Init),
          METHOD(CheckSoundPlaying),
          METHOD(GetSoundLength),
          METHOD(StopAllLoopSound),
          METHOD(MusicTotalTime),
          METHOD(GetMusicPlayTime),
          METHOD(SetMusicPlayTime),
          METHOD(GetMusicPCMPerMS),
          HIDDEN_FIELD(m_ePlayType),
          HIDDEN_FIELD(m_fSoundVol),
          HIDDEN(NameToHK),
          HIDDEN(GetMaxTimeSound),
          HIDDEN(GetCacheSoundClip),
          HIDDEN(AddCacheSoundClip)};
}

}  // namespace dance
