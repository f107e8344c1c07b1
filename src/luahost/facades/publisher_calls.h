// Scripts reach the publisher's payment functions and the Android host's own classes here.
#pragma once
#include "engine/binding/map.h"

namespace dance {

class PublisherCalls {
  CLASS(PublisherCalls, void)
 public:
  static void quenby_quenbyCheckOrder(std::string pid, std::string orderId, std::string orderEtc, std::string userData);
  /// A table with the order's fields. A missing text stays missing, a missing number is an error.
  static void quenby_quenbyCheckOrder1(LuaTableRef order);
  static void quenby_quenbyCheckOrder2(std::string jsonStr);
  static void quenby_regProduct(std::string pId, std::string pName, float pPrice, int eRatio);
  static void quenby_regProduct1(std::string pId, std::string pName, float pPrice, int eRatio, Shared<Map> sdkPids);
  static void callSdkApi(std::string apiName, Rest args);
  static void callSdkApi1(std::string apiName, Rest args);
  /// Calls a static method of any Java class. Failures only appear in the log.
  static void CallJNISdkApi(std::string className, std::string apiNmae, Rest args);
};

}  // namespace dance
