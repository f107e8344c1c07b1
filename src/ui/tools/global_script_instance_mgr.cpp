/*
 * Looks up fixed objects and components of the scene by path when the single instance is first
 * requested, and hands them out as plain pointers. Most getters only read the handle that the
 * constructor filled. The interface's cameras, the parent of the player camera and the style sheet
 * are searched for again while their handles are empty. The client key is read from the network
 * component at each request, and the ciphers are built from it when they are first needed.
 */
#include "ui/tools/global_script_instance_mgr.h"

#include "engine/binding/hook.h"
#include "engine/scene_object.h"
#include "foundation/bytes/des_helper.h"
#include "net/connection/client_network.h"
#include "ui/layout/root/ui_auto_align_root.h"
#include "ui/layout/root/ui_root.h"
#include "ui/text/label/global_ui_params.h"
#include "widgets/events/event_camera.h"

namespace dance {

namespace {

// Null means either that there is no object at the path or that it lacks the component, so the
// constructor can run while parts of the scene are absent.
template <class T>
T* at(std::string_view path) {
  const auto* object = SceneObject::find(path);
  return object ? object->component<T>() : nullptr;
}
/// Finds a component by the name of its class, which this edition may not have.
Component* at(std::string_view path, std::string_view type) {
  // A class name that is not registered gives null just like a missing object, so callers need
  // only one check.
  const auto* object = SceneObject::find(path);
  const auto* known = ClassRegistry::find(type);
  return object && known ? object->component(*known) : nullptr;
}
/// Returns the component that was found before, or if that is gone, the one that is at the path now.
template <class T>
T* found(Handle<T>& kept, std::string_view path) {
  // `kept` refers to the caller's own field: a successful search is remembered and later calls
  // skip it. A failed one leaves the handle empty, so the next call tries again.
  if (!kept)
    if (T* now = at<T>(path)) kept = now;
  return kept.get();
}

// Each of these paths serves more than one lookup. A changed path has to suit them all: the one of
// the 2D camera, for instance, is used for both its Camera and its EventCamera.
constexpr std::string_view root = "/UI Root (2D)", camera2d = "/UI Root (2D)/UICamera",
                           camera3d = "/UI Root (2D)/UICamera3D", network = "/CommonScript/ClientNetwork",
                           playerAxis = "/UI Root (2D)/UI3DPlayerCameraAxis";

}  // namespace

// The constructor's searches run during the first call, since the local static is made there.
// Later calls return the same object.
GlobalScriptInstanceMgr* GlobalScriptInstanceMgr::get_Instance() {
  HOTFIX_STATIC(get_Instance);
  static const auto one = make<GlobalScriptInstanceMgr>();
  return one;
}

// The handle of the player camera's parent is not filled here; its getter does the first search.
GlobalScriptInstanceMgr::GlobalScriptInstanceMgr()
    : m_ClientNetwork(at<ClientNetwork>(network)),
      m_ClientLogin(at(network, "ClientLogin")),
      m_UserPicUploaderTools(at("/CommonScript/UserPicUploaderTools", "UserPicUploaderTools")),
      m_UI2dCamera(at<Camera>(camera2d)),
      m_UI3dCamera(at<Camera>(camera3d)),
      m_UI3dCameraPlayer(at<Camera>("/UI Root (2D)/UICamera3DPlayer")),
      m_Ground3DCamera(at<Camera>("/CameraAxis/MainCamera")),
      m_UICameraScript(at<EventCamera>(camera2d)),
      m_UIRoot(at<UIRoot>(root)),
      m_UIAutoAlignRoot(at<UIAutoAlignRoot>(root)),
      m_CameraAxis(SceneObject::find("/CameraAxis")) {
  ReloadUISetting();
  HOTFIX_NEW();
}

// Writes a getter that only reads its handle: once the target is gone it returns null and does not
// search. The name is pasted behind `get_`, so `_NetWork` becomes `get__NetWork` with two
// underscores.
#define ANSWER(type, name, field)               \
  type* GlobalScriptInstanceMgr::get_##name() { \
    HOTFIX(get_##name);                         \
    return field.get();                         \
  }
ANSWER(ClientNetwork, _NetWork, m_ClientNetwork)
ANSWER(Component, _ClientLogin, m_ClientLogin)
ANSWER(EventCamera, _UICameraScript, m_UICameraScript)
ANSWER(UIRoot, _UIRoot, m_UIRoot)
ANSWER(UIAutoAlignRoot, _UIAutoAlignRoot, m_UIAutoAlignRoot)
ANSWER(Component, _UserPicUploaderTools, m_UserPicUploaderTools)
ANSWER(SceneObject, CameraAxis, m_CameraAxis)
ANSWER(Camera, GroundRoomCamera, m_Ground3DCamera)
#undef ANSWER

Camera* GlobalScriptInstanceMgr::GetUI2DCamera() {
  HOTFIX(GetUI2DCamera);
  return found(m_UI2dCamera, camera2d);
}
// Goes through GetUI2DCamera, so the property and the method share one handle and one search.
Camera* GlobalScriptInstanceMgr::get__UI2DCamera() {
  HOTFIX(get__UI2DCamera);
  return GetUI2DCamera();
}
Camera* GlobalScriptInstanceMgr::GetUI3DCamera() {
  HOTFIX(GetUI3DCamera);
  return found(m_UI3dCamera, camera3d);
}
Camera* GlobalScriptInstanceMgr::GetUI3DCameraPlayer() {
  HOTFIX(GetUI3DCameraPlayer);
  // The constructor looks for this camera directly below the root; this search looks below the
  // axis object. The joined path is a temporary string that lives until `found` has returned, so
  // the view of it stays valid during the search.
  return found(m_UI3dCameraPlayer, std::string(playerAxis) + "/UICamera3DPlayer");
}
Transform* GlobalScriptInstanceMgr::GetUI3DCameraPlayerParent() {
  HOTFIX(GetUI3DCameraPlayerParent);
  return found(m_UI3dCameraPlayerParent, playerAxis);
}
GlobalUIParams* GlobalScriptInstanceMgr::get_UISetting() {
  HOTFIX(get_UISetting);
  // If this search fails too, the result is null and the next call searches again.
  if (!m_GlobalUIParams) ReloadUISetting();
  return m_GlobalUIParams.get();
}
void GlobalScriptInstanceMgr::ReloadUISetting() {
  HOTFIX(ReloadUISetting);
  // Unlike the cameras' getters, this searches even while the old sheet is alive, so a call can
  // switch to a new one at the path. If nothing is found, the old sheet stays.
  if (auto* sheet = at<GlobalUIParams>("/UI Root (2D)/UICamera/Anchor/UIRootPanel/UISetting_UIPKG"))
    m_GlobalUIParams = sheet;
}

std::string GlobalScriptInstanceMgr::GetClientKey() {
  HOTFIX(GetClientKey);
  // The network component is not searched for again: if it was missing at construction, no key
  // ever comes from here.
  return m_ClientNetwork ? m_ClientNetwork->ClientSecurityKey : "";
}
// The key is fetched only while cipher n is missing; an existing one is returned untouched. Each n
// has a field of its own, so the ciphers are separate objects, and two of them can hold different
// keys if the key changed between their first requests.
#define CIPHER(n)                                                                                                 \
  DESHelper* GlobalScriptInstanceMgr::GetDesHelp##n() {                                                           \
    HOTFIX(GetDesHelp##n);                                                                                        \
    if (const std::string key = m_WebActivity##n##Des ? "" : GetClientKey(); !key.empty())                        \
      m_WebActivity##n##Des = make<DESHelper>(key);                                                               \
    return m_WebActivity##n##Des;                                                                                 \
  }
CIPHER(1)
CIPHER(2)
CIPHER(3)
CIPHER(4)
#undef CIPHER

MEMBERS(GlobalScriptInstanceMgr) {
  return {READONLY(Instance), READONLY(_NetWork), READONLY(_ClientLogin), READONLY(_UICameraScript),
          READONLY(_UIRoot), READONLY(_UIAutoAlignRoot), READONLY(_UserPicUploaderTools),
          READONLY(CameraAxis), READONLY(GroundRoomCamera), READONLY(_UI2DCamera), READONLY(UISetting),
          METHOD(GetUI2DCamera), METHOD(GetUI3DCamera), METHOD(GetUI3DCameraPlayer),
          METHOD(GetUI3DCameraPlayerParent), METHOD(ReloadUISetting),
          METHOD(GetClientKey), METHOD(GetDesHelp1), METHOD(GetDesHelp2), METHOD(GetDesHelp3), METHOD(GetDesHelp4),
          // Left to the scripts, which know where these objects are.
          HOOK(GetOtherUIPlayerTrans, Any), HOOK(GetOtherUI3DPlayerTrans, Any),
          HOOK(GetOtherUIMulti3DPlayerTrans, Any), HOOK(GetOtherUI3DPetTrans, Any),
          HOOK(GetOtherUI3DOnlyPetTrans, Any), HOOK(GetOtherUIMulti3DPetTrans, Any),
          HIDDEN_FIELD(m_UI2dCamera), HIDDEN_FIELD(m_UI3dCamera), HIDDEN_FIELD(m_UI3dCameraPlayer),
          HIDDEN_FIELD(m_UI3dCameraPlayerParent), HIDDEN_FIELD(m_GlobalUIParams),
          HIDDEN_FIELD(m_ClientNetwork), HIDDEN_FIELD(m_ClientLogin), HIDDEN_FIELD(m_UICameraScript),
          HIDDEN_FIELD(m_UIRoot), HIDDEN_FIELD(m_UIAutoAlignRoot), HIDDEN_FIELD(m_UserPicUploaderTools),
          HIDDEN_FIELD(m_CameraAxis), HIDDEN_FIELD(m_Ground3DCamera), HIDDEN_FIELD(m_WebActivity1Des),
          HIDDEN_FIELD(m_WebActivity2Des), HIDDEN_FIELD(m_WebActivity3Des), HIDDEN_FIELD(m_WebActivity4Des), HOST_CONSTRUCTOR};
}

}  // namespace dance
