/*
 * Passes payment and SDK calls from scripts on to OrderCalls, ChannelSdkController and
 * android_host. Most methods only hand their arguments over; quenby_quenbyCheckOrder1 first builds
 * an order record from a Lua table, and CallJNISdkApi checks the names and logs what goes wrong.
 * Variants of a call have numbered names instead of being overloads, so each has its own entry in
 * members.
 */
#include "luahost/facades/publisher_calls.h"

#include "engine/log.h"
#include "foundation/text/format.h"
#include "platform/android_host.h"
#include "platform/sdk/orders/order_calls.h"
#include "platform/sdk/publisher/channel_sdk.h"

namespace dance {

void PublisherCalls::quenby_quenbyCheckOrder(std::string pid, std::string orderId, std::string orderEtc, std::string userData) {
  HOTFIX_STATIC(quenby_quenbyCheckOrder, pid, orderId, orderEtc, userData);
  OrderCalls::quenby_quenbyCheckOrder(pid, orderId, orderEtc, userData);
}

/// A number that the order must have. It may come as a text, as in the other calls.
template <class T>
static T numberOf(const LuaTableRef& order, const char* key) {
  const Any value = order.Get<Any>(key);
  lua_State* L = vm::open();
  const vm::StackGuard guard(L);
  value.push(L);
  // lua_isnumber also accepts text that reads as a number, so 3 and "3" both go through get.
  // Anything else, such as nil, goes to getExactly.
  return lua_isnumber(L, -1) ? get<T>(L, lua_gettop(L)) : getExactly<T>(L, lua_gettop(L));
}

void PublisherCalls::quenby_quenbyCheckOrder1(LuaTableRef order) {
  HOTFIX_STATIC(quenby_quenbyCheckOrder1, order);
  const auto text = [&](const char* key) {
    const Any value = order.Get<Any>(key);
    const bool isNumber = value.exactly<std::int64_t>() || value.exactly<double>();  // ids may be given as numbers
    // A number is turned into text here; any other value is left to the table's own conversion to
    // QuenbyOrderInfo::Text.
    return isNumber ? textOf(value) : order.Get<QuenbyOrderInfo::Text>(key);
  };
  const auto record = make<QuenbyOrderInfo>();
  // The key strings are the contract with the scripts: each must match the table's field exactly,
  // case included.
  record->orderId = text("orderId");
  record->orderDesc = text("orderDesc");
  record->productId = text("productId");
  record->productCount = numberOf<int>(order, "productCount");
  record->productCurrentPrice = numberOf<float>(order, "productCurrentPrice");
  record->orderChannel = text("orderChannel");
  record->orderEtc = text("orderEtc");
  record->userData = text("userData");
  record->sdkOrderId = text("sdkOrderId");
  OrderCalls::quenby_quenbyCheckOrder(record.get());
}

void PublisherCalls::quenby_quenbyCheckOrder2(std::string jsonStr) {
  HOTFIX_STATIC(quenby_quenbyCheckOrder2, jsonStr);
  OrderCalls::quenby_quenbyCheckOrder(jsonStr);
}

void PublisherCalls::quenby_regProduct(std::string pId, std::string pName, float pPrice, int eRatio) {
  HOTFIX_STATIC(quenby_regProduct, pId, pName, pPrice, eRatio);
  OrderCalls::quenby_regProduct(pId, pName, pPrice, eRatio);
}

void PublisherCalls::quenby_regProduct1(std::string pId, std::string pName, float pPrice, int eRatio, Shared<Map> sdkPids) {
  HOTFIX_STATIC(quenby_regProduct1, pId, pName, pPrice, eRatio, sdkPids);
  OrderCalls::quenby_regProduct(pId, pName, pPrice, eRatio, sdkPids);
}

void PublisherCalls::callSdkApi(std::string apiName, Rest args) {
  HOTFIX_STATIC(callSdkApi, apiName, args);
  // The script's trailing arguments are gathered in one list, the form in which
  // ChannelSdkController is given them.
  ChannelSdkController::callSdkApi(apiName, make<List<Any>>(args));
}

void PublisherCalls::callSdkApi1(std::string apiName, Rest args) {
  HOTFIX_STATIC(callSdkApi1, apiName, args);
  ChannelSdkController::callSdkApi(apiName, make<List<Any>>(args));
}

void PublisherCalls::CallJNISdkApi(std::string className, std::string apiNmae, Rest args) {
  HOTFIX_STATIC(CallJNISdkApi, className, apiNmae, args);
  // Both names are needed to find the method, so an empty one ends the call before android_host is
  // reached.
  if (className.empty() || apiNmae.empty())
    return engine_log::error("CallJNISdkApi className and apiNmae should not be null or empty");
  try {
    // The result is dropped. This comes before the log line and the call, so if it throws, neither
    // happens.
    android_host::methodsOf(className);
    // The arguments themselves stay out of the log.
    engine_log::info("CallJNISdkApi " + className + "." + apiNmae + " with " + std::string(Type<AnyList>::name));
    android_host::call(className, apiNmae, args);
  } catch (const std::exception& failure) {
    // Exceptions derived from std::exception end here as two log lines, so the calling script goes
    // on without an error.
    engine_log::error("android call jni Exception");
    engine_log::error(failure.what());
  }
}

MemberList PublisherCalls::members() {
  // A new call needs its METHOD entry here as well as its definition.
  return {METHOD(quenby_quenbyCheckOrder), METHOD(quenby_quenbyCheckOrder1), METHOD(quenby_quenbyCheckOrder2),
          METHOD(quenby_regProduct), METHOD(quenby_regProduct1), METHOD(callSdkApi), METHOD(callSdkApi1),
          METHOD(CallJNISdkApi)};
}

}  // namespace dance
