// Puts its children into cells, line by line. In a scene file:
//
//   {"class": "UIGrid", "arrangement": "Vertical", "cellWidth": 300, "cellHeight": 80}
//
// Inside a scrolling panel a few children can stand for a long list: with ChildAlwaysShowInView, each Reposition moves them
// back into view, and GetFirstDisplayIndex tells which entry the first of them has to show.
#pragma once
#include "engine/scene_object.h"

namespace dance {

class Panel;
class PanelCenter;
class UIDraggablePanel;

class UIGrid : public Component {
  CLASS(UIGrid, Component)
 public:
  NESTED_ENUM(UIGrid, Arrangement, Horizontal, Vertical);  // row by row, or column by column
  NESTED_ENUM(UIGrid, Alignment, LeftOrTop, Center, RightOrTop);
  using Items = Shared<List<Handle<Transform>>>;

  UIGrid() { HOTFIX_NEW(); }

  Arrangement arrangement = Arrangement::Horizontal;
  Alignment mAlign = Alignment::LeftOrTop;
  int maxPerLine = 0;  // 0: all in one line
  float cellWidth = 200, cellHeight = 200;
  float tweenTime = 0, tweenDelay = 0;  // used by scripts only
  bool repositionNow = false;           // requests a Reposition in the next frame
  bool sorted = false;
  bool hideInactive = true;
  bool mStringSort = false, reversedOrder = false;
  bool centerByClip = true;
  float maxSizeCenterAlgin = 0;    // used by scripts only
  std::string IgnoreChildNameKey;  // children with this in their names are left alone
  float mDefalutFirstX = 0, mDefalutFirstY = 0;
  bool ChildAlwaysShowInView = false;
  int VirtualTotalChildCount = 0;

  int get_ChildShowInViewLeftCount();
  void set_ChildShowInViewLeftCount(int value);
  Transform* get_CachedTrans();
  Panel* get_CachedPanel();
  UIDraggablePanel* get_CachedDragPanel();
  /// The children that have a cell, in the order of the cells.
  Items get_TransList();
  void SetChildAlwaysShowInView(bool bValue);
  void SetChildShowInViewLeftCount(int iVirtualTotalCount, int iLeftCount);

  virtual void Reposition();
  void ReBuildList();
  int SortByName(Transform* a, Transform* b);
  static int SortByString(Transform* a, Transform* b);
  /// Compares the first `nLen` characters by their codes.
  static int Compare(std::u16string szA, std::u16string szB, int nLen);

  /// Calculates the room that a list of `iMaxChildCount` items takes. Each item can be a grid of its own.
  void CalculateVirtualBounds(int iMaxChildCount, int iChildGridCellCount, Out<Vector3> vMin,
                              Out<Vector3> vMax, UIGrid* ChildGrid);
  int GetFirstDisplayIndex(bool bFromLeftCount);
  int GetCurPageIndex(bool startAtZero);
  /// Return the object's number, from 1; 0 if it has no cell.
  int GetObjectIndex(std::string ObjectName);
  int GetObjectIndex(SceneObject* Obj);
  /// `index` counts from 0, unlike the numbers above.
  Transform* GetChildTransByIndex(int index);

  void Awake() override;
  void OnEnable() override;
  void Start() override;
  void Update() override;

 protected:
  void layOut();
  /// How far the items have been moved along with the scrolling, to stay in view.
  virtual glm::vec2 scrolled();

  const Items lstTrans = make<List<Handle<Transform>>>();
  Vector3 InitPos;  // where the scrolling panel was at first

 private:
  glm::vec2 centered(int inLine, int lines);
  int cellsPassed(float way, float cell) const;

  int test = 0;  // how many items stay before the first visible one
  bool mStarted = false;
  int settles_ = 0;  // for how many more frames it looks for destroyed items
  Handle<Panel> mPanel;
  Handle<UIDraggablePanel> mDragPanel;
  Handle<PanelCenter> mCenterChild;
  bool begun_ = false;  // this grid has started, or the original of this copy had
};

}  // namespace dance
