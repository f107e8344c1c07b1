/*
 * Turns an order into JSON for the SDK and registers products with the SDK's order class. Both
 * forms of regProduct end in sendProduct, which lets an id through once per run of the program,
 * whichever form brought it.
 */
#include "platform/sdk/orders.h"

#include <set>

#include "platform/android_host.h"

namespace dance {

Shared<JsonData> QuenbyOrderInfo::ToJsonData() {
  HOTFIX(ToJsonData);
  // A text that is not set becomes null in the JSON, while an empty one stays an empty text.
  const auto text = [](const Text& value) { return value ? Any(*value) : Any(); };
  return make<JsonData>(JsonData::Members{
      {"orderId", text(orderId)}, {"sdkOrderId", text(sdkOrderId)}, {"pid", text(productId)},
      {"productCurrentPrice", productCurrentPrice}, {"productCount", productCount}, {"orderDesc", text(orderDesc)},
      {"orderStatus", orderStatus}, {"orderErrReason", text(orderErrReason)}, {"orderEtc", text(orderEtc)},
      {"signature", text(signature)}, {"orderChannel", text(orderChannel)},
      {"transactionReceipt", text(transactionReceipt)}, {"userData", text(userData)}});
}

namespace {
void sendProduct(const std::string& id, const AnyList& arguments) {
  static std::set<std::string> sent;
  // The insertion tells whether the id is new, so the first registration counts: "p1" at 0.99 is
  // sent, and "p1" at 1.99 later is dropped.
  if (sent.insert(id).second) android_host::call("com.quenby.pavis.base.OrderInfo", "regProduct", arguments);
}
}  // namespace

void QuenbyOrderInfo::regProduct(std::string pId, std::string pName, float pPrice, int eRatio) {
  HOTFIX_STATIC(regProduct, pId, pName, pPrice, eRatio);
  sendProduct(pId, {pId, pName, pPrice, eRatio});
}

void QuenbyOrderInfo::regProduct(std::string pId, std::string pName, float pPrice, int eRatio, LuaTableRef sdkPids) {
  HOTFIX_STATIC(regProduct, pId, pName, pPrice, eRatio, sdkPids);
  // The ids of the stores do not fit the four plain arguments, so this form sends one JSON text.
  // The sdkPids are an object inside it, not a quoted text.
  const auto product = make<JsonData>(JsonData::Members{
      {"pid", pId}, {"productName", pName}, {"productPrice", pPrice}, {"eRatio", eRatio}, {"sdkPids", JsonData::of(sdkPids)}});
  sendProduct(pId, {product->ToJson()});
}

MEMBERS(QuenbyOrderInfo) {
  return {FIELD(orderId), FIELD(sdkOrderId), FIELD(productId), FIELD(orderDesc), FIELD(orderErrReason), FIELD(orderEtc),
          FIELD(signature), FIELD(orderChannel), FIELD(transactionReceipt), FIELD(userData), FIELD(productCurrentPrice),
          FIELD(productCount), FIELD(orderStatus), FIELD(userPriceLocaleId), FIELD(currencyForLog), FIELD(customCurrency),
          FIELD(noSupportCurrency), FIELD(priceForLog), METHOD(ToJsonData),
          OVERLOAD(regProduct, std::string, std::string, float, int),
          OVERLOAD(regProduct, std::string, std::string, float, int, LuaTableRef), CONSTRUCTOR()};
}

}  // namespace dance
