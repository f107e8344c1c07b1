// An item of a list that scripts fill, and the row that shows a beat of the battle editor's grid.
#pragma once
#include "luahost/mono_to_script.h"
#include "tools/battle/model/edit_beat.h"

namespace dance {

class Sprite;

/// Methods that need the item's object do nothing while there is none.
class UIGridItem_CS : public Object {
  CLASS(UIGridItem_CS, Object)
 public:
  UIGridItem_CS() { HOTFIX_NEW(); }

  /// With `createNew` it uses a copy of the template below the parent, otherwise the template itself.
  void InitUI(SceneObject* itemCopy, SceneObject* parent, bool createNew);

  Handle<SceneObject> get_itemGO() { HOTFIX(get_itemGO); return m_itemGO; }
  int get_itemIndex() { HOTFIX(get_itemIndex); return m_index; }
  virtual bool get_Selected() { HOTFIX(get_Selected); return m_isSelected; }
  virtual void set_Selected(bool value);
  virtual void SetItemIndex(int index) { HOTFIX(SetItemIndex, index); m_index = index; }
  /// Sets whether the item can be touched.
  virtual void SetEnabled(bool value);
  void SetVisible(bool value);
  void SetItemObjName(std::string value);
  void SetParent(SceneObject* parentObj);
  /// Not virtual: derived items have a ClearData of their own, which isn't called through this class.
  void ClearData() { HOTFIX(ClearData); }
  virtual void Destroy();

 protected:
  virtual void OnSetSelected(bool isSelected);
  /// Finds the parts of the object that a derived item needs.
  virtual void InitOtherUI() { HOTFIX(InitOtherUI); }

  Handle<SceneObject> m_itemGO, m_SelectedBack;
  bool m_isSelected = false;
  int m_index = 0;
};

class DynEditorBeatLineItem : public UIGridItem_CS {
  CLASS(DynEditorBeatLineItem, UIGridItem_CS)
 public:
  DynEditorBeatLineItem() { HOTFIX_NEW(); }

  /// Names the object "beat8" or "subBeat9", and makes its clicks pass on the index.
  void SetItemIndex(int index) override;
  void Destroy() override { HOTFIX(Destroy); Super::Destroy(); }

  void Update(EditBeat* editBeat);
  void RefreshInputTagVisible();
  /// Stops showing its beat, but keeps it.
  void ClearData();
  void SetNoteTagVisibel(bool value);
  void SetEndTagVisible(bool value);
  void SetNoteIcon(std::string iconName);

 protected:
  void InitOtherUI() override;

 private:
  Shared<EditBeat> m_beatData;
  Handle<SceneObject> m_noteTag, m_endTag;
  Handle<Sprite> m_noteIcon;
  Handle<MonoToScriptNoParamEvent> m_paramEvt;
};

}  // namespace dance
