// A grid that shows a long list with a few rows, which the script makes (see linked_item.h): what scrolls out of view on one
// side comes back on the other. It stands in a scrolling panel, sorts its children by their names, and in its script:
//
//   grid:Init(function() return #songs end, #rows)
//   grid:ChangeItemType(rows, #songs)
//
// While the list moves, rows only learn what they stand for. They get their data when it rests.
#pragma once
#include "ui/choice/ui_tab_crtl.h"
#include "ui/lists/grid/ui_grid.h"
#include "ui/lists/recycled/linked_item.h"

namespace dance {

class UILinkedGrid : public UIGrid {
  CLASS(UILinkedGrid, UIGrid)
 public:
  using GetItemShowCount = Callback<int()>;
  using FindItemHandle = Callback<bool(ILinkedItem itme)>;

  UILinkedGrid() { HOTFIX_NEW(); }

  LinkedItems itemList = make<List<ILinkedItem>>();  // in the order of their places
  GetItemShowCount GetShowCount;                     // how long the whole list is
  int MAX_SHOW_COUNT = 0;                            // a list with no more never moves its rows
  Handle<UITabCrtl> tabCtrl;                         // that of its object

  void Init(GetItemShowCount GetShowCount, int maxShowCount);
  /// Other rows, and how long the whole list is with them.
  void ChangeItemType(LinkedItems itemList, int listCount);
  void ClearMusicList();
  ILinkedItem FindItemByCondition(FindItemHandle handle);
  using UIGrid::Reposition;
  /// With so many of the whole list before the first row.
  void Reposition(int leftCount);

  void Update() override;

 protected:
  glm::vec2 scrolled() override;

 private:
  void OnListPanelMove(Ref<Vector3> offset, int nflag);
  void OnListSpringFinished();
  void ResetItemClickState(ILinkedItem item);

  int length() const { return GetShowCount ? std::max(0, GetShowCount()) : 0; }
  /// Gives the rows that have scrolled out of view to what has come into view.
  void follow();
  /// A step for each row and its place, until one changes the list. Answers whether none did.
  template <class Step>
  bool forRows(int from, int end, const Step& step);

  int before_ = 0;      // of the whole list, before the first row
  bool waits_ = false;  // rows have no data yet
  Vector3 panelPlace_;  // where it was in the last frame
};

}  // namespace dance
