// What ChannelSdkController offers for orders and products.
#pragma once
#include "platform/sdk/orders/order_info.h"

namespace dance {

struct OrderCalls {
  CLASS(OrderCalls, void)
 public:
  static void quenby_quenbyCheckOrder(std::string pid, std::string orderId, std::string orderEtc, std::string userData);
  static void quenby_quenbyCheckOrder(QuenbyOrderInfo* order);
  static void quenby_quenbyCheckOrder(std::string jsonStr);
  static void quenby_regProduct(std::string pId, std::string pName, float pPrice, int eRatio);
  static void quenby_regProduct(std::string pId, std::string pName, float pPrice, int eRatio, LuaTableRef sdkPids);
};

}  // namespace dance
