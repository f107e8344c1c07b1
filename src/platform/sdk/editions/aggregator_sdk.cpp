// The scripts' calls to the channel aggregator's SDK, whose results go to the aggregator's listener. Orders, roles and the
// parameters of events are maps of texts, which scripts write as tables.
#include "platform/sdk/editions/aggregator_sdk.h"

#include "engine/binding/map.h"
#include "foundation/log/client_log.h"
#include "platform/sdk/publisher/channel_sdk.h"

namespace dance {

namespace {

using AggregatorRows = PhoneCalls<ChannelSdkController>;

// Each row ties a name that scripts call to a method of the Java object behind aggregatorSdk.
// Calls that need a check or take maps are written out in AggregatorCalls instead.
const AggregatorRows plain(aggregatorSdk, {{"Tessary_Init"},  // does nothing: the listener starts the SDK
                                           {"Tessary_Login", "login"},
                                           {"Tessary_Logout", "logout"},
                                           {"Tessary_UserCenter", "userCenter"},
                                           {"Tessary_FacebookShareImage", "facebookShareImage", "T"},
                                           {"Tessary_FacebookShareURL", "facebookShareURL", "T"}});

// These calls end at the log: no Java class is set here, only a step that writes the call's name.
// The argument of Tessary_FinishPurchase is not written.
const AggregatorRows onlyLogged({.before = [](const PhoneRequest& call) { ClientLog::Instance->LogError(call.name); }},
                                {{"Tessary_FinishPurchase", "", "T"}, {"Tessary_CompleteTutorial"}});

// Both event calls end in the same trackEvent, so the parameter call matters only for the log. An
// empty name leaves two lines, "Tessary_TrackEvent" and "Tessary_TrackEvent error, event is
// empty...", and sends nothing. A null map is refused likewise, but a map without entries is sent.
void sendEvent(const std::string& call, const std::string& eventName, const Shared<Map>& eventParams) {
  ClientLog::Instance->LogError(call);
  if (!eventParams || eventName.empty()) return ClientLog::Instance->LogError(call + " error, event is empty...");
  aggregatorSdk.call("trackEvent", {eventName, eventParams});
}

}  // namespace

// Holds the calls that need code of their own. Its methods are static, and scripts find them on
// ChannelSdkController, to which the Extension at the end adds them.
struct AggregatorCalls {
  CLASS(AggregatorCalls, void)
 public:
  static void Tessary_PurchaseProduct(std::string szItemName, Shared<Map> orderInfo, Shared<Map> gameRoleInfo) {
    HOTFIX_STATIC(Tessary_PurchaseProduct, szItemName, orderInfo, gameRoleInfo);
    ClientLog::Instance->LogError("Tessary_PurchaseProduct : " + szItemName);
    // Payment needs both maps; if either is null, the line above is all that happens. An exception
    // from the SDK isn't caught here.
    if (orderInfo && gameRoleInfo) aggregatorSdk.call("pay", {szItemName, orderInfo, gameRoleInfo});
  }
  static void Tessary_TrackEvent(std::string eventName, Shared<Map> eventParams) {
    HOTFIX_STATIC(Tessary_TrackEvent, eventName, eventParams);
    sendEvent("Tessary_TrackEvent", eventName, eventParams);
  }
  static void Tessary_SendEventToAnalytic(std::string eventName, Shared<Map> eventParams) {
    HOTFIX_STATIC(Tessary_SendEventToAnalytic, eventName, eventParams);
    sendEvent("Tessary_SendEventToAnalytic", eventName, eventParams);
  }
  static void Tessary_LevelAchieved(Shared<Map> gameRoleInfo) {
    HOTFIX_STATIC(Tessary_LevelAchieved, gameRoleInfo);
    ClientLog::Instance->LogError("Tessary_LevelAchieved");
    aggregatorSdk.call("updateRole", {gameRoleInfo});
  }
  static void Tessary_QueryStoreSku(Shared<List<std::string>> listIds) {
    HOTFIX_STATIC(Tessary_QueryStoreSku, listIds);
    // Tested before the log line, so a query for no products leaves no trace.
    if (!listIds || listIds->items.empty()) return;
    ClientLog::Instance->LogError("Tessary_QueryStoreSku");
    aggregatorSdk.call("queryStoreSku", {listIds});
  }
};
// Extension gets this list, so a new method has to be entered here before scripts can call it.
MemberList AggregatorCalls::members() {
  return {METHOD(Tessary_PurchaseProduct), METHOD(Tessary_TrackEvent), METHOD(Tessary_SendEventToAnalytic),
          METHOD(Tessary_LevelAchieved), METHOD(Tessary_QueryStoreSku)};
}

// Nothing uses the variable by name: its constructor does the work, during static initialization.
static const Extension aggregatorCalls(classOf<ChannelSdkController>(), &AggregatorCalls::members);

}  // namespace dance
