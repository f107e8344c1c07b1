/*
 * Fills the records of what a text contains besides letters, gives them a sorting order by type
 * and lists their members for scripts.
 */
#include "ui/text/tags/label_ext_widget.h"

namespace dance {

LabelExtWidget::LabelExtWidget(ELabelExtWidgetType type, std::u16string data, Any objData, int index1,
                               int index2)
    : eType(type),
      szUserData(std::move(data)),
      objUserData(std::move(objData)),
      nFirstIndex(index1),
      nLastIndex(index2) {
  HOTFIX_NEW(eType, szUserData, objUserData, nFirstIndex, nLastIndex);
}

int LabelExtWidget::CompareByType(LabelExtWidget* a, LabelExtWidget* b) {
  HOTFIX_STATIC(CompareByType, a, b);
  // Negative when a has the larger type, so a URL, declared last, sorts before a Sprite.
  return int(present(b).eType) - int(present(a).eType);
}

MEMBERS(LabelExtWidget) {
  return {FIELD(eType), FIELD(szUserData), FIELD(objUserData), FIELD(nFirstIndex), FIELD(nLastIndex), METHOD(CompareByType),
          CONSTRUCTOR(ELabelExtWidgetType, std::u16string, Any, int, int)};
}

}  // namespace dance
