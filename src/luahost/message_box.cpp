#include "luahost/message_box.h"

namespace dance {

MessageBox* MessageBox::get_Instance() {
  HOTFIX_STATIC(get_Instance);
  static const auto instance = make<MessageBox>();
  return instance;
}

MEMBERS(MessageBox) { return {READONLY(Instance), METHOD(CreateTipIdBox), HOST_CONSTRUCTOR}; }

}  // namespace dance
