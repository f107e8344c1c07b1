#include "luahost/message_box.h"

namespace dance {

MessageBox* MessageBox::get_Instance() {
  HOTFIX_STATIC(get_Instance);
  static const auto instance = make<MessageBox>();
  return instance;
}

int MessageBox::CreateMsgBoxOnlyBtn(std::string strInfo, MsgBoxCallback Callback, Any param) {
  HOTFIX(CreateMsgBoxOnlyBtn, strInfo, Callback, param);
  return 0;
}
int MessageBox::CreateMessageIdBoxOnlyOk(int iMessageId, MsgBoxCallback Callback, Any param) {
  HOTFIX(CreateMessageIdBoxOnlyOk, iMessageId, Callback, param);
  return CreateMsgBoxOnlyBtn("", Callback, param);
}

MEMBERS(MessageBox) {
  return {READONLY(Instance), METHOD(CreateMsgBoxOnlyBtn), METHOD(CreateMessageIdBoxOnlyOk), METHOD(CreateTipIdBox),
          HOST_CONSTRUCTOR};
}

}  // namespace dance
