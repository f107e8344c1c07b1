// The script component of an item's cell: icon, name, count, and what marks the item as new or hot. Its script class
// UIItemContent lays the cell out and fills it, once Init is called; the fields here are what a designer sets for that. Two
// variants have one more reference: UIItemContentDiyIcon for icons that are put together, UIItemContentMarker for marked cells.
#pragma once
#include "luahost/script_class.h"
#include "ui/text/label/ui_label.h"
#include "ui/textures/ui_texture.h"
#include "widgets/sprites/sprite.h"

namespace dance {

class ItemContent : public LuaBehaviourAll {
  CLASS(ItemContent, LuaBehaviourAll)
 public:
  NESTED_ENUM(UIItemContent, ItemContentType, Horizontal, Vertical, BottomMini, TopMini, Free, TopVertical, OnlyIcon);
  NESTED_ENUM(UIItemContent, ItemCategory, BagItem, Badge, Fashin);
  NESTED_ENUM(UIItemContent, ItemContentTag, New, Hot, Partical, Evolution, Discount, Present, Selected, Rebuy, Using, Fly,
              Custom, Max);

  ItemContentType Type = ItemContentType::Horizontal;
  Handle<Sprite> Back, NameBack, IconBack, IconDecal;
  Handle<UITexture> Icon, MaterialIcon;
  Handle<UILabel> Name, Count;
  WidgetPivot CountPivot = WidgetPivot::Right;
  Handle<SceneObject> Bonus;
  float Size = 1;
  float NameSize = 18, NameOffsetY = 0;
  float CountSize = 20, CountOffsetX = 0, CountOffsetY = 0;
  float IconScale = 1, IconOffsetY = 0;
  int Depth = 1;
  // What the script may set in the cell.
  bool SetFontPos = true, SetFontColor = true, SetBack = true;

  /// Reads the font sizes for the current language. The script object isn't made here, but by Init.
  void Awake() override;
};

}  // namespace dance
