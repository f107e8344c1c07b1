// An endless row of items that the player turns with the finger. They stand in cells around the origin. An item that leaves the
// row at one end comes back at the other, and the middle item is the current one. In a scene file, above the items:
//
//   {"class": "DraggableLoopPanel", "cellWidth": 200, "cellScaleCount": 2, "msgTarget": "@/Shop", "funcName": "OnItem"}
//
// Its script class starts it, and carries out the moves that dragState asks for. DraggableLoopContents, on an item, passes the
// item's touches on to the panel.
#pragma once
#include "luahost/lua_behaviour_update.h"
#include "ui/motion/tweens/ui_tweener.h"

namespace dance {

class DraggableLoopPanel : public LuaBehaviourUpdate {
  CLASS(DraggableLoopPanel, LuaBehaviourUpdate)
 public:
  NESTED_ENUM(DraggableLoopPanel, Arrangement, Horizontal, Vertical);
  NESTED_ENUM(DraggableLoopPanel, DragState, Begin, Moving, End, Invalid, Instant);
  using OnDragFinished = Callback<void()>;

  DraggableLoopPanel() { HOTFIX_NEW(); }

  Arrangement arrangement = Arrangement::Horizontal;
  float moveSpeed = 1;      // how far the items move for each unit dragged
  float criticalSpeed = 1;  // a faster flick turns by one item, however short it is
  bool sorted = false;      // by name
  int cellWidth = 200, cellHeight = 200;
  int cellScaleCount = 0;  // items shrink over this many cells from the middle on
  float cellScale = 0.2f;  // by this much per cell
  Handle<SceneObject> msgTarget;
  std::string funcName;  // the target's function that gets the current index
  OnDragFinished onDragFinished, onSpringFinished;

  // The current state, which the script class reads and changes.
  bool mStarted = false, repositionNow = false;
  int currIndex = 0;
  Handle<SceneObject> objCurrObject;
  Shared<List<Handle<Transform>>> lstTrans = make<List<Handle<Transform>>>();
  Shared<List<Vector3>> lstScales = make<List<Vector3>>();  // the scale that each item has in the middle of the row
  float clipRange = 0, clipHalf = 0;                        // the length of the ring, and half of it
  float pressTime = 0;
  Vector2 vDragAccumulate;
  // The move that MoveIndexMulti or MoveIndexInstant has asked the script class for.
  DragState dragState = DragState::Invalid;
  Vector2 dragDelta, dragSpeed{30, 30};

  int get_CurrIndex();
  void set_CurrIndex(int value);
  Handle<SceneObject> get_CurrObject();
  Shared<List<Handle<Transform>>> get_TransList();

  /// Finds the items.
  void Init();
  /// Puts them into their cells.
  void Reposition();
  void OnPress(bool pressed);
  void OnDrag(Vector2 delta);
  /// Moves one step towards an item.
  void MoveIndex(int iIndex);
  void MoveIndexMulti(int iIndex, bool instant);
  void MoveIndexInstant(Vector2 delta);
  static int SortByName(Transform* a, Transform* b);

 protected:
  std::string GetLuaScript() override;

 private:
  void MoveIndexGradual(Vector2 delta);
  void MoveIndexInstantImpl(Vector2 delta);
  void OnReleaseTween(float fSpeed, float delta);
  void StoreCurrIndex(Transform* t);
  void SendMainIndexMsg();
  void OnTweenFinished(UITweener* tween);

  // Places along the row, and cells counted from its middle.
  bool across() const { return arrangement == Arrangement::Horizontal; }
  float cell() const { return float(across() ? cellWidth : cellHeight); }
  float along(Vector2 v) const { return across() ? v.x : v.y; }
  Vector2 alongBy(float way) const { return across() ? Vector2{way, 0} : Vector2{0, way}; }
  void measureRing();
  float wrapped(float place) const;
  int cellAt(float place) const;
  float scaleOf(int index) const;
  float scaleAt(float place) const;
  Vector3 baseScale(int item) const;
  void place(Transform& item, float place) const;
};

}  // namespace dance
