// What a timeline becomes while it plays: a tree of nodes. The root stands for the timeline, below it is a mixer for each
// track, and below that a node for each clip. The behaviour is all that tells one kind of node from another.
//
// A director takes the tree through every frame in one order:
//
//   the time goes on
//   OnBehaviourPause   of the clips that end, then
//   OnBehaviourPlay    of those that begin
//   PrepareData        mixers before their clips
//   PrepareFrame       the same; the root comes last
//   ProcessFrame       clips before their mixer
//   Show               what moves objects and what is heard
//
// OnPlayableCreate and OnGraphStart come before the first frame; OnBehaviourPause, OnGraphStop and OnPlayableDestroy end it
// all.
#pragma once
#include "engine/scene_object.h"

namespace dance {

class Playable;
class PlayableDirector;

ENUM(PlayState, Paused, Playing, Delayed);

/// The facts of a frame, the same for all nodes. Each frame has an object of its own, so scripts may keep one.
class FrameData : public Object {
  PLAIN_CLASS(FrameData, Object)
 public:
  std::int64_t frame = 0;
  float deltaTime = 0;  // of the director's time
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
  /// The last is what the director has bound to the track.
  virtual void ProcessFrame(Playable*, FrameData*, Object*) {}
  virtual void Show(Playable*, Object*) {}
  virtual bool shows() const { return false; }  // whether the last has work to do
};

class Playable : public Object {
  PLAIN_CLASS(Playable, Object)
 public:
  static constexpr int mostInputs = 100'000;

  /// For the tree of that root; without one it is a root itself.
  static Shared<Playable> create(const Playable* graph, Shared<PlayableBehaviour> behaviour, int inputCount = 0);

  double time = 0;  // its own, in seconds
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
  Handle<PlayableDirector> director;  // of the whole tree

  float weightOf(int input) const;
  /// False when there is no such input, or it has a node already.
  bool connect(int input, Playable* source);
};

}  // namespace dance
