/*
 * Shows or hides children according to messages from watched objects, and changes button sounds in
 * bulk. ObjectStateReport sends its messages by name to the object that holds a
 * UIObjectStateCheck, which decides whether its children stay visible. The table at the end
 * declares classes whose behaviour lies in scripts.
 */
#include "ui/motion/object_states.h"

#include "ui/textures/ui_texture.h"

namespace dance {

void UIObjectStateCheck::showChildren(bool shown) {
  // Walks a copy made of handles, because SetActive may run code that adds, removes or destroys
  // children.
  for (const Handle<SceneObject> child : std::vector<Handle<SceneObject>>(owner().children().begin(), owner().children().end()))
    if (child) child->SetActive(shown);
}
void UIObjectStateCheck::AddUIStateObject(SceneObject* object) {
  HOTFIX(AddUIStateObject, object);
  const auto same = [object](auto& each) { return each.get() == object; };
  // Null and objects already in the list are ignored, so reporting twice does no harm.
  if (object && std::ranges::none_of(m_listStatesObject, same)) m_listStatesObject.push_back(object);
}
void UIObjectStateCheck::OnUIStateObjectEnable(SceneObject* object) {
  HOTFIX(OnUIStateObjectEnable, object);
  // One active object is enough, so the list needn't be searched here.
  if (object && FunctionType == EUIObjectStateType::ENABLE_CHILD_WITH_STATE) showChildren(true);
}
void UIObjectStateCheck::OnUIStateObjectDisable(SceneObject* object) {
  HOTFIX(OnUIStateObjectDisable, object);
  if (!object || FunctionType != EUIObjectStateType::ENABLE_CHILD_WITH_STATE) return;
  // Destroyed objects must go first, since the next line uses each handle without testing it.
  std::erase_if(m_listStatesObject, [](auto& each) { return !each; });
  // If two of three watched objects have vanished, the third keeps the children visible. A parent
  // that is hidden counts as well, because the state in the hierarchy is asked for.
  if (std::ranges::none_of(m_listStatesObject, [](auto& each) { return each->get_activeInHierarchy(); })) showChildren(false);
}

void ObjectStateReport::SendEnableDisableState(bool bEnable) {
  HOTFIX(SendEnableDisableState, bEnable);
  // These strings must match the method names listed in the members of UIObjectStateCheck;
  // renaming one side alone breaks the link.
  if (m_CheckStateObject) m_CheckStateObject->send(bEnable ? "OnUIStateObjectEnable" : "OnUIStateObjectDisable", &owner());
}

void ChangeButtonTriggerType::Update() {
  HOTFIX(Update);
  if (!SoundChange && !NameChangeToLowerCase) return;
  for (auto* sound : owner().componentsBelow<ButtonSound>(true)) {
    // The sound on this object itself keeps its settings.
    if (&sound->owner() == &owner()) continue;
    if (SoundChange) sound->trigger = SoundTriggerType;
    if (NameChangeToLowerCase)
      std::ranges::transform(sound->audioClipPKG, sound->audioClipPKG.begin(),
                             [](char c) { return c >= 'A' && c <= 'Z' ? char(c + 'a' - 'A') : c; });
  }
  // Both flags work as triggers: resetting them makes the next updates return at once.
  SoundChange = NameChangeToLowerCase = false;
}

MEMBERS(UIObjectStateCheck) {
  return {FIELD(FunctionType), FIELD(m_listStatesObject), HIDDEN(AddUIStateObject), HIDDEN(OnUIStateObjectEnable),
          HIDDEN(OnUIStateObjectDisable), HOST_CONSTRUCTOR};
}
MemberList ObjectStateReport::members() {
  return {FIELD(CheckStateObjectPath), FIELD(m_CheckStateObject), FIELD(m_Inited), METHOD(SendEnableDisableState)};
}
MEMBERS(ChangeButtonTriggerType) {
  return {FIELD(SoundChange), FIELD(NameChangeToLowerCase), FIELD(SoundTriggerType), HIDDEN(Update), HOST_CONSTRUCTOR};
}

// UIObjectState takes its fields and SendEnableDisableState from ObjectStateReport. The other two
// list their fields with default values.
static const ScriptClass screens[] = {
    {.name = "UIObjectState", .base = extends<ObjectStateReport>()},
    // Only their scripts use these fields.
    {.name = "UIRandomTexture", .fields = {{"TextureName", std::vector<std::string>()}, {"m_Texture", Handle<UITexture>()}}},
    {.name = "TweenFinishEvent",
     .fields = {{"AlphaDelay", 0.5f}, {"AlphaTime", 0.5f}, {"AlphaFrom", 1.f}, {"AlphaTo", 0.f}, {"ScaleDelay", 0.f},
                {"ScaleTime", 0.f}, {"ScaleTo", Vector3(1, 1, 1)}, {"MoveTime", 0.5f}, {"MoveDelay", 0.5f}, {"MoveFrom", Vector3()},
                {"MoveTo", Vector3()}, {"RotTime", 1.f}, {"RotFrom", Quaternion()}, {"RotTo", Quaternion()}}},
};

}  // namespace dance
