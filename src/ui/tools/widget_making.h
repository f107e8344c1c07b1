// Widgets made and arranged by scripts.
#pragma once
#include "engine/physics/collider.h"
#include "widgets/sprites/sprite.h"

namespace dance {

class UILabel;

struct WidgetMaking {
  CLASS(WidgetMaking, void)
 public:
  /// Adds a widget above those that the object already has, 100 pixels wide and high.
  static Widget* AddWidget(SceneObject* object, const ClassInfo* type);
  /// Adds a sprite: a sliced one if its inner rectangle in the atlas differs from the outer one.
  static Sprite* AddSprite(SceneObject* object, Atlas* atlas, std::string spriteName);
  /// Fits a box collider around the object's widgets: the higher they are stacked, the closer it is to the player. Replaces a
  /// collider of another kind.
  static BoxCollider* AddWidgetCollider(SceneObject* object);
  /// The depth at which a new widget is above all widgets of the object and its descendants.
  static int CalculateNextDepth(SceneObject* object);
  /// Only adds sprites whose names the atlas does not have yet.
  static void AddSpriteListToAtlas(Shared<List<Shared<AtlasSprite>>> sprites, Atlas* atlas);

  static void MakePixelPerfect(Transform* t);
  /// Halves are rounded to the even neighbour.
  static Vector3 Round(Vector3 v);
  static void ClearAndDeactiveLabel(UILabel* label);
  /// Lets the object grow to its full size or shrink to nothing. Buttons below it only work while it is shown.
  static void TweenObjectScale(SceneObject* object, bool bShow, float fDurtime, bool bForceDoScale);
  static void EnableButtonMsgRecursion(SceneObject* object, bool bEnable);
};

}  // namespace dance
