// A grid that shows a long list with a few rows, which the script makes (see linked_item.h). Rows that scroll out of view on
// one side come back on the other. The grid stands in a scrolling panel, and needs `sorted`: the script names the rows so
// that they sort in list order. In its script:
//
//   grid:Init(function() return #songs end, #rows)
//   grid:ChangeItemType(rows, #songs)
//
// While the list moves, rows are only told which entry they stand for. They get its data when the list comes to rest.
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

  LinkedItems itemList = make<List<ILinkedItem>>();  // in list order
  GetItemShowCount GetShowCount;                     // returns the length of the whole list
  int MAX_SHOW_COUNT = 0;                            // a list no longer than this never moves its rows
  Handle<UITabCrtl> tabCtrl;                         // the one on the same object

  void Init(GetItemShowCount GetShowCount, int maxShowCount);
  /// Replaces the rows. `listCount` is the length of the whole list that they show.
  void ChangeItemType(LinkedItems itemList, int listCount);
  void ClearMusicList();
  ILinkedItem FindItemByCondition(FindItemHandle handle);
  using UIGrid::Reposition;
  /// `leftCount` is how many entries come before the first row.
  void Reposition(int leftCount);

  void Update() override;

 protected:
  glm::vec2 scrolled() override;

 private:
  void OnListPanelMove(Ref<Vector3> offset, int nflag);
  void OnListSpringFinished();
  void ResetItemClickState(ILinkedItem item);

  int length() const { return GetShowCount ? std::max(0, GetShowCount()) : 0; }
  /// Reuses the rows that have scrolled out of view for the entries that have come into view.
  void follow();
  /// Calls `step` with each row and its number. Stops, and returns false, once a call has changed the list.
  template <class Step>
  bool forRows(int from, int end, const Step& step);

  int before_ = 0;      // entries before the first row
  bool waits_ = false;  // some rows still need their entry's data
  Vector3 panelPlace_;  // where the panel was in the last frame
};

}  // namespace dance
