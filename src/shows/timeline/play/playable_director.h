// Plays a timeline. In a scene file:
//
//   {"class": "PlayableDirector", "playableAsset": "@entrance.timeline"}
//
// It begins when a script says so, goes on with game time, and ends by itself unless it loops. Each track works on the object
// that is bound to it here.
#pragma once
#include "shows/timeline/play/playable.h"
#include "shows/timeline/play/timeline_asset_play_info.h"

namespace dance {

struct TimelinePlay;

class PlayableDirector : public Component {
  PLAIN_CLASS(PlayableDirector, Component)
 public:
  using Notice = Callback<void(PlayableDirector*)>;

  Shared<TimelineAsset> playableAsset;
  bool loop = false;
  bool byHand = false;  // only Evaluate shows it
  int endings = 0;      // how often it came to its end, by the end of a play or of a round
  Handle<TimelineAssetPlayInfo> hearer;  // the play info that it tells of its play
  std::vector<Shared<TimelineAssetPlayInfo>> hearers;  // kept for that, with those that only hear yet that it stops
  bool stopIsDue = false;                // it was played, and has not yet told that this stopped
  bool isGoing = false;                  // who hears of its last end can't begin another with it

  double get_time() const { return time_; }
  /// The next frame shows this time. Set before Play, it is where the play begins.
  void set_time(double seconds);
  double get_duration() const;
  PlayState get_state() const { return state_; }

  /// Another timeline in place of the present one, or on from a pause.
  void Play(TimelineAsset* asset = nullptr);
  void Pause();
  void Stop();
  /// Shows the present time at once.
  void Evaluate();
  /// So in this frame: it goes on from there with the next one.
  bool isShown() const;
  /// It stays as it is for this frame.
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
  bool timeIsSet_ = false;  // since the last frame
  bool evaluating_ = false;
  std::int64_t shownIn_ = -1;  // the frame that it was last shown in by hand
  Event<void(PlayableDirector*)> played_, paused_, stopped_;

  static const bool steps;
};

}  // namespace dance
