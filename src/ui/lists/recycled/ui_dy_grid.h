// A long list made of a few objects, in a row or a column: those that scroll out of view on one side come back on the other,
// and the script fills them again. In a scene file:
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

  OnMoved onMoved;      // gets the first object's place in the list, which is below 0 near the beginning
  InitItem onInitItem;  // called for each new object
  UpdateData onUpdateData;                 // gets an entry's number, and that of the object in m_lstItems which shows it
  bool reset = false;                      // requests a new list in the next frame
  Handle<SceneObject> objClone, objPanel;  // the template, and the panel that scrolls
  Handle<SceneObject> objBoxCollier;       // stretched over the whole list
  int fixItemSize = 8, maxItemSize = 100;  // the number of objects, and the length of the list
  int centerIndex = 2;                     // how many objects stay before the first visible one
  Arrangement arrangement = Arrangement::Horizontal;
  float widthCell = 200, heightCell = 200;
  std::vector<Handle<SceneObject>> m_lstItems;  // in list order

  /// Scrolls by one cell, forwards or back.
  void MoveIndex(bool bLeft);
  /// Makes new objects, and puts the panel back where it began.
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
  /// Moves the objects on by that many places, and has the script fill them.
  void recycle(int places);
  /// Calls the script for one of the objects. Returns whether the list is still the same afterwards.
  template <class Call>
  bool tell(const Handle<SceneObject>& item, const Call& call);

  bool m_bStart = false;  // the list has more entries than there are objects
  float m_fLastPanelPos = 0;
  Vector3 m_vBoxColliderPos, m_vPanelPos;
  Vector4 m_vPanelClip;
  Vector3 scrolled_;  // how far the original was scrolled when it was copied
  Handle<Panel> m_Panel;
  int m_nCurrIndex = 0, m_nLastIndex = 0;
  bool begun_ = false;
  int lists_ = 0;  // how many lists this grid has made; tell() notices a new one by it
};

}  // namespace dance
