// Shows its children as long as at least one of the watched objects is active. The watched objects report themselves.
#pragma once
#include "luahost/script_class.h"
#include "widgets/controls/button_sound.h"

namespace dance {

/// Messages tell it which objects to watch, and when one has appeared or vanished.
class UIObjectStateCheck : public Component {
  CLASS(UIObjectStateCheck, Component)
 public:
  NESTED_ENUM(UIObjectStateCheck, EUIObjectStateType, None, ENABLE_CHILD_WITH_STATE);
  UIObjectStateCheck() { HOTFIX_NEW(); }
  EUIObjectStateType FunctionType = EUIObjectStateType::None;
  std::vector<Handle<SceneObject>> m_listStatesObject;

 private:
  void AddUIStateObject(SceneObject* object);
  void OnUIStateObjectEnable(SceneObject* object);
  void OnUIStateObjectDisable(SceneObject* object);
  void showChildren(bool shown);
};

/// Reports that its object has appeared or vanished. Its script decides when, and to whom.
class ObjectStateReport : public LuaBehaviour {
  CLASS(ObjectStateReport, LuaBehaviour)
 public:
  std::string CheckStateObjectPath;
  Handle<SceneObject> m_CheckStateObject;
  bool m_Inited = false;
  void SendEnableDisableState(bool bEnable);
};

/// Changes the button sounds of everything below it, once each time SoundChange or NameChangeToLowerCase is set.
class ChangeButtonTriggerType : public Component {
  CLASS(ChangeButtonTriggerType, Component)
 public:
  ChangeButtonTriggerType() { HOTFIX_NEW(); }
  bool SoundChange = false, NameChangeToLowerCase = false;
  ButtonSoundTrigger SoundTriggerType = ButtonSoundTrigger::OnPress;
  void Update() override;
};

}  // namespace dance
