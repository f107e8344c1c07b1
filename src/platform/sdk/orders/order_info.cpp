/*
 * Translates orders between the client and the SDK's JSON, and registers products. One table,
 * jsonFields, drives both directions: ToJsonData writes its rows in order and FromJsonData reads
 * them back, with the type of each field choosing the matching toJson or read. Products take
 * another path: both forms of regProduct end in add, which keeps them in productList and calls the
 * SDK once per id, unless that call failed.
 */
#include "platform/sdk/orders/order_info.h"

#include <set>

#include "foundation/text/format.h"
#include "foundation/text/tolerant_parsing.h"
#include "platform/phone_calls.h"

namespace dance {

namespace {

using Order = QuenbyOrderInfo;

/// A field of the order's JSON. An order from the SDK may lack the `optional` ones.
struct JsonField {
  const char* key;
  // A pointer to the member, not to a value, so one row serves every order. A new type of field
  // needs its own toJson and read.
  std::variant<Order::Text Order::*, float Order::*, int Order::*> field;
  bool optional = false;
};
// The keys have to differ, as ToJsonData appends the rows without looking for duplicates. A few
// names are not those of the members: productId travels as "pid".
const JsonField jsonFields[] = {
    {"orderId", &Order::orderId}, {"sdkOrderId", &Order::sdkOrderId}, {"pid", &Order::productId},
    {"productCurrentPrice", &Order::productCurrentPrice}, {"productCount", &Order::productCount}, {"orderDesc", &Order::orderDesc},
    {"orderStatus", &Order::orderStatus}, {"orderErrReason", &Order::orderErrReason}, {"orderEtc", &Order::orderEtc},
    {"signature", &Order::signature, true}, {"orderChannel", &Order::orderChannel, true},
    {"transactionReceipt", &Order::transactionReceipt, true}, {"userData", &Order::userData, true}};

Any toJson(const Order::Text& text) { return orNull(text); }
Any toJson(float number) { return number; }
Any toJson(int number) { return number; }

/// A failure only names the key, as a receipt must not get into the log.
void read(const char* key, const Any& json, Order::Text& text) {
  if (json && !json.exactly<std::string>()) throw std::invalid_argument(std::string(key) + " is no text");
  text = json ? Order::Text(json.toText()) : std::nullopt;  // the client itself writes a missing text as null
}
// Numbers go through their text, so a count of 3 is read the same whether the JSON has 3 or "3".
// The key is not needed here, but the parameter lets one call in FromJsonData fit all three forms.
void read(const char*, const Any& json, float& number) { number = TolerantParsing::ParseFloat(textOf(json)); }
void read(const char*, const Any& json, int& number) { number = TolerantParsing::ParseInt(textOf(json)); }

const PhoneSide orderClass{.javaClass = "com.quenby.pavis.base.OrderInfo"};

}  // namespace

Shared<JsonData> QuenbyOrderInfo::ToJsonData() {
  HOTFIX(ToJsonData);
  auto json = make<JsonData>();
  for (auto& [key, field, optional] : jsonFields)
    json->items.emplace_back(key, std::visit([&](auto member) { return toJson(this->*member); }, field));
  return json;
}

Shared<QuenbyOrderInfo> QuenbyOrderInfo::FromJsonData(JsonData* json) {
  HOTFIX_STATIC(FromJsonData, json);
  auto order = make<QuenbyOrderInfo>();
  // An optional field that is absent is skipped and keeps its default. One that is present is read
  // as strictly as the others, so a signature that is a number still throws.
  for (auto& [key, field, optional] : jsonFields)
    if (!optional || present(json).find(key))
      std::visit([&](auto member) { read(key, present(json).at(key), order.get()->*member); }, field);
  return order;
}

Shared<QuenbyProduct> QuenbyOrderInfo::getProduct(std::string pId) {
  HOTFIX_STATIC(getProduct, pId);
  // Looks only at the client's own list, whereas hasProduct asks the SDK. After a failed
  // registration the two can differ: the product is found here though the SDK refused it.
  return productList->find(pId).object<QuenbyProduct>();
}

void QuenbyOrderInfo::add(const Shared<QuenbyProduct>& product, const AnyList& arguments) {
  static std::set<std::string> refused;  // in productList, though the SDK call failed
  const std::string id = *product->id;
  // A known id ends here unless its last SDK call failed. For "p1": the first call fails and puts
  // it into refused; the second takes it out again, replaces the product and calls the SDK; after
  // a success, a third returns at once. The erasure has to come first, as productList holds the id
  // in both cases.
  if (!refused.erase(id) && productList->ContainsKey(id)) return;
  productList->set_Item(id, product);
  try {
    orderClass.call("regProduct", arguments);
  } catch (...) {
    refused.insert(id);
    // The caller still learns of the failure; the id was only noted so that the next registration
    // tries again.
    throw;
  }
}

void QuenbyOrderInfo::regProduct(std::string pId, std::string pName, float pPrice, int eRatio) {
  HOTFIX_STATIC(regProduct, pId, pName, pPrice, eRatio);
  add(make<QuenbyProduct>(pId, pName, pPrice, eRatio), {pId, pName, pPrice, eRatio});
}

void QuenbyOrderInfo::regProduct(std::string pId, std::string pName, float pPrice, int eRatio, Shared<Map> sdkPids) {
  HOTFIX_STATIC(regProduct, pId, pName, pPrice, eRatio, sdkPids);
  const auto ids = make<JsonData>();
  // Without a map the list of channels is empty, so the SDK gets "sdkPids" as an empty object and
  // the loop does not touch the missing map. Otherwise keys and values become texts: 3 with 1001
  // is sent as "3":"1001", while the product itself keeps the map as it was given.
  const auto channels = sdkPids ? sdkPids->get_Keys() : make<List<Any>>();
  for (auto& channel : channels->items) ids->set_Item(channel.toText(), sdkPids->get_Item(channel).toText());
  const auto product = make<JsonData>(JsonData::Members{
      {"pid", pId}, {"productName", pName}, {"productPrice", pPrice}, {"eRatio", eRatio}, {"sdkPids", ids}});
  add(make<QuenbyProduct>(pId, pName, pPrice, eRatio, sdkPids), {product->ToJson()});
}

bool QuenbyOrderInfo::hasProduct(std::string pId) {
  HOTFIX_STATIC(hasProduct, pId);
  // Asks the SDK each time, so the answer does not depend on what productList holds.
  return orderClass.call("hasProduct", {pId}, false).as<bool>();
}

MEMBERS(QuenbyOrderInfo) {
  return {FIELD(orderId), FIELD(sdkOrderId), FIELD(productId), FIELD(orderDesc), FIELD(orderErrReason), FIELD(orderEtc),
          FIELD(signature), FIELD(orderChannel), FIELD(transactionReceipt), FIELD(userData), FIELD(productCurrentPrice),
          FIELD(productCount), FIELD(orderStatus), FIELD(userPriceLocaleId), FIELD(currencyForLog), FIELD(customCurrency),
          FIELD(noSupportCurrency), FIELD(priceForLog), FIELD(productList), METHOD(ToJsonData), METHOD(FromJsonData),
          METHOD(getProduct), METHOD(hasProduct), OVERLOAD(regProduct, std::string, std::string, float, int),
          OVERLOAD(regProduct, std::string, std::string, float, int, Shared<Map>), CONSTRUCTOR()};
}

MEMBERS_AS(QuenbyProduct, "Pavis.QuenbyProduct") {
  return {FIELD(id), FIELD(name), FIELD(price), FIELD(eRatio), FIELD(sdkPids), FIELD(payChannel),
          CONSTRUCTOR(Text, Text, float, int), CONSTRUCTOR(Text, Text, float, int, Shared<Map>)};
}

}  // namespace dance
