// A stretch of a track: when it plays, how it comes and goes, and what it plays.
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
  double clipIn = 0;               // what is left out at the beginning, in the clip's own seconds
  double timeScale = 1;
  double blendInDuration = 0, blendOutDuration = 0;
  BlendCurveMode blendInCurveMode = BlendCurveMode::Auto, blendOutCurveMode = BlendCurveMode::Auto;
  Shared<AnimationCurve> mixInCurve, mixOutCurve;  // for the first two modes; a soft one without
  Handle<TimelineTrack> parentTrack;

  double end() const { return start + std::max(duration, 0.); }
  /// The time of what it plays.
  double toLocal(double time) const { return clipIn + (time - start) * timeScale; }
  /// Else it weighs 1 all the time.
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
