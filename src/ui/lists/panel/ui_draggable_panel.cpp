/*
 * Scrolls content by moving the panel one way and its clip window the other way by the same
 * amount. Press, Drag and Scroll turn input into moves and momentum, LateUpdate lets the content
 * glide, and RestrictWithinBounds brings it back inside, at once or with a spring. The measured
 * bounds are kept until mCalculatedBounds is cleared, so whoever changes the content has to clear
 * it before sizes or borders are read. Bars and content drive each other, and mIgnoreCallbacks
 * keeps that from going round in circles.
 */
#include "ui/lists/panel/ui_draggable_panel.h"

#include "engine/clock.h"
#include "widgets/events/bounds.h"
#include "widgets/events/event_camera.h"

namespace dance {

namespace {

constexpr float springMinDist = 4;  // shorter distances are covered at once, without a spring
constexpr float springStrength = 13;
// Serves both for lengths and for hidden fractions: what lies below it counts as 0.
constexpr float nothing = 0.001f;

Vector2 softness(const Panel& panel) {
  return panel.clipping == PanelClipping::SoftClip ? panel.clipSoftness : Vector2();
}

/// How much of the content is hidden before and after the window, as fractions of its length.
struct Hidden {
  float before = 0, after = 0;
  // Content from -250 to 150 in a window of 100 around 0 is 400 long: before is 200 / 400 = 0.5
  // and after is 100 / 400 = 0.25. So seen gives 0.25, and place gives 0.5 / 0.75, about 0.67.
  // Content without length leaves both at 0, which reads as fully seen.
  Hidden(float min, float max, float window, float size, float soft) {
    const float length = max - min;
    if (length <= 0) return;
    before = std::clamp((window - size / 2 - min + soft) / length, 0.f, 1.f);
    after = std::clamp((max - size / 2 - window - soft) / length, 0.f, 1.f);
  }
  /// A rounding error doesn't count as hidden, or a finger on the bar could scroll content that fits.
  float seen() const { return before + after > nothing ? 1 - (before + after) : 1; }
  float place() const { return before + after > nothing ? before / (before + after) : 0; }
  // A vertical bar counts from the top while y grows upwards, so the place is turned round.
  // Content that fits gives 0 here too, not 1.
  float placeFromTop() const { return before + after > nothing ? 1 - place() : 0; }
};

Hidden hiddenAcross(const Panel& panel, const Bounds& b) {
  // clipRange holds the window's center in x and y, and its size in z and w.
  return {b.get_min().x, b.get_max().x, panel.clipRange.x, panel.clipRange.z, softness(panel).x};
}
Hidden hiddenUpright(const Panel& panel, const Bounds& b) {
  return {b.get_min().y, b.get_max().y, panel.clipRange.y, panel.clipRange.w, softness(panel).y};
}

}  // namespace

// A script is handed the value of the offset rather than the reference, so its answer is written
// back here. An answer that is neither a vector nor a table leaves the offset as it was.
template <>
void Callback<void(Ref<Vector3>, int)>::run(const AnyCallback& known, const Ref<Vector3>& offset, const int& nFlag) {
  if (known.host_)
    static_cast<Typed&>(*known.host_).call(offset, nFlag);
  else if (const auto answer = known.script_.operator()<Any>(offset.value, nFlag);
           answer.value<Vector3>() || answer.exactly<LuaTableRef>())
    offset.value = answer.as<Vector3>();
}

// ---- what it is, and where it began

void UIDraggablePanel::InitRecordValue() {
  HOTFIX(InitRecordValue);
  // Awake, restore and SetDragAmount all call this, and the first of them does the work, so the
  // beginning is recorded before the latter two move the panel.
  if (std::exchange(m_InitRecordValue, true)) return;
  mTrans = get_transform();
  if (const auto centers = owner().componentsBelow<PanelCenter>(true); !centers.empty())
    mCenterObject = centers.front();
  // A copy of a scrolled panel starts out scrolled. Taking off the original's distance gives the
  // true beginning: a copy that wakes at y 120 with a scrolled_ of 120 records 0. The window is
  // treated the same way in the next line.
  m_initPos = glm::vec3(get_transform()->get_localPosition()) - scrolled_;
  if (const auto* panel = get_panel()) m_initClipRange = glm::vec4(panel->clipRange) - windowMoved_;
  if (copied_) return;  // the rest came with the copy, whose arrows may be grey now
  if (Arrow1) Arrow1Color = Arrow1->get_color();
  if (Arrow2) Arrow2Color = Arrow2->get_color();
  if (const auto* spring = owner().component<PanelSpring>()) m_initSpringPanelPos = spring->target;
}

void UIDraggablePanel::Awake() {
  HOTFIX(Awake);
  InitRecordValue();
}

void UIDraggablePanel::Start() {
  HOTFIX(Start);
  // Has to come before UpdateScrollbars, which reads the bounds. get_bounds doesn't measure while
  // SetBoundsInUI is set, so this value stays.
  if (SetBoundsInUI) mBounds = BoundsManual;
  UpdateScrollbars(true);
  const auto connect = [&](const Handle<ScrollBar>& bar, auto changed, bool needed) {
    if (!bar) return;
    bar->onChange.add(changed);
    bar->set_alpha(showScrollBars == ShowCondition::Always || needed ? 1 : 0);
  };
  connect(horizontalScrollBar, Callback<void(ScrollBar*)>::to<&Self::OnHorizontalBar>(this), get_shouldMoveHorizontally());
  connect(verticalScrollBar, Callback<void(ScrollBar*)>::to<&Self::OnVerticalBar>(this), get_shouldMoveVertically());
}

void UIDraggablePanel::OnDisable() {
  DragMotion::OnDisable();
  // Otherwise the count could stay above 0, and bars that show only while dragging would never
  // fade.
  mTouches = 0;
}

// The window gets its first range back whatever position is given. Momentum and a running spring
// aren't stopped here; the overload without a position does that beforehand.
void UIDraggablePanel::restore(Vector3 position) {
  InitRecordValue();
  get_transform()->set_localPosition(position);
  if (auto* panel = get_panel()) panel->clipRange = m_initClipRange;
  if (auto* spring = owner().component<PanelSpring>()) spring->target = m_initSpringPanelPos;
  UpdateScrollbars(false);
}
void UIDraggablePanel::ResetPositionToInit() {
  HOTFIX(ResetPositionToInit);
  InitRecordValue();
  DisableSpring();
  halt();
  restore(m_initPos);
}
void UIDraggablePanel::ResetPositionToInit(Vector3 position) {
  HOTFIX(ResetPositionToInit, position);
  restore(position);
}

glm::vec4 UIDraggablePanel::windowMoved() const {
  const auto* panel = owner().component<Panel>();
  // Before its beginning is recorded, a copy hands on the distance it was given, so a copy of a
  // sleeping copy still gets it right.
  return m_InitRecordValue && panel ? glm::vec4(panel->clipRange) - glm::vec4(m_initClipRange) : windowMoved_;
}
glm::vec3 UIDraggablePanel::scrolled() const {
  if (!m_InitRecordValue) return scrolled_;
  const glm::vec3 moved = glm::vec3(get_transform()->get_localPosition()) - glm::vec3(m_initPos);
  const glm::vec4 window = windowMoved();
  // Scrolling moves panel and window in opposite ways, so only the part of the movement that the
  // window mirrors counts. A panel moved by 120 whose window moved by -100 has scrolled by 100. If
  // the window moved by 30 instead, the result is 0, as the panel was simply put elsewhere.
  const auto against = [](float way, float other) {
    return way < 0 ? -std::clamp(other, 0.f, -way) : std::clamp(-other, 0.f, way);
  };
  return {against(moved.x, window.x), against(moved.y, window.y), 0};
}

Panel* UIDraggablePanel::get_panel() {
  HOTFIX(get_panel);
  if (!mPanel) mPanel = owner().component<Panel>();
  return mPanel.get();
}

// ---- the content

Bounds UIDraggablePanel::get_bounds() {
  HOTFIX(get_bounds);
  // Measures at the first call after the flag was cleared, and not at all while the bounds are set
  // by hand. Scrolling needn't clear the flag, because the bounds are compared with clipRange in
  // the panel's own space.
  if (!mCalculatedBounds && !mBoundsCalculateManual && !SetBoundsInUI) {
    mCalculatedBounds = true;
    mBounds = widgetBounds(owner());
  }
  return mBounds;
}
void UIDraggablePanel::SetBoundsCalcManual(bool bValue) {
  HOTFIX(SetBoundsCalcManual, bValue);
  // Switching this off brings a new measurement only if mCalculatedBounds is clear;
  // ReCalculatedBound clears it.
  mBoundsCalculateManual = bValue;
}
void UIDraggablePanel::SetBoundsManual(Vector3 vMin, Vector3 vMax) {
  HOTFIX(SetBoundsManual, vMin, vMax);
  // Without an earlier SetBoundsCalcManual(true) the corners are ignored.
  if (mBoundsCalculateManual) mBounds = Bounds(vMin, {}).with({vMax, {}});
}
void UIDraggablePanel::ReCalculatedBound() {
  HOTFIX(ReCalculatedBound);
  mCalculatedBounds = false;
}

bool UIDraggablePanel::get_shouldMoveHorizontally() {
  HOTFIX(get_shouldMoveHorizontally);
  const auto* panel = get_panel();
  // The soft border counts on both sides: content of 90 with a softness of 10 needs 110, so it has
  // to move in a window of 100.
  return panel && get_bounds().get_size().x + 2 * softness(*panel).x > panel->clipRange.z;
}
bool UIDraggablePanel::get_shouldMoveVertically() {
  HOTFIX(get_shouldMoveVertically);
  const auto* panel = get_panel();
  return panel && get_bounds().get_size().y + 2 * softness(*panel).y > panel->clipRange.w;
}
bool UIDraggablePanel::get_shouldMove() {
  HOTFIX(get_shouldMove);
  const auto paint = [&](Color one, Color two) {
    if (SetArrow && Arrow1) Arrow1->set_color(one);
    if (SetArrow && Arrow2) Arrow2->set_color(two);
  };
  // Asking has a visible effect: the arrows get their own colors first, and FitsColor at the end
  // if there is nothing to scroll.
  paint(Arrow1Color, Arrow2Color);
  if (!disableDragIfFits) return true;
  if (const auto* panel = get_panel()) {
    const Vector4 window = panel->clipRange;
    const Bounds content = get_bounds();
    const Vector3 min = content.get_min(), max = content.get_max();
    const auto beyond = [](float weight, float low, float high, float center, float size) {
      // Position matters here, not just size: content from 20 to 80 would fit a window of 100
      // around 0, but 80 lies beyond 50, so it may be dragged. An axis locked by a scale of 0 is
      // left out.
      return std::abs(weight) > 1e-6f && (low < center - size / 2 || high > center + size / 2);
    };
    if (beyond(scale.x, min.x, max.x, window.x, window.z) || beyond(scale.y, min.y, max.y, window.y, window.w))
      return true;
  }
  paint(FitsColor, FitsColor);
  return false;
}

// ---- the finger and the wheel

void UIDraggablePanel::Press(bool pressed) {
  HOTFIX(Press, pressed);
  if (!running()) return;
  // Stands before the checks below, so the listener also hears of fingers that don't scroll
  // anything.
  tell(onPanelPress, pressed);
  // The count doesn't go below 0, because a release may still arrive after OnDisable has reset it.
  if (pressed || mTouches > 0) mTouches += pressed ? 1 : -1;
  // The content may have changed since the last touch, and get_shouldMove would go by the old
  // bounds.
  mCalculatedBounds = false;
  mShouldMove = get_shouldMove();
  if (isIdle(pressed)) return;
  if (!pressed) mPressed = false;  // even if the content fits by now
  if (!mShouldMove) return;
  // onDragBegin is held back until Drag gets a way from the finger, so a mere tap doesn't report a
  // drag.
  mPressed = mWaitDragBegin = pressed;
  const Vector2 finger = fingerPlace();
  if (pressed) {
    hitTold_ = false;
    tell(onMoveReset);
    OffsetMousePos = {finger.x, finger.y};
    DisableSpring();
    hold(*get_transform());
  } else {
    // During the press this is the finger's place, and from the release on it is the way back to
    // where it came down: down at y 100 and up at y 340 gives -240.
    OffsetMousePos = glm::vec3(OffsetMousePos) - glm::vec3(finger.x, finger.y, 0);
    if (restrictWithinPanel && clips() && dragEffect == DragEffect::MomentumAndSpring)
      RestrictWithinBounds(false, vDir);
    if (onDragFinished) onDragFinished();
  }
}

void UIDraggablePanel::Drag(Vector2 delta) {
  HOTFIX(Drag, delta);
  if (!running() || !mShouldMove) return;
  bool may = true;
  if (onDragBeginLimit) guardCallback(*this, [&] { may = onDragBeginLimit(); });
  if (!may) return;
  // The finger that held the panel is gone and this one is left, or this one came down before there was anything to scroll.
  if (!mPressed && EventCamera::get_currentTouch()) {
    mPressed = mWaitDragBegin = true;
    takeOver(*get_transform(), delta);
  }
  const auto way = follow(*get_transform());
  if (!way) return;
  DisableSpring();  // a script may have sent the panel somewhere, and its spring would fight the finger
  if (onDragBegin && std::exchange(mWaitDragBegin, false)) tell(onDragBegin);
  tell(onDragging);
  // Has to come before the restriction below, which halts: content stopped at its border must not
  // keep the momentum of this step.
  gather(*way);
  MoveAbsolute(*way);
  // With MomentumAndSpring the content may be pulled past its border instead, and Press lets it
  // spring back on release.
  if (restrictWithinPanel && clips() && dragEffect != DragEffect::MomentumAndSpring)
    RestrictWithinBounds(true, vDir);
}

void UIDraggablePanel::Scroll(float delta) {
  HOTFIX(Scroll, delta);
  if (!running()) return;
  DisableSpring();
  // The wheel turns without a Press, so this has to be found out here. LateUpdate discards the
  // turn if nothing should move.
  mShouldMove = get_shouldMove();
  turnWheel(delta);
}

void UIDraggablePanel::LateUpdate() {
  HOTFIX(LateUpdate);
  // Stands in for the release that no message will bring; without it the panel would stay held and
  // never glide.
  if (fingerIsLost()) Press(false);
  const auto* panel = get_panel();
  if (panel && panel->changedLately()) UpdateScrollbars(true);
  if (std::exchange(repositionClipping, false)) {
    mCalculatedBounds = false;
    // With true as the last argument only the window moves. ResetPosition moves the panel as well.
    SetDragAmount(relativePositionOnReset.x, relativePositionOnReset.y, true);
  }
  const float seconds = gameClock.delta;
  fadeBars(seconds);
  if (!mShouldMove || mPressed) {
    mScroll = 0;
    // Nothing moves here, the momentum just fades, so a finger that stops before it lifts throws
    // the content less far.
    glide(seconds);
    return;
  }
  addWheelToMomentum();
  if (moves()) {
    // Remembers that there was a glide, so the steps after halt below report its end once and not
    // in every idle frame.
    bSpringFinished = true;
    slowWheel(seconds);
    MoveAbsolute(glide(seconds));
    if (restrictWithinPanel && clips()) bNeedWithinBounds = RestrictWithinBounds(false, vDir) != InPlace;
    return;
  }
  halt();
  if (!std::exchange(bSpringFinished, false)) return;
  // Has to be told before OnMoveFinished, which can overwrite vDir. vDir is the way back inside if
  // a spring was started, and zero if the content was moved back at once.
  if (bNeedWithinBounds) tell(onHitBorder, vDir);
  OnMoveFinished(true);
  if (onSpringFinished) onSpringFinished();
}

// ---- moves

void UIDraggablePanel::MoveAbsolute(Vector3 absolute) {
  HOTFIX(MoveAbsolute, absolute);
  MoveRelative(get_transform()->InverseTransformVector(absolute));
}

void UIDraggablePanel::MoveRelative(Vector3 relative) {
  HOTFIX(MoveRelative, relative);
  if (onPanelMove) {
    // Judges where the content is before this move. Inside its borders the listener gets the
    // offset itself and can change how far the panel goes. Outside it gets a zero vector and a
    // flag of 0, and changes to that vector are dropped.
    if (glm::length(wayInside()) < nothing) {
      tell(onPanelMove, Ref<Vector3>(relative), 1);
    } else {
      tell(onMoveReset);
      Vector3 none;
      tell(onPanelMove, Ref<Vector3>(none), 0);
    }
  }
  get_transform()->set_localPosition(glm::vec3(get_transform()->get_localPosition()) + glm::vec3(relative));
  // Keeps the window in place while the content passes behind it. Code that moves only the panel
  // would take the window along.
  if (auto* panel = get_panel()) panel->clipRange.x -= relative.x, panel->clipRange.y -= relative.y;
  UpdateScrollbars(false);
}

void UIDraggablePanel::springBy(glm::vec3 way) {
  PanelSpring::Begin(&owner(), glm::vec3(get_transform()->get_localPosition()) + way, springStrength);
}
void UIDraggablePanel::Move(Vector3 vOffset) {
  HOTFIX(Move, vOffset);
  // The offset isn't checked against the borders. OnFinished does that when the spring arrives,
  // and then lets mCenterObject bring the nearest item to the middle.
  PanelSpring::Begin(&owner(), glm::vec3(get_transform()->get_localPosition()) + glm::vec3(vOffset),
                     springStrength, Callback<void()>::to<&Self::OnFinished>(this));
}
void UIDraggablePanel::OnFinished() {
  HOTFIX(OnFinished);
  RestrictWithinBounds(false, vDir);
  if (mCenterObject) mCenterObject->Recenter(false);
}
void UIDraggablePanel::DisableSpring() {
  HOTFIX(DisableSpring);
  if (auto* spring = owner().component<PanelSpring>()) spring->set_enabled(false);
}
bool UIDraggablePanel::isSpring() {
  HOTFIX(isSpring);
  const auto* spring = owner().component<PanelSpring>();
  return spring && spring->get_enabled();
}

// ---- back inside

glm::vec3 UIDraggablePanel::wayInside() {
  const auto* panel = get_panel();
  if (!panel) return {};
  const Bounds content = get_bounds();
  const Vector3 min = content.get_min(), max = content.get_max();
  // A locked axis has a scale of 0, so content that lies outside along it isn't pushed back.
  return glm::vec3(panel->ConstrainOffset({min.x, min.y}, {max.x, max.y})) * glm::vec3(scale.x, scale.y, 1);
}

int UIDraggablePanel::RestrictWithinBounds(bool instant, Out<Vector3> dir) {
  HOTFIX(RestrictWithinBounds, instant, dir);
  dir.value = {};
  const glm::vec3 way = wayInside();
  // Each call clears the flag and only a new spring sets it again, so content that came back
  // inside can report its next hit.
  const bool told = std::exchange(hitTold_, false);
  if (glm::length(way) <= nothing) return InPlace;
  // A way of 3 is covered at once even with MomentumAndSpring, while one of 30 gets a spring
  // unless instant is set.
  if (instant || glm::length(way) <= springMinDist || dragEffect != DragEffect::MomentumAndSpring) {
    MoveRelative(way);
    halt();
    return Moved;
  }
  dir.value = way;
  springBy(way);
  hitTold_ = true;
  // Just one axis may have a scale of 1, as otherwise it would be unclear which one tells front
  // from back. A negative way along it means the front.
  if (!told && mCenterObject && (scale.x == 1) != (scale.y == 1))  // only once, though a glide gets here in every frame
    mCenterObject->HitPanel((scale.x == 1 ? way.x : way.y) < 0);
  return Springs;
}
int UIDraggablePanel::RestrictWithinBounds(bool instant, bool recalculateBounds) {
  HOTFIX(RestrictWithinBounds, instant, recalculateBounds);
  if (recalculateBounds) mCalculatedBounds = false;
  return RestrictWithinBounds(instant, Out<Vector3>(vDir));
}

int UIDraggablePanel::alignEdge(bool instant, int edge) {
  const auto* panel = get_panel();
  if (!panel) return InPlace;
  mCalculatedBounds = false;
  const glm::vec4 gaps = glm::vec4(panel->EdgeGaps(get_bounds())) * glm::vec4(scale.x, scale.y, scale.x, scale.y);
  if (std::abs(gaps[edge]) <= nothing) return InPlace;
  glm::vec3 way(0);
  // Edges count from 0 as left, top, right, bottom, so the remainder gives the axis: edge 3 is the
  // bottom, 3 % 2 = 1 is y, and a gap of 12 there moves the content by -12.
  way[edge % 2] = -gaps[edge];
  if (!instant && glm::length(gaps) > springMinDist && dragEffect == DragEffect::MomentumAndSpring) {
    springBy(way);
    return Springs;
  }
  // A spring that is still running would pull the content away from the edge again.
  DisableSpring();
  MoveRelative(way);
  halt();
  return Moved;
}
int UIDraggablePanel::RestrictWithoutBoundsV(bool instant, bool toTop) {
  HOTFIX(RestrictWithoutBoundsV, instant, toTop);
  return alignEdge(instant, toTop ? 1 : 3);
}
int UIDraggablePanel::RestrictWithoutBoundsH(bool instant, bool toLeft) {
  HOTFIX(RestrictWithoutBoundsH, instant, toLeft);
  return alignEdge(instant, toLeft ? 0 : 2);
}

// Returns 1 if the content should go to the top, 2 if to the left, and 0 if it may stay. The
// vertical axis decides whenever it isn't locked. With the spare of 2, content of 401 still counts
// as shorter than a window of 400. Content without size gives 0.
int UIDraggablePanel::ShouldResetPos() {
  HOTFIX(ShouldResetPos);
  constexpr float spare = 2;
  const auto* panel = get_panel();
  const Vector3 size = get_bounds().get_size();
  if (!panel || glm::length(glm::vec3(size)) < nothing) return 0;
  const Vector2 soft = softness(*panel);
  if (scale.y > nothing) return size.y + 2 * soft.y < panel->clipRange.w + spare ? 1 : 0;
  return size.x + 2 * soft.x < panel->clipRange.z + spare ? 2 : 0;
}
int UIDraggablePanel::OnMoveFinished(bool bSpringMove) {
  HOTFIX(OnMoveFinished, bSpringMove);
  const bool instant = !bSpringMove;
  // Content that fits is aligned with the top or left edge and skips the border check below,
  // whatever RestrictBoundsOnFinished says.
  if (ResetPosWhenLessThanOnePage) {
    const int shorter = ShouldResetPos();
    if (shorter == 2) return RestrictWithoutBoundsH(instant, true);
    if (shorter == 1) return RestrictWithoutBoundsV(instant, true);
  }
  return RestrictBoundsOnFinished ? RestrictWithinBounds(instant, false) : InPlace;
}

// ---- scroll bars and places

void UIDraggablePanel::UpdateScrollbars(bool recalculateBounds) {
  HOTFIX(UpdateScrollbars, recalculateBounds);
  const auto* panel = get_panel();
  if (!panel) return;
  // Cleared even without any bars, since the other methods read the same bounds.
  if (recalculateBounds) mCalculatedBounds = false;
  if (!horizontalScrollBar && !verticalScrollBar) return;
  if (recalculateBounds) mShouldMove = get_shouldMove();
  const Bounds content = get_bounds();
  // Setting a bar's value can call OnHorizontalBar or OnVerticalBar, which would move the content
  // in turn. The assignment sets the flag and yields the reference that the destructor clears,
  // however the function is left.
  const struct Quiet {
    bool& flag;
    ~Quiet() { flag = false; }
  } quiet{mIgnoreCallbacks = true};
  const auto show = [](const Handle<ScrollBar>& bar, float length, float seen, float place) {
    if (!bar || length <= 0) return;
    bar->set_barSize(seen);
    bar->set_value(place);
  };
  const Hidden across = hiddenAcross(*panel, content), upright = hiddenUpright(*panel, content);
  show(horizontalScrollBar, content.get_size().x, across.seen(), across.place());
  show(verticalScrollBar, content.get_size().y, upright.seen(), upright.placeFromTop());
}

float UIDraggablePanel::CalculateVerticalValue() {
  HOTFIX(CalculateVerticalValue);
  const auto* panel = get_panel();
  // 0 is the top and 1 the bottom, as on the vertical bar, but no bar is needed for it.
  return panel ? hiddenUpright(*panel, get_bounds()).placeFromTop() : 0;
}

void UIDraggablePanel::fadeBars(float seconds) {
  if (showScrollBars == ShowCondition::Always) return;
  // A bar appears within 1/6 of a second and vanishes within 1/3: a frame of 0.1 seconds adds 0.6
  // to its alpha or takes 0.3 off.
  constexpr float appear = 6, vanish = -3;  // per second
  const bool shown = showScrollBars != ShowCondition::WhenDragging || mTouches > 0;
  const auto fade = [&](const Handle<ScrollBar>& bar, bool (Self::*needed)()) {
    if (!bar) return;
    const float alpha = bar->get_alpha(),
                next = std::clamp(alpha + seconds * (shown && (this->*needed)() ? appear : vanish), 0.f, 1.f);
    if (next != alpha) bar->set_alpha(next);
  };
  fade(horizontalScrollBar, &Self::get_shouldMoveHorizontally);
  fade(verticalScrollBar, &Self::get_shouldMoveVertically);
}

void UIDraggablePanel::OnHorizontalBar(ScrollBar* bar) {
  HOTFIX(OnHorizontalBar, bar);
  followBars();
}
void UIDraggablePanel::OnVerticalBar(ScrollBar* bar) {
  HOTFIX(OnVerticalBar, bar);
  followBars();
}
void UIDraggablePanel::followBars() {
  if (mIgnoreCallbacks) return;
  const auto place = [](const Handle<ScrollBar>& bar) { return bar ? bar->get_value() : 0; };
  // A bar that isn't there counts as 0, which is the left or top end. The bars themselves aren't
  // updated, as the change came from them.
  SetDragAmount(place(horizontalScrollBar), place(verticalScrollBar), false);
}

void UIDraggablePanel::SetDragAmount(float x, float y, bool updateScrollbars) {
  HOTFIX(SetDragAmount, x, y, updateScrollbars);
  InitRecordValue();  // the panel may not have woken yet
  DisableSpring();
  halt();  // or the panel would glide on from its new place
  auto* panel = get_panel();
  if (!panel) return;
  const Bounds content = get_bounds();
  const Vector3 min = content.get_min(), max = content.get_max();
  if (min.x == max.x || min.y == max.y) return;
  Vector4& window = panel->clipRange;
  const Vector2 soft = softness(*panel);
  // 0 is left or top, 1 is right or bottom. For content from y -900 to 100, a window 200 high and
  // no softness, y 0 gives 100 - 100 = 0, y 1 gives -900 + 100 = -800, and 0.25 gives -200.
  const float toX = std::lerp(min.x + window.z / 2 - soft.x, max.x - window.z / 2 + soft.x, x),
              toY = std::lerp(max.y - window.w / 2 + soft.y, min.y + window.w / 2 - soft.y, y);
  if (!updateScrollbars) {
    Vector3 place = get_transform()->get_localPosition();
    // window refers to the panel's own clipRange, so the old center has to be read here, before it
    // is overwritten below. Going from 0 to -200 raises the panel by 200, and the window stays
    // where it was on the screen.
    if (scale.x != 0) place.x += window.x - toX;
    if (scale.y != 0) place.y += window.y - toY;
    get_transform()->set_localPosition(place);
  }
  window.x = toX, window.y = toY;
  if (updateScrollbars) UpdateScrollbars(false);
}

void UIDraggablePanel::ResetPosition() {
  HOTFIX(ResetPosition);
  mCalculatedBounds = false;
  // The first pass moves panel and window together; the second finds the window already in place
  // and only brings the bars up to date.
  for (const bool updateScrollbars : {false, true})
    SetDragAmount(relativePositionOnReset.x, relativePositionOnReset.y, updateScrollbars);
}

// ---- what scripts read

bool UIDraggablePanel::IsMoving() {
  HOTFIX(IsMoving);
  // Only momentum counts; for a running spring there is isSpring.
  return moves();
}
bool UIDraggablePanel::get_IsPressed() {
  HOTFIX(get_IsPressed);
  return mPressed;
}
float UIDraggablePanel::get_ScrollValue() {
  HOTFIX(get_ScrollValue);
  return mScroll;
}
void UIDraggablePanel::set_ScrollValue(float value) {
  HOTFIX(set_ScrollValue, value);
  mScroll = value;
}
Vector3 UIDraggablePanel::get_currentMomentum() {
  HOTFIX(get_currentMomentum);
  return mMomentum;
}
void UIDraggablePanel::set_currentMomentum(Vector3 value) {
  HOTFIX(set_currentMomentum, value);
  mMomentum = value;
  // LateUpdate discards momentum while this is false, so a throw by a script would have no effect
  // before the first touch.
  mShouldMove = true;
}

void UIDraggablePanel::beginAs(const UIDraggablePanel& original, const CloneMap&) {
  // Stays true along a chain of copies, so InitRecordValue doesn't record the arrows' present
  // colors or the spring's present target as the first ones.
  copied_ = original.copied_ || original.m_InitRecordValue;
  scrolled_ = original.scrolled(), windowMoved_ = original.windowMoved();
}

MEMBERS(UIDraggablePanel) {
  return {FIELD(OffsetMousePos), FIELD(disableDragIfFits), FIELD(relativePositionOnReset), FIELD(repositionClipping),
          FIELD(horizontalScrollBar), FIELD(verticalScrollBar), FIELD(showScrollBars), FIELD(ResetPosWhenLessThanOnePage),
          FIELD(RestrictBoundsOnFinished), FIELD(onDragFinished), FIELD(onDragBeginLimit), FIELD(onPanelPress),
          FIELD(onSpringFinished), FIELD(onHitBorder), FIELD(onDragBegin), FIELD(onDragging), FIELD(onPanelMove),
          FIELD(onMoveReset), FIELD(SetBoundsInUI), FIELD(BoundsManual), FIELD(SetArrow), FIELD(Arrow1), FIELD(Arrow2),
          FIELD(Arrow1Color), FIELD(Arrow2Color), FIELD(FitsColor), METHOD(IsMoving), READONLY(IsPressed),
          PROPERTY(ScrollValue), READONLY(panel), READONLY(bounds), METHOD(SetBoundsCalcManual), METHOD(SetBoundsManual),
          METHOD(ReCalculatedBound), READONLY(shouldMoveHorizontally), READONLY(shouldMoveVertically), READONLY(shouldMove),
          PROPERTY(currentMomentum), OVERLOAD(ResetPositionToInit), OVERLOAD(ResetPositionToInit, Vector3),
          METHOD(ResetPosition), OVERLOAD(RestrictWithinBounds, bool, Out<Vector3>), OVERLOAD(RestrictWithinBounds, bool, bool),
          METHOD(RestrictWithoutBoundsV), METHOD(RestrictWithoutBoundsH), METHOD(OnMoveFinished), METHOD(DisableSpring),
          METHOD(isSpring), METHOD(UpdateScrollbars), METHOD(CalculateVerticalValue), METHOD(SetDragAmount),
          METHOD(MoveRelative), METHOD(Move), METHOD(Press), METHOD(Drag), METHOD(Scroll), HIDDEN(Awake), HIDDEN(Start),
          HIDDEN(LateUpdate), HIDDEN(OnHorizontalBar), HIDDEN(OnVerticalBar), HIDDEN(MoveAbsolute), HIDDEN(OnFinished),
          HIDDEN(InitRecordValue), HIDDEN(ShouldResetPos), HIDDEN_FIELD(mCenterObject), HIDDEN_FIELD(mTrans),
          HIDDEN_FIELD(mWaitDragBegin), HIDDEN_FIELD(mCalculatedBounds), HIDDEN_FIELD(mShouldMove),
          HIDDEN_FIELD(mIgnoreCallbacks), HIDDEN_FIELD(mTouches), HIDDEN_FIELD(bSpringFinished),
          HIDDEN_FIELD(bNeedWithinBounds), HIDDEN_FIELD(vDir), HIDDEN_FIELD(mBoundsCalculateManual), HIDDEN_FIELD(m_initPos),
          HIDDEN_FIELD(m_initClipRange), CARRIED_FIELD(m_initSpringPanelPos), CLONED(beginAs), HIDDEN_FIELD(m_InitRecordValue),
          HOST_CONSTRUCTOR};
}

}  // namespace dance
