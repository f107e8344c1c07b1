#include "shows/timeline/play/playable_director.h"

#include <cmath>

#include "engine/engine.h"
#include "shows/timeline/play/playable_director_ex.h"
#include "shows/timeline/play/timeline_root.h"

namespace dance {

/// The tree of nodes of one play, and the calls that they get in every frame.
struct TimelinePlay {
  struct Node {
    Shared<Playable> playable;
    Shared<PlayableBehaviour> behaviour;
  };
  struct Clip : Node {
    Shared<TimelineClip> clip;
    double start = 0, end = 0;
  };
  struct Track : Node {
    Shared<TimelineTrack> track;
    Handle<Object> bound;     // what the director has bound to the track
    std::vector<Clip> clips;  // by mixer input; `playable` is null where the node can't be made
    bool shows = false;

    /// Callbacks may end the play, so each clip is only looked up when its turn comes.
    std::size_t playingCount() const { return playable->playing.size(); }
    const Clip& playing(std::size_t i) const { return clips[std::size_t(playable->playing[i].input)]; }
  };

  Shared<TimelineAsset> asset;
  std::vector<Track> tracks = {};
  Node root = {};
  double sameFrom = 0, sameTo = 0;  // between these times no clip begins or ends
  double duration = 0;
  // A callback may end or pause the play that calls it, even while the tree is still being built.
  bool over = false;
  bool paused = false;
  bool building = false;

  bool goesOn() const { return !over && !paused; }
  void bind(TimelineTrack* track, Object* to) {
    for (auto& each : tracks)
      if (each.track == track) each.bound = to;
  }

  /// Logs a failure in one line, so that the other parts go on.
  template <class F>
  void guard(const Track* track, const F& f) {
    try {
      f();
    } catch (const std::exception& failure) {
      engine_log::exception(failure,
                            "the timeline " + asset->name + (track ? ", " + track->track->get_title() : std::string()));
    }
  }
  template <class F>
  void call(const Track* track, const Node& node, const F& f) {
    if (PlayableBehaviour* const behaviour = node.behaviour) guard(track, [&] { f(*behaviour, node.playable.get()); });
  }

  template <class F>
  void down(const F& f) {
    for (auto& track : tracks) {
      if (!goesOn()) return;
      call(&track, track, f);
      for (std::size_t i = 0; i < track.playingCount() && goesOn(); ++i) call(&track, track.playing(i), f);
    }
    if (goesOn()) call(nullptr, root, f);
  }
  /// Calls all nodes, even those that don't play now, and even if a callback ends or pauses the play.
  template <class F>
  void all(const F& f) {
    for (auto& track : tracks) {
      for (auto& clip : track.clips) call(&track, clip, f);
      call(&track, track, f);
    }
    call(nullptr, root, f);
  }

  void begin(const Track* track, const Node& node, FrameData* data) {
    Playable* const begun = node.playable;
    if (paused || !begun || begun->state == PlayState::Playing) return;
    begun->state = PlayState::Playing;
    call(track, node, [&](auto& behaviour, auto* playable) { behaviour.OnBehaviourPlay(playable, data); });
  }
  void pause(const Track* track, const Node& node, FrameData* data) {
    if (!node.playable || node.playable->state != PlayState::Playing) return;
    node.playable->state = PlayState::Paused;
    call(track, node, [&](auto& behaviour, auto* playable) { behaviour.OnBehaviourPause(playable, data); });
  }
  void pauseAll(FrameData* data) {
    paused = true;
    for (auto& track : tracks) {
      for (auto& clip : track.clips) pause(&track, clip, data);
      pause(&track, track, data);
    }
    pause(nullptr, root, data);
    paused = true;  // again, as Evaluate resets it, and a script may have called that meanwhile
  }

  void dismantle(FrameData* data) {
    pauseAll(data);
    all([](auto& behaviour, auto* playable) { behaviour.OnGraphStop(playable); });
    all([](auto& behaviour, auto* playable) { behaviour.OnPlayableDestroy(playable); });
    // Scripts may keep the nodes. They are empty from now on.
    all([](auto&, auto* playable) {
      std::ranges::fill(playable->inputs, nullptr);
      for (auto& share : playable->playing) share.node = nullptr;
      playable->behaviour = nullptr;
    });
  }

  /// Moves the play to the time `now`: decides which clips play then, and with what weights.
  void turnTo(double now, FrameData* data) {
    const bool resumed = std::exchange(paused, false);
    now = std::min(now, duration);
    // A clip that ends with the timeline still plays in its last moment.
    const auto holds = [&](const Clip& clip) {
      return now >= clip.start && (now < clip.end || (now == clip.end && now == duration));
    };
    const bool same = now >= sameFrom && now < sameTo, begins = resumed || !same;
    for (auto& track : tracks) {
      if (same) break;
      std::erase_if(track.playable->playing, [&](auto& share) {
        const Clip& clip = track.clips[std::size_t(share.input)];
        if (holds(clip)) return false;
        share.weight = 0;
        pause(&track, clip, data);
        return true;
      });
      if (over) return;
    }
    if (begins) begin(nullptr, root, data);
    root.playable->time = now;
    for (auto& track : tracks) {
      Playable& mixer = *track.playable;
      mixer.time = now;
      if (begins && !over) begin(&track, track, data);
      if (!same) {
        mixer.playing.clear();
        for (int i = 0; auto& clip : track.clips) {
          if (clip.playable && holds(clip)) mixer.playing.push_back({clip.playable, i, 0});
          ++i;
        }
      }
      for (std::size_t i = 0; i < track.playingCount() && !over; ++i) {
        TimelineClip& clip = *track.playing(i).clip;  // may have been changed by scripts since the play began
        mixer.playing[i].node->time = clip.toLocal(now);
        float weight = 1;
        if (clip.isWeighed()) guard(&track, [&] { weight = clip.weightAt(now); });
        mixer.playing[i].weight = weight;
      }
      for (std::size_t i = 0; begins && i < track.playingCount() && !over; ++i) begin(&track, track.playing(i), data);
      if (over) return;
    }
    if (same) return;
    sameFrom = 0, sameTo = duration;
    for (auto& track : tracks)
      for (auto& clip : track.clips)
        for (const double change : {clip.start, clip.end})
          change > now ? sameTo = std::min(sameTo, change) : sameFrom = std::max(sameFrom, change);
  }
};

namespace {

constinit std::vector<PlayableDirector*> directors;  // the enabled ones

/// Timelines that advance by the same time share this object.
Shared<FrameData> frameData(float delta) {
  static Shared<FrameData> last;
  if (!last || last->frame != gameClock.frame || last->deltaTime != delta) {
    last = make<FrameData>();
    last->frame = gameClock.frame, last->deltaTime = delta;
  }
  return last;
}

/// Sets a flag for as long as the object lives.
struct During {
  bool& flag;
  const bool before = std::exchange(flag, true);
  ~During() { flag = before; }
};

}  // namespace

const bool PlayableDirector::steps = (Engine::at(Engine::Timelines,
                                                 [] {
                                                   for (const Handle<PlayableDirector> each :
                                                        std::vector<Handle<PlayableDirector>>(directors.begin(),
                                                                                              directors.end()))
                                                     if (each && each->running())
                                                       guardCallback(*each, [&] { each->advance(); });
                                                 }),
                                      true);

void PlayableDirector::OnEnable() { directors.push_back(this); }
void PlayableDirector::OnDisable() {
  std::erase(directors, this);
  if (const auto play = play_) play->pauseAll(frameData(0));  // it goes on when the director is enabled again
}
void PlayableDirector::OnDestroy() {
  isGoing = true;
  PlayableDirectorEx::UnLoad(this, true);  // also destroys the objects that were made for the play
  Stop();
  if (std::exchange(stopIsDue, false)) tell(stopped_);  // Stop itself doesn't announce it between two plays
}

/// Returns the duration that the current play began with, even if scripts have changed its timeline since.
double PlayableDirector::get_duration() const {
  return play_ ? play_->duration : playableAsset ? playableAsset->get_duration() : 0;
}

void PlayableDirector::set_time(double seconds) {
  if (!std::isfinite(seconds)) throw std::invalid_argument("a timeline has no such time");
  time_ = seconds;
  timeIsSet_ = true;
}

void PlayableDirector::Play(TimelineAsset* asset) {
  if (asset) playableAsset = asset;
  if (!playableAsset || !alive()) return;
  if (play_ && play_->asset != playableAsset) {
    const double start = timeIsSet_ ? time_ : 0;
    end();
    time_ = start;
  }
  stopIsDue = true;
  if (!play_) build();
  // No play: when the old one ended, its scripts unloaded the new timeline.
  if (!play_ && !isGoing && std::exchange(stopIsDue, false)) return tell(stopped_);
  if (!play_ || state_ == PlayState::Playing) return;  // scripts may have ended or started the play themselves
  state_ = PlayState::Playing;
  timeIsSet_ = true, shownIn_ = -1;  // so that the first frame shows the time at which the play begins
  tell(played_);
}

void PlayableDirector::Pause() {
  if (state_ != PlayState::Playing) return;
  state_ = PlayState::Paused;
  if (const auto play = play_) play->pauseAll(frameData(0));
  if (state_ == PlayState::Paused) tell(paused_);  // its scripts may have started it again
}

void PlayableDirector::Stop() {
  const bool played = play_ != nullptr;
  end();
  if (!played || !stopIsDue || state_ == PlayState::Playing) return;  // scripts may have begun another play, which stops later
  stopIsDue = false;
  tell(stopped_);
}

void PlayableDirector::Evaluate() {
  if (evaluating_) return;  // called from one of its own callbacks: the next frame shows the time
  if (!play_ && playableAsset) build();
  if (!play_) return;
  timeIsSet_ = false;
  evaluate(0);
  hold();
}

bool PlayableDirector::isShown() const { return shownIn_ == gameClock.frame; }
void PlayableDirector::hold() { shownIn_ = gameClock.frame; }

void PlayableDirector::advance() {
  const auto play = play_;
  const bool goesOn = play && state_ == PlayState::Playing && !byHand;
  if (isShown()) {
    // Animators have moved the timeline's objects since, so the tracks place them again.
    if (play)
      for (auto& track : play->tracks)
        play->call(&track, track, [&](auto& behaviour, auto* playable) { behaviour.Show(playable, track.bound); });
  } else if (goesOn) {
    const bool isNew = std::exchange(timeIsSet_, false) && shownIn_ + 1 != gameClock.frame;
    const float delta = isNew ? 0 : gameClock.delta;
    time_ += delta;
    if (loop && time_ >= play->duration) time_ = play->duration > 0 ? std::fmod(time_, play->duration) : 0, ++endings;
    evaluate(delta);
  }
  if (goesOn && play == play_ && !loop && time_ >= play->duration) ++endings, Stop();
}

void PlayableDirector::evaluate(float delta) {
  const auto play = play_;
  const auto data = frameData(delta);
  const During thisFrame(evaluating_);
  play->turnTo(time_, data);
  play->down([&](auto& behaviour, auto* playable) { behaviour.PrepareData(playable, data); });
  play->down([&](auto& behaviour, auto* playable) { behaviour.PrepareFrame(playable, data); });
  for (auto& track : play->tracks) {
    const auto process = [&](auto& behaviour, auto* playable) { behaviour.ProcessFrame(playable, data, track.bound); };
    for (std::size_t i = 0; i < track.playingCount() && play->goesOn(); ++i) play->call(&track, track.playing(i), process);
    if (play->goesOn()) play->call(&track, track, process);
  }
  for (auto& track : play->tracks)
    if (track.shows && play->goesOn())
      play->call(&track, track, [&](auto& behaviour, auto* playable) { behaviour.Show(playable, track.bound); });
}

void PlayableDirector::build() {
  if (isGoing || !playableAsset) return;  // the previous play may have unloaded it when it ended
  if (auto* playInfo = PlayableDirectorEx::GetPlayInfo(this)) playInfo->forgetPlayables(this);
  const During noFrame(evaluating_);
  const auto play = play_ = std::make_shared<TimelinePlay>(TimelinePlay{playableAsset});
  play->building = true;
  const auto root = make<TimelineRoot>();
  play->root = {Playable::create(nullptr, root), root};
  Playable* const graph = play->root.playable;
  graph->director = this;
  play->duration = graph->duration = playableAsset->get_duration();

  for (auto& track : playableAsset->outputTracks()) {
    if (play->over) break;
    if (track->isMuted()) continue;
    TimelinePlay::Track made{{}, track, {}, {}};
    const std::vector<Shared<TimelineClip>> clips = track->clips;
    // Mixers and clips that can't be made are left out.
    play->guard(&made, [&] {
      const auto mixer = track->CreateTrackMixer(graph, &owner(), int(clips.size()));
      const bool another = mixer && mixer->director.get() != this && !play->over;  // once it is over, the director may be gone
      if (another || (mixer && (mixer.get() == graph || std::ranges::count(graph->inputs, mixer))))
        throw ScriptError("its mixer has another place");
      made.playable = mixer;
    });
    if (!made.playable) continue;
    made.playable->playing.clear();
    made.clips.resize(clips.size());
    made.behaviour = made.playable->behaviour;
    made.shows = made.behaviour && made.behaviour->shows();
    made.playable->duration = play->duration;
    for (int i = 0; i < int(clips.size()); ++i)
      if (auto* clip = clips[std::size_t(i)].get(); clip && !play->over)
        play->guard(&made, [&] {
          const auto playable = track->CreatePlayable(graph, &owner(), clip);
          if (!made.playable->connect(i, playable)) return;
          playable->duration = clip->toLocal(clip->end());
          made.clips[std::size_t(i)] = {{playable, playable->behaviour}, clip, clip->start, clip->end()};
        });
    graph->playing.push_back({made.playable, int(graph->inputs.size()), 1});
    graph->inputs.push_back(made.playable);
    made.bound = GetBinding(track);
    play->tracks.push_back(std::move(made));
  }
  if (!play->over) play->guard(nullptr, [&] { root->InitBehaviour(this, nullptr); });
  play->all([](auto& behaviour, auto* playable) { behaviour.OnPlayableCreate(playable); });
  play->all([](auto& behaviour, auto* playable) { behaviour.OnGraphStart(playable); });
  play->building = false;
  if (play->over) play->dismantle(frameData(0));
}

void PlayableDirector::end() {
  const auto play = std::exchange(play_, nullptr);
  state_ = PlayState::Paused;
  time_ = 0;
  timeIsSet_ = false;
  shownIn_ = -1;
  if (!play) return;
  play->over = true;
  if (!play->building) play->dismantle(frameData(0));
}

void PlayableDirector::tell(const Event<void(PlayableDirector*)>& event) {
  guardCallback(*this, [&] { event(this); });
}

void PlayableDirector::SetBinding(TimelineTrack* track, Object* to) {
  if (!track) return;
  ClearBinding(track);
  bindings_.push_back({track, to});
  if (play_) play_->bind(track, to);
}
Object* PlayableDirector::GetBinding(TimelineTrack* track) const {
  const auto bound = std::ranges::find(bindings_, track, [](auto& binding) { return binding.track.get(); });
  return bound == bindings_.end() ? nullptr : bound->to.get();
}
void PlayableDirector::ClearBinding(TimelineTrack* track) {
  std::erase_if(bindings_, [&](auto& binding) { return !binding.track || binding.track.get() == track; });
  if (play_) play_->bind(track, nullptr);
}

MEMBERS(PlayableDirector) {
  return {FIELD(playableAsset), FIELD(loop), FIELD(byHand), PROPERTY(time), READONLY(duration), READONLY(state),
          METHOD(Play, nullptr), METHOD(Pause), METHOD(Stop), METHOD(Evaluate), METHOD(SetBinding), METHOD(GetBinding),
          METHOD(ClearBinding), EVENT(played), EVENT(paused), EVENT(stopped)};
}

}  // namespace dance
