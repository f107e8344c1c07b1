/*
 * Plays a timeline by building a tree of behaviours from its asset and calling them at the current
 * time. Play or Evaluate builds the tree, advance() moves the time once a frame and evaluate()
 * lets the tree show it, and end() takes the tree down. The root stands above the tracks, and each
 * track above its clips. Behaviours and events may stop or replace the play at any of these
 * points. Therefore the functions hold the play in a local pointer, and look at `over` or compare
 * it with play_ before they go on.
 */
#include "timeline/core/play/playable_director.h"

#include <cmath>

#include "engine/engine.h"
#include "timeline/core/play/timeline_root.h"

namespace dance {

/// The tree of one play, with what is asked of it in every frame.
struct TimelinePlay {
  struct Node {
    Shared<Playable> playable;
    Shared<PlayableBehaviour> behaviour;
  };
  // Start and end are in the timeline's time. `input` is the clip's place in the track's own list
  // and in the mixer's weights, which is not always its place in `clips`, as clips that could not
  // be made are missing there.
  struct Clip : Node {
    Shared<TimelineClip> clip;
    double start, end;
    int input;
  };
  // `playing` points into `clips`, so that list must not change once the play runs.
  struct Track : Node {
    Shared<TimelineTrack> track;
    std::vector<Clip> clips;
    std::vector<Clip*> playing = {};
  };

  Shared<TimelineAsset> asset;
  std::vector<Track> tracks = {};
  Node root = {};
  double duration = 0;
  bool over = false;  // a callback may end the play that calls it

  /// What fails is told in one line, and the other parts go on.
  template <class F>
  void call(const Track* track, const Node& node, const F& f) {
    // A node without a behaviour is passed over.
    if (!node.behaviour) return;
    try {
      f(*node.behaviour, node.playable.get());
    } catch (const std::exception& failure) {
      engine_log::exception(failure, "the timeline " + asset->name + (track ? ", " + track->track->get_title() : std::string()));
    }
  }

  // Goes through what plays now: each track before its clips, and the root last. Once a callback
  // has ended the play, no further one is called.
  template <class F>
  void down(const F& f) {
    for (auto& track : tracks) {
      if (over) return;
      call(&track, track, f);
      for (std::size_t i = 0; i < track.playing.size() && !over; ++i) call(&track, *track.playing[i], f);
    }
    if (!over) call(nullptr, root, f);
  }
  /// Those that do not play now as well, whatever happens meanwhile.
  template <class F>
  void all(const F& f) {
    // Clips come before their track here. `over` is not looked at, because end() sets it first and
    // still has to reach every node.
    for (auto& track : tracks) {
      for (auto& clip : track.clips) call(&track, clip, f);
      call(&track, track, f);
    }
    call(nullptr, root, f);
  }

  void begin(const Track* track, const Node& node, FrameData* data) {
    if (!node.playable || node.playable->state == PlayState::Playing) return;
    // The state changes before the call, so a callback that comes back here does not start the
    // node twice. pause() does the same.
    node.playable->state = PlayState::Playing;
    call(track, node, [&](auto& behaviour, auto* playable) { behaviour.OnBehaviourPlay(playable, data); });
  }
  void pause(const Track* track, const Node& node, FrameData* data) {
    if (!node.playable || node.playable->state != PlayState::Playing) return;
    node.playable->state = PlayState::Paused;
    call(track, node, [&](auto& behaviour, auto* playable) { behaviour.OnBehaviourPause(playable, data); });
  }
  void pauseAll(FrameData* data) {
    for (auto& track : tracks) {
      for (auto& clip : track.clips) pause(&track, clip, data);
      pause(&track, track, data);
    }
    pause(nullptr, root, data);
  }

  /// Which clips play at that time, and how strongly.
  void turnTo(double now, FrameData* data) {
    // A time past the end counts as the end.
    now = std::min(now, duration);
    // What ends with the timeline is still there in its last moment.
    const auto holds = [&](const Clip& clip) {
      // The end of a clip is normally excluded, so that neighbours don't overlap. In a timeline of
      // 10 seconds, a clip from 4 to 6 is over at 6, but one from 6 to 10 still plays at 10.
      return now >= clip.start && (now < clip.end || (now == clip.end && now == duration));
    };
    // Clips that are over are paused on all tracks before any new one begins. Their weight goes to
    // 0, as the mixer keeps the input.
    for (auto& track : tracks) {
      std::erase_if(track.playing, [&](Clip* clip) {
        if (holds(*clip)) return false;
        track.playable->weights[std::size_t(clip->input)] = 0;
        pause(&track, *clip, data);
        return true;
      });
      if (over) return;
    }
    begin(nullptr, root, data);
    root.playable->time = now;
    for (auto& track : tracks) {
      track.playable->time = now;
      if (!over) begin(&track, track, data);
      // The list is filled anew in the order of the track's clips, whichever of them began first.
      track.playing.clear();
      for (auto& clip : track.clips)
        if (holds(clip)) track.playing.push_back(&clip);
      for (auto* clip : track.playing) {
        // Time and weight are set before begin(), so OnBehaviourPlay already finds them.
        clip->playable->time = clip->clip->toLocal(now);
        track.playable->weights[std::size_t(clip->input)] = clip->clip->weightAt(now);
        if (!over) begin(&track, *clip, data);
      }
      if (over) return;
    }
  }
};

namespace {

// Needs no code to set it up, so it is ready before any other static object is.
constinit std::vector<PlayableDirector*> directors;  // those that are switched on

/// Timelines that go on by the same time share it.
Shared<FrameData> frameData(float delta) {
  static Shared<FrameData> last;
  // Only the latest data is kept. Another frame or another step makes a new one, so those who
  // still hold the old one don't see it change.
  if (!last || last->frame != gameClock.frame || last->deltaTime != delta) {
    last = make<FrameData>();
    last->frame = gameClock.frame, last->deltaTime = delta;
  }
  return last;
}

}  // namespace

const bool PlayableDirector::steps = (Engine::at(Engine::Timelines,
                                                 [] {
                                                   // Goes through a copy made of handles, as a
                                                   // timeline's callbacks may switch directors on or
                                                   // off, or destroy them.
                                                   for (const Handle<PlayableDirector> each :
                                                        std::vector<Handle<PlayableDirector>>(directors.begin(), directors.end()))
                                                     if (each && each->running()) guardCallback(*each, [&] { each->advance(); });
                                                 }),
                                      true);

void PlayableDirector::OnEnable() { directors.push_back(this); }
void PlayableDirector::OnDisable() { std::erase(directors, this); }
void PlayableDirector::OnDestroy() { Stop(); }

void PlayableDirector::set_time(double seconds) {
  if (!std::isfinite(seconds)) throw std::invalid_argument("a timeline has no such time");
  time_ = seconds;
  // The next frame then shows exactly this time instead of adding its own step to it.
  timeIsSet_ = true;
}

void PlayableDirector::Play(TimelineAsset* asset) {
  if (asset) playableAsset = asset;
  if (!playableAsset) return;
  if (play_ && play_->asset != playableAsset) {
    // end() sets the time to 0, so a time that was set for the new timeline is saved first. After
    // set_time(3), another asset starts at 3, otherwise at 0.
    const double start = timeIsSet_ ? time_ : 0;
    end();
    time_ = start;
  }
  if (state_ == PlayState::Playing && play_) return;
  // A paused play still has its tree and goes on where it was.
  if (!play_) build();
  state_ = PlayState::Playing;
  timeIsSet_ = true;  // the first frame shows where it begins
  tell(played_);
}

void PlayableDirector::Pause() {
  if (state_ != PlayState::Playing) return;
  state_ = PlayState::Paused;
  // The tree stays, and its nodes get OnBehaviourPlay again when the play goes on. The local
  // pointer keeps it alive if a callback stops the play.
  if (const auto play = play_) play->pauseAll(frameData(0));
  tell(paused_);
}

void PlayableDirector::Stop() {
  if (!play_) return;
  // The play is gone before the event is sent, so a listener may start the next one, and a further
  // Stop does nothing.
  end();
  tell(stopped_);
}

void PlayableDirector::Evaluate() {
  if (!play_ && playableAsset) build();
  // There may be no asset, or a callback in build() may have ended the play already.
  if (!play_) return;
  evaluate(0);
  shown_ = true;
}

void PlayableDirector::advance() {
  const auto play = play_;
  const bool goesOn = play && state_ == PlayState::Playing && !byHand;
  // Evaluate has already shown this time, so the frame only shows the result once more and does
  // not move on.
  if (std::exchange(shown_, false)) {
    timeIsSet_ = false;
    // Animators have moved its objects since.
    if (play)
      for (auto& track : play->tracks)
        play->call(&track, track, [&](auto& behaviour, auto* playable) { behaviour.Show(playable, GetBinding(track.track)); });
  } else if (goesOn) {
    // The first frame after a start or a set time has a step of 0.
    const float delta = std::exchange(timeIsSet_, false) ? 0 : gameClock.delta;
    time_ += delta;
    // With a duration of 10, a time of 10.25 becomes 0.25. A duration of 0 is treated apart, as
    // fmod would give no number.
    if (loop && time_ >= play->duration) time_ = play->duration > 0 ? std::fmod(time_, play->duration) : 0, ++endings;
    evaluate(delta);
  }
  // Checked after evaluate(), so the last moment is shown before the play stops. If a callback has
  // started another play, that one is left alone.
  if (goesOn && play == play_ && !loop && time_ >= play->duration) ++endings, Stop();
}

void PlayableDirector::evaluate(float delta) {
  if (evaluating_) return;  // from one of its own callbacks: the next frame shows the time
  const auto play = play_;
  const auto data = frameData(delta);
  evaluating_ = true;
  // Weights and times come first, since everything below works with the clips that turnTo() has
  // chosen. All nodes prepare their data before the first one prepares its frame.
  play->turnTo(time_, data);
  play->down([&](auto& behaviour, auto* playable) { behaviour.PrepareData(playable, data); });
  play->down([&](auto& behaviour, auto* playable) { behaviour.PrepareFrame(playable, data); });
  for (auto& track : play->tracks) {
    Object* const bound = GetBinding(track.track);
    const auto process = [&](auto& behaviour, auto* playable) { behaviour.ProcessFrame(playable, data, bound); };
    // Here the clips come before their track, unlike in down().
    for (std::size_t i = 0; i < track.playing.size() && !play->over; ++i) play->call(&track, *track.playing[i], process);
    if (!play->over) play->call(&track, track, process);
  }
  // Showing waits until all tracks are processed.
  for (auto& track : play->tracks)
    if (!play->over)
      play->call(&track, track, [&](auto& behaviour, auto* playable) { behaviour.Show(playable, GetBinding(track.track)); });
  evaluating_ = false;
}

void PlayableDirector::build() {
  const auto play = std::make_shared<TimelinePlay>(TimelinePlay{playableAsset});
  const auto root = make<TimelineRoot>();
  play->root = {Playable::create(nullptr, root), root};
  Playable* const graph = play->root.playable;
  graph->director = this;
  play->duration = graph->duration = get_duration();

  for (auto& track : playableAsset->outputTracks()) {
    if (track->muted) continue;
    TimelinePlay::Track made{{}, track, {}};
    // One that can't be made is left out, and told of.
    const auto guard = [&](const auto& make) {
      try {
        make();
      } catch (const std::exception& failure) {
        engine_log::exception(failure, "the timeline " + playableAsset->name + ", " + track->get_title());
      }
    };
    // A copy, so that numbers and count stay the same while the track makes its nodes.
    const std::vector<Shared<TimelineClip>> clips = track->clips;
    guard([&] { made.playable = track->CreateTrackMixer(graph, &owner(), int(clips.size())); });
    // Without a mixer the whole track is left out.
    if (!made.playable) continue;
    made.behaviour = made.playable->behaviour;
    made.playable->duration = play->duration;
    for (int i = 0; i < int(clips.size()); ++i)
      if (auto* clip = clips[std::size_t(i)].get())
        guard([&] {
          const auto playable = track->CreatePlayable(graph, &owner(), clip);
          // Clips keep their own number even if others are missing: if the second of three fails,
          // inputs 0 and 2 are used.
          if (!made.playable->connect(i, playable)) return;
          playable->duration = clip->toLocal(clip->end());
          made.clips.push_back({{playable, playable->behaviour}, clip, clip->start, clip->end(), i});
        });
    graph->inputs.push_back(made.playable);
    graph->weights.push_back(1);
    play->tracks.push_back(std::move(made));
  }
  root->InitBehaviour(this, nullptr);

  // Has to be set before the callbacks, so that Stop works from within them. OnGraphStart is then
  // left out.
  play_ = play;
  play->all([](auto& behaviour, auto* playable) { behaviour.OnPlayableCreate(playable); });
  if (!play->over) play->all([](auto& behaviour, auto* playable) { behaviour.OnGraphStart(playable); });
}

void PlayableDirector::end() {
  // The director's own state is reset before any callback runs. A callback that calls Stop finds
  // nothing to stop, and one that calls Play builds a new play which is not overwritten here.
  const auto play = std::exchange(play_, nullptr);
  state_ = PlayState::Paused;
  time_ = 0;
  timeIsSet_ = shown_ = false;
  if (!play) return;
  // Tells loops that are still running further up the call stack to leave this play alone.
  play->over = true;
  play->pauseAll(frameData(0));
  play->all([](auto& behaviour, auto* playable) { behaviour.OnGraphStop(playable); });
  play->all([](auto& behaviour, auto* playable) { behaviour.OnPlayableDestroy(playable); });
  // Scripts may keep the nodes. They are empty from now on.
  play->all([](auto&, auto* playable) {
    std::ranges::fill(playable->inputs, nullptr);
    playable->behaviour = nullptr;
  });
}

void PlayableDirector::tell(const Event<void(PlayableDirector*)>& event) {
  guardCallback(*this, [&] { event(this); });
}

void PlayableDirector::SetBinding(TimelineTrack* track, Object* to) {
  if (!track) return;
  // A track has one binding at most, so the old one goes first.
  ClearBinding(track);
  bindings_.push_back({track, to});
}
Object* PlayableDirector::GetBinding(TimelineTrack* track) const {
  const auto bound = std::ranges::find(bindings_, track, [](auto& binding) { return binding.track.get(); });
  return bound == bindings_.end() ? nullptr : bound->to.get();
}
void PlayableDirector::ClearBinding(TimelineTrack* track) {
  // Bindings whose track no longer exists are cleared away on this occasion.
  std::erase_if(bindings_, [&](auto& binding) { return !binding.track || binding.track.get() == track; });
}

MEMBERS(PlayableDirector) {
  return {FIELD(playableAsset), FIELD(loop), FIELD(byHand), PROPERTY(time), READONLY(duration), READONLY(state),
          METHOD(Play, nullptr), METHOD(Pause), METHOD(Stop), METHOD(Evaluate), METHOD(SetBinding), METHOD(GetBinding),
          METHOD(ClearBinding), EVENT(played), EVENT(paused), EVENT(stopped)};
}

}  // namespace dance
