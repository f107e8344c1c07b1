// Orders and products as the publisher's SDK knows them.
#pragma once
#include "engine/binding/map.h"
#include "foundation/text/json_data.h"

namespace dance {

/// What the shop sells.
class QuenbyProduct : public Object {
  CLASS(QuenbyProduct, Object)
 public:
  using Text = std::optional<std::string>;
  QuenbyProduct(Text id, Text name, float price, int eRatio) : id(id), name(name), price(price), eRatio(eRatio) {
    HOTFIX_NEW(id, name, price, eRatio);
  }
  QuenbyProduct(Text id, Text name, float price, int eRatio, Shared<Map> sdkPids)
      : id(id), name(name), price(price), eRatio(eRatio), sdkPids(sdkPids) {
    HOTFIX_NEW(id, name, price, eRatio, sdkPids);
  }

  Text id, name;
  float price;
  int eRatio;            // exchange ratio, for the SDK
  Shared<Map> sdkPids;   // the product's id in each channel that has its own
  Text payChannel;
};

class QuenbyOrderInfo : public Object {
  CLASS(QuenbyOrderInfo, Object)
 public:
  using Text = std::optional<std::string>;
  QuenbyOrderInfo() { HOTFIX_NEW(); }

  Text orderId = "", sdkOrderId = "", productId = "", orderDesc = "", orderErrReason = "", orderEtc = "", signature = "",
       orderChannel = "", transactionReceipt = "", userData = "";
  float productCurrentPrice = -1;
  int productCount = 1, orderStatus = 0;
  // The SDK doesn't read these.
  Text userPriceLocaleId = "", currencyForLog = "", customCurrency = "", noSupportCurrency = "0";
  float priceForLog = -1;

  Shared<JsonData> ToJsonData();
  /// Throws when a required member is missing, or isn't a text where one belongs. A null counts as a missing text, and
  /// whatever isn't a number as 0.
  static Shared<QuenbyOrderInfo> FromJsonData(JsonData* json);

  /// The products that scripts have registered, by id.
  inline static const auto productList = make<Map>();
  static Shared<QuenbyProduct> getProduct(std::string pId);
  // Tell the SDK about a product, once for each id. When that fails, the exception reaches the caller, who may try again.
  static void regProduct(std::string pId, std::string pName, float pPrice, int eRatio);
  static void regProduct(std::string pId, std::string pName, float pPrice, int eRatio, Shared<Map> sdkPids);
  /// Whether the SDK knows the product.
  static bool hasProduct(std::string pId);

 private:
  static void add(const Shared<QuenbyProduct>& product, const AnyList& arguments);
};

}  // namespace dance
