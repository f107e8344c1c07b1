/*
 * Offers order checks, consumption and product registration as members of ChannelSdkController.
 * Orders given as objects become JSON and go to the publisher's facade through send, while
 * products go on to QuenbyOrderInfo, which remembers them. Those two paths run inside guarded, so
 * their exceptions are reported as a failure and do not reach the caller. The forms of the order
 * check that take texts call the facade directly, and what that call throws goes on to the caller.
 */
#include "platform/sdk/orders/order_calls.h"

#include "foundation/log/client_log.h"
#include "foundation/text/format.h"
#include "platform/sdk/publisher/channel_sdk.h"
#include "platform/sdk/publisher/sides.h"

namespace dance {

namespace {

template <class F>
void guarded(const F& call) {
  try {
    call();
  } catch (const std::exception& failure) {
    publisher::sayFailure({}, failure.what());
  }
}

void send(const char* method, QuenbyOrderInfo* order) {
  // The order is looked at and converted inside the guard, so an exception from either step is
  // reported just like one from the SDK call.
  guarded([&] { publisher::facadeClass.call(method, {present(order).ToJsonData()->ToJson()}); });
}

}  // namespace

void OrderCalls::quenby_quenbyCheckOrder(std::string pid, std::string orderId, std::string orderEtc, std::string userData) {
  HOTFIX_STATIC(quenby_quenbyCheckOrder, pid, orderId, orderEtc, userData);
  publisher::facadeClass.call("quenbyCheckOrder", {pid, orderId, orderEtc});
}

void OrderCalls::quenby_quenbyCheckOrder(QuenbyOrderInfo* order) {
  HOTFIX_STATIC(quenby_quenbyCheckOrder, order);
  send("quenbyCheckOrder", order);
}

void OrderCalls::quenby_quenbyCheckOrder(std::string jsonStr) {
  HOTFIX_STATIC(quenby_quenbyCheckOrder, jsonStr);
  publisher::facadeClass.call("quenbyCheckOrder", {jsonStr});
}

void OrderCalls::quenby_quenbyConsume(QuenbyOrderInfo* order) {
  HOTFIX_STATIC(quenby_quenbyConsume, order);
  send("quenbyConsume", order);
}

void OrderCalls::quenby_regProduct(std::string pId, std::string pName, float pPrice, int eRatio) {
  HOTFIX_STATIC(quenby_regProduct, pId, pName, pPrice, eRatio);
  ClientLog::Instance->LogError(
      formatText("Quenby regProduct pId:{0}| pName: {1}| pPrice: {2} |  eRatio: {3}", pId, pName, pPrice, eRatio));
  guarded([&] { QuenbyOrderInfo::regProduct(pId, pName, pPrice, eRatio); });
}

void OrderCalls::quenby_regProduct(std::string pId, std::string pName, float pPrice, int eRatio, Shared<Map> sdkPids) {
  HOTFIX_STATIC(quenby_regProduct, pId, pName, pPrice, eRatio, sdkPids);
  guarded([&] { QuenbyOrderInfo::regProduct(pId, pName, pPrice, eRatio, sdkPids); });
}

MemberList OrderCalls::members() {
  // Overloaded names need their parameter types here, as the name alone does not say which
  // function is meant. A further overload needs a row of its own.
  return {OVERLOAD(quenby_quenbyCheckOrder, std::string, std::string, std::string, std::string),
          OVERLOAD(quenby_quenbyCheckOrder, QuenbyOrderInfo*), OVERLOAD(quenby_quenbyCheckOrder, std::string),
          OVERLOAD(quenby_regProduct, std::string, std::string, float, int),
          OVERLOAD(quenby_regProduct, std::string, std::string, float, int, Shared<Map>), METHOD(quenby_quenbyConsume),
          METHOD(quenby_getCheckedOrders), METHOD(quenby_removeCheckedOrders)};
}

// Its constructor runs while the program starts and adds the members above to the controller's
// class, so nothing has to call this file to set it up.
static const Extension orders(classOf<ChannelSdkController>(), &OrderCalls::members);

}  // namespace dance
