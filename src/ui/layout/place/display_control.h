// A column of items that scrolls with the finger, with a dot for each beside it. A SwipeValues on the same object says how far
// the column is scrolled. In a scene file:
//
//   {"class": "BoxCollider", "size": [200, 300, 0]}, {"class": "SwipeValues"},
//   {"class": "DisplayControl", "ItemObjs": ["@/List/1", "@/List/2"], "ItemBackSize": [0, 100], "ShowCount": 1,
//    "Dot": ["@dot.png", "@bright.png"], "DotRelativeCenterPos": [40, 300]}
//
// Items are moved and dots are drawn in OnGUI.
#pragma once
#include "engine/drawing/texture.h"
#include "engine/scene_object.h"
#include "widgets/controls/swipe_values.h"

namespace dance {

class DisplayControl : public Component {
  CLASS(DisplayControl, Component)
 public:
  using Items = std::vector<Handle<SceneObject>>;

  DisplayControl() { HOTFIX_NEW(); }

  Items ItemObjs;               // the items at the start, to which scripts can add others
  Handle<SceneObject> BackObj;  // the highlight, which is put on the selected item
  Vector2 ItemBackSize;         // x: how far a finger drags for a step sideways; y: the distance from one item to the next
  std::vector<Shared<Texture>> Dot{2};  // the usual dot, and the one for the first visible item
  Vector2 DotRelativeCenterPos;         // the centre of the column of dots, in pixels from the screen's upper left corner
  float FirstOffsetY = 0;               // where the first item is when nothing is scrolled
  float ItemSpace = 0;
  bool CanSelect = false;  // used by scripts only
  bool DebugShow = false;  // shows the pointer's coordinates beside it
  int m_nFirstIndex = -1;  // the first visible item
  int ShowCount = 0;       // how many items are visible at once; 0 for one
  bool m_bPressed = false;

  void SetPress(bool pressed);
  int get_Count();
  int get_FirstIndex();
  void SetSelect(int index);
  void AddItemObj(SceneObject* object);
  void DelItemByIndex(int index);
  void DelItemObj(SceneObject* object);
  void ClearObjItem();

  void Awake() override;
  void OnGUI() override;

 private:
  void Init();
  void drawDots(int front);
  void placeItems(float scrolled);

  Handle<SwipeValues> m_SwipControlXY;
  Items m_lstItema;
  int m_nSelectIndex = 0;
  bool begun_ = false;
};

}  // namespace dance
