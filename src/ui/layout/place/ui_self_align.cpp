/*
 * Works out a point on the camera's picture, turns it into world or parent coordinates, adds the
 * offset and the notch clearance, and puts the object there. Awake looks up the camera, the tween
 * and the animation that the alignment in Start relies on. If something moves the object,
 * ApplyToTween and carry shift the ends of that movement and place the object at one of them. A
 * completed alignment disables the component, and DoUpdateAlign runs it again on request.
 */
#include "ui/layout/place/ui_self_align.h"

#include "ui/layout/root/notch.h"
#include "ui/layout/root/ui_auto_align_root.h"
#include "ui/tools/widget_tools.h"

namespace dance {

namespace {

/// Indexed by Side, as fractions of the screen.
constexpr glm::vec2 anchors[] = {{0, 0}, {0, 0.5f}, {0, 1}, {0.5f, 1}, {1, 1}, {1, 0.5f}, {1, 0}, {0.5f, 0}, {0.5f, 0.5f}};

/// Rounds to whole numbers, and halves to the even one.
glm::vec2 rounded(glm::vec2 place) { return {std::nearbyint(place.x), std::nearbyint(place.y)}; }

}  // namespace

void UISelfAlign::Awake() {
  HOTFIX(Awake);
  uiCamera = WidgetTools::FindCameraForLayer(owner().get_layer());
  twPosition = owner().component<TweenPosition>();
  uiAnim = owner().component<UIAnimation>();
}
void UISelfAlign::Start() {
  HOTFIX(Start);
  UpdateAlign();
}
void UISelfAlign::DoUpdateAlign() {
  HOTFIX(DoUpdateAlign);
  UpdateAlign();
}

void UISelfAlign::UpdateAlign() {
  HOTFIX(UpdateAlign);
  if (!uiCamera) return;
  const glm::vec4 screen = uiCamera->pixels();
  if (!(screen.z > 0 && screen.w > 0)) return;
  auto& at = *get_transform();
  // Without a parent, or under a camera with perspective, the target stays in world coordinates.
  const Transform* parent = uiCamera->orthographic ? at.get_parent() : nullptr;
  // A side beyond the table falls back to the last entry, the middle.
  const glm::vec2 anchor = anchors[std::min(std::size_t(side), std::size(anchors) - 1)];
  glm::vec2 point = glm::vec2(screen) + anchor * glm::vec2(screen.z, screen.w);
  if (uiCamera->orthographic) point = rounded(point);

  // The object's own depth goes through the conversion, so the alignment keeps it.
  glm::vec3 target = uiCamera->ScreenToWorld({point.x, point.y, uiCamera->WorldToScreen(at.get_position()).z});
  if (parent) {
    target = parent->InverseTransformPoint(target);
    target = glm::vec3(rounded(glm::vec2(target)), target.z);
  }
  // Added after the conversion, so both count in the parent's units if there is a parent.
  target += glm::vec3(glm::vec2(Offset) + glm::vec2(clearance(anchor)), 0);
  if (!ApplyToTween(target, !parent)) {
    if (!parent)
      at.set_position(target);
    else if (at.get_localPosition() != Vector3(target))
      at.set_localPosition(target);
  }
  set_enabled(false);
}

// The factor is 1 at the left, 0 in the middle and -1 at the right, so a side move of 40 shifts a
// BottomRight object by -40. The lift applies to the bottom row of anchors.
Vector2 UISelfAlign::clearance(glm::vec2 anchor) const {
  if (!EnableNotchNode || !notch::inForce()) return {};
  Vector2 move{(1 - 2 * anchor.x) * UIAutoAlignRoot::GetiPhoneXLeftRightMove(), 0};
  if (anchor.y == 0) move.y = iPhoneXCustomMove + (iPhoneXBottomMove ? UIAutoAlignRoot::GetiPhoneXHeightMove() : 0);
  return move;
}

bool UISelfAlign::ApplyToTween(Vector3 position, bool worldPos) {
  HOTFIX(ApplyToTween, position, worldPos);
  using Kind = UIAnimation::UIAnimationStyle;
  const bool moves = uiAnim && (uiAnim->Style == Kind::Move || uiAnim->Style == Kind::MoveAndAlpha);
  if (!twPosition && uiAnim) twPosition = owner().component<TweenPosition>();  // an animation adds a tween when it first plays
  if (twPosition) {
    // While an animation plays backwards, the ends of its tween are swapped.
    const bool back = moves && twPosition->from == uiAnim->toParam && twPosition->to == uiAnim->fromParam;
    // The ends are handed over in the animation's order, so tweenMoveDirection names the same end
    // whichever way it plays.
    carry(back ? twPosition->to : twPosition->from, back ? twPosition->from : twPosition->to, twPosition->IgnoreZ, position,
          worldPos || twPosition->worldSpace);
    twPosition->InitRecordParam();
  }
  if (moves) carry(uiAnim->fromParam, uiAnim->toParam, uiAnim->IgnoreZ, position, worldPos);
  return twPosition || moves;
}

/// Shifts a movement so that one of its ends is at the target, and puts the object at the end that it is nearer to.
void UISelfAlign::carry(Vector3& from, Vector3& to, bool ignoreZ, Vector3 target, bool inWorld) {
  using Way = TweenMoveDirection;
  const bool level = tweenMoveDirection == Way::MoveTarget_X_From || tweenMoveDirection == Way::MoveTarget_X_To,
             ends = tweenMoveDirection == Way::MoveTarget_X_To || tweenMoveDirection == Way::MoveTarget_Y_To;
  float Vector3::*const along = level ? &Vector3::x : &Vector3::y;
  float Vector3::*const across = level ? &Vector3::y : &Vector3::x;
  // With MoveTarget_X_To, ends at x -500 and 0 and a target of 300 give a shift of 300, so the
  // movement runs from -200 to 300.
  const float way = target.*along - (ends ? to : from).*along;
  from.*along += way;
  to.*along += way;
  from.*across = to.*across = target.*across;

  auto& at = *get_transform();
  const float now = (inWorld ? at.get_position() : at.get_localPosition()).*along;
  // Compared after the shift and along the main axis alone; a tie goes to `to`.
  Vector3 place = std::abs(now - from.*along) < std::abs(now - to.*along) ? from : to;
  if (ignoreZ) place.z = target.z;
  inWorld ? at.set_position(place) : at.set_localPosition(place);
}

MEMBERS(UISelfAlign) {
  return {FIELD(side), FIELD(tweenMoveDirection), FIELD(Offset), FIELD(iPhoneXBottomMove), FIELD(iPhoneXCustomMove),
          FIELD(EnableNotchNode), METHOD(DoUpdateAlign), HIDDEN_FIELD(uiCamera), HIDDEN_FIELD(twPosition), HIDDEN_FIELD(uiAnim),
          HIDDEN(Awake), HIDDEN(Start), HIDDEN(UpdateAlign), HIDDEN(ApplyToTween), HOST_CONSTRUCTOR};
}

}  // namespace dance
