/*
 * Binds list items to scene objects, and shows a beat's state on a row of the grid. InitUI comes
 * first: it sets the object and looks up its parts, which the other methods then switch on and
 * off. A row then gets its index, which also names its object, and its beat through Update. Parts
 * that the object lacks are skipped.
 */
#include "tools/battle/model/grid_item.h"

#include "engine/physics/collider.h"
#include "foundation/scene/scene_search.h"
#include "foundation/scene/tree_tools.h"
#include "tools/battle/model/beat_editor.h"
#include "widgets/sprites/sprite.h"

namespace dance {

void UIGridItem_CS::InitUI(SceneObject* itemCopy, SceneObject* parent, bool createNew) {
  HOTFIX(InitUI, itemCopy, parent, createNew);
  // Without createNew the item takes over the object it was given, so Destroy later destroys that
  // very object.
  m_itemGO = createNew ? TreeTools::AddCloneChild(parent, itemCopy, true) : itemCopy;
  if (createNew) SceneSearch::SetGameObjectVisibleState(m_itemGO, true);
  m_SelectedBack = TreeTools::FindChild(m_itemGO, "SelectedBack");
  // Runs last because derived items look for their own parts below m_itemGO.
  if (m_itemGO) InitOtherUI();
}
// The flag is stored first; the visible change is left to the virtual OnSetSelected, so a derived
// item can show its selection in another way.
void UIGridItem_CS::set_Selected(bool value) {
  HOTFIX(set_Selected, value);
  m_isSelected = value;
  OnSetSelected(value);
}
void UIGridItem_CS::OnSetSelected(bool isSelected) {
  HOTFIX(OnSetSelected, isSelected);
  if (m_SelectedBack) m_SelectedBack->SetActive(isSelected);
}
void UIGridItem_CS::SetEnabled(bool value) {
  HOTFIX(SetEnabled, value);
  // Only the box collider is switched, so the item stays visible. Without a collider nothing
  // happens.
  if (auto* box = m_itemGO ? m_itemGO->component<BoxCollider>() : nullptr) box->set_enabled(value);
}
void UIGridItem_CS::SetVisible(bool value) {
  HOTFIX(SetVisible, value);
  if (m_itemGO) m_itemGO->SetActive(value);
}
void UIGridItem_CS::SetItemObjName(std::string value) {
  HOTFIX(SetItemObjName, value);
  if (m_itemGO) m_itemGO->set_name(value);
}
void UIGridItem_CS::SetParent(SceneObject* parentObj) {
  HOTFIX(SetParent, parentObj);
  if (!parentObj || !m_itemGO) return;
  m_itemGO->setParent(parentObj, false);
  // Puts the item at the origin of its new parent, whatever its position was before.
  m_itemGO->get_transform()->set_localPosition({});
}
void UIGridItem_CS::Destroy() {
  HOTFIX(Destroy);
  if (!m_itemGO) return;
  m_itemGO->setParent(nullptr, false);
  // The handle is emptied before the object is destroyed, so a second Destroy and the other
  // methods find no object and do nothing.
  SceneObject::destroyAtOnce(std::exchange(m_itemGO, nullptr));
}

void DynEditorBeatLineItem::InitOtherUI() {
  HOTFIX(InitOtherUI);
  if (!m_itemGO) return;
  m_noteTag = TreeTools::FindChild(m_itemGO, "NoteTag");
  m_endTag = TreeTools::FindChild(m_itemGO, "EndTag");
  m_paramEvt = m_itemGO->component<MonoToScriptNoParamEvent>();
  // The icon is the sprite on the note tag itself, so hiding the tag hides the icon too.
  if (m_noteTag) m_noteIcon = m_noteTag->component<Sprite>();
  SetNoteTagVisibel(false);
  SetEndTagVisible(false);
}
void DynEditorBeatLineItem::SetItemIndex(int index) {
  HOTFIX(SetItemIndex, index);
  Super::SetItemIndex(index);
  // With a SubBeatMax of 4, index 8 gives 8 % 4 = 0 and so "beat8", while 9 gives 1 and
  // "subBeat9". The lower limit of 1 prevents a division by zero; every row is then a "beat".
  SetItemObjName((index % std::max(BeatEditor::SubBeatMax, 1) <= 0 ? "beat" : "subBeat") + std::to_string(index));
  if (m_paramEvt) m_paramEvt->SetProgramParam1(index);
}
void DynEditorBeatLineItem::Update(EditBeat* editBeat) {
  HOTFIX(Update, editBeat);
  // Must be stored before RefreshInputTagVisible, which reads it.
  m_beatData = editBeat;
  RefreshInputTagVisible();
  SetEndTagVisible(editBeat && editBeat->isSequenceEnd);
  SetNoteIcon(BeatEditor::GetNoteIconName(editBeat));
}
// Can be called alone after notes were added or removed, since the row shares the beat object.
void DynEditorBeatLineItem::RefreshInputTagVisible() {
  HOTFIX(RefreshInputTagVisible);
  if (m_beatData) SetNoteTagVisibel(m_beatData->hasInputNotes());
}
void DynEditorBeatLineItem::ClearData() {
  HOTFIX(ClearData);
  set_Selected(false);
  SetNoteTagVisibel(false);
  SetEndTagVisible(false);
}
void DynEditorBeatLineItem::SetNoteTagVisibel(bool value) {
  HOTFIX(SetNoteTagVisibel, value);
  if (m_noteTag) m_noteTag->SetActive(value);
}
void DynEditorBeatLineItem::SetEndTagVisible(bool value) {
  HOTFIX(SetEndTagVisible, value);
  if (m_endTag) m_endTag->SetActive(value);
}
void DynEditorBeatLineItem::SetNoteIcon(std::string iconName) {
  HOTFIX(SetNoteIcon, iconName);
  if (m_noteIcon) m_noteIcon->set_spriteName(iconName);
}

MEMBERS(UIGridItem_CS) {
  return {READONLY(itemGO), READONLY(itemIndex), PROPERTY(Selected), METHOD(InitUI), METHOD(SetItemIndex), METHOD(SetEnabled),
          METHOD(SetVisible), METHOD(SetItemObjName), METHOD(SetParent), METHOD(ClearData), METHOD(Destroy),
          HIDDEN(OnSetSelected), HIDDEN(InitOtherUI), HIDDEN_FIELD(m_itemGO), HIDDEN_FIELD(m_SelectedBack),
          HIDDEN_FIELD(m_isSelected), HIDDEN_FIELD(m_index), CONSTRUCTOR()};
}
// The BASE_CALL entries are the methods that both this class and its base define.
MEMBERS(DynEditorBeatLineItem) {
  return {METHOD(SetItemIndex), METHOD(Destroy), METHOD(Update), METHOD(RefreshInputTagVisible), METHOD(ClearData),
          METHOD(SetNoteTagVisibel), METHOD(SetEndTagVisible), METHOD(SetNoteIcon), HIDDEN(InitOtherUI),
          BASE_CALL(SetItemIndex), BASE_CALL(Destroy), BASE_CALL(ClearData), BASE_CALL(InitOtherUI), HIDDEN_FIELD(m_beatData),
          HIDDEN_FIELD(m_noteTag), HIDDEN_FIELD(m_endTag), HIDDEN_FIELD(m_noteIcon), HIDDEN_FIELD(m_paramEvt), CONSTRUCTOR()};
}

}  // namespace dance
