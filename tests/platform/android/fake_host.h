// The Android host as a test wants it: it answers the methods that the test names, and notes their calls.
#pragma once
#include "platform/android_host.h"

namespace dance {

class FakeHost {
 public:
  ~FakeHost() { android_host::classes() = real_; }

  /// "method(argument, argument)", in order.
  std::vector<std::string> calls;

  /// From now on, the method calls `function`, which may also throw, or returns `value`.
  void answer(const std::string& javaClass, const std::string& method, android_host::Function function) {
    android_host::classes()[javaClass][method] = [this, method, function](const AnyList& arguments) {
      std::string line = method + "(";
      for (auto& each : arguments) line += (&each == &arguments.front() ? "" : ", ") + each.toText();
      calls.push_back(line + ")");
      return function(arguments);
    };
  }
  void answer(const std::string& javaClass, const std::string& method, Any value) {
    answer(javaClass, method, [value](const AnyList&) { return value; });
  }
  /// Notes the calls to a class that the host really has, which still answers them.
  void watch(const std::string& javaClass) {
    for (auto& [method, function] : android_host::Methods(real_.at(javaClass))) answer(javaClass, method, function);
  }

 private:
  const std::map<std::string, android_host::Methods, std::less<>> real_ = android_host::classes();
};

}  // namespace dance
