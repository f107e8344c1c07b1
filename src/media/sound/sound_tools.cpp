/*
 * Passes requests for sounds and music on to the scripts' sound tools, and gives loaded files to
 * the players. Each play or stop call goes through tell to a script function. When a file has
 * arrived, a callback decodes it with clipOf and a second function chooses the player: an idle or
 * old one for a sound, and the current or the waiting record for music. The music side shares
 * m_MusicPlay, m_MusicCache, m_szCurLoadMusic and m_fLoopMusicEndTime, which a stop or a newer
 * request may have changed while a file was loading.
 */
#include "media/sound/sound_tools.h"

#include "engine/binding/short_overload.h"
#include "engine/clock.h"
#include "engine/system_facts.h"
#include "foundation/calls/script_calls.h"
#include "foundation/events/event_mgr.h"

namespace dance {

namespace {

// Script functions are found by name alone, so overloads that take a sound's name use other names
// than those that take a number: PlaySound2, StopSound2 and PlayMusic1.
void tell(std::string_view function, const AnyList& arguments) {
  ScriptCalls::CSCallLua("GetSoundTools", function, true, arguments);
}

/// Null when the answer holds no sound; the log says why.
Shared<AudioClip> clipOf(const WebRequest& request, Sound (*read)(Bytes), const ParamData* wanted) {
  // A failed request and data that `read` rejects with an exception end in the same catch, so
  // callers have only null to test for.
  try {
    if (!request.error().empty()) throw std::runtime_error(request.error());
    return make<AudioClip>(read(request.bytes()));
  } catch (const std::exception& failure) {
    // `wanted` may be null and its name may be absent; the line then begins with the colon.
    engine_log::error((wanted ? wanted->szAssetName.value_or("") : "") + ": " + failure.what());
    return nullptr;
  }
}

}  // namespace

void SoundTools::PlaySound(SOUND_ID ID, float fVolume, bool bLoop, Param param) {
  HOTFIX_STATIC(PlaySound, ID, fVolume, bLoop, param);
  tell("PlaySound", {ID, fVolume, bLoop, param});
}
void SoundTools::PlaySound(int ID, float fVolume, bool bLoop, Param param) {
  HOTFIX_STATIC(PlaySound, ID, fVolume, bLoop, param);
  tell("PlaySound", {ID, fVolume, bLoop, param});
}
void SoundTools::PlaySound(std::string szName, float fVolume, bool bLoop, Param param) {
  HOTFIX_STATIC(PlaySound, szName, fVolume, bLoop, param);
  // An empty name stops here and never reaches the scripts, whereas numbers are passed on
  // unchecked.
  if (!szName.empty()) tell("PlaySound2", {szName, fVolume, bLoop, param});
}
void SoundTools::PlaySound3(int ID, float fVolume, bool bLoop) {
  HOTFIX_STATIC(PlaySound3, ID, fVolume, bLoop);
  tell("PlaySound3", {ID, fVolume, bLoop});
}
void SoundTools::StopSound(SOUND_ID ID) {
  HOTFIX_STATIC(StopSound, ID);
  tell("StopSound", {ID});
}
void SoundTools::StopSound(int ID) {
  HOTFIX_STATIC(StopSound, ID);
  tell("StopSound", {ID});
}
void SoundTools::StopSound(std::string szName) {
  HOTFIX_STATIC(StopSound, szName);
  if (!szName.empty()) tell("StopSound2", {szName});
}

void SoundTools::PlayMusic(int iMusicId, float fTime, bool bLoop, EMusicPlayType ePlayType, bool bReplaySame) {
  HOTFIX_STATIC(PlayMusic, iMusicId, fTime, bLoop, ePlayType, bReplaySame);
  tell("PlayMusic", {iMusicId, fTime, bLoop, ePlayType, bReplaySame});
}
void SoundTools::PlayGameMusic(SOUND_ID iMusicId, float fTime, bool bLoop, EMusicPlayType ePlayType) {
  HOTFIX_STATIC(PlayGameMusic, iMusicId, fTime, bLoop, ePlayType);
  tell("PlayGameMusic", {iMusicId, fTime, bLoop, ePlayType});
}
void SoundTools::PlayInitLoginMusic() {
  HOTFIX_STATIC(PlayInitLoginMusic);
  tell("PlayInitLoginMusic", {});
}
void SoundTools::MusicPause(bool isPause) {
  HOTFIX_STATIC(MusicPause, isPause);
  tell("MusicPause", {isPause});
}

void SoundTools::PlayMusic(std::string szName, float fTime, bool bLoop, bool bReplaySame) {
  HOTFIX_STATIC(PlayMusic, szName, fTime, bLoop, bReplaySame);
  tell("PlayMusic1", {szName, fTime, bLoop, bReplaySame});
}
void SoundTools::StopMusic() {
  HOTFIX_STATIC(StopMusic);
  // The scripts are told first, while the record still holds the clip and the name of the music
  // that ends.
  tell("StopMusic", {});
  // Without this, UpdateLoopMusic would start the music again, because the name it reads is not
  // cleared here.
  m_fLoopMusicEndTime = 0;
  if (auto* source = musicSource()) source->clip = nullptr;
  // The record can exist without a source, so it is emptied separately. The waiting music in
  // m_MusicCache stays.
  if (!m_MusicPlay) return;
  m_MusicPlay->SoundObj = nullptr;
  m_MusicPlay->szName.clear();
}
void SoundTools::UpdateLoopMusic() {
  HOTFIX_STATIC(UpdateLoopMusic);
  const auto name = get_CurPlayMusicName().value_or("");
  // The small threshold keeps 0 as "never". With an end time of 130.5, a call at 130.4 does
  // nothing and one at 130.5 counts as over.
  const bool over = m_fLoopMusicEndTime >= 0.000001f && m_fLoopMusicEndTime <= gameClock.realTime;
  if (systemFacts.onPhone() && over && !name.empty()) PlayMusic(name, 0, true, true);
}

// ---- what was loaded

void SoundTools::PlaySoundInternal(Shared<SoundPlayInfo> pInfo, Shared<AudioClip> clip, std::string szAssetName, bool bLoop,
                                   float fVolume) {
  HOTFIX_STATIC(PlaySoundInternal, pInfo, clip, szAssetName, bLoop, fVolume);
  // Without a player or a clip the request is dropped silently, so callers need not check what
  // GetMaxTimeSound returned.
  if (pInfo && clip) tell("PlaySoundInternal", {pInfo, clip, szAssetName, bLoop, fVolume});
}

void SoundTools::PlaySoundCallBack2(Shared<WebRequest> request, Shared<ParamData> paramData, bool bDownload) {
  HOTFIX_STATIC(PlaySoundCallBack2, request, paramData, bDownload);
  if (!request) return;
  // A sound that can't be decoded ends here, without LoadSoundOK. Music differs: its null clip is
  // passed on.
  if (const auto clip = clipOf(*request, readSound, paramData)) DoPlaySoundFromCallback(clip, paramData);
}
void SoundTools::DoPlaySoundFromCallback(Shared<AudioClip> clip, Shared<ParamData> paramData) {
  HOTFIX_STATIC(DoPlaySoundFromCallback, clip, paramData);
  if (!clip || !paramData) return;
  const std::string name = paramData->szAssetName.value_or("");
  // The requested volume is capped, not scaled: with a limit of 0.5, a request for 0.8 gives 0.5
  // and one for 0.3 stays 0.3.
  const float volume = std::min(paramData->fParam, get_SoundVolume());
  const Shared<SoundPlayInfo> player = GetMaxTimeSound();
  AddCacheSoundClip(clip, name);
  if (paramData->LoadParam) paramData->LoadParam->Handle();
  // For sounds, an iParam2 of 1 means looping; for music the same field chooses the record.
  PlaySoundInternal(player, clip, name, paramData->iParam2 == 1, volume);
  // Tells that the file was loaded, not that it is heard: the event also comes when no player was
  // found.
  EventMgr::get_Instance()->FireEvent(EEventType::LoadSoundOK, name);
}

void SoundTools::PlayMusicCallBack2(Shared<WebRequest> request, Shared<ParamData> paramData, bool bDownload) {
  HOTFIX_STATIC(PlayMusicCallBack2, request, paramData, bDownload);
  if (request) DoPlayMusicFromCallBack(clipOf(*request, readMpeg, paramData), paramData);
}
void SoundTools::DoPlayMusicFromCallBack(Shared<AudioClip> clip, Shared<ParamData> paramData) {
  HOTFIX_STATIC(DoPlayMusicFromCallBack, clip, paramData);
  if (!paramData) return;
  const std::string name = paramData->szAssetName.value_or("");
  // Music that is no longer wanted is ignored: if "a" arrives when m_szCurLoadMusic is already
  // "b", neither record changes and no event is fired.
  const bool forNow = paramData->iParam2 == 2 && name == m_szCurLoadMusic;
  const bool forLater = !forNow && paramData->iParam2 == 3 && m_MusicCache && name == m_MusicCache->szName;
  if (!forNow && !forLater) return;
  if (const auto record = forNow ? m_MusicPlay : m_MusicCache; record && record->SoundPlayer && clip) {
    // Has to come before the record is filled, since it acts on the music that the record held
    // until now.
    record->StopSound();
    record->szName = name;
    record->SoundObj = clip;
    record->fFrequency = float(clip->get_frequency());
    AudioSource& source = *record->SoundPlayer;
    source.clip = clip;
    const bool again = paramData->szParam == "Loop";
    // Phones don't loop the source; UpdateLoopMusic restarts the music by the clock. A clip of
    // 120.5 seconds that arrives at real time 10 is over at 130.5.
    if (systemFacts.onPhone())
      m_fLoopMusicEndTime = again ? float(gameClock.realTime + clip->sound.seconds()) : 0;
    else
      source.loop = again;
    // Waiting music does not become the current name here, even if iParam3 starts it at once.
    if (forNow) set_CurPlayMusicName(name);
    if (forNow || paramData->iParam3 == 1) {
      source.Play();
      source.set_time(float(paramData->iParam));
    }
  }
  // Also reached when the clip is null or the record has no player, so listeners can't take it as
  // proof that music plays.
  EventMgr::get_Instance()->FireEvent(EEventType::LoadCacheMusicOK, name);
}

// The defaults 1, false and null repeat those in the header, so both places have to change
// together.
MEMBERS(SoundTools) {
  // Plain numbers come before the enumeration, since a number such as 7.0 suits both equally well.
  return joined<SoundPlayers, MusicDucking>(
      {SHORT_OVERLOAD((1.f, false, Param()), PlaySound, int, float, bool, Param),
       SHORT_OVERLOAD((1.f, false, Param()), PlaySound, SOUND_ID, float, bool, Param),
       SHORT_OVERLOAD((1.f, false, Param()), PlaySound, std::string, float, bool, Param), METHOD(PlaySound3),
       OVERLOAD(StopSound, int), OVERLOAD(StopSound, SOUND_ID), OVERLOAD(StopSound, std::string),
       OVERLOAD(PlayMusic, int, float, bool, EMusicPlayType, bool), OVERLOAD(PlayMusic, std::string, float, bool, bool),
       METHOD(PlayGameMusic), METHOD(PlayInitLoginMusic), METHOD(MusicPause), METHOD(StopMusic), METHOD(UpdateLoopMusic),
       METHOD(PlaySoundCallBack2), METHOD(PlayMusicCallBack2), HIDDEN(PlaySoundInternal), HIDDEN(DoPlaySoundFromCallback),
       HIDDEN(DoPlayMusicFromCallBack), HIDDEN_FIELD(WAV_SOUND_START0), HIDDEN_FIELD(WAV_SOUND_START1),
       HIDDEN_FIELD(WAV_SOUND_START2), HIDDEN_FIELD(WAV_SOUND_START3), HIDDEN_FIELD(szInitMusicName)});
}

}  // namespace dance
