/*
 * Turns a press, or a script's call of Play, into the one action that VideoEventType selects. Both
 * ways lead to act(), which switches objects and starts animations itself and leaves camera and
 * object flights to fly(). A flight is described by a map of named options, which goes to Flights
 * at once or is kept in the m_WaitMovePath fields while the object turns. The end of a camera
 * flight comes back through OnMoveEnd, which calls what Play has stored.
 */
#include "stage/scene/scene_event_control.h"

#include "engine/animation/flights.h"
#include "engine/animation/motion.h"
#include "widgets/widget.h"

namespace dance {

namespace {

/// Takes the list by value, as an object that is switched on may change it.
void show(SceneEventControl::Objects objects, bool on) {
  for (auto& object : objects)
    if (object) object->SetActive(on);
}

}  // namespace

// Letting go is ignored, so that a press and its release act once.
void SceneEventControl::OnPress(bool isPress) {
  HOTFIX(OnPress, isPress);
  if (isPress) act();
}
void SceneEventControl::Play(MoveCameraCallback callback) {
  HOTFIX(Play, callback);
  // This has to come before act(), which looks at the callback to decide whether the flight
  // reports its end. An empty callback replaces an earlier one as well.
  MoveEndCallback = std::move(callback);
  act();
}
void SceneEventControl::OnMoveEnd() {
  HOTFIX(OnMoveEnd);
  if (const auto callback = MoveEndCallback) callback();  // a copy, as the call may set another callback
}

void SceneEventControl::act() {
  switch (VideoEventType) {
    case ESceneEventType::EVENT_TYPE_NONE: break;
    case ESceneEventType::EVENT_TYPE_CAM_PATH: fly(MainCamera, bool(MoveEndCallback)); break;
    case ESceneEventType::EVENT_TYPE_MOVE_OBJECT: fly(PathMoveObject, false); break;
    case ESceneEventType::EVENT_TYPE_ANIM:
      // With an empty list the index keeps its value, and PlayAnim[0] is not touched.
      if (PlayAnim.empty()) break;
      m_iPlayAnimIndex = 0;
      if (m_Animation) m_Animation->CrossFade(PlayAnim[0], 0.5f);
      break;
    case ESceneEventType::EVENT_TYPE_VISIBLE:
      show(BecomeVisible, true);
      show(BecomeUnvisible, false);
      break;
    case ESceneEventType::EVENT_TYPE_VISIBLE_UI:
      m_fCurVisibleTime = 0;
      show(BecomeVisible, true);
      // The objects are already switched on here, and their widgets start fully transparent. The
      // copy keeps the loop valid if the list changes.
      for (auto& object : Objects(BecomeVisible)) RecursiveSetUIAlpha(object, 0);
  }
}

void SceneEventControl::fly(SceneObject* object, bool tells) {
  if (!object) return;
  const auto how = make<Map>();
  how->items = {{"orienttopath", OrientToPath}, {"easetype", PathMoveType}, {"movetopath", SmoothToFirstNode}};
  // A positive speed wins over the time: with a speed of 2 and a time of 3, only the speed is
  // passed on.
  if (PathMoveSpeed > 0)
    how->set_Item("speed", PathMoveSpeed);
  else
    how->set_Item("time", PathMoveTime);
  if (LookTarget) how->set_Item("looktarget", LookTarget);
  if (tells) {
    how->set_Item("oncomplete", "OnMoveEnd");
    how->set_Item("oncompletetarget", &owner());
    how->set_Item("oncompleteparams", this);
  }

  // The first source that isn't empty is used: the named path, then the objects, then the manual
  // nodes. RotateToFirstNode has an effect for the objects only.
  if (!PathName.empty()) {
    how->set_Item("path", PathName);
  } else if (!PathObjects.empty()) {
    how->set_Item("path", make<List<Handle<Transform>>>(PathObjects));
    if (RotateToFirstNode) {
      if (PathObjects[0]) startMotion(*object, Motion::Turn, PathObjects[0]->get_eulerAngles(), RotateFirstNodeTime);
      // The wait applies even if the first object is gone and no turn was started. Another flight
      // that has to wait replaces the one stored here.
      m_fWaitMovePathTime = RotateFirstNodeTime;
      m_WaitMovePathHash = how;
      m_WaitMovePathObj = object;
      return;
    }
  } else {
    how->set_Item("path", make<List<Vector3>>(ManualNodes));
  }
  Flights::Start(object, how);
}

void SceneEventControl::RecursiveSetUIAlpha(SceneObject* Obj, float fAlpha) {
  HOTFIX_STATIC(RecursiveSetUIAlpha, Obj, fAlpha);
  if (!Obj) return;
  // An object without a widget is no end of the search, its children are still visited.
  if (auto* widget = Obj->component<Widget>()) widget->set_alpha(fAlpha);
  for (auto* child : Obj->children()) RecursiveSetUIAlpha(child, fAlpha);
}

MEMBERS(SceneEventControl) {
  return {FIELD(VideoEventType), FIELD(PathMoveObject), FIELD(PathName), FIELD(PathMoveType), FIELD(PathMoveTime),
          FIELD(PathMoveSpeed), FIELD(SmoothToFirstNode), FIELD(OrientToPath), FIELD(RotateToFirstNode),
          FIELD(RotateFirstNodeTime), FIELD(LookTarget), FIELD(ManualNodes), FIELD(PathObjects), FIELD(PlayAnim),
          FIELD(NextAnim), FIELD(BecomeVisible), FIELD(BecomeUnvisible), FIELD(UIVisibleTime), METHOD(Play), METHOD(OnMoveEnd),
          METHOD(RecursiveSetUIAlpha), HIDDEN(OnPress), HIDDEN(GetLuaScript), BASE_CALL(GetLuaScript), HIDDEN_FIELD(MainCamera),
          HIDDEN_FIELD(m_iPlayAnimIndex), HIDDEN_FIELD(m_fCurVisibleTime), HIDDEN_FIELD(m_Animation),
          HIDDEN_FIELD(m_fWaitMovePathTime), HIDDEN_FIELD(m_WaitMovePathHash), HIDDEN_FIELD(m_WaitMovePathObj),
          HIDDEN_FIELD(MoveEndCallback), HOST_CONSTRUCTOR};
}

}  // namespace dance
