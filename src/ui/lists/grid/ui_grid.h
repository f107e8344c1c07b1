// Puts its children into cells, line by line. In a scene file:
//
//   {"class": "UIGrid", "arrangement": "Vertical", "cellWidth": 300, "cellHeight": 80, "maxPerLine": 1}
//
// Inside a scrolling panel its few children can stand for a long list: they stay in view while the panel scrolls, and tell by
// their numbers what they have to show.
#pragma once
#include "engine/scene_object.h"

namespace dance {

class Panel;
class PanelCenter;
class UIDraggablePanel;

class UIGrid : public Component {
  CLASS(UIGrid, Component)
 public:
  NESTED_ENUM(UIGrid, Arrangement, Horizontal, Vertical);  // a row after the other, or a column
  NESTED_ENUM(UIGrid, Alignment, LeftOrTop, Center, RightOrTop);
  using Items = Shared<List<Handle<Transform>>>;

  UIGrid() { HOTFIX_NEW(); }

  Arrangement arrangement = Arrangement::Horizontal;
  Alignment mAlign = Alignment::LeftOrTop;
  int maxPerLine = 0;  // 0: all in one line
  float cellWidth = 200, cellHeight = 200;
  float tweenTime = 0, tweenDelay = 0;  // for the scripts
  bool repositionNow = false;           // asks for it in the next frame
  bool sorted = false;
  bool hideInactive = true;
  bool mStringSort = false, reversedOrder = false;
  bool centerByClip = true;
  float maxSizeCenterAlgin = 0;    // for the scripts
  std::string IgnoreChildNameKey;  // children with it in their names are left alone
  float mDefalutFirstX = 0, mDefalutFirstY = 0;
  bool ChildAlwaysShowInView = false;
  int VirtualTotalChildCount = 0;

  int get_ChildShowInViewLeftCount();
  void set_ChildShowInViewLeftCount(int value);
  Transform* get_CachedTrans();
  Panel* get_CachedPanel();
  UIDraggablePanel* get_CachedDragPanel();
  /// The children that have a cell, in their order.
  Items get_TransList();
  void SetChildAlwaysShowInView(bool bValue);
  void SetChildShowInViewLeftCount(int iVirtualTotalCount, int iLeftCount);

  virtual void Reposition();
  void ReBuildList();
  int SortByName(Transform* a, Transform* b);
  static int SortByString(Transform* a, Transform* b);
  /// By the codes of so many characters.
  static int Compare(std::u16string szA, std::u16string szB, int nLen);

  /// How much room so many items take, each of them perhaps a grid of its own.
  void CalculateVirtualBounds(int iMaxChildCount, int iChildGridCellCount, Out<Vector3> vMin,
                              Out<Vector3> vMax, UIGrid* ChildGrid);
  int GetFirstDisplayIndex(bool bFromLeftCount);
  int GetCurPageIndex(bool startAtZero);
  /// These count from 1; 0 for none.
  int GetObjectIndex(std::string ObjectName);
  int GetObjectIndex(SceneObject* Obj);
  /// This one counts from 0.
  Transform* GetChildTransByIndex(int index);

  void Awake() override;
  void OnEnable() override;
  void Start() override;
  void Update() override;

 protected:
  void layOut();
  /// How far the items have moved on to stay in view.
  virtual glm::vec2 scrolled();

  const Items lstTrans = make<List<Handle<Transform>>>();
  Vector3 InitPos;  // of the scrolling panel

 private:
  glm::vec2 centered(int inLine, int lines);
  int cellsPassed(float way, float cell) const;

  int test = 0;  // items before the first that is seen
  bool mStarted = false;
  int settles_ = 0;  // frames in which items that it was laid out with may go
  Handle<Panel> mPanel;
  Handle<UIDraggablePanel> mDragPanel;
  Handle<PanelCenter> mCenterChild;
  bool begun_ = false;  // or that of which it is a copy
};

}  // namespace dance
