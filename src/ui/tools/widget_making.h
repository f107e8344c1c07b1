// Widgets made and arranged by scripts.
#pragma once
#include "engine/physics/collider.h"
#include "widgets/sprites/sprite.h"

namespace dance {

class UILabel;

struct WidgetMaking {
  CLASS(WidgetMaking, void)
 public:
  /// On top of what the object shows already, 100 pixels wide and high.
  static Widget* AddWidget(SceneObject* object, const ClassInfo* type);
  /// Sliced where the atlas has an inner rectangle for it.
  static Sprite* AddSprite(SceneObject* object, Atlas* atlas, std::string spriteName);
  /// As large as all widgets of the object, and the nearer the more of them there are. Another collider gives way.
  static BoxCollider* AddWidgetCollider(SceneObject* object);
  /// Above the highest widget of the object and all below it.
  static int CalculateNextDepth(SceneObject* object);
  /// Those whose names the atlas does not have yet.
  static void AddSpriteListToAtlas(Shared<List<Shared<AtlasSprite>>> sprites, Atlas* atlas);

  static void MakePixelPerfect(Transform* t);
  /// Halves go to the even neighbour.
  static Vector3 Round(Vector3 v);
  static void ClearAndDeactiveLabel(UILabel* label);
  /// Grows to its full size or shrinks to nothing; buttons below it answer only while it is shown.
  static void TweenObjectScale(SceneObject* object, bool bShow, float fDurtime, bool bForceDoScale);
  static void EnableButtonMsgRecursion(SceneObject* object, bool bEnable);
};

}  // namespace dance
