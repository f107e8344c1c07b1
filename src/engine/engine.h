// All live scene objects, and the frame. Within a frame the order is fixed; other pieces take part in the named moments:
//
//   Sound       what is being heard, for all of the frame
//   Input       what the player did since the last frame
//   Pointing    objects hear of the fingers on them
//   Network     sockets and requests go on, and call back
//   HostNews    messages from the phone's own side
//   FixedStep   after the components' own part of each fixed step
//               starts and per-frame calls; resumable routines
//   Animators   and all that moves objects by itself
//   Timelines   have the last word over animators
//               starts and after-update calls; deferred destruction, so that what goes is not drawn once more; starts
//   Layout      puts objects into their places
//   Widgets     those that changed are filled again
//   Drawing     the cameras in their order, then the GUI
//   Showing     the picture goes to the screen
//   FrameEnd    what belongs to one frame is forgotten
//               deferred destruction of what went since; change of scene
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
  /// Runs at every frame's moment, for the life of the process. Steps of one moment must not need each other's order, which
  /// is that of adding: what has to come earlier or later has a moment of its own.
  static void at(Moment moment, std::function<void()> step);

  static void runFrame(double realSeconds);

  /// Destroys every object that is not kept alive and calls the builder, at the end of this frame.
  static void changeScene(std::function<void()> build);
  /// Ends everything, with its notifications: for the end of the process, and between tests.
  static void clear();

  static void applicationFocus(bool has);
  static void applicationPause(bool paused);
  static void quit();
  static bool quitting();

  static const std::vector<SceneObject*>& roots() { return tops; }
  static int count(Component::FrameCall list);
  /// Calls every running component of a list; the drawing code does it for the GUI.
  static void walk(Component::FrameCall list);

  /// Loads many objects as one: their components wake when all of them stand.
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

/// Runs a component's callback and logs the failure that leaves it.
template <class F>
void guardCallback(const Component& component, const F& call) {
  try {
    call();
  } catch (const std::exception& failure) {
    engine_log::exception(failure, component.owner().path() + " (" + std::string(component.classInfo().name) + ")");
  }
}

}  // namespace dance
