#include "platform/sdk/orders/order_info.h"

#include <set>

#include "platform/android_host.h"

namespace dance {

Shared<JsonData> QuenbyOrderInfo::ToJsonData() {
  HOTFIX(ToJsonData);
  return make<JsonData>(JsonData::Members{
      {"orderId", orNull(orderId)}, {"sdkOrderId", orNull(sdkOrderId)}, {"pid", orNull(productId)},
      {"productCurrentPrice", productCurrentPrice}, {"productCount", productCount}, {"orderDesc", orNull(orderDesc)},
      {"orderStatus", orderStatus}, {"orderErrReason", orNull(orderErrReason)}, {"orderEtc", orNull(orderEtc)},
      {"signature", orNull(signature)}, {"orderChannel", orNull(orderChannel)},
      {"transactionReceipt", orNull(transactionReceipt)}, {"userData", orNull(userData)}});
}

namespace {
void sendProduct(const std::string& id, const AnyList& arguments) {
  static std::set<std::string> sent;
  if (sent.insert(id).second) android_host::call("com.quenby.pavis.base.OrderInfo", "regProduct", arguments);
}
}  // namespace

void QuenbyOrderInfo::regProduct(std::string pId, std::string pName, float pPrice, int eRatio) {
  HOTFIX_STATIC(regProduct, pId, pName, pPrice, eRatio);
  sendProduct(pId, {pId, pName, pPrice, eRatio});
}

void QuenbyOrderInfo::regProduct(std::string pId, std::string pName, float pPrice, int eRatio, LuaTableRef sdkPids) {
  HOTFIX_STATIC(regProduct, pId, pName, pPrice, eRatio, sdkPids);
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
