// All live scene objects, and the frame. Each frame runs in this order; other code can take part in the named moments:
//
//   Sound       what is being heard, read once for the whole frame
//   Input       what the player did since the last frame
//   Pointing    objects are told of the fingers on them
//   Network     sockets and requests go on, and call back
//   HostNews    messages from the phone's own side
//               Start
//   FixedStep   in each fixed step, after the components' FixedUpdate
//               Start and Update; resumable routines
//   Animators   and everything else that moves objects by itself
//   Timelines   have the last word over animators
//               Start and LateUpdate; deferred destruction, so that destroyed objects aren't drawn once more; Start
//   Layout      puts objects into their places
//   Widgets     those that have changed are rebuilt
//   Drawing     the cameras in order of depth, then the GUI
//   Showing     the picture goes to the screen
//   FrameEnd    data that is only for this frame is forgotten
//               deferred destruction again, of objects that were destroyed since; change of scene
#pragma once
#include <functional>

#include "engine/clock.h"
#include "engine/scene_object.h"

namespace dance {

class Engine {
 public:
  enum Moment {
    Sound, Input, Pointing, Network, HostNews, FixedStep, Animators, Timelines, Layout, Widgets, Drawing, Showing, FrameEnd, MomentCount
  };
  /// Runs the step at that moment of every frame, for the life of the process. Steps of the same moment run in the order in
  /// which they were added, but must not depend on it: a step that has to come earlier or later gets a moment of its own.
  static void at(Moment moment, std::function<void()> step);

  static void runFrame(double realSeconds);

  /// Destroys every object that is not kept alive and calls the builder, at the end of this frame.
  static void changeScene(std::function<void()> build);
  /// Destroys everything, with the usual callbacks: at the end of the process, and between tests.
  static void clear();

  static void applicationFocus(bool has);
  static void applicationPause(bool paused);
  static void quit();
  static bool quitting();

  static const std::vector<SceneObject*>& roots() { return tops; }
  static int count(Component::FrameCall list);
  /// Calls this function of all running components that override it. The drawing code does so for the GUI.
  static void walk(Component::FrameCall list);

  /// Lets many objects be built as one: their components don't wake before the end of its scope, when all of them exist.
  class Building {
   public:
    Building();
    ~Building();
  };

 private:
  friend class SceneObject;
  friend class Component;
  static void wake(Component& component);
  static void refresh(Component& component);
  static void enlist(Component& component);
  static void leave(Component& component);
  static void end(Component& component);
  static void end(SceneObject& object);
  static void start();
  template <class F>
  static void everywhere(const F& call);

  inline static std::vector<SceneObject*> tops;
};

/// Runs a component's callback, and logs an exception that leaves it.
template <class F>
void guardCallback(const Component& component, const F& call) {
  try {
    call();
  } catch (const std::exception& failure) {
    engine_log::exception(failure, component.owner().path() + " (" + std::string(component.classInfo().name) + ")");
  }
}

}  // namespace dance
