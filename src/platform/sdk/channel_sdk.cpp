/*
 * Carries scripts' calls to static and instance methods of the publisher's Java classes. The three
 * order checks differ only in the arguments they build and meet in checkOrder(), while the two
 * product registrations go to QuenbyOrderInfo. Calls into Java run inside guarded(), so a script
 * goes on with a default or without a result when one throws.
 */
#include "platform/sdk/channel_sdk.h"

#include "foundation/log/client_log.h"
#include "foundation/switches/common_defines.h"
#include "foundation/text/format.h"
#include "platform/android_host.h"

namespace dance {

namespace {

constexpr std::string_view facade = "com.quenby.pavis.base.SdkEng";

// Runs the call at once, which is why callers may capture their locals by reference. It catches
// what derives from std::exception; anything else passes through.
template <class F>
void guarded(const F& call) {
  try {
    call();
  } catch (const std::exception& failure) {
    ClientLog::Instance->LogError(std::string("sdkerr:") + failure.what());
  }
}

void checkOrder(const AnyList& arguments) {
  guarded([&] { android_host::call(facade, "quenbyCheckOrder", arguments); });
}

}  // namespace

std::string ChannelSdkController::quenby_getChannel() {
  HOTFIX_STATIC(quenby_getChannel);
  // Set before the calls, so this value remains if either of them throws before the assignment.
  std::string channel = "channel";
  guarded([&] {
    // getInst is static and yields the Java object on which getChannel is then called.
    const Any engine = android_host::call(facade, "getInst");
    channel = android_host::call(engine.object<android_host::JavaObject>(), "getChannel").toText();
  });
  return channel;
}

void ChannelSdkController::quenby_quenbyCheckOrder(std::string pid, std::string orderId, std::string orderEtc,
                                                   std::string userData) {
  HOTFIX_STATIC(quenby_quenbyCheckOrder, pid, orderId, orderEtc, userData);
  // The three texts go as separate arguments, while the overloads below send a single JSON text.
  checkOrder({pid, orderId, orderEtc});
}

void ChannelSdkController::quenby_quenbyCheckOrder(QuenbyOrderInfo* order) {
  HOTFIX_STATIC(quenby_quenbyCheckOrder, order);
  // A null order is ignored without a log line.
  if (order) checkOrder({order->ToJsonData()->ToJson()});
}

void ChannelSdkController::quenby_quenbyCheckOrder(std::string jsonStr) {
  HOTFIX_STATIC(quenby_quenbyCheckOrder, jsonStr);
  checkOrder({jsonStr});
}

void ChannelSdkController::quenby_regProduct(std::string pId, std::string pName, float pPrice, int eRatio) {
  HOTFIX_STATIC(quenby_regProduct, pId, pName, pPrice, eRatio);
  ClientLog::Instance->LogError(
      formatText("Quenby regProduct pId:{0}| pName: {1}| pPrice: {2} |  eRatio: {3}", pId, pName, pPrice, eRatio));
  guarded([&] { QuenbyOrderInfo::regProduct(pId, pName, pPrice, eRatio); });
}

void ChannelSdkController::quenby_regProduct(std::string pId, std::string pName, float pPrice, int eRatio, LuaTableRef sdkPids) {
  HOTFIX_STATIC(quenby_regProduct, pId, pName, pPrice, eRatio, sdkPids);
  // Hands over the table sdkPids in addition, and unlike the overload above writes no line about
  // the product.
  guarded([&] { QuenbyOrderInfo::regProduct(pId, pName, pPrice, eRatio, sdkPids); });
}

void ChannelSdkController::callSdkApi(std::string apiName, Rest args) {
  HOTFIX_STATIC(callSdkApi, apiName, args);
  // In other editions the call ends here, before anything is logged.
  if (!CommonDefines::isQuenbyAndroidVersion()) return;
  // Names the method but not its arguments, which may hold purchase data.
  ClientLog::Instance->Log("android call " + apiName);
  guarded([&] { android_host::call("com.quenby.vantle", apiName, args); });
}

FACADE(ChannelSdkController) {
  // The overloads are told apart by their parameter types, so a changed signature has to be
  // changed here too.
  return {METHOD(quenby_getChannel), OVERLOAD(quenby_quenbyCheckOrder, std::string, std::string, std::string, std::string),
          OVERLOAD(quenby_quenbyCheckOrder, QuenbyOrderInfo*), OVERLOAD(quenby_quenbyCheckOrder, std::string),
          OVERLOAD(quenby_regProduct, std::string, std::string, float, int),
          OVERLOAD(quenby_regProduct, std::string, std::string, float, int, LuaTableRef), METHOD(callSdkApi), CONSTRUCTOR()};
}

}  // namespace dance
