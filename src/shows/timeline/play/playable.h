// While a timeline plays, it is a tree of nodes. The root stands for the timeline, below it is a mixer for each track, and
// below that a node for each clip. Kinds of nodes differ only in their behaviour.
//
// In every frame, a director takes the tree through these steps:
//
//   the time goes on
//   OnBehaviourPause   of the clips that end, then
//   OnBehaviourPlay    of those that begin
//   PrepareData        mixers before their clips, and the root last
//   PrepareFrame       the same
//   ProcessFrame       clips before their mixer
//   Show               mixers of animations and sounds
//
// OnPlayableCreate and OnGraphStart come before the first frame; OnBehaviourPause, OnGraphStop and OnPlayableDestroy come last.
#pragma once
#include "engine/scene_object.h"

namespace dance {

class Playable;
class PlayableDirector;

ENUM(PlayState, Paused, Playing, Delayed);

/// What nodes are told about a frame, the same for all of them. Each frame has an object of its own, so scripts may keep it.
class FrameData : public Object {
  PLAIN_CLASS(FrameData, Object)
 public:
  std::int64_t frame = 0;
  float deltaTime = 0;  // how far the director's time has advanced; 0 in Evaluate
};

class PlayableBehaviour : public Record {
  PLAIN_CLASS(PlayableBehaviour, Record)
 public:
  virtual void OnPlayableCreate(Playable*) {}
  virtual void OnPlayableDestroy(Playable*) {}
  virtual void OnGraphStart(Playable*) {}
  virtual void OnGraphStop(Playable*) {}
  virtual void OnBehaviourPlay(Playable*, FrameData*) {}
  virtual void OnBehaviourPause(Playable*, FrameData*) {}
  virtual void PrepareData(Playable*, FrameData*) {}
  virtual void PrepareFrame(Playable*, FrameData*) {}
  /// The last parameter is what the director has bound to the track.
  virtual void ProcessFrame(Playable*, FrameData*, Object*) {}
  virtual void Show(Playable*, Object*) {}
  virtual bool shows() const { return false; }  // whether Show has anything to do
};

class Playable : public Object {
  PLAIN_CLASS(Playable, Object)
 public:
  static constexpr int mostInputs = 100'000;

  /// Makes a node for the tree whose root is `graph`. If `graph` is null, the node is a root itself.
  static Shared<Playable> create(const Playable* graph, Shared<PlayableBehaviour> behaviour, int inputCount = 0);

  double time = 0;  // the node's own time, in seconds
  PlayState state = PlayState::Paused;
  Shared<PlayableBehaviour> behaviour;
  struct Share {
    Shared<Playable> node;
    int input;
    float weight;
  };
  std::vector<Share> playing;            // the inputs that play in this frame, in their order
  std::vector<Shared<Playable>> inputs;  // null where none is connected
  double duration = 0;
  Handle<PlayableDirector> director;  // the one that plays the whole tree

  float weightOf(int input) const;
  /// Returns false when there is no such input, or it has a node already.
  bool connect(int input, Playable* source);
};

}  // namespace dance
