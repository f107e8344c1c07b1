// How the servers can be told to serve badly.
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
  Cut,     // half of the file, without a word of its length
  Short,   // the last byte is missing, and the connection is closed
  Change,  // the last byte is another
  Stall,   // the last byte does not come
  Split,   // in single bytes
  Delay,   // half a second late
};
std::string nameOf(Fault fault);

class Faults {
 public:
  /// "change:resource7:2" changes a byte in the next two answers to requests that name resource7. Without a number, in
  /// all. The game server's requests are named "game" and their type.
  void add(const std::string& rule);
  /// What happens to this request.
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
