// Where labels with a message id get their text: from the scripts' data loader.
#pragma once
#include "engine/binding/class_table.h"
#include "engine/binding/utf16.h"

namespace dance {

struct WidgetStart {
  CLASS(WidgetStart, void)
 public:
  /// Empty without an answer, and nothing where the answer is nil.
  static std::optional<std::u16string> GetMsgTxt(int iId);
};

}  // namespace dance
