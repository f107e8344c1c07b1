/*
 * Loads timelines, walks their tracks and keeps the list of targets that those tracks and their
 * clips refer to. Ex_OnInit prepares the tracks, then collects the targets, then runs the tracks'
 * second step, so it has to come before edits to the targets. m_TargetList holds the collected
 * targets in track order, and m_TargetDic finds them by id; collect and enter keep the two in
 * step. Most queries go through GetAllTracks, so its order decides which track or target wins when
 * several match.
 */
#include "shows/timeline/timeline_asset.h"

#include <cmath>
#include <unordered_set>

#include "engine/next_number.h"
#include "engine/scene_file.h"
#include "foundation/text/culture.h"
#include "shows/timeline/timeline_global.h"

namespace dance {

static const AssetLoader timelines{".timeline", [](const std::string& name, Bytes bytes) -> Shared<Object> {
                                     auto timeline = loadRecord(name, asText(bytes));
                                     // A timeline stored without a name takes the file's name up
                                     // to the last dot: "entrance.timeline" becomes "entrance".
                                     if (auto* asset = Any(timeline).object<TimelineAsset>(); asset && asset->name.empty())
                                       asset->name = name.substr(0, name.rfind('.'));
                                     return timeline;
                                   }};

/// Returns each track once, even when a script has put a track into itself.
std::vector<Shared<TimelineTrack>> TimelineAsset::tree() const {
  std::vector<Shared<TimelineTrack>> all;
  std::unordered_set<const TimelineTrack*> seen;
  // Goes depth first, so a track is listed before its children. It is marked as seen before its
  // children are visited, which ends the recursion if it turns up again below itself. A track
  // listed in two places keeps the parent under which it was met first.
  const auto add = [&](const auto& self, const std::vector<Shared<TimelineTrack>>& from, TimelineTrack* parent) -> void {
    for (auto& track : from) {
      if (!track || !seen.insert(track.get()).second) continue;
      // The parent is set again on every walk, so it follows changes that scripts make to
      // children. GetAllTracks relies on it for its sorting.
      track->parent = parent;
      all.push_back(track);
      self(self, track->children, track);
    }
  };
  add(add, tracks, nullptr);
  return all;
}

std::vector<Shared<TimelineTrack>> TimelineAsset::outputTracks() const {
  auto all = tree();
  std::erase_if(all, [](auto& track) { return track->hasNoClips(); });
  return all;
}

std::vector<Shared<TimelineTrack>> TimelineAsset::GetAllTracks() {
  HOTFIX(GetAllTracks);
  auto all = tree();
  // Tracks with clips rank 0, empty tracks at the top level 1 and empty tracks inside others 2.
  // The sort is stable, so tree order holds within a rank. An empty track A that contains B with
  // clips and an empty C gives B, A, C.
  std::ranges::stable_sort(all, {}, [](auto& track) { return !track->hasNoClips() ? 0 : !track->parent ? 1 : 2; });
  return all;
}

double TimelineAsset::get_duration() {
  double last = 0;
  // A clip whose end is infinite or not a number is left out, as it would spoil the maximum.
  // Without usable clips the duration is 0.
  for (auto& track : outputTracks())
    for (auto& clip : track->clips)
      if (clip && std::isfinite(clip->end())) last = std::max(last, clip->end());
  return last;
}

Shared<TimelineAsset> TimelineAsset::Clone() const {
  HOTFIX(Clone);
  auto copy = make<TimelineAsset>();
  copy->copyFrom(*this, CloneMap());
  return copy;
}

bool TimelineAsset::get_IsInit() { HOTFIX(get_IsInit); return m_Init; }
bool TimelineAsset::get_IsInitedDepRes() { HOTFIX(get_IsInitedDepRes); return m_InitedDepRes; }
void TimelineAsset::SetInitedDepRes(bool inited) { HOTFIX(SetInitedDepRes, inited); m_InitedDepRes = inited; }
// Each read moves the counter on and stores it, so read it once per new target and keep the
// result.
int TimelineAsset::get_MakeTargetID() { HOTFIX(get_MakeTargetID); return m_TargetIDMax = nextNumber(m_TargetIDMax); }

// ---- from loading to destruction

void TimelineAsset::Ex_OnInit() {
  HOTFIX(Ex_OnInit);
  m_Init = true;
  m_TargetDic->Clear();
  // Lets the collection below run again if the timeline is initialized a second time.
  isCollectTimelineTarget = false;
  const auto all = GetAllTracks();
  // An exception is caught per track, so one that fails is logged and the others still get the
  // step.
  const auto each = [&](auto step) {
    for (auto& track : all) {
      try {
        ((*track).*step)();
      } catch (const std::exception& failure) {
        engine_log::exception(failure, "the timeline " + name + ", " + track->get_title());
      }
    }
  };
  // The order matters: every track is initialized before the targets are collected, and the
  // targets can be found by id when Ex_OnDeserialized runs.
  each(&TimelineTrack::Ex_OnInit);
  Ex_CollectTimelineTarget(m_TargetList);
  each(&TimelineTrack::Ex_OnDeserialized);
}
void TimelineAsset::Ex_OnSerialized() { HOTFIX(Ex_OnSerialized); }
void TimelineAsset::Ex_OnDeserialized() { HOTFIX(Ex_OnDeserialized); }
void TimelineAsset::Ex_OnDestroy() {
  HOTFIX(Ex_OnDestroy);
  // Loops over a copy, so a target that changes m_TargetList while it is destroyed does not break
  // the loop. The tracks follow once the targets are done.
  for (auto& target : std::vector(m_TargetList))
    if (target) target->Destroy();
  for (auto& track : GetAllTracks()) track->Destroy();
}

// ---- targets

void TimelineAsset::Ex_CollectTimelineTarget(Ref<std::vector<Shared<TimelineTarget>>> list) {
  HOTFIX(Ex_CollectTimelineTarget, list);
  // Only the first call after Ex_OnInit collects. Later calls leave the list they were given
  // untouched.
  if (!std::exchange(isCollectTimelineTarget, true)) collect(list.value);
}
void TimelineAsset::CollectTimelineTarget_Change() {
  HOTFIX(CollectTimelineTarget_Change);
  // Collects again whatever the flag says. The ids have to be cleared first, because enter does
  // not replace an entry that is already there.
  m_TargetDic->Clear();
  collect(m_TargetList);
}
void TimelineAsset::collect(std::vector<Shared<TimelineTarget>>& list) {
  // The targets are gathered apart and moved into the list at the end, so the old list stays whole
  // while the tracks are being asked. Whatever the list held before is replaced, not added to.
  std::vector<Shared<TimelineTarget>> found;
  for (auto& track : GetAllTracks()) {
    track->CacheTimelineAsset = this;
    track->Ex_CollectTimelineTarget(found, true);
  }
  for (auto& target : found)
    if (target) enter(*target);
  list = std::move(found);
}
void TimelineAsset::enter(TimelineTarget& target) {
  target.timelineAsset = this;
  // The first target with an id keeps it. A later one with the same id stays in the list but is
  // not found by id.
  if (target.IsValid() && !m_TargetDic->ContainsKey(target.m_UniqueID)) m_TargetDic->set_Item(target.m_UniqueID, &target);
}

void TimelineAsset::AddTimelineTarget(PlayableAsset* targetAsset) {
  HOTFIX(AddTimelineTarget, targetAsset);
  auto* const asset = Any(targetAsset).object<BrovaPlayableAsset>();
  // Before Ex_OnInit there is nothing to add to, since the collection there picks up the targets
  // of the clips anyway.
  if (!m_Init || !asset) return;
  std::vector<Shared<TimelineTarget>> its;
  asset->Ex_CollectTimelineTarget(its, false);
  for (auto& target : its) {
    // A target that several assets share is listed once.
    if (!target || std::ranges::find(m_TargetList, target) != m_TargetList.end()) continue;
    m_TargetList.push_back(target);
    enter(*target);
  }
}
void TimelineAsset::DelectTimelineTarget(PlayableAsset* targetAsset) {
  HOTFIX(DelectTimelineTarget, targetAsset);
  auto* const asset = Any(targetAsset).object<BrovaPlayableAsset>();
  if (!m_Init || !asset) return;
  std::vector<Shared<TimelineTarget>> its;
  asset->Ex_CollectTimelineTarget(its, false);
  for (auto& target : its) {
    if (!target) continue;
    std::erase(m_TargetList, target);
    // The id is removed only if it stands for this very target. Otherwise, removing a duplicate
    // would take away the entry of the target that came first.
    if (GeTimelineTargetByID(target->m_UniqueID) == target.get()) m_TargetDic->Remove(target->m_UniqueID);
  }
}

TimelineTarget* TimelineAsset::GeTimelineTargetByID(std::string id) {
  HOTFIX(GeTimelineTargetByID, id);
  return id.empty() ? nullptr : m_TargetDic->find(id).object<TimelineTarget>();
}
TimelineTarget* TimelineAsset::GeTimelineTargetByAssetName(std::string name) {
  HOTFIX(GeTimelineTargetByAssetName, name);
  // Both names are folded the same way before they are compared. Only targets of the kind ResLoad
  // that have asset info are considered, and the first match in list order is returned.
  name = culture::folded(name);
  for (auto& target : m_TargetList) {
    if (!target || target->m_ETargetInfoType != ETargetInfoType::ResLoad || !target->m_ResLoadTargetInfo) continue;
    auto* const info = target->m_ResLoadTargetInfo->m_AssetInfo.get();
    if (info && culture::folded(info->pkgName) == name) return target;
  }
  return nullptr;
}

void TimelineAsset::Ex_GetDependencies(Ref<std::vector<Shared<TlAssetInfo>>> list, Shared<List<std::string>> loadDynamicParam) {
  HOTFIX(Ex_GetDependencies, list, loadDynamicParam);
  for (auto& target : std::vector(m_TargetList)) {
    if (!target) continue;
    // A dancer is not asked for its own assets. Its "Body" target adds one DancePlayer entry with
    // the player's name, and targets for its other parts add nothing, so the parts do not each
    // request the same player.
    auto* const dancer = Any(target->get_targetInfo()).object<DancePlayerTargetInfo>();
    if (!dancer) {
      target->DepAssets(list, loadDynamicParam);
    } else if (dancer->m_AvatarPart == "Body") {
      auto info = make<TlAssetInfo>();
      info->resType = EAssetResType::DancePlayer;
      info->pkgName = dancer->m_PlayerName;
      list.value.push_back(info);
    }
  }
}

// ---- what scripts ask

std::vector<Shared<TimelineClip>> TimelineAsset::GetClipsByLuaTrack(std::string luaTrack) {
  HOTFIX(GetClipsByLuaTrack, luaTrack);
  std::vector<Shared<TimelineClip>> found;
  // TimelineTrack::Ex_OnInit looks luaTrack up from the track's type, so call this after the
  // timeline is initialized. The clips come track by track, not sorted by time.
  for (auto& track : GetAllTracks())
    if (track->luaTrack == luaTrack) found.insert(found.end(), track->clips.begin(), track->clips.end());
  return found;
}

void TimelineAsset::SetTracksMutedByIDs(std::vector<std::string> ids, bool isMuted) {
  HOTFIX(SetTracksMutedByIDs, ids, isMuted);
  const auto all = GetAllTracks();
  for (auto& id : ids) {
    // An empty id would match the first track that has no id, so it is skipped. An unknown id has
    // no effect, and if tracks share an id, only the first in GetAllTracks order changes.
    if (id.empty()) continue;
    const auto track = std::ranges::find(all, id, [](auto& each) { return each->UniqueID; });
    if (track != all.end()) (*track)->muted = isMuted;
  }
}

const TimelineClip* TimelineAsset::musicClip() {
  // The first music track that has clips decides, and its first stored clip counts even if another
  // one starts earlier.
  for (auto& track : GetAllTracks())
    if ((track->trackType == "CriManaTrack" || track->trackType == "DanceMusicTrack") && !track->clips.empty())
      return track->clips[0];
  return nullptr;
}
double TimelineAsset::GetMusicStartTime() {
  HOTFIX(GetMusicStartTime);
  auto* clip = musicClip();
  // Without music, both the start and the end are 0. A clip that starts at 12 and lasts 30 gives
  // 12 here and 42 from GetMusicEndTime.
  return clip ? clip->start : 0;
}
double TimelineAsset::GetMusicEndTime() {
  HOTFIX(GetMusicEndTime);
  auto* clip = musicClip();
  return clip ? clip->end() : 0;
}

MEMBERS(TimelineAsset) {
  return {FIELD(tracks), HIDDEN_FIELD(m_Init), HIDDEN_FIELD(m_InitedDepRes), HIDDEN_FIELD(isCollectTimelineTarget),
          HIDDEN_FIELD(m_TargetDic), HIDDEN_FIELD(m_TargetList), HIDDEN_FIELD(m_TargetIDMax), METHOD(GetAllTracks),
          METHOD(Clone), READONLY(IsInit), READONLY(IsInitedDepRes), METHOD(SetInitedDepRes), READONLY(MakeTargetID),
          METHOD(Ex_OnInit), METHOD(Ex_OnSerialized), METHOD(Ex_OnDeserialized), METHOD(Ex_OnDestroy),
          METHOD(Ex_CollectTimelineTarget), METHOD(CollectTimelineTarget_Change), METHOD(AddTimelineTarget),
          METHOD(DelectTimelineTarget), METHOD(GeTimelineTargetByID), METHOD(GeTimelineTargetByAssetName),
          METHOD(Ex_GetDependencies), METHOD(GetClipsByLuaTrack), METHOD(SetTracksMutedByIDs), METHOD(GetMusicStartTime),
          METHOD(GetMusicEndTime), BASE_CALL(Ex_OnInit), BASE_CALL(Ex_OnSerialized), BASE_CALL(Ex_OnDeserialized),
          BASE_CALL(Ex_OnDestroy), CONSTRUCTOR()};
}

}  // namespace dance
