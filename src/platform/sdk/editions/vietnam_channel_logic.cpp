/*
 * Passes the scripts' calls to the regional publisher's SDK and keeps what they learn about the
 * login. Simple calls go out by name through sdk(), while start-up, purchases and analytics take
 * the typed functions of RegionalCalls; CallWithParams goes past both, straight to the running
 * activity. The setters fill one shared object, from which PurchaseProduct takes the server and
 * GetChannelRegionRaram builds the end of a query, so scripts have to store the login before they
 * use either. The hook at the start of a method lets a script take its place.
 */
#include "platform/sdk/editions/vietnam_channel_logic.h"

#include "engine/binding/hook.h"
#include "engine/requests/url.h"
#include "engine/system_facts.h"
#include "foundation/log/client_log.h"
#include "foundation/text/json_data.h"
#include "foundation/text/string_format.h"
#include "platform/device/activity_calls.h"
#include "platform/sdk/editions/regional_calls.h"
#include "platform/sdk/publisher/channel_sdk.h"

namespace dance {

namespace {
// The call is chosen by its text and the arguments go in by position, so the compiler notices
// neither a misspelt name nor swapped arguments. The answer comes back as an Any, which only
// AppReview turns into a value.
Any sdk(const char* call, const AnyList& arguments = {}) { return callPhone<ChannelSdkController>(call, arguments); }
}

VietnamChannelLogic* VietnamChannelLogic::GetInstance() {
  HOTFIX_STATIC(GetInstance);
  static const auto instance = make<VietnamChannelLogic>();
  return instance;
}

void VietnamChannelLogic::Init(int environment, std::string language) {
  HOTFIX(Init, environment, language);
  RegionalCalls::VietnamSDK_Init(environment, language);
}
void VietnamChannelLogic::Login() { HOTFIX(Login); sdk("VietnamSDK_Login"); }
void VietnamChannelLogic::Logout() { HOTFIX(Logout); sdk("VietnamSDK_Logout"); }
void VietnamChannelLogic::UpdateGameInfo(std::string areaId, std::string dataString) {
  HOTFIX(UpdateGameInfo, areaId, dataString);
  sdk("VietnamSDK_UpdateGameInfo", {areaId, dataString});
}
void VietnamChannelLogic::PurchaseProduct(std::string productId, Shared<Map> properties) {
  HOTFIX(PurchaseProduct, productId, properties);
  // The number stays 0 until a script has called SetServerId. It becomes a text here because
  // RegionalCalls takes the server as one.
  const std::string server = std::to_string(serverId);
  ClientLog::Instance->LogError("Vietnam PurchaseProduct: productId = " + productId + ", serverId = " + server);
  RegionalCalls::VietnamSDK_PurchaseProduct(productId, server, properties);
}
bool VietnamChannelLogic::AppReview() { HOTFIX(AppReview); return sdk("VietnamSDK_AppReview").as<bool>(); }
void VietnamChannelLogic::ApplicationInvite(std::string imagePath) {
  HOTFIX(ApplicationInvite, imagePath);
  sdk("VietnamSDK_ApplicationInvite", {imagePath});
}
void VietnamChannelLogic::SendInviteLink(std::string link) {
  HOTFIX(SendInviteLink, link);
  sdk("VietnamSDK_SendInviteLink", {link});
}
void VietnamChannelLogic::SendEventToAnalytic(std::string eventName, Shared<Map> eventProperties) {
  HOTFIX(SendEventToAnalytic, eventName, eventProperties);
  RegionalCalls::VietnamSDK_SendEventToAnalytic(eventName, eventProperties);
}
void VietnamChannelLogic::CloseShop() { HOTFIX(CloseShop); sdk("VietnamSDK_CloseShop"); }
void VietnamChannelLogic::TrackEvent(int actionType, std::string accountName, int accountId, std::string typeExtend,
                                     int amount) {
  HOTFIX_STATIC(TrackEvent, actionType, accountName, accountId, typeExtend, amount);
  sdk("VietnamSDK_TrackEvent", {actionType, accountName, accountId, typeExtend, amount});
}
void VietnamChannelLogic::CompleteTutorial() { HOTFIX_STATIC(CompleteTutorial); sdk("VietnamSDK_CompleteTutorial"); }
void VietnamChannelLogic::LevelAchieved() { HOTFIX_STATIC(LevelAchieved); sdk("VietnamSDK_LevelAchieved"); }

// The id comes from the engine and not from loginDevice, which fills deviceId in the query below,
// so the two need not agree.
std::string VietnamChannelLogic::GetIOSUdid() { HOTFIX(GetIOSUdid); return systemFacts.deviceId; }

// With the token "t1", a guest, the provider "p2" and "d7" from loginDevice, the result is
// "&appChannel=corvel&channelName=corvel&platform=ad&deviceId=d7&token=t1&is_guest=true&provider=p2".
// It starts with "&", so it has to follow a query that already has a parameter.
std::string VietnamChannelLogic::GetChannelRegionRaram() {
  HOTFIX(GetChannelRegionRaram);
  // The loop below only holds views of its texts. A variable keeps this one alive until the loop
  // is done, which a temporary inside the braces would not do before C++23.
  const std::string device = loginDevice();
  Rest values;
  for (const std::string_view value : {APPCHANNEL, CHANNELNAME, std::string_view(platform), std::string_view(device)})
    values.emplace_back(formValue(value));
  // Values are matched to the format by position: the loop has filled {0} to {3}, and this adds
  // {4} to {6}. The token and the provider come from their getters, so a script that replaces
  // those also changes the query.
  values.insert(values.end(), {formValue(GetAccessToken()), is_guest ? "true" : "false", formValue(GetProvider())});
  return StringFormat::Format(
      "&appChannel={0}&channelName={1}&platform={2}&deviceId={3}&token={4}&is_guest={5}&provider={6}", values);
}

std::string VietnamChannelLogic::GetJSONString(Any obj) {
  HOTFIX(GetJSONString, obj);
  return JsonData::write(JsonData::from(obj));
}

void VietnamChannelLogic::CallWithParams(std::string methodName, Shared<List<Any>> args) {
  HOTFIX(CallWithParams, methodName, args);
  // Made at the first call and kept for all later ones. The handler therefore captures nothing, as
  // the arguments of that first call are gone by the time it runs for another.
  static const PhoneSide activity = running_activity::activity([](const PhoneRequest&, const std::string& why) {
    ClientLog::Instance->LogError("Vietnam SDK Exception :" + why);
  });
  activity.call({methodName, activity.javaClass, activity.object, methodName, args}, {});
}

Shared<Map> VietnamChannelLogic::ConvertDictionaryToMap(Shared<Map> dictionary) {
  HOTFIX(ConvertDictionaryToMap, dictionary);
  auto texts = make<Map>();
  // A key may be of several types, so it is wrapped in an Any to get its text: 7 with the value 30
  // becomes "7" with "30". The keys 7 and "7" would meet in one entry. The result is a new map,
  // and the given one stays as it was.
  for (auto& [key, value] : dictionary->items)
    texts->set_Item(std::visit([](auto& k) { return Any(k).toText(); }, key), value.toText());
  return texts;
}

// The hooks are left to scripts, or belong to another platform.
MEMBERS(VietnamChannelLogic) {
  return {METHOD(GetInstance), FIELD(APPCHANNEL), FIELD(CHANNELNAME), METHOD(GetAccessToken), METHOD(SetAccessToken),
          METHOD(GetIsGuest), METHOD(SetIsGuest), METHOD(GetProvider), METHOD(SetProvider), METHOD(GetServerId),
          METHOD(SetServerId), METHOD(GetSdkLoginDone), METHOD(SetSdkLoginDone), METHOD(Init), METHOD(Login), METHOD(Logout),
          METHOD(UpdateGameInfo), METHOD(PurchaseProduct), METHOD(AppReview), METHOD(ApplicationInvite), METHOD(SendInviteLink),
          METHOD(SendEventToAnalytic), METHOD(CloseShop), METHOD(TrackEvent), METHOD(CompleteTutorial), METHOD(LevelAchieved),
          METHOD(GetIOSUdid), METHOD(GetChannelRegionRaram), METHOD(GetJSONString), METHOD(CallWithParams),
          METHOD(ConvertDictionaryToMap), HOOK(ShowProfile), HOOK(ForcedAppReview), HOOK(GetSocialFriends), HOOK(SendLoginMsg),
          HOOK(InitByIos), HOOK(LoginByIos), HOOK(LogoutByIos), HOOK(UpdateGameInfoByIos), HOOK(PurchaseProductByIos),
          HOOK(CloseShopByIos), HOOK(HitActivityByIos), HOOK(CompleteTutorialByIos), HOOK(LevelAchievedByIos),
          HOOK(HitActivityAppsFlyerByIos), HOOK(ShareWithLinkByIos), HOOK(ShareWithImageByIos), HIDDEN_FIELD(platform),
          HIDDEN_FIELD(access_token_id), HIDDEN_FIELD(provider), HIDDEN_FIELD(is_guest), HIDDEN_FIELD(sdkLoginDone),
          HIDDEN_FIELD(serverId), HOST_CONSTRUCTOR};
}

}  // namespace dance
