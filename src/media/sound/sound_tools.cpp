#include "media/sound/sound_tools.h"

#include "engine/binding/short_overload.h"
#include "foundation/calls/script_calls.h"

namespace dance {

namespace {

void tell(std::string_view function, const AnyList& arguments) {
  ScriptCalls::CSCallLua("GetSoundTools", function, true, arguments);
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

MEMBERS(SoundTools) {
  return {SHORT_OVERLOAD(Param(), PlaySound, SOUND_ID, float, bool, Param), SHORT_OVERLOAD(Param(), PlaySound, int, float, bool, Param),
          SHORT_OVERLOAD(Param(), PlaySound, std::string, float, bool, Param), METHOD(PlaySound3), OVERLOAD(StopSound, SOUND_ID),
          OVERLOAD(StopSound, int), OVERLOAD(StopSound, std::string), METHOD(PlayMusic), METHOD(PlayGameMusic),
          METHOD(PlayInitLoginMusic), METHOD(MusicPause)};
}

}  // namespace dance
