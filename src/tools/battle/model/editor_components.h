// Components for the objects in the battle chart editor's scene. Scripts decide how notes react to a finger.
#pragma once
#include "tools/battle/model/edit_beat.h"

namespace dance {

/// On the object of a note.
class DynDanceBattleEditorNoteEvent : public Component {
  CLASS(DynDanceBattleEditorNoteEvent, Component)
 public:
  DynDanceBattleEditorNoteEvent() { HOTFIX_NEW(); }

  Shared<EditNote> editNote;
  Handle<SceneObject> slideArrow;  // only slide notes have one

  void Start() override { HOTFIX(Start); m_isSelected = false; }
  void Update() override { HOTFIX(Update); }
  void OnPress(bool isPressed) { HOTFIX(OnPress, isPressed); m_isPressed = isPressed; }
  void OnClick() { HOTFIX(OnClick); }
  void OnDoubleClick() { HOTFIX(OnDoubleClick); }
  void OnSelect(bool selected) { HOTFIX(OnSelect, selected); }
  void OnDrag(Vector2 delta) { HOTFIX(OnDrag, delta); }
  void ForceSelected() { HOTFIX(ForceSelected); OnSelect(true); }
  /// Brings an angle of more than a full turn back by one turn, and limits the result to a full turn.
  int ClampAngle(int angle);

 private:
  bool m_isSelected = false, m_isPressed = false;
};

class DynDanceBattleEditorEvent : public Component {
  CLASS(DynDanceBattleEditorEvent, Component)
 public:
  DynDanceBattleEditorEvent() { HOTFIX_NEW(); }
  void Start() override { HOTFIX(Start); }
  void Update() override { HOTFIX(Update); }

 private:
  bool m_isKeyDown = false;
};

}  // namespace dance
