/*
 * Keeps a list of reasons in the order of EMusicVolumeType, and fades the music to the volume of
 * the first. TweenMusicVolume leads to lower() or restore(), which count the callers of each
 * reason; the volume and time of a new one come from the scripts. SoundRecord also changes the
 * volume of the sounds.
 */
#include "media/sound/music_ducking.h"

#include "data/records/music_rows.h"
#include "foundation/calls/script_calls.h"
#include "foundation/text/number_text.h"

namespace dance {

namespace {

using Reason = MusicDucking::MusicVolumeData;

void fadeTo(AudioSource& music, float volume, float seconds) {
  // A fade that is still running would go on changing the volume. A volume of 1.4 becomes 1, and
  // times up to 0.001 seconds set it at once.
  music.StopFade();
  volume = std::min(volume, 1.f);
  if (seconds > 0.001f)
    music.Fade(volume, seconds);
  else
    music.volume = volume;
}

Shared<Reason> reasonFor(MusicDucking::EMusicVolumeType type) {
  auto reason = make<Reason>();
  reason->eType = type;
  const auto answer = ScriptCalls::CSCallLua("GetDataLoader", "GetMusicVolumeCfg", false, {type});
  // Without a row, the defaults of MusicVolumeData stay: volume 0.5 and 0.2 seconds.
  if (const auto* row = answer && !answer->empty() ? answer->front().object<MusicVolumeCfg>() : nullptr) {
    reason->fVolume = float(row->get<"Volume">());
    reason->fTweenTime = float(row->get<"Time">());
  }
  return reason;
}

}  // namespace

void MusicDucking::TweenMusicVolume(EMusicVolumeType eType, bool bVolumeDown, bool bRestoreClearSame) {
  HOTFIX_STATIC(TweenMusicVolume, eType, bVolumeDown, bRestoreClearSame);
  if (!SoundPlayers::musicSource()) return;
  std::erase(m_listMusicVolume, nullptr);  // scripts may have left null entries
  if (!bVolumeDown) return restore(eType, bRestoreClearSame);
  // Dancing drops the other reasons and their counts, so taking one of them back later finds
  // nothing.
  if (eType == EMusicVolumeType::Dancing) ClearAllTweenVolume();
  lower(eType);
}

void MusicDucking::lower(EMusicVolumeType type) {
  auto& all = m_listMusicVolume;
  // True for the same type too. With PlayStory and Common in the list, ScreenUIEffect goes between
  // them, and as it isn't in front, the volume stays.
  const auto weaker = [=](auto& each) { return each && each->eType >= type; };
  if (const auto same = std::ranges::find_if(all, weaker); same != all.end() && (*same)->eType == type) {
    ++(*same)->iRefCount;
    return;
  }
  const auto reason = reasonFor(type);  // the scripts may change the list meanwhile
  all.insert(std::ranges::find_if(all, weaker), reason);
  if (all.front() != reason) return;
  if (auto* music = SoundPlayers::musicSource()) fadeTo(*music, reason->fVolume, reason->fTweenTime);
  if (type != EMusicVolumeType::SoundRecord) return;
  engine_log::info("android logcat pVolData.fTweenTime:" + Number(reason->fTweenTime).toText());
  SoundPlayers::set_SoundVolume(std::min(reason->fVolume, 1.f));
}

void MusicDucking::restore(EMusicVolumeType type, bool all) {
  auto& list = m_listMusicVolume;
  const auto at = std::ranges::find_if(list, [=](auto& each) { return each && each->eType == type; });
  if (at == list.end()) return;
  const Shared<MusicVolumeData> reason = *at;
  // After three callers, one take-back leaves a count of 2 and the music low; with `all` the
  // reason goes at once.
  reason->iRefCount = all ? 0 : reason->iRefCount - 1;
  if (reason->iRefCount > 0) return;
  list.erase(at);
  // The next reason brings its own time; when none is left, the time of the removed one is used.
  // TweenMusicVolume has already tested the music source.
  fadeTo(*SoundPlayers::musicSource(), list.empty() ? 1 : list.front()->fVolume,
         (list.empty() ? reason : list.front())->fTweenTime);
  if (type == EMusicVolumeType::SoundRecord) SoundPlayers::set_SoundVolume(1);
}

void MusicDucking::ClearAllTweenVolume() {
  HOTFIX_STATIC(ClearAllTweenVolume);
  m_listMusicVolume.clear();
  if (auto* music = SoundPlayers::musicSource()) fadeTo(*music, 1, 0);
  SoundPlayers::set_SoundVolume(1);
}

void MusicDucking::SetMusicVolumeBySysSetting(float fVol) {
  HOTFIX_STATIC(SetMusicVolumeBySysSetting, fVol);
  auto* music = SoundPlayers::musicSource();
  if (!music) return;
  const auto& all = m_listMusicVolume;
  // With a reason at 0.5, a choice of 0.8 gives 0.5 and one of 0.3 gives 0.3.
  fadeTo(*music, all.empty() || !all.front() ? fVol : std::min(fVol, all.front()->fVolume), 0);
}

MEMBERS_AS(MusicDucking::MusicVolumeData, "SoundTools.MusicVolumeData") {
  return {FIELD(eType), FIELD(iRefCount), FIELD(fVolume), FIELD(fTweenTime), CONSTRUCTOR()};
}
MemberList MusicDucking::members() {
  return {FIELD(m_listMusicVolume), METHOD(TweenMusicVolume, true), METHOD(ClearAllTweenVolume),
          METHOD(SetMusicVolumeBySysSetting)};
}

}  // namespace dance
