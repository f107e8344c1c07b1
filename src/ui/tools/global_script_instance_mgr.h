// The few objects of the main scene that everybody needs, found once by their paths. Don't use it before that scene is loaded:
// what is missing then stays missing, except for the interface's cameras and the style sheet.
#pragma once
#include "engine/drawing/camera.h"
#include "foundation/singleton.h"

namespace dance {

class ClientNetwork;
class DESHelper;
class EventCamera;
class GlobalUIParams;
class UIAutoAlignRoot;
class UIRoot;

class GlobalScriptInstanceMgr : public Object {
  CLASS(GlobalScriptInstanceMgr, Object)
 public:
  GlobalScriptInstanceMgr();
  static GlobalScriptInstanceMgr* get_Instance();
  static constexpr InstanceOf<GlobalScriptInstanceMgr> Instance{};

  ClientNetwork* get__NetWork();
  Component* get__ClientLogin();
  EventCamera* get__UICameraScript();
  UIRoot* get__UIRoot();
  UIAutoAlignRoot* get__UIAutoAlignRoot();
  Component* get__UserPicUploaderTools();
  SceneObject* get_CameraAxis();
  Camera* get_GroundRoomCamera();

  // These are searched for again when they are gone.
  Camera* GetUI2DCamera();
  Camera* get__UI2DCamera();
  Camera* GetUI3DCamera();
  Camera* GetUI3DCameraPlayer();
  Transform* GetUI3DCameraPlayerParent();
  GlobalUIParams* get_UISetting();
  void ReloadUISetting();

  /// The key of the network component; empty until scripts set one.
  std::string GetClientKey();
  // Ciphers with this key. They are null until there is one, and stay the same from then on, even if the key changes.
  DESHelper* GetDesHelp1();
  DESHelper* GetDesHelp2();
  DESHelper* GetDesHelp3();
  DESHelper* GetDesHelp4();

 private:
  Handle<ClientNetwork> m_ClientNetwork;
  Handle<Component> m_ClientLogin, m_UserPicUploaderTools;
  Handle<Camera> m_UI2dCamera, m_UI3dCamera, m_UI3dCameraPlayer, m_Ground3DCamera;
  Handle<EventCamera> m_UICameraScript;
  Handle<Transform> m_UI3dCameraPlayerParent;
  Handle<UIRoot> m_UIRoot;
  Handle<UIAutoAlignRoot> m_UIAutoAlignRoot;
  Handle<SceneObject> m_CameraAxis;
  Handle<GlobalUIParams> m_GlobalUIParams;
  Shared<DESHelper> m_WebActivity1Des, m_WebActivity2Des, m_WebActivity3Des, m_WebActivity4Des;
};

}  // namespace dance
