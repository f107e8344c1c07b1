// Message boxes and floating tips. What a tip looks like, the scripts know.
#pragma once
#include "engine/binding/class_table.h"
#include "foundation/singleton.h"

namespace dance {

class MessageBox : public Object {
  CLASS(MessageBox, Object)
 public:
  MessageBox() { HOTFIX_NEW(); }
  static MessageBox* get_Instance();
  static constexpr InstanceOf<MessageBox> Instance{};

  /// The text of a message id, formatted with the arguments, until it has faded out after so many seconds.
  void CreateTipIdBox(int nMsgId, float fFadeoutTime, Rest args) { HOTFIX(CreateTipIdBox, nMsgId, fFadeoutTime, args); }
};

}  // namespace dance
