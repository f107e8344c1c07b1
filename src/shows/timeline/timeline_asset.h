// A timeline as it is stored, in the text form of scenes:
//
//   {"class": "TimelineAsset", "name": "entrance", "tracks": [
//     {"class": "CommonLuaTrack", "trackType": "VircamTrack", "clips": [
//       {"class": "TimelineClip", "start": 0, "duration": 4, "blendOutDuration": 1, "asset": {"class":
//       "CommonLuaClip"}}]}]}
//
// A track inside another is a layer above it if both are animation tracks. What plays is a copy of the loaded timeline.
#pragma once
#include "shows/timeline/timeline_track.h"

namespace dance {

class TimelineAsset : public BrovaPlayableAsset {
  CLASS(TimelineAsset, BrovaPlayableAsset)
 public:
  TimelineAsset() { HOTFIX_NEW(); }

  std::vector<Shared<TimelineTrack>> tracks;
  bool m_Init = false, m_InitedDepRes = false, isCollectTimelineTarget = false;
  Shared<Map> m_TargetDic = make<Map>();  // by id
  std::vector<Shared<TimelineTarget>> m_TargetList;
  int m_TargetIDMax = 0;

  /// Returns the tracks that have clips. A track comes before those inside it.
  std::vector<Shared<TimelineTrack>> outputTracks() const;
  /// Returns all tracks, those with clips first.
  std::vector<Shared<TimelineTrack>> GetAllTracks();
  /// Returns the time at which the last clip ends.
  double get_duration() override;
  Shared<TimelineAsset> Clone() const;

  bool get_IsInit();
  bool get_IsInitedDepRes();
  void SetInitedDepRes(bool inited);
  int get_MakeTargetID();

  void Ex_OnInit() override;
  void Ex_OnSerialized() override;
  void Ex_OnDeserialized() override;
  void Ex_OnDestroy() override;

  void Ex_CollectTimelineTarget(Ref<std::vector<Shared<TimelineTarget>>> list);
  void CollectTimelineTarget_Change();
  void AddTimelineTarget(PlayableAsset* targetAsset);
  void DelectTimelineTarget(PlayableAsset* targetAsset);
  TimelineTarget* GeTimelineTargetByID(std::string id);
  TimelineTarget* GeTimelineTargetByAssetName(std::string name);
  void Ex_GetDependencies(Ref<std::vector<Shared<TlAssetInfo>>> list, Shared<List<std::string>> loadDynamicParam);

  std::vector<Shared<TimelineClip>> GetClipsByLuaTrack(std::string luaTrack);
  void SetTracksMutedByIDs(std::vector<std::string> ids, bool isMuted);
  double GetMusicStartTime();
  double GetMusicEndTime();

 private:
  std::vector<Shared<TimelineTrack>> tree() const;
  void collect(std::vector<Shared<TimelineTarget>>& list);
  void enter(TimelineTarget& target);
  const TimelineClip* musicClip();
};

}  // namespace dance
