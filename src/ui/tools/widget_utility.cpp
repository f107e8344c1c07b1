// Lets scripts read and change widgets and panels with plain numbers, and place widgets over points of the scene.
#include "engine/drawing/camera.h"
#include "luahost/facades/scene/flat.h"
#include "ui/lists/panel/ui_draggable_panel.h"
#include "ui/text/label/ui_label.h"
#include "ui/textures/ui_texture.h"
#include "widgets/sprites/sliced_sprite.h"

namespace dance {

// Only the two placing functions are written out here. The other entries for scripts are made in
// the member list from templates and from pointers to members of the widget classes.
class LuaWidgetUtility : public Object {
  CLASS(LuaWidgetUtility, Object)
 public:
  LuaWidgetUtility() { HOTFIX_NEW(); }

  static void ScenePosToWidgetPos(float x, float y, float z, Transform* UIObject, Camera* UICam2D, bool bOverritePosZ);
  static void ScenePosToWidgetPos1(float x, float y, float z, float OffsetX, float OffsetY, Transform* UIObject,
                                   Camera* UICam2D, bool bOverritePosZ);
};

// Projects the scene point onto the screen with the main camera, then turns that screen point into
// a world position with the interface's camera. Without an object or an interface camera, nothing
// moves.
void LuaWidgetUtility::ScenePosToWidgetPos(float x, float y, float z, Transform* UIObject, Camera* UICam2D,
                                           bool bOverritePosZ) {
  HOTFIX_STATIC(ScenePosToWidgetPos, x, y, z, UIObject, UICam2D, bOverritePosZ);
  if (!UIObject || !UICam2D) return;
  Vector3 onScreen = present(Camera::get_main()).WorldToScreen({x, y, z});
  // A point behind the camera that lands at height 300 is moved to 10300.
  if (onScreen.z <= 0) onScreen.y += 10000;  // behind the camera: it is moved far out of view
  Vector3 place = UICam2D->ScreenToWorld(onScreen);
  // The z from the conversion depends on the point's depth in front of the main camera. Unless the
  // caller wants it, the object keeps its own z and so its place in front of or behind others.
  if (!bOverritePosZ) place.z = UIObject->get_position().z;
  UIObject->set_position(place);
}

void LuaWidgetUtility::ScenePosToWidgetPos1(float x, float y, float z, float OffsetX, float OffsetY, Transform* UIObject,
                                            Camera* UICam2D, bool bOverritePosZ) {
  HOTFIX_STATIC(ScenePosToWidgetPos1, x, y, z, OffsetX, OffsetY, UIObject, UICam2D, bOverritePosZ);
  if (!UIObject) return;
  const Handle<Transform> moved = UIObject;
  ScenePosToWidgetPos(x, y, z, UIObject, UICam2D, bOverritePosZ);
  const Vector3 place = moved->get_position();
  // The offsets are added in world units, not in pixels: a place of (2, 3) with offsets 0.5 and -1
  // becomes (2.5, 2). The z stays as the first step left it.
  moved->set_position({place.x + OffsetX, place.y + OffsetY, place.z});
}

namespace {

// Each use below names the widget class, which gives FLAT one plain function per class with a
// fixed parameter type.
template <class W>
Color colorOf(const W& widget) {
  return widget.get_color();
}
template <class W>
void paint(W& widget, Color color) {
  widget.set_color(color);
}

// The written type selects the version that takes a Vector3; the bare name would not tell
// overloads apart.
constexpr void (UIDraggablePanel::*resetTo)(Vector3) = &UIDraggablePanel::ResetPositionToInit;

}  // namespace

FACADE(LuaWidgetUtility) {
  // Scripts call these names, so the spelling `UILable` in the colour entries has to stay, next to
  // `UILabel` in the text entries.
  return {
      CONSTRUCTOR(),
      FLAT(GetClipRange, flat::read<&Panel::clipRange>),
      FLAT(SetClipRange, flat::write<&Panel::clipRange>),
      FLAT(SetColor_UISprite, paint<Sprite>),
      FLAT(GetColor_UISprite, colorOf<Sprite>),
      FLAT(SetColor_UISlicedSprite, paint<SlicedSprite>),
      FLAT(GetColor_UISlicedSprite, colorOf<SlicedSprite>),
      FLAT(SetColor_UILable, paint<UILabel>),
      FLAT(GetColor_UILable, colorOf<UILabel>),
      FLAT(SetColor_UITexture, paint<UITexture>),
      FLAT(GetColor_UITexture, colorOf<UITexture>),
      FLAT(SetText_UILabel, &UILabel::set_text),
      FLAT(GetText_UILabel, &UILabel::get_text),
      METHOD(ScenePosToWidgetPos, false),
      METHOD(ScenePosToWidgetPos1, false),
      FLAT(SetUIDraggablePanel_BoundsManual, &UIDraggablePanel::SetBoundsManual),
      FLAT(SetUIDraggablePanel_ResetPositionToInit, resetTo),
      FLAT(SetUIDraggablePanel_MoveRelative, &UIDraggablePanel::MoveRelative),
  };
}

}  // namespace dance
