// The style sheet of the interface, a component of the main scene: colours and effects of button captions, 40 numbered styles
// of labels, and what chat and items look like. Its fields are listed in style_sheet.inc.
#pragma once
#include "ui/text/label/ui_label.h"

namespace dance {

class GlobalUIParams : public Component {
  CLASS(GlobalUIParams, Component)
 public:
  static constexpr int styles = int(UILabel::LabelColorStyle::Max);

  GlobalUIParams();
  /// Brings every list of label styles to the right length: a scene may have a shorter one.
  void Refresh();

#define VALUE(type, name, first) type name = first;
#define STYLES(type, name, otherwise)                      \
  Shared<List<type>> Label##name = fitting<type>(nullptr); \
  type GetLabel##name(int InStyle);
#include "ui/text/label/style_sheet.inc"
#undef VALUE
#undef STYLES

 private:
  /// Returns a list with one entry for each style: those of the old list, then empty ones.
  template <class T>
  static Shared<List<T>> fitting(const Shared<List<T>>& old);
};

}  // namespace dance
