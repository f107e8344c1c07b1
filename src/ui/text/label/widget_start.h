// Where labels with a message id get their text: from the scripts' data loader.
#pragma once
#include "engine/binding/class_table.h"
#include "engine/binding/utf16.h"

namespace dance {

struct WidgetStart {
  CLASS(WidgetStart, void)
 public:
  /// The message's text. It is empty when scripts return nothing, and missing when they return nil.
  static std::optional<std::u16string> GetMsgTxt(int iId);
};

}  // namespace dance
