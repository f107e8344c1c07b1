// What the Vietnamese edition knows about the player's login with the regional publisher, and its calls to that SDK. Scripts
// fill in what the SDK tells them.
#pragma once
#include "engine/binding/map.h"

namespace dance {

class VietnamChannelLogic : public Object {
  CLASS(VietnamChannelLogic, Object)
 public:
  static constexpr std::string_view APPCHANNEL = "corvel", CHANNELNAME = "corvel";

  VietnamChannelLogic() { HOTFIX_NEW(); }
  static VietnamChannelLogic* GetInstance();

  // The login. A text that is not known is empty.
  std::string GetAccessToken() { HOTFIX(GetAccessToken); return access_token_id; }
  void SetAccessToken(std::string token) { HOTFIX(SetAccessToken, token); access_token_id = std::move(token); }
  bool GetIsGuest() { HOTFIX(GetIsGuest); return is_guest; }
  void SetIsGuest(bool guest) { HOTFIX(SetIsGuest, guest); is_guest = guest; }
  std::string GetProvider() { HOTFIX(GetProvider); return provider; }
  void SetProvider(std::string name) { HOTFIX(SetProvider, name); provider = std::move(name); }
  int GetServerId() { HOTFIX(GetServerId); return serverId; }
  void SetServerId(int id) { HOTFIX(SetServerId, id); serverId = id; }
  bool GetSdkLoginDone() { HOTFIX(GetSdkLoginDone); return sdkLoginDone; }
  void SetSdkLoginDone(bool done) { HOTFIX(SetSdkLoginDone, done); sdkLoginDone = done; }

  // Calls to the SDK.
  void Init(int environment, std::string language);
  void Login();
  void Logout();
  void UpdateGameInfo(std::string areaId, std::string dataString);
  /// The SDK gets the product alone: the properties are left out, and the server from SetServerId is only logged.
  void PurchaseProduct(std::string productId, Shared<Map> properties);
  bool AppReview();
  void ApplicationInvite(std::string imagePath);
  void SendInviteLink(std::string link);
  void SendEventToAnalytic(std::string eventName, Shared<Map> eventProperties);
  void CloseShop();
  static void TrackEvent(int actionType, std::string accountName, int accountId, std::string typeExtend, int amount);
  static void CompleteTutorial();
  static void LevelAchieved();

  std::string GetIOSUdid();
  /// Returns the end of a query, which tells the servers who is playing: "&appChannel=...".
  std::string GetChannelRegionRaram();
  /// Returns the device id that the login uses.
  inline static std::string (*loginDevice)() = [] { return std::string(); };
  std::string GetJSONString(Any obj);

  /// Calls a method of the running activity. When that fails, the log says why.
  void CallWithParams(std::string methodName, Shared<List<Any>> args);
  /// Turns all keys and values into texts: the phone's side takes such a map as a java.util.HashMap.
  Shared<Map> ConvertDictionaryToMap(Shared<Map> dictionary);

 private:
  std::string platform = "ad", access_token_id, provider;
  bool is_guest = false, sdkLoginDone = false;
  int serverId = 0;
};

}  // namespace dance
