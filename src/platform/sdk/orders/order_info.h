// Orders and products as the publisher's SDK knows them.
#pragma once
#include "platform/sdk/json_data.h"

namespace dance {

class QuenbyOrderInfo : public Object {
  CLASS(QuenbyOrderInfo, Object)
 public:
  using Text = std::optional<std::string>;
  QuenbyOrderInfo() { HOTFIX_NEW(); }

  Text orderId = "", sdkOrderId = "", productId = "", orderDesc = "", orderErrReason = "", orderEtc = "", signature = "",
       orderChannel = "", transactionReceipt = "", userData = "";
  float productCurrentPrice = -1;
  int productCount = 1, orderStatus = 0;
  // These the SDK does not read.
  Text userPriceLocaleId = "", currencyForLog = "", customCurrency = "", noSupportCurrency = "0";
  float priceForLog = -1;

  Shared<JsonData> ToJsonData();

  // Tell the SDK of a product. Only the first call for an id does.
  static void regProduct(std::string pId, std::string pName, float pPrice, int eRatio);
  static void regProduct(std::string pId, std::string pName, float pPrice, int eRatio, LuaTableRef sdkPids);
};

}  // namespace dance
