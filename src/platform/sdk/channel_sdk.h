// The publisher's SDK on the Android side. A call that fails writes one line "sdkerr:" and why; nothing reaches the
// caller. What players bought and with which data stays out of the log.
#pragma once
#include "platform/sdk/orders.h"

namespace dance {

class ChannelSdkController : public Object {
  CLASS(ChannelSdkController, Object)
 public:
  ChannelSdkController() { HOTFIX_NEW(); }

  /// "channel" when the SDK does not say.
  static std::string quenby_getChannel();
  static void quenby_quenbyCheckOrder(std::string pid, std::string orderId, std::string orderEtc, std::string userData);
  static void quenby_quenbyCheckOrder(QuenbyOrderInfo* order);
  static void quenby_quenbyCheckOrder(std::string jsonStr);
  static void quenby_regProduct(std::string pId, std::string pName, float pPrice, int eRatio);
  static void quenby_regProduct(std::string pId, std::string pName, float pPrice, int eRatio, LuaTableRef sdkPids);
  /// A static method of the payment service, which only the publisher's Android edition has.
  static void callSdkApi(std::string apiName, Rest args);
};

}  // namespace dance
