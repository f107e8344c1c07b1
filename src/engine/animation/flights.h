// Objects that fly through points, on a smooth curve and at an even pace. In scripts:
//
//   Host.Flights.Start(camera, {path = {door, lamp, Vector3(0, 1, 5)}, time = 3, orienttopath = true})
//
// The settings of a flight:
//
//   path                  places and objects, or the name of a ScenePath
//   time, speed           seconds, or units per second; a speed above 0 wins. Without either, the object arrives at once
//   easetype              a PathEase, its name or its number; linear without one
//   movetopath            starts where the object is, not at the first point
//   orienttopath          the object faces the way it flies
//   looktarget            the object always faces this object or place instead
//   oncomplete            a message to send at the end,
//   oncompletetarget        to this object, or else to the one that flies,
//   oncompleteparams        with this value
#pragma once
#include "engine/binding/map.h"
#include "engine/scene_object.h"

namespace dance {

struct Flights {
  PLAIN_CLASS(Flights, void)
 public:
  /// Replaces any other flight or Motion::Move of the object. Does nothing when the path has no points.
  static void Start(SceneObject* object, Shared<Map> settings);
  /// The object stays where it is, and no message is sent.
  static void Stop(SceneObject* object);
};

/// A path that is part of a scene, for flights that name it. In a scene file:
///
///   {"class": "ScenePath", "pathName": "to the lamp", "points": [[0, 1, 0], [2, 1, 4]]}
class ScenePath : public Component {
  PLAIN_CLASS(ScenePath, Component)
 public:
  std::string pathName;         // upper or lower case makes no difference
  std::vector<Vector3> points;  // in world space

  void OnEnable() override { all_.push_back(this); }
  void OnDisable() override { std::erase(all_, this); }
  /// The enabled path of that name, or null.
  static const ScenePath* find(std::string_view name);

 private:
  inline static std::vector<ScenePath*> all_;
};

}  // namespace dance
