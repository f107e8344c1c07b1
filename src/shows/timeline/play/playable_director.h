// Plays a timeline. In a scene file:
//
//   {"class": "PlayableDirector", "playableAsset": "@entrance.timeline"}
//
// It starts when a script says so, follows game time, and ends by itself unless it loops. Each track works on the object that
// is bound to it here.
#pragma once
#include "shows/timeline/play/playable.h"
#include "shows/timeline/play/timeline_asset_play_info.h"

namespace dance {

struct TimelinePlay;

class PlayableDirector : public Component {
  PLAIN_CLASS(PlayableDirector, Component)
 public:
  using Notice = Callback<void(PlayableDirector*)>;

  PlayableDirector() { countAsAwake(); }  // scripts can prepare a play while its object is still hidden

  Shared<TimelineAsset> playableAsset;
  bool loop = false;
  bool byHand = false;  // frames don't advance the timeline, only Evaluate shows it
  int endings = 0;      // how often it has reached its end, counting each round of a loop
  Handle<TimelineAssetPlayInfo> hearer;  // the play info that is told when it plays, pauses and stops
  std::vector<Shared<TimelineAssetPlayInfo>> hearers;  // keeps `hearer` alive, and those that still have to be told of a stop
  bool stopIsDue = false;                // it was played, and its stop hasn't been announced yet
  bool isGoing = false;                  // it is being destroyed, and can't start another play

  double get_time() const { return time_; }
  /// The next frame shows this time. If it is set before Play, the play begins there.
  void set_time(double seconds);
  double get_duration() const;
  PlayState get_state() const { return state_; }

  /// Starts the timeline, or continues it after a pause. If `asset` isn't null, it replaces the current timeline.
  void Play(TimelineAsset* asset = nullptr);
  void Pause();
  void Stop();
  /// Shows the current time at once.
  void Evaluate();
  /// Whether Evaluate or hold has already decided what this frame shows. The next frame goes on from there.
  bool isShown() const;
  /// Leaves the timeline as it is for this frame.
  void hold();

  void SetBinding(TimelineTrack* track, Object* to);
  Object* GetBinding(TimelineTrack* track) const;
  void ClearBinding(TimelineTrack* track);

  void add_played(Notice n) { played_.add(std::move(n)); }
  void remove_played(Notice n) { played_.remove(n); }
  void add_paused(Notice n) { paused_.add(std::move(n)); }
  void remove_paused(Notice n) { paused_.remove(n); }
  void add_stopped(Notice n) { stopped_.add(std::move(n)); }
  void remove_stopped(Notice n) { stopped_.remove(n); }

  void OnEnable() override;
  void OnDisable() override;
  void OnDestroy() override;

 private:
  void advance();
  void evaluate(float delta);
  void build();
  void end();
  void tell(const Event<void(PlayableDirector*)>& event);

  struct Binding {
    Shared<TimelineTrack> track;
    Handle<Object> to;
  };
  std::vector<Binding> bindings_;
  std::shared_ptr<TimelinePlay> play_;
  PlayState state_ = PlayState::Paused;
  double time_ = 0;
  bool timeIsSet_ = false;  // whether the time was set since the last frame
  bool evaluating_ = false;
  std::int64_t shownIn_ = -1;  // the last frame for which Evaluate or hold decided what it shows
  Event<void(PlayableDirector*)> played_, paused_, stopped_;

  static const bool steps;
};

}  // namespace dance
