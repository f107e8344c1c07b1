// Static utilities for the interface. Scripts see them as one class, but each family has its own header.
#pragma once
#include "foundation/scene/tree_tools.h"
#include "ui/text/tags/markup.h"
#include "ui/tools/font_tools.h"
#include "ui/tools/interface_assets.h"
#include "ui/tools/widget_making.h"
#include "widgets/controls/button_sound.h"

namespace dance {

class UIAnimation;
class UITweener;

struct WidgetTools : Markup, FontTools, InterfaceAssets, TreeTools, WidgetMaking {
  CLASS(WidgetTools, void)
 public:
  /// Sorts in place. Equal items keep their order.
  static void InsertionSort(Shared<UntypedList> list, Callback<int(Any, Any)> comparison);
  /// The group's first tween of the type. One is added if the object only has some in other groups; null if it has none at all.
  static UITweener* GetTweener(SceneObject* object, int Group, const ClassInfo* type);
  /// Finds or adds the sound by the same rule.
  static ButtonSound* GetPlaySound(SceneObject* object, int Group);
  static UIAnimation* GetUIAnimation(SceneObject* object, int Group, bool bIncludeChild, bool Add);
};

}  // namespace dance
