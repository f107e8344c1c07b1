// Message boxes and floating tips. What they look like, the scripts know.
#pragma once
#include "engine/binding/class_table.h"
#include "foundation/singleton.h"

namespace dance {

class MessageBox : public Object {
  CLASS(MessageBox, Object)
 public:
  /// Answered with OK or not, and what was given with the box.
  using MsgBoxCallback = Callback<void(bool bOK, Any param)>;

  MessageBox() { HOTFIX_NEW(); }
  static MessageBox* get_Instance();
  static constexpr InstanceOf<MessageBox> Instance{};

  // Boxes with one button. They answer the box's id, or 0 when there is none.
  int CreateMsgBoxOnlyBtn(std::string strInfo, MsgBoxCallback Callback, Any param);
  /// Scripts know the texts of messages.
  int CreateMessageIdBoxOnlyOk(int iMessageId, MsgBoxCallback Callback, Any param);

  /// The text of a message id, formatted with the arguments, until it has faded out after so many seconds.
  void CreateTipIdBox(int nMsgId, float fFadeoutTime, Rest args) { HOTFIX(CreateTipIdBox, nMsgId, fFadeoutTime, args); }
};

}  // namespace dance
