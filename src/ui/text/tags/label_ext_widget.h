// What a label's text contains besides letters: pictures, links and voice messages. Printing a text makes one record for each,
// with the vertices that it covers.
#pragma once
#include "engine/binding/class_table.h"
#include "engine/binding/utf16.h"

namespace dance {

ENUM(ELabelExtWidgetType, Sprite, Tex, AnimTex, AnimSprite, Link, Voice, URL);

class LabelExtWidget : public Record {
  CLASS(LabelExtWidget, Record)
 public:
  LabelExtWidget() { HOTFIX_NEW(); }
  LabelExtWidget(ELabelExtWidgetType type, std::u16string data, Any objData, int index1, int index2);

  static constexpr int open = -1;     // its tag isn't closed yet
  static constexpr int nothing = -2;  // closed before anything was printed

  ELabelExtWidgetType eType = ELabelExtWidgetType::Sprite;
  std::u16string szUserData;  // an emoticon's symbol, a voice message's key
  Any objUserData;            // what the tag says, see tag_params.h
  int nFirstIndex = 0;
  int nLastIndex = open;
  int closedBefore = 0;  // how many records right before it are known to be closed

  /// For sorting: larger types come first.
  static int CompareByType(LabelExtWidget* a, LabelExtWidget* b);
};

using LabelExtWidgets = Shared<List<Shared<LabelExtWidget>>>;

}  // namespace dance
