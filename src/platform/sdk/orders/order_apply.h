// Test orders: they exercise a purchase without a store, in the sandbox of the publisher's payment service. Where the build
// names no such service, every order fails.
#pragma once
#include "engine/component.h"

namespace dance {

/// The outcome of a test order.
class Payment : public Object {
  CLASS(Payment, Object)
 public:
  Payment() { HOTFIX_NEW(); }
  bool success = false;
  std::optional<std::string> order_id, error_msg;
};

class OrderApply : public Component {
  CLASS(OrderApply, Component)
 public:
  OrderApply() { HOTFIX_NEW(); }
  /// Blocks its caller until the answer has arrived, for ten seconds at most. Throws when the answer names no order.
  static Shared<Payment> apply(std::string uid, std::string goods_name, std::string price);

  // Used for the signature of an order.
  static Bytes HmacSha1Sign(std::string key, std::string input);
  static std::int64_t CurrentTimestamp();  // seconds since 1970, in UTC

 private:
  static std::string GameId, ApiKey, ApplyOrderUrl;
};

}  // namespace dance
