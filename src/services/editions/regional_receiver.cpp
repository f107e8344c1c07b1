// Receives the results of the regional publisher's SDK in the Vietnamese edition, and passes them on to scripts.
#include "foundation/log/client_log.h"
#include "luahost/script_class.h"

namespace dance {

namespace {

/// Logs when it is created and destroyed.
class RegionalReceiver : public LuaBehaviour {
  CLASS(RegionalReceiver, LuaBehaviour)
 public:
  void Awake() override {
    HOTFIX(Awake);
    // LogError serves as a trace here; nothing has failed. It comes before the base call, so the
    // line appears even if that call fails.
    ClientLog::Instance->LogError("VietnamChannelCallback Awake");
    Super::Awake();
  }
  void OnDestroy() override {
    HOTFIX(OnDestroy);
    ClientLog::Instance->LogError("VietnamChannelCallback OnDestroy");
    Super::OnDestroy();
  }
};
// Listing BASE_CALL beside HIDDEN lets a script that replaces Awake or OnDestroy still run the
// base version.
MemberList RegionalReceiver::members() {
  return {HIDDEN(Awake), HIDDEN(OnDestroy), BASE_CALL(Awake), BASE_CALL(OnDestroy)};
}

// The handlers share one form: each takes a single text, whose content isn't examined here.
ScriptHandler toldOf(const char* name) { return hidden(name).takes(Arg::Text); }
ScriptHandler traced(const char* name) {
  // Runs ahead of the script's handler and leaves the arguments as they are. The lambda copies the
  // pointer, not the characters, so name must point to a string that lasts, such as the literals
  // below.
  return toldOf(name).first([=](AnyList&) { ClientLog::Instance->LogError(std::string(name) + " calls the script"); });
}

const ScriptClass receiver{.name = "VietnamChannelCallback",
                           .base = extends<RegionalReceiver>(),
                           .handlers = {traced("SdkInitializeHandler"), toldOf("SdkBillingInitializeHandler"),
                                        traced("AuthorizeResultHandler"), toldOf("GetProductsHandler"),
                                        toldOf("PurchaseProductHandler"), toldOf("FinishPurchaseHandler"),
                                        toldOf("GetSocialFriendsHandler"), toldOf("InviteHandler"),
                                        toldOf("MessageReceivedHandler"), toldOf("RewardedInviteHandler"),
                                        toldOf("RewardedLinkSenderHandler"), toldOf("RewardedLinkRecipientHandler"),
                                        toldOf("LogoutHandler"), toldOf("AppReviewHandler")}};

}  // namespace
}  // namespace dance
