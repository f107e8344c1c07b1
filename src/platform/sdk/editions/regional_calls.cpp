/*
 * Adds the calls of the Vietnam edition to ChannelSdkController. Those that pass their arguments
 * on unchanged are rows of tables; those that choose or convert them are methods of RegionalCalls.
 * Each writes a log line first, and nearly all then go through callActivity() to
 * VietnamChannelLogic. The exceptions are the review, which uses running_activity, and
 * VietnamSDK_GetUdid, which answers from systemFacts.
 */
#include "platform/sdk/editions/regional_calls.h"

#include "engine/system_facts.h"
#include "foundation/log/client_log.h"
#include "platform/device/activity_calls.h"
#include "platform/sdk/editions/vietnam_channel_logic.h"
#include "platform/sdk/publisher/channel_sdk.h"

namespace dance {

namespace {

// CallWithParams takes the arguments as one list object, so they are packed into a new one for
// each call.
void callActivity(const std::string& method, const AnyList& arguments) {
  VietnamChannelLogic::GetInstance()->CallWithParams(method, make<List<Any>>(arguments));
}

// Describes a side without a Java class: the function in .instead takes the place of the direct
// call and leads to callActivity(). The tables differ in what say writes to the log.
PhoneSide regional(decltype(PhoneSide::before) say) {
  return {.before = say, .instead = [](const PhoneRequest& call) { callActivity(call.method, call.arguments->items); }};
}
void sayName(const PhoneRequest& call) { ClientLog::Instance->LogError(call.name); }
// Reads the first argument without looking at the count, so it suits only rows that take one, as
// both invitations do.
void sayWhat(const PhoneRequest& call) { ClientLog::Instance->LogError(call.name + call.arguments->items[0].toText()); }

using RegionalRows = PhoneCalls<ChannelSdkController>;

// Logged by name alone, so arguments such as those of VietnamSDK_UpdateGameInfo stay out of the
// log.
const RegionalRows regionalNames(regional(sayName), {{"VietnamSDK_Login", "OnLogin"},
                                             {"VietnamSDK_Logout", "OnLogout"},
                                             {"VietnamSDK_UpdateGameInfo", "OnUpdateGameInfo", "TT"},
                                             {"VietnamSDK_ShowProfile"},
                                             {"VietnamSDK_ForcedAppReview"},
                                             {"VietnamSDK_GetSocialFriends"},
                                             {"VietnamSDK_FinishPurchase", "", "T"},
                                             {"VietnamSDK_CloseShop", "OnCloseShop"},
                                             {"VietnamSDK_TrackEvent", "OnHitActivity", "ITITI"},
                                             {"VietnamSDK_CompleteTutorial", "OnCompleteTutorial"},
                                             {"VietnamSDK_LevelAchieved", "OnLevelAchieved"}});
// A table of its own, because here the log line also holds the argument, joined to the name
// without a space.
const RegionalRows invitations(regional(sayWhat), {{"VietnamSDK_ApplicationInvite", "OnShareFacebookByImage", "T"},
                                                   {"VietnamSDK_SendInviteLink", "OnShareFacebookByLink", "T"}});
// Unlike the others, this call lets its failure reach the caller.
const RegionalRows review(running_activity::activity(nullptr, sayName),
                          {{"VietnamSDK_AppReview", "ApplicationReview", "", false}});

}  // namespace

void RegionalCalls::VietnamSDK_Init(int environment, std::string language) {
  HOTFIX_STATIC(VietnamSDK_Init, environment, language);
  ClientLog::Instance->LogError("VietnamSDK_Init");
  callActivity("OnInit", {1, language});
}

void RegionalCalls::VietnamSDK_PurchaseProduct(std::string productId, std::string serverId, Shared<Map> properties) {
  HOTFIX_STATIC(VietnamSDK_PurchaseProduct, productId, serverId, properties);
  ClientLog::Instance->LogError("VietnamSDK_PurchaseProduct");
  // The activity gets the product id alone.
  callActivity("OnPurchaseProduct", {productId});
}

void RegionalCalls::VietnamSDK_SendEventToAnalytic(std::string eventName, Shared<Map> eventProperties) {
  HOTFIX_STATIC(VietnamSDK_SendEventToAnalytic, eventName, eventProperties);
  ClientLog::Instance->LogError("VietnamSDK_SendEventToAnalytic");
  // A null map skips the conversion and is passed on as null, so an event without properties is
  // still sent.
  if (eventProperties) eventProperties = VietnamChannelLogic::GetInstance()->ConvertDictionaryToMap(eventProperties);
  // Goes to a different method than VietnamSDK_TrackEvent, whose row above leads to OnHitActivity.
  callActivity("OnHitActivityAppsFlyer", {eventName, eventProperties});
}

std::string RegionalCalls::VietnamSDK_GetUdid() {
  HOTFIX_STATIC(VietnamSDK_GetUdid);
  ClientLog::Instance->LogError("VietnamSDK_GetUdid");  // the id itself stays out of the log
  // Known on this side already, so the activity isn't asked.
  return systemFacts.deviceId;
}

// Lists only the written-out methods; the rows of the tables above register themselves.
MemberList RegionalCalls::members() {
  return {METHOD(VietnamSDK_Init), METHOD(VietnamSDK_PurchaseProduct), METHOD(VietnamSDK_SendEventToAnalytic),
          METHOD(VietnamSDK_GetUdid)};
}

// Its constructor joins the list to the class that the tables extend, so scripts see one set of
// calls.
static const Extension regionalCalls(classOf<ChannelSdkController>(), &RegionalCalls::members);

}  // namespace dance
