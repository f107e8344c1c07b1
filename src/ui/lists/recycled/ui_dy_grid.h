// A long list of a few objects, in a row or a column: what scrolls out of view on one side comes back on the other, and the
// script fills it anew. In a scene file:
//
//   {"class": "UIDyGrid", "objClone": "@/Songs/Row", "objPanel": "@/Songs/List", "arrangement": "Vertical",
//    "heightCell": -80, "fixItemSize": 12}
//
// and in the script behind it:
//
//   grid.maxItemSize = #songs
//   grid.onUpdateData = function(song, row) show(grid.m_lstItems[row], songs[song + 1]) end
//   grid.reset = true
//
// With a cell size below 0 a list grows to the left, or down.
#pragma once
#include "engine/scene_object.h"
#include "widgets/panel.h"

namespace dance {

class UIDyGrid : public Component {
  CLASS(UIDyGrid, Component)
 public:
  NESTED_ENUM(UIDyGrid, Arrangement, Horizontal, Vertical);
  using OnMoved = Callback<void(int nIndex)>;
  using InitItem = Callback<void(SceneObject* objItem, int nIndex)>;
  using UpdateData = Callback<void(int nDataIndex, int objIndex)>;

  UIDyGrid() { HOTFIX_NEW(); }

  OnMoved onMoved;      // the first place that its objects stand for now; below 0 near the list's beginning
  InitItem onInitItem;  // a new object
  UpdateData onUpdateData;                 // which data an object has to show, and its number in m_lstItems
  bool reset = false;                      // asks for a new list in the next frame
  Handle<SceneObject> objClone, objPanel;  // the template, and what scrolls
  Handle<SceneObject> objBoxCollier;       // stretched over the whole list
  int fixItemSize = 8, maxItemSize = 100;  // its objects, and what they show
  int centerIndex = 2;                     // so many of them stay before the first that is seen
  Arrangement arrangement = Arrangement::Horizontal;
  float widthCell = 200, heightCell = 200;
  std::vector<Handle<SceneObject>> m_lstItems;  // in the order of their places

  /// Scrolls on by a cell, or back.
  void MoveIndex(bool bLeft);
  /// Makes its objects anew, and begins where the panel began.
  void Reset();

  void Start() override;
  void Update() override;

 private:
  Vector3 GetGridItemPos(int nIndex);
  void ClearItems();

  void begin();
  void measure(const UIDyGrid& original, const CloneMap& map);
  int axis() const { return arrangement == Arrangement::Horizontal ? 0 : 1; }
  float cell() const { return axis() == 0 ? widthCell : heightCell; }
  float panelPlace() const;
  void stretchCollider();
  /// Moves its objects on by so many places, and has them filled.
  void recycle(int places);
  /// Calls the script for one of its objects. Answers whether the list is still the same.
  template <class Call>
  bool tell(const Handle<SceneObject>& item, const Call& call);

  bool m_bStart = false;  // there is more to show than it has objects
  float m_fLastPanelPos = 0;
  Vector3 m_vBoxColliderPos, m_vPanelPos;
  Vector4 m_vPanelClip;
  Vector3 scrolled_;  // how far its original was when it was copied
  Handle<Panel> m_Panel;
  int m_nCurrIndex = 0, m_nLastIndex = 0;
  bool begun_ = false;
  int lists_ = 0;  // so many has it made
};

}  // namespace dance
