/*
 * Ties directors to play infos, which hold a timeline and what was made for it. SetPlayInfo
 * registers the info and binds its tracks, Play then starts it and registers its callbacks, and
 * UnLoad stops and releases it. Two records are kept apart: m_dicPlayInfo has the info that was
 * set last, while the director's `hearer` is the one that last played. At speeds other than 1, a
 * clock component advances the director by hand.
 */
#include "shows/timeline/play/playable_director_ex.h"

#include <cmath>

#include "engine/clock.h"
#include "shows/timeline/targets/timeline_target_binding.h"

namespace dance {

TimelineAssetPlayInfo* PlayableDirectorEx::GetPlayInfo(PlayableDirector* director) {
  HOTFIX_STATIC(GetPlayInfo, director);
  return director && director->alive() ? m_dicPlayInfo->find(director).object<TimelineAssetPlayInfo>() : nullptr;
}

namespace {
/// Releases what was made for a play, unless the director is using it again.
void release(PlayableDirector& director, const Shared<TimelineAssetPlayInfo>& playInfo, const Shared<TimelineAsset>& asset) {
  // Callers change the dictionary first. An info that is still registered, or that a handler has
  // registered again, is left alone.
  auto* const now = PlayableDirectorEx::GetPlayInfo(&director);
  if (!playInfo || playInfo.get() == now) return;
  // Two play infos may share one timeline. Its bindings and targets stay as long as the registered
  // info uses it.
  if (asset && (!now || now->tlAssetClone != asset)) {
    for (auto& track : asset->GetAllTracks()) director.ClearBinding(track);
    // Goes over a copy, so that the loop holds even if destroying a target changes the list.
    for (auto& target : std::vector(asset->m_TargetList))
      if (target) target->Destroy();
  }
  playInfo->releaseInstances();
  TimelineTargetBindingMgr::get_Instance()->DeleteBinging(playInfo, nullptr);
}

/// From now on, the director tells `playInfo` when it plays, pauses and stops, or nobody if `hears` is false. The previous
/// play info is only told of a stop that is still due.
void tell(PlayableDirector& director, TimelineAssetPlayInfo* playInfo, bool hears = true) {
  using Info = TimelineAssetPlayInfo;
  using Notice = PlayableDirector::Notice;
  if (Info* const before = std::exchange(director.hearer, playInfo)) {
    // While a stop is due, the old info keeps its StopCB, so it still hears that stop. With no
    // successor and the director playing, the due stop belongs to a play that a handler started,
    // so the callback goes.
    const bool isDue = director.stopIsDue && (playInfo || director.get_state() != PlayState::Playing);
    if (!isDue) director.remove_stopped(Notice::to<&Info::StopCB>(before));
    director.remove_paused(Notice::to<&Info::PauseCB>(before));
    director.remove_played(Notice::to<&Info::PlayCB>(before));
  }
  if (!director.stopIsDue) director.hearers.clear();
  if (!playInfo) return;
  // Erased first, so that an info played twice is held once.
  std::erase(director.hearers, playInfo);
  director.hearers.push_back(playInfo);
  if (!hears) return;
  director.remove_stopped(Notice::to<&Info::StopCB>(playInfo));  // it may still be registered from an earlier play
  director.add_stopped(Notice::to<&Info::StopCB>(playInfo));
  director.add_paused(Notice::to<&Info::PauseCB>(playInfo));
  director.add_played(Notice::to<&Info::PlayCB>(playInfo));
}
}  // namespace

void PlayableDirectorEx::SetPlayInfo(PlayableDirector* director, TimelineAssetPlayInfo* playInfo) {
  HOTFIX_STATIC(SetPlayInfo, director, playInfo);
  if (!director || !playInfo || director->isGoing) return;
  // Held here, because the next line replaces its entry in the dictionary.
  const Shared<TimelineAssetPlayInfo> before = GetPlayInfo(director);
  m_dicPlayInfo->set_Item(director, playInfo);
  // If `before` is the hearer, it may still be playing. Play releases it once its successor has
  // started.
  if (before && director->hearer != before.get()) {
    // Whether `before` is playing, started by the director's own Play.
    const bool plays = director->stopIsDue && director->playableAsset == before->tlAssetClone;
    // If `before` plays, it becomes the hearer without callbacks and the old hearer is released.
    // Otherwise `before` never took over, and is released itself.
    const Shared<TimelineAssetPlayInfo> leaves = plays ? director->hearer.get() : before.get();
    if (plays) tell(*director, before, false);
    if (leaves) release(*director, leaves, leaves->tlAssetClone);
  }
  if (playInfo->tlAssetClone) SetGenericBindingEx(director, playInfo->tlAssetClone, playInfo);
}

void PlayableDirectorEx::SetGenericBindingEx(PlayableDirector* director, TimelineAsset* asset,
                                             TimelineAssetPlayInfo* playInfo) {
  HOTFIX_STATIC(SetGenericBindingEx, director, asset, playInfo);
  if (!director || !asset) return;
  // Tracks for which the play info has no binding keep what the director has bound to them.
  for (auto& track : asset->outputTracks())
    if (auto* binding = track->trackBinding(playInfo, false)) director->SetBinding(track, binding);
}

// SetPlayInfo has to come first, as SetSpeed and Ex_OnReset below act on the registered play info,
// not on the parameter.
void PlayableDirectorEx::Play(PlayableDirector* director, TimelineAssetPlayInfo* playInfo, bool isLoop, float fSpeed,
                              float fStartTime) {
  HOTFIX_STATIC(Play, director, playInfo, isLoop, fSpeed, fStartTime);
  if (!director || !playInfo || !playInfo->tlAssetClone) return;
  // Taken before `tell`, which replaces the hearer.
  const Shared<TimelineAssetPlayInfo> before = director->hearer.get();
  director->loop = isLoop;
  // Before the director's Play, so that PlayCB hears of this start.
  tell(*director, playInfo);
  SetSpeed(director, fSpeed);
  Ex_OnReset(director);
  const bool isLater = fStartTime > 0.001f;
  if (isLater) director->set_time(fStartTime);
  director->Play(playInfo->tlAssetClone);
  // Not before Play, or the director would show its previous timeline.
  if (isLater && director->get_state() == PlayState::Playing) director->Evaluate();
  // Only now has the director left the old timeline, so its targets can be destroyed. Nothing
  // happens if the same info is played again.
  if (before) release(*director, before, before->tlAssetClone);
}

void PlayableDirectorEx::SetTime(PlayableDirector* director, double time) {
  HOTFIX_STATIC(SetTime, director, time);
  if (!GetPlayInfo(director)) return;
  director->set_time(time);
  // Also marks the frame as shown, so that the clock doesn't move the time again in this frame.
  director->Evaluate();
}

/// Lets the director follow the game's clock again.
static void removeClock(PlayableDirector& director) {
  auto* const clock = director.owner().component<PlayableDirectorManualUpdate>();
  // Without a clock `byHand` stays as it is, since a script may have set it.
  if (clock) director.byHand = false, clock->DestroyManualUpdate();
}

void PlayableDirectorEx::SetSpeed(PlayableDirector* director, float speed) {
  HOTFIX_STATIC(SetSpeed, director, speed);
  auto* const playInfo = GetPlayInfo(director);
  if (!playInfo || director->isGoing) return;
  if (speed == 1) {
    removeClock(*director);
  } else {
    auto* clock = director->owner().component<PlayableDirectorManualUpdate>();
    if (!clock) clock = &director->owner().add<PlayableDirectorManualUpdate>();
    clock->set_SetSpeed(speed);
  }
  // Comes last, so a speed that the clock refuses by throwing isn't passed on.
  playInfo->SetSpeed(speed);
}
float PlayableDirectorEx::GetSpeed(PlayableDirector* director) {
  HOTFIX_STATIC(GetSpeed, director);
  auto* const playInfo = GetPlayInfo(director);
  return playInfo ? playInfo->GetSpeed() : 0;
}

bool PlayableDirectorEx::Ex_OnCacheLoad(PlayableDirector* director, float startTime, float cacheTime) {
  HOTFIX_STATIC(Ex_OnCacheLoad, director, startTime, cacheTime);
  auto* const playInfo = GetPlayInfo(director);
  // Without a play info the answer is true.
  return !playInfo || playInfo->Ex_OnCacheLoad(startTime, cacheTime);
}
void PlayableDirectorEx::Ex_OnResetIndex(PlayableDirector* director) {
  HOTFIX_STATIC(Ex_OnResetIndex, director);
  if (auto* playInfo = GetPlayInfo(director)) playInfo->Ex_OnResetIndex();
}
void PlayableDirectorEx::Ex_OnReset(PlayableDirector* director) {
  HOTFIX_STATIC(Ex_OnReset, director);
  if (auto* playInfo = GetPlayInfo(director)) playInfo->Ex_OnReset();
}

void PlayableDirectorEx::UnLoad(PlayableDirector* director, bool bNoDelayRelease) {
  HOTFIX_STATIC(UnLoad, director, bNoDelayRelease);
  const Shared<TimelineAssetPlayInfo> playInfo = GetPlayInfo(director);
  if (!playInfo) return;
  // Read now, because playableAsset is cleared below.
  const Shared<TimelineAsset> asset = playInfo->tlAssetClone ? playInfo->tlAssetClone : director->playableAsset;
  const Shared<TimelineAssetPlayInfo> hearer = director->hearer.get();
  // Stops while the hearer is still registered, so that its StopCB is called.
  director->Stop();
  if (director->hearer.get() == hearer.get()) tell(*director, nullptr);
  // A handler of the stop may have started another play, or this one again.
  if (GetPlayInfo(director) == playInfo.get()) {
    // Ends a play that a handler began again with the same info; if nothing plays, no stop is
    // announced.
    director->Stop();
    m_dicPlayInfo->Remove(director);
    director->playableAsset = nullptr;
    removeClock(*director);
  }
  // Has to follow the removal from the dictionary, or `release` would take the info for one in
  // use.
  release(*director, playInfo, asset);
  if (hearer) release(*director, hearer, hearer->tlAssetClone);  // another play info if `playInfo` hasn't played yet
}

// ---- the clock

float PlayableDirectorManualUpdate::get_SetSpeed() { HOTFIX(get_SetSpeed); return m_Speed; }
void PlayableDirectorManualUpdate::set_SetSpeed(float speed) {
  HOTFIX(set_SetSpeed, speed);
  // A negative speed plays backwards and 0 stands still. NaN or infinity would spread into m_Time,
  // which the director's set_time refuses.
  if (!std::isfinite(speed)) throw std::invalid_argument("a timeline has no such speed");
  m_Speed = speed;
}
void PlayableDirectorManualUpdate::DestroyManualUpdate() { HOTFIX(DestroyManualUpdate); SceneObject::destroyAtOnce(this); }

void PlayableDirectorManualUpdate::Start() {
  HOTFIX(Start);
  if (!m_PlayableDirector) m_PlayableDirector = owner().component<PlayableDirector>();
  if (!m_PlayableDirector) return;
  // From here on the director's own frame step leaves the time alone.
  m_PlayableDirector->byHand = true;
  m_Time = shown_ = m_PlayableDirector->get_time();  // the play may start in the middle
}

void PlayableDirectorManualUpdate::Update() {
  HOTFIX(Update);
  PlayableDirector* const director = m_PlayableDirector;
  // isShown is true if SetTime or Evaluate has already decided this frame; advancing again would
  // skip time.
  if (!director || !director->running() || director->get_state() != PlayState::Playing || director->isShown()) return;
  const double length = director->get_duration();
  const bool backwards = m_Speed < 0;
  // A time other than the one shown last was set by someone else, so the clock goes on from there.
  if (director->get_time() != shown_) m_Time = shown_ = director->get_time();
  if (backwards ? m_Time > 0 : m_Time < length) {
    // Going forwards, the time may pass the end: with a length of 10, a time of 9.99, a delta of
    // 0.02 and speed 2, it becomes 10.03. The director shows that as 10, and the next Update takes
    // the branch for the end.
    m_Time += double(gameClock.delta * m_Speed);
    if (backwards) m_Time = std::max(m_Time, 0.);
    director->set_time(shown_ = m_Time);
    director->Evaluate();
    return;
  }
  // The director doesn't count endings while `byHand` is set, so the clock does.
  ++director->endings;
  if (director->loop) {
    // Only m_Time jumps. shown_ still equals the director's time, so the next Update keeps the
    // jump and advances from it, while this frame holds the last picture.
    m_Time = backwards ? length : 0;
    director->hold();
  } else {
    // Cleared first, or a later play would wait for a clock that is gone. After the next call only
    // the local `director` is used, as the clock has destroyed itself.
    director->byHand = false;
    DestroyManualUpdate();  // before Stop, as its handlers may set a speed that needs a new clock
    director->Stop();
  }
}

MEMBERS(PlayableDirectorEx) {
  return {METHOD(SetPlayInfo), METHOD(GetPlayInfo), METHOD(Play), METHOD(SetTime), METHOD(SetSpeed), METHOD(GetSpeed),
          METHOD(Ex_OnCacheLoad), METHOD(Ex_OnResetIndex), METHOD(Ex_OnReset), METHOD(SetGenericBindingEx), METHOD(UnLoad),
          HIDDEN_FIELD(m_dicPlayInfo), HOST_CONSTRUCTOR};
}
MEMBERS(PlayableDirectorManualUpdate) {
  return {FIELD(m_PlayableDirector), PROPERTY(SetSpeed), HIDDEN(Start), HIDDEN(Update), METHOD(DestroyManualUpdate),
          HIDDEN_FIELD(m_Time), HIDDEN_FIELD(m_Speed), HOST_CONSTRUCTOR};
}

}  // namespace dance
