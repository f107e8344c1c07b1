// A stretch of a track: when it plays, how it blends in and out, and what it plays.
#pragma once
#include "engine/animation/animation_curve.h"
#include "shows/timeline/brova_playable.h"
#include "shows/timeline/tracks/easing.h"

namespace dance {

class TimelineTrack;

class TimelineClip : public Record {
  CLASS(TimelineClip, Record)
 public:
  TimelineClip() { HOTFIX_NEW(); }

  std::string displayName;
  Shared<PlayableAsset> asset;
  double start = 0, duration = 5;  // in seconds of the timeline
  double clipIn = 0;               // how much is skipped at the beginning, in seconds of the clip's own time
  double timeScale = 1;
  double blendInDuration = 0, blendOutDuration = 0;
  BlendCurveMode blendInCurveMode = BlendCurveMode::Auto, blendOutCurveMode = BlendCurveMode::Auto;
  Shared<AnimationCurve> mixInCurve, mixOutCurve;  // for the modes Auto and Manual; null: the blend is smooth
  Handle<TimelineTrack> parentTrack;

  double end() const { return start + std::max(duration, 0.); }
  /// Converts the timeline's time to the clip's own time.
  double toLocal(double time) const { return clipIn + (time - start) * timeScale; }
  /// Whether the clip's weight can be anything but 1.
  bool isWeighed() const {
    return blendInDuration > 0 || blendOutDuration > 0 || slot<Self, "EvaluateMixIn"> || slot<Self, "EvaluateMixOut">;
  }
  float weightAt(double time) { return EvaluateMixIn(time) * EvaluateMixOut(time); }
  float EvaluateMixIn(double time);
  float EvaluateMixOut(double time);

  void Ex_OnInit();
  void Ex_OnSerialized();
  void Ex_OnDeserialized();
  void Destroy();
  void Ex_CollectTimelineTarget(Ref<std::vector<Shared<TimelineTarget>>> list, bool flag);
  void Ex_OnChangeStartTime(double startTime);

 private:
  BrovaPlayableAsset* brovaAsset() const;
};

}  // namespace dance
