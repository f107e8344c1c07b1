// Scrolls a list: stands beside a clipping panel and moves its contents, while the window that shows them stays in its place.
// In a scene file:
//
//   {"class": "Panel", "clipping": "SoftClip", "clipRange": [0, 0, 400, 600]},
//   {"class": "UIDraggablePanel", "scale": [0, 1, 0]}
//
// The player drags it by its contents (see widgets/controls/drag_contents.h). Let go, it glides on and springs back inside its
// bounds. On the way it calls, in this order:
//
//   onPanelPress  onMoveReset  onDragBegin  onDragging...  onPanelPress  onDragFinished  onHitBorder
//   onSpringFinished
//
// and onPanelMove with each move. Every one of them holds one listener.
#pragma once
#include "engine/engine.h"
#include "ui/lists/panel/drag_motion.h"
#include "ui/lists/panel/panel_center.h"
#include "widgets/controls/drag_contents.h"
#include "widgets/controls/scroll_bar.h"
#include "widgets/events/springs.h"

namespace dance {

/// A script answers the offset that it wants in place of the one it got, or nothing.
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
  /// What became of content that was to be kept inside.
  enum Restricted { InPlace = 0, Springs = 1, Moved = 2 };

  UIDraggablePanel() { HOTFIX_NEW(); }

  Vector3 OffsetMousePos;  // where the finger came down on the screen; once it is up, less where it let go
  bool disableDragIfFits = false;
  Vector2 relativePositionOnReset;  // 0 to 1 on both axes
  bool repositionClipping = false;  // asks for that place in the next frame
  Handle<ScrollBar> horizontalScrollBar, verticalScrollBar;
  ShowCondition showScrollBars = ShowCondition::OnlyIfNeeded;
  bool ResetPosWhenLessThanOnePage = true;
  bool RestrictBoundsOnFinished = true;

  OnDragFinished onDragFinished;      // let go
  OnDragBeginLimit onDragBeginLimit;  // may it be dragged now?
  OnPanelPress onPanelPress;          // also while it can't move
  OnDragFinished onSpringFinished;    // a glide has come to rest
  OnHitBorder onHitBorder;            // and has been beyond a border
  DragCallback onDragBegin, onDragging;
  OnPanelMove onPanelMove;  // 1 and the offset, which may be changed; 0 and nothing while the content is outside
  OnMoveReset onMoveReset;

  bool SetBoundsInUI = false;  // BoundsManual holds
  Bounds BoundsManual;
  bool SetArrow = false;  // the arrows turn grey when everything is seen
  Handle<Widget> Arrow1, Arrow2;
  Color Arrow1Color{1, 1, 1}, Arrow2Color{1, 1, 1}, FitsColor{0.5f, 0.5f, 0.5f};

  bool IsMoving();
  bool get_IsPressed();
  float get_ScrollValue();
  void set_ScrollValue(float value);
  Panel* get_panel();
  /// Of the content, in the panel object's space.
  Bounds get_bounds();
  void SetBoundsCalcManual(bool bValue);
  void SetBoundsManual(Vector3 vMin, Vector3 vMax);
  void ReCalculatedBound();
  /// Is there more than the window shows?
  bool get_shouldMoveHorizontally();
  bool get_shouldMoveVertically();
  bool get_shouldMove();
  Vector3 get_currentMomentum();
  void set_currentMomentum(Vector3 value);

  /// How far the content has gone under its window, which stays. A list that was moved with its window has not scrolled.
  glm::vec3 scrolled() const;
  void ResetPositionToInit();
  void ResetPositionToInit(Vector3 position);
  void ResetPosition();

  /// The way that would bring the content back inside, on the axes that may move.
  glm::vec3 wayInside();
  /// Brings the content back inside: `dir` is the way that it springs. These answer a Restricted.
  int RestrictWithinBounds(bool instant, Out<Vector3> dir);
  int RestrictWithinBounds(bool instant, bool recalculateBounds);
  /// Brings the content's edge to the window's, however much of it there is.
  int RestrictWithoutBoundsV(bool instant, bool toTop);
  int RestrictWithoutBoundsH(bool instant, bool toLeft);
  int OnMoveFinished(bool bSpringMove);

  void DisableSpring();
  bool isSpring();
  void UpdateScrollbars(bool recalculateBounds);
  float CalculateVerticalValue();
  /// Scrolls to a place, 0 to 1 on both axes: moves the content, or else the window.
  void SetDragAmount(float x, float y, bool updateScrollbars);
  void MoveRelative(Vector3 relative);
  /// Springs so far.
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

  /// Whatever a listener does, the list goes on.
  template <class Listener, class... A>
  void tell(const Listener& listener, const A&... what) {
    if (listener) guardCallback(*this, [&] { listener(what...); });
  }
  void restore(Vector3 position);
  void springBy(glm::vec3 way);
  /// Of left, top, right and bottom, counted from 0.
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
  bool mIgnoreCallbacks = false;  // it moves the scroll bars itself
  unsigned mTouches = 0;
  bool bSpringFinished = false;  // it glides
  bool bNeedWithinBounds = false;
  bool hitTold_ = false;  // that the player has dragged it beyond a border
  Vector3 vDir;
  bool mBoundsCalculateManual = false;
  Vector3 m_initPos;
  Vector4 m_initClipRange;
  Vector3 m_initSpringPanelPos;
  bool m_InitRecordValue = false;
  bool copied_ = false;  // from one that had begun, and how far that was scrolled by then
  glm::vec3 scrolled_{0};
  glm::vec4 windowMoved_{0};
};

}  // namespace dance
