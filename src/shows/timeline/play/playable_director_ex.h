// What scripts do with directors: play, jump, change the speed, unload. A director needs a play info for that; without one,
// nothing happens.
#pragma once
#include "shows/timeline/play/playable_director.h"
#include "shows/timeline/play/timeline_asset_play_info.h"

namespace dance {

struct PlayableDirectorEx {
  CLASS(PlayableDirectorEx, void)
 public:
  static void SetPlayInfo(PlayableDirector* director, TimelineAssetPlayInfo* playInfo);
  static TimelineAssetPlayInfo* GetPlayInfo(PlayableDirector* director);
  static void Play(PlayableDirector* director, TimelineAssetPlayInfo* playInfo, bool isLoop, float fSpeed, float fStartTime);
  static void SetTime(PlayableDirector* director, double time);
  static void SetSpeed(PlayableDirector* director, float speed);
  static float GetSpeed(PlayableDirector* director);
  static bool Ex_OnCacheLoad(PlayableDirector* director, float startTime, float cacheTime);
  static void Ex_OnResetIndex(PlayableDirector* director);
  static void Ex_OnReset(PlayableDirector* director);
  /// Binds each track that has clips to its target.
  static void SetGenericBindingEx(PlayableDirector* director, TimelineAsset* asset, TimelineAssetPlayInfo* playInfo);
  static void UnLoad(PlayableDirector* director, bool bNoDelayRelease);

 private:
  inline static const auto m_dicPlayInfo = make<Map>();  // by director
};

/// The clock of a director that goes faster or slower than the game, or backwards.
class PlayableDirectorManualUpdate : public Component {
  CLASS(PlayableDirectorManualUpdate, Component)
 public:
  PlayableDirectorManualUpdate() { HOTFIX_NEW(); }
  Handle<PlayableDirector> m_PlayableDirector;  // when not set, the one on the same object
  float get_SetSpeed();
  void set_SetSpeed(float speed);
  void Start() override;
  void Update() override;
  void DestroyManualUpdate();

 private:
  double m_Time = 0;
  double shown_ = 0;  // the time that this clock set last; if the director's time differs, somebody else has set it
  float m_Speed = 1;
};

}  // namespace dance
