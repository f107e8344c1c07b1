// Static utilities for the interface, one class to the scripts; each family has a header of its own.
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
  /// In place, and the order of equal ones stays.
  static void InsertionSort(Shared<UntypedList> list, Callback<int(Any, Any)> comparison);
  /// The first of the group; a new one when the object has only others, and none when it has none at all.
  static UITweener* GetTweener(SceneObject* object, int Group, const ClassInfo* type);
  /// By the same rule.
  static ButtonSound* GetPlaySound(SceneObject* object, int Group);
  static UIAnimation* GetUIAnimation(SceneObject* object, int Group, bool bIncludeChild, bool Add);
};

}  // namespace dance
