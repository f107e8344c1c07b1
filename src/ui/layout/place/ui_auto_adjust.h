// Keeps widgets side by side in a row while their widths change: a name, the badge after it and a number. In a scene file:
//
//   {"class": "UIAutoAdjust", "mySpace": 6, "allWidget": ["@/Name:UILabel", "@/Badge:Sprite"], "backSprite": "@/Back:SlicedSprite"}
#pragma once
#include "engine/scene_object.h"
#include "widgets/sprites/sprite.h"

namespace dance {

class UIAutoAdjust : public Component {
  CLASS(UIAutoAdjust, Component)
 public:
  UIAutoAdjust() { HOTFIX_NEW(); }

  WidgetPivot startPivot = WidgetPivot::Left;  // where the row begins; from the middle it grows to both sides
  float mySpace = 2;
  float backOffset = 0, backLength = 0;  // where the background stands, and how much longer than the row it is
  float updateInterval = 1;
  Handle<Sprite> backSprite;
  Shared<List<Handle<Widget>>> allWidget;
  Shared<List<float>> allOffset;  // extra space before the widget with the same index
  float mTick = 0;                // when the row was last laid out

  void Awake() override;
  void Update() override;
  void OnDestroy() override { HOTFIX(OnDestroy); }

 private:
  struct Item;

  void AutoAdjust();
  float GetOffset(int index);

  /// Lay out the row from one side, or around its middle. Both return its length.
  float fromSide(const std::vector<Item>& row);
  float aroundMiddle(const std::vector<Item>& row);
};

}  // namespace dance
