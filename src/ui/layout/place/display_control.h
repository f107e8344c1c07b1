// A column of items that scrolls with the finger, with a dot for each beside it. The values of the finger come from a
// SwipeValues on the same object. In a scene file:
//
//   {"class": "BoxCollider", "size": [200, 300, 0]}, {"class": "SwipeValues"},
//   {"class": "DisplayControl", "ItemObjs": ["@/List/1", "@/List/2"], "ItemBackSize": [0, 100], "ShowCount": 1,
//    "Dot": ["@dot.png", "@bright.png"], "DotRelativeCenterPos": [40, 300]}
//
// Items move and dots are drawn in the GUI's step of the frame.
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

  Items ItemObjs;               // those it begins with
  Handle<SceneObject> BackObj;  // lies on the selected item
  Vector2 ItemBackSize;         // how far the finger goes for a step to the side; from one item to the next
  std::vector<Shared<Texture>> Dot{2};  // the usual one, and that of the item in front
  Vector2 DotRelativeCenterPos;         // of the column of dots, in pixels from the upper left corner of the screen
  float FirstOffsetY = 0;               // of the first item when nothing is scrolled
  float ItemSpace = 0;
  bool CanSelect = false;  // for the scripts
  bool DebugShow = false;  // tells where the pointer is
  int m_nFirstIndex = -1;  // the item in front
  int ShowCount = 0;       // items that are seen at once; 0 for one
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
