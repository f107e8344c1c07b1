// Turns a scrolling panel into a pager: after each drag the item nearest to the middle moves there, and scripts are told its
// number. It belongs on the object that holds the items, beside the UIGrid if there is one.
#pragma once
#include "engine/scene_object.h"
#include "ui/lists/panel/panel_center.h"

namespace dance {

class UIDraggablePanel;
class UIGrid;

class UICenterOnChild : public PanelCenter {
  CLASS(UICenterOnChild, PanelCenter)
 public:
  using OnMoveFinished = Callback<void(int iPageIndex)>;

  UICenterOnChild() { HOTFIX_NEW(); }

  bool Forward = false;  // a drag goes on to the next item in its direction
  int CenterIndex = 0;
  Vector3 OffsetPos;              // only recorded and restored by UIAutoAlign
  Handle<SceneObject> MsgTarget;  // is told when a page has arrived
  std::string FunName;
  Handle<SceneObject> MsgHitObj;  // is told when the player drags beyond an end
  std::string HitFunName;
  bool NeedRecenter = true;                       // false: only reports the nearest item, and moves nothing
  Handle<SceneObject> TopPageBtn, BottomPageBtn;  // buttons to the first page, and to the last
  bool CanHidePageBtn = true;
  bool RecenterUseSelfPos = false;
  bool needPageIndex = false;  // centres an item even while the panel springs
  OnMoveFinished onMoveFinished;

  SceneObject* get_centeredObject();
  void Recenter(bool bForceStopSpring) override;
  void HitPanel(bool bFront) override;
  void UpdateMovePageBtn();
  void MovePageTop();
  void MovePageBottom();
  void MovePagePrevious();
  void MovePageNext();
  /// Lets the panel spring to that item.
  void MoveIndex(int nIndex);
  void ImmediateMoveIndex(int nIndex);

  void Awake() override;
  void OnEnable() override;

 private:
  void MoveToTargetIndex(int targetIndex);
  void OnDragFinished();
  void FinishSpritePos();
  void goOn(const UICenterOnChild& original, const CloneMap& map);

  int beside(int way) const { return saturate<int>(double(CenterIndex) + way); }
  std::vector<Handle<Transform>> items() const;
  glm::vec3 middle() const;
  /// Where the panel has to be for an item to stand in the middle.
  glm::vec3 placeFor(Transform& item, bool alongZ) const;
  /// The same for the neighbour that the drag was heading for, or for the item itself if there is none.
  glm::vec3 placeAhead(const Transform& item, int index) const;
  void spring(const glm::vec3& place);
  void tell(const Handle<SceneObject>& whom, const std::string& function, int index) const;

  Handle<UIDraggablePanel> mDrag;
  Handle<SceneObject> mCenteredObject;
  Handle<UIGrid> m_Grid;
  bool bNotInEditor = false;
};

/// Receives the clicks of a page button.
class UIGridPageEvent : public Component {
  CLASS(UIGridPageEvent, Component)
 public:
  UIGridPageEvent() { HOTFIX_NEW(); }
  Handle<UICenterOnChild> UICenterOnChildScript;
  void MovePageTop();
  void MovePageBottom();
};

}  // namespace dance
