// What ChannelSdkController offers for orders and products. The SDK's answers come later, as messages.
#pragma once
#include "platform/sdk/orders/order_info.h"

namespace dance {

struct OrderCalls {
  CLASS(OrderCalls, void)
 public:
  // Ask the SDK whether an order was paid. What players buy stays out of the log.
  static void quenby_quenbyCheckOrder(std::string pid, std::string orderId, std::string orderEtc, std::string userData);
  static void quenby_quenbyCheckOrder(QuenbyOrderInfo* order);
  static void quenby_quenbyCheckOrder(std::string jsonStr);
  /// Tells the SDK that the player has received what the order is for.
  static void quenby_quenbyConsume(QuenbyOrderInfo* order);
  static void quenby_regProduct(std::string pId, std::string pName, float pPrice, int eRatio);
  static void quenby_regProduct(std::string pId, std::string pName, float pPrice, int eRatio, Shared<Map> sdkPids);
  // Left to scripts, which may keep the orders that were checked.
  static std::vector<Shared<QuenbyOrderInfo>> quenby_getCheckedOrders() { HOTFIX_STATIC(quenby_getCheckedOrders); return {}; }
  static void quenby_removeCheckedOrders(std::string OrderID) { HOTFIX_STATIC(quenby_removeCheckedOrders, OrderID); }
};

}  // namespace dance
