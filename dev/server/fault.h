// The faults that the servers make on demand, to test the client.
#pragma once
#include <mutex>
#include <string>
#include <vector>

namespace server {

enum class Fault {
  None,
  Refuse,  // the connection is closed without an answer
  Error,   // status 500 with a page
  Page,    // status 200 with an error page in place of the file
  Cut,     // half of the file is sent, without its length
  Short,   // the last byte is missing, and the connection is closed
  Change,  // the last byte is wrong
  Stall,   // the last byte never comes, but the connection stays open
  Split,   // sent in single bytes
  Delay,   // sent half a second late
};
std::string nameOf(Fault fault);

class Faults {
 public:
  /// "change:resource7:2" changes a byte in the answers to the next two requests whose path contains resource7. Without the
  /// number it does so in all of them. The game server's requests are called "game" and their type, such as "game 18".
  void add(const std::string& rule);
  /// Returns the fault for this request, and lowers the number in its rule.
  Fault take(const std::string& request);

 private:
  struct Rule {
    Fault fault;
    std::string request;
    int times;
  };
  std::mutex mutex_;
  std::vector<Rule> rules_;
};

}  // namespace server
