// Scrolls a list: it stands beside a clipping panel and moves the contents, while the window that shows them stays in place.
// In a scene file:
//
//   {"class": "Panel", "clipping": "SoftClip", "clipRange": [0, 0, 400, 600]},
//   {"class": "UIDraggablePanel", "scale": [0, 1, 0]}
//
// The player drags it by its contents (see widgets/controls/drag_contents.h). When let go, it glides on and springs back inside
// its bounds. On the way it calls, in this order:
//
//   onPanelPress  onMoveReset  onDragBegin  onDragging...  onPanelPress  onDragFinished  onHitBorder
//   onSpringFinished
//
// and onPanelMove with each move. Each of them holds a single listener.
#pragma once
#include "engine/engine.h"
#include "ui/lists/panel/drag_motion.h"
#include "ui/lists/panel/panel_center.h"
#include "widgets/controls/drag_contents.h"
#include "widgets/controls/scroll_bar.h"
#include "widgets/events/springs.h"

namespace dance {

/// A script returns the offset that it wants instead of the given one, or nothing.
template <>
void Callback<void(Ref<Vector3>, int)>::run(const AnyCallback& known, const Ref<Vector3>& offset, const int& nFlag);

class UIDraggablePanel : public DragMotion, public DraggedByContents, public ScrollsBySpring {
  CLASS(UIDraggablePanel, DragMotion)
 public:
  NESTED_ENUM(UIDraggablePanel, ShowCondition, Always, OnlyIfNeeded, WhenDragging);
  using OnDragFinished = Callback<void()>;
  using OnDragBeginLimit = Callback<bool()>;
  using OnPanelPress = Callback<void(bool pressed)>;
  using OnHitBorder = Callback<void(Vector3 vDir)>;
  using DragCallback = Callback<void()>;
  using OnPanelMove = Callback<void(Ref<Vector3> offset, int nFlag)>;
  using OnMoveReset = Callback<void()>;
  /// What was done to keep the content inside.
  enum Restricted { InPlace = 0, Springs = 1, Moved = 2 };

  UIDraggablePanel() { HOTFIX_NEW(); }

  Vector3 OffsetMousePos;  // where the finger came down on the screen; once it is lifted, the way back to that place
  bool disableDragIfFits = false;
  Vector2 relativePositionOnReset;  // 0 to 1 on both axes
  bool repositionClipping = false;  // scrolls to relativePositionOnReset in the next frame
  Handle<ScrollBar> horizontalScrollBar, verticalScrollBar;
  ShowCondition showScrollBars = ShowCondition::OnlyIfNeeded;
  bool ResetPosWhenLessThanOnePage = true;
  bool RestrictBoundsOnFinished = true;

  OnDragFinished onDragFinished;      // the finger has let go
  OnDragBeginLimit onDragBeginLimit;  // returns whether the panel may be dragged now
  OnPanelPress onPanelPress;          // the finger came down or let go, even if the panel can't move
  OnDragFinished onSpringFinished;    // a glide has come to rest
  OnHitBorder onHitBorder;            // called before onSpringFinished, if the glide went beyond a border
  DragCallback onDragBegin, onDragging;
  OnPanelMove onPanelMove;  // gets 1 and the offset, which it may change; 0 and no offset while the content is outside
  OnMoveReset onMoveReset;

  bool SetBoundsInUI = false;  // uses BoundsManual instead of measuring the content
  Bounds BoundsManual;
  bool SetArrow = false;  // with disableDragIfFits: the arrows turn grey when everything is visible
  Handle<Widget> Arrow1, Arrow2;
  Color Arrow1Color{1, 1, 1}, Arrow2Color{1, 1, 1}, FitsColor{0.5f, 0.5f, 0.5f};

  bool IsMoving();
  bool get_IsPressed();
  float get_ScrollValue();
  void set_ScrollValue(float value);
  Panel* get_panel();
  /// The bounds of the content, in the panel object's space.
  Bounds get_bounds();
  void SetBoundsCalcManual(bool bValue);
  void SetBoundsManual(Vector3 vMin, Vector3 vMax);
  void ReCalculatedBound();
  /// Whether the content is larger than the window.
  bool get_shouldMoveHorizontally();
  bool get_shouldMoveVertically();
  /// Whether the player can move the content: always, unless disableDragIfFits is set and all of it is visible. Also colours
  /// the arrows.
  bool get_shouldMove();
  Vector3 get_currentMomentum();
  void set_currentMomentum(Vector3 value);

  /// How far the content has moved under its window. A list that was moved together with its window has not scrolled.
  glm::vec3 scrolled() const;
  void ResetPositionToInit();
  void ResetPositionToInit(Vector3 position);
  void ResetPosition();

  /// How far the content has to move to be back inside, along the axes on which it can be dragged.
  glm::vec3 wayInside();
  /// Brings the content back inside. If it springs there, `dir` receives the offset. These return a Restricted.
  int RestrictWithinBounds(bool instant, Out<Vector3> dir);
  int RestrictWithinBounds(bool instant, bool recalculateBounds);
  /// Brings the content's edge to the window's, however short the content is.
  int RestrictWithoutBoundsV(bool instant, bool toTop);
  int RestrictWithoutBoundsH(bool instant, bool toLeft);
  int OnMoveFinished(bool bSpringMove);

  void DisableSpring();
  bool isSpring();
  void UpdateScrollbars(bool recalculateBounds);
  float CalculateVerticalValue();
  /// Scrolls to a place, 0 to 1 on both axes, by moving the content, or with `updateScrollbars` the window.
  void SetDragAmount(float x, float y, bool updateScrollbars);
  void MoveRelative(Vector3 relative);
  /// Springs by that offset.
  void Move(Vector3 vOffset);

  void Press(bool pressed) override;
  void Drag(Vector2 delta) override;
  void Scroll(float delta) override;

  void Awake() override;
  void Start() override;
  void LateUpdate() override;
  void OnDisable() override;
  void onSpringStep() override { UpdateScrollbars(false); }
  bool onSpringEnd(bool springs) override { return OnMoveFinished(springs) == Springs; }

 private:
  void OnHorizontalBar(ScrollBar* bar);
  void OnVerticalBar(ScrollBar* bar);
  void MoveAbsolute(Vector3 absolute);
  void OnFinished();
  void InitRecordValue();
  int ShouldResetPos();

  /// Calls a listener. The list goes on even if that fails.
  template <class Listener, class... A>
  void tell(const Listener& listener, const A&... what) {
    if (listener) guardCallback(*this, [&] { listener(what...); });
  }
  void restore(Vector3 position);
  void springBy(glm::vec3 way);
  /// `edge` is left, top, right or bottom, counted from 0.
  int alignEdge(bool instant, int edge);
  void beginAs(const UIDraggablePanel& original, const CloneMap& map);
  glm::vec4 windowMoved() const;
  void fadeBars(float seconds);
  void followBars();

  Handle<PanelCenter> mCenterObject;
  Handle<Transform> mTrans;
  bool mWaitDragBegin = false;
  bool mCalculatedBounds = false;
  bool mShouldMove = false;
  bool mIgnoreCallbacks = false;  // true while the panel itself moves the scroll bars
  unsigned mTouches = 0;
  bool bSpringFinished = false;  // despite the name: it is gliding
  bool bNeedWithinBounds = false;
  bool hitTold_ = false;  // the pager knows that the content is beyond a border
  Vector3 vDir;
  bool mBoundsCalculateManual = false;
  Vector3 m_initPos;
  Vector4 m_initClipRange;
  Vector3 m_initSpringPanelPos;
  bool m_InitRecordValue = false;
  bool copied_ = false;  // this is the copy of a panel that had started, and had moved this far:
  glm::vec3 scrolled_{0};
  glm::vec4 windowMoved_{0};
};

}  // namespace dance
