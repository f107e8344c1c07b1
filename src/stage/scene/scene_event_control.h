// What happens when an object of the scene is pressed: the camera or an object flies along a path, an animation plays, or
// objects appear and disappear. In a scene file, on an object with a collider:
//
//   {"class": "SceneEventControl", "VideoEventType": "EVENT_TYPE_CAM_PATH", "PathName": "to the lamp", "PathMoveTime": 3}
//
// Its script class sets MainCamera, starts the flights that wait until the object has turned, and fades in the widgets that
// EVENT_TYPE_VISIBLE_UI shows.
#pragma once
#include "engine/animation/animation.h"
#include "engine/binding/map.h"
#include "luahost/lua_behaviour.h"

namespace dance {

ENUM(ESceneEventType, EVENT_TYPE_NONE, EVENT_TYPE_CAM_PATH, EVENT_TYPE_ANIM, EVENT_TYPE_VISIBLE, EVENT_TYPE_VISIBLE_UI,
     EVENT_TYPE_MOVE_OBJECT);

class SceneEventControl : public LuaBehaviour {
  CLASS(SceneEventControl, LuaBehaviour)
 public:
  using MoveCameraCallback = Callback<void()>;
  using Objects = std::vector<Handle<SceneObject>>;

  SceneEventControl() { HOTFIX_NEW(); }
  ESceneEventType VideoEventType = ESceneEventType::EVENT_TYPE_NONE;

  // A flight, of PathMoveObject or of the camera (see engine/animation/flights.h).
  Handle<SceneObject> PathMoveObject;
  std::string PathName, PathMoveType = "linear";
  float PathMoveTime = -1, PathMoveSpeed = -1;
  bool SmoothToFirstNode = false;
  bool OrientToPath = false;
  bool RotateToFirstNode = false;  // before it flies, the object turns to the rotation of PathObjects[0]
  float RotateFirstNodeTime = 0.1f;
  Handle<Transform> LookTarget;
  std::vector<Handle<Transform>> PathObjects;  // used when PathName is empty
  std::vector<Vector3> ManualNodes;            // used when PathObjects is empty, too

  std::vector<std::string> PlayAnim;
  std::string NextAnim;
  Objects BecomeVisible, BecomeUnvisible;
  float UIVisibleTime = 1;

  /// Acts as if the object were pressed. The callback is called whenever the camera's flight ends, even after later presses.
  void Play(MoveCameraCallback callback);
  void OnMoveEnd();
  /// Sets the alpha of all widgets from that object down.
  static void RecursiveSetUIAlpha(SceneObject* Obj, float fAlpha);

 protected:
  std::string GetLuaScript() override { HOTFIX(GetLuaScript); return "SceneEventControl"; }

 private:
  void OnPress(bool isPress);
  void act();
  void fly(SceneObject* object, bool tells);

  Handle<SceneObject> MainCamera;
  int m_iPlayAnimIndex = -1;
  float m_fCurVisibleTime = -1;
  Handle<Animation> m_Animation;
  float m_fWaitMovePathTime = 0;  // seconds until the object has turned and the script starts the flight
  Shared<Map> m_WaitMovePathHash;
  Handle<SceneObject> m_WaitMovePathObj;
  MoveCameraCallback MoveEndCallback;
};

}  // namespace dance
