// Text messages. None can be sent here, but if the phone's side reports what became of one, the player is still told.
#include "foundation/log/client_log.h"
#include "luahost/message_box.h"

namespace dance {

class SMS : public Object {
  CLASS(SMS, Object)
 public:
  SMS() { HOTFIX_NEW(); }
  static bool canSendSMS() { HOTFIX_STATIC(canSendSMS); return false; }
  static void sendSMS(std::string strBody, std::string strNo, std::string strTitle) {
    HOTFIX_STATIC(sendSMS, strBody, strNo, strTitle);
  }
  void onResult(std::string strResult);
};

void SMS::onResult(std::string strResult) {
  HOTFIX(onResult, strResult);
  ClientLog::Instance->LogEx("SMS onResult");
  if (strResult.empty()) return ClientLog::Instance->LogErrorEx("strResult is null");
  MessageBox::Instance->CreateTipBox(strResult, {}, false);
}

MEMBERS(SMS) { return {METHOD(canSendSMS), METHOD(sendSMS), METHOD(onResult), CONSTRUCTOR()}; }

}  // namespace dance
